import { StyleSheet } from 'react-native';

import { DateHelper } from '@/base/dates';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { FieldFrame } from '@/components/fields/FieldFrame';
import { ReadLine, useIsLine } from '@/components/fields/ReadLine';
import { TickBox } from '@/components/fields/TickBox';
import { labelOf, sameId, type PickItem } from '@/components/pickers/items';
import { openPicker, type DatedItem } from '@/components/pickers/openPicker';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';

import { isRemoved, marked, resolve, type AnyValues } from '../check';
import type { ChoicesField } from '../declaration';
import { useItems } from '../items';

import type { ControlProps } from './ControlProps';

/**
 * The list that the record keeps, and the button that opens its picker. What stands alone, as "None", is the
 * commonest answer: it takes one tap.
 */
export function ChoicesControl(props: ControlProps<ChoicesField<AnyValues, unknown>>) {
  const { field, at, label, star, value, error, locked, pick } = props;
  const { idKey, dateKey, removedKey, entry, picker = 'PickerModalSymptomsContainer' } = field;
  const { language, t } = useLanguage();
  const items = useItems(field.items, at);
  const alone = resolve(field.alone, at);
  const all = (value ?? []) as readonly AnyValues[];
  const entries = all.filter((one) => !isRemoved(field, one));
  const entryOf = ({ id }: PickItem, among: readonly AnyValues[] = entries) =>
    among.find((one) => sameId(one[idKey], id));
  const isAlone = (id: unknown) => sameId(id, alone);
  const single = items.find(({ id }) => isAlone(id));
  const dateOf = (one?: AnyValues) => (dateKey ? (one?.[dateKey] as string | undefined) : undefined);

  const open = async () => {
    const picked = await openPicker<DatedItem>(picker, {
      title: t(resolve(field.pickerTitle ?? field.button, at)),
      items: items
        .filter(({ id }) => !isAlone(id))
        .map((item) => ({ ...item, conMethodDate: dateOf(entryOf(item)) })),
      checked: entries.map((one) => one[idKey] as PickItem['id']),
      showDate: !!dateKey,
      asTicked: field.asTicked,
    });
    if (picked) choose(picked);
  };

  const choose = (picked: readonly DatedItem[]) => {
    const chosen = picked.map((item) => ({
      ...(entryOf(item, all) ?? (typeof entry === 'function' ? entry(item) : entry)),
      [idKey]: item.id,
      ...(dateKey && { [dateKey]: item.conMethodDate ?? null }),
      ...(removedKey && { [removedKey]: false }),
    }));
    const others = all.filter((one) => !picked.some(({ id }) => sameId(one[idKey], id)));
    pick([...chosen, ...marked(others, removedKey)]);
  };

  const isLine = useIsLine(locked);
  const wordsOf = (one: AnyValues) => {
    const item = items.find(({ id }) => sameId(id, one[idKey]));
    const words = [item && labelOf(item, language), DateHelper.formatToOnlyDate(dateOf(one))];
    return words.filter(Boolean).join(', ');
  };
  if (isLine) return <ReadLine title={label} value={entries.map(wordsOf).join('; ')} />;

  return (
    <FieldFrame title={label} mandatory={star} error={error}>
      {entries.map((one, place) => {
        if (isAlone(one[idKey])) return null;
        return (
          <AppText
            key={String(one[idKey])}
            preset="PARAGRAPH_1M_16"
            color="text"
            style={styles.entry}
            tx={`${place + 1}. ${wordsOf(one)}`}
          />
        );
      })}
      {locked ? null : <AppButton title={t(field.button)} kind="quiet" onPress={open} />}
      {single ? (
        <TickBox
          label={labelOf(single, language)}
          checked={!!entryOf(single)}
          onChange={() => choose([single])}
          disabled={locked}
        />
      ) : null}
    </FieldFrame>
  );
}

const styles = StyleSheet.create({ entry: { marginBottom: space.xs } });
