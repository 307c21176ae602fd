import { useMemo } from 'react';

import type { LiveText } from '@/components/fields/liveText';

import { useOpenForm } from '../useFormHand';

export const shownText = (value: unknown): string => String(value ?? '');

/** A value of the form as text, for a box that follows it without the field around it being drawn again. */
export function useLiveValue(path: string, asText: (value: unknown) => string): LiveText {
  const { form } = useOpenForm();
  return useMemo(
    () => ({ read: () => asText(form.value(path)), follow: (changed) => form.followName(path, changed) }),
    [form, path, asText],
  );
}
