// What the forms of registration, visit and delivery have in common.
import { useEffect } from 'react';

import { DateHelper } from '@/base/dates';
import { text } from '@/base/texts';
import type { Field, Situation } from '@/forms/declaration';
import { atLeast, atMost } from '@/forms/rules';
import { useFormHand, useOpenForm } from '@/forms/useFormHand';

import { statusShown, type Measured, type OfWoman, type PregnantWoman } from './pregnantWoman';

/**
 * Keeps values of a new record as they follow from others. Copied once at the choice of the woman, they would be
 * lost or stale in a draft, which holds no Aadhaar number.
 */
export function following<Values extends object, Given>(
  workOut: (at: Situation<Values, Given>) => Partial<Values> | undefined,
): Field<Values, Given> {
  function Following() {
    const { form } = useOpenForm();
    const at = useFormHand<Values, Given>();
    const stale = Object.entries(workOut(at) ?? {}).filter(
      ([name, value]) => at.values[name as keyof Values] !== value,
    );
    useEffect(() => form.set(Object.fromEntries(stale)));
    return null;
  }
  return { kind: 'own', part: Following, show: ({ mode }) => mode === 'new' };
}

/** Her Aadhaar number is only read here: it is corrected in the record of her couple. */
export const herAadhaar = {
  kind: 'aadhaar',
  name: 'encrAadharNo',
  label: text('Aadhaar No.'),
  lock: () => true,
  rules: [],
} as const satisfies Field<OfWoman, unknown>;

export const shownDate = <Name extends string>(name: Name, label: string) => ({
  kind: 'shown' as const,
  name,
  label,
  reads: ({ values }: Situation<Record<Name, string | null>, unknown>) =>
    DateHelper.formatToOnlyDate(values[name]),
});

export const dueDateShown = shownDate('eddDate', text('Estimated Date of Delivery (EDD)'));

export const threeDigits = { kind: 'digits', maxLength: 3 } as const;

export const status = {
  kind: 'shown',
  name: 'pwStatus',
  label: text('Pregnant Woman Status'),
  reads: ({ values }) => statusShown(values) ?? '',
} as const satisfies Field<Pick<PregnantWoman, 'pwStatus'>, unknown>;

export const height = {
  ...threeDigits,
  name: 'height',
  label: text('Height'),
  placeholder: text('Height in cms'),
  rules: [atMost(240, text('Height must be less than 240'))],
} as const satisfies Field<Measured, unknown>;

export const weightHeading = { kind: 'heading', label: text('Weight') } as const;

export const kilograms = {
  ...threeDigits,
  name: 'weightKg',
  label: text('Kg'),
  half: true,
  rules: [
    atLeast(30, text('Weight must be at least 30 kg')),
    atMost(150, text('Weight must be at most 150 kg')),
  ],
} as const satisfies Field<Measured, unknown>;

export const grams = {
  ...threeDigits,
  name: 'weightGrm',
  label: text('Grams'),
  half: true,
  rules: [
    atLeast(0, text('Weight must be at least 0')),
    atMost(999, text('Weight must be less than or equal to 999')),
  ],
} as const satisfies Field<Measured, unknown>;

/** A record that the server does not know yet is saved, not updated. */
export const buttonFor = (opened?: OfWoman): string | undefined => (opened?.id ? undefined : text('Save'));
