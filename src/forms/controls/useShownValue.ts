import { useEffect } from 'react';

import type { AnyValueField } from '../check';
import { useOpenForm } from '../useFormHand';

import type { ControlProps } from './ControlProps';

type Props = Pick<ControlProps<unknown>, 'path' | 'at' | 'value'> & { field: object };

/** The value of a field, worked out where nobody types it. */
export function useShownValue({ field, path, at, value: held }: Props): unknown {
  const { form } = useOpenForm();
  const { value: workOut } = field as Extract<AnyValueField, { kind: 'shown' }>;
  const value = workOut ? workOut(at) : held;
  // Other fields may look at it, so it stands in the record as soon as it is known.
  useEffect(() => {
    if (workOut) form.set({ [path]: value });
  }, [form, workOut, path, value]);
  return value;
}
