import { useMemo, type ComponentType } from 'react';

import { AnswerLine } from '@/components/frames/AnswerLine';
import { sameId } from '@/components/pickers/items';
import { useServerQuery } from '@/records/useServerQuery';

import type { AnyValueField, AnyValues } from '../check';
import { useItems } from '../items';

import type { ControlProps } from './ControlProps';

type Props = ControlProps<AnyValueField> & { Control: ComponentType<ControlProps<AnyValueField>> };

/** A choice whose items the server gives. Until it has, and when it cannot, the field's own `items` stand in. */
export function QueryControl({ Control, ...props }: Props) {
  const { at, value, locked } = props;
  const field = props.field as Extract<AnyValueField, { query?: unknown }>;
  const query = field.query?.(at);
  const { answer, problem, refresh } = useServerQuery(query, { once: true, remembered: true });
  const known = useItems(field.items, at);
  const withItems = useMemo(() => {
    // What an opened record has keeps its name, also where the server no longer offers it.
    const chosen =
      field.kind === 'choices' ? ((value ?? []) as AnyValues[]).map((one) => one[field.idKey]) : [value];
    const kept = known.filter(
      ({ id }) => chosen.some((one) => sameId(id, one)) && !answer?.some((item) => sameId(item.id, id)),
    );
    return { ...field, items: answer ? [...kept, ...answer] : known };
  }, [field, answer, known, value]);
  return (
    <>
      <Control {...props} field={withItems} />
      {query && !answer && !locked ? <AnswerLine problem={problem} onRetry={refresh} /> : null}
    </>
  );
}
