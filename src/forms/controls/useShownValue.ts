import { useEffect } from 'react';

import type { AnyValues } from '../check';
import type { ShownField } from '../declaration';
import { useOpenForm } from '../useFormHand';

import type { ControlProps } from './ControlProps';

type Props = ControlProps<ShownField<AnyValues, unknown>>;

/** The value of a field, worked out where nobody types it. */
export function useShownValue({ field, path, at, value: held }: Props): unknown {
  const { form } = useOpenForm();
  const workOut = field.value;
  const value = workOut ? workOut(at) : held;
  // Other fields may look at the value, so it stands in the record as soon as it is known.
  useEffect(() => {
    if (workOut) form.set({ [path]: value });
  }, [form, workOut, path, value]);
  return value;
}
