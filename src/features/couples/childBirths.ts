// When a couple's children were born: one entry for each surviving child.
import { text } from '@/base/texts';
import type { Field } from '@/forms/declaration';

import { birthYears, type Child, type Couple } from './couple';

const birthLabels = [
  text('Date of Birth of First Child'),
  text('Date of Birth of Second Child'),
  text('Date of Birth of Third Child'),
  text('Date of Birth of Fourth Child'),
  text('Date of Birth of Fifth Child'),
  text('Date of Birth of Sixth Child'),
  text('Date of Birth of Seventh Child'),
  text('Date of Birth of Eighth Child'),
  text('Date of Birth of Nineth Child'),
  text('Date of Birth of Tenth Child'),
];
export const getChildDobName = (index: number): string => birthLabels[index] ?? '';

const birth = {
  name: 'childDob',
  label: ({ index }: { index: number }) => getChildDobName(index),
  required: text('Please fill missing date of birth of surviving child'),
} as const;

const perChild = (field: Field<Child, unknown>): Field<Couple, unknown> => ({
  kind: 'rows',
  name: 'ecChildBirthDetail',
  label: '',
  count: ({ values }) => values.survivingChild,
  fields: [field],
});

/** Asks for the year alone, which is what most mothers know. */
export const childBirthYears = perChild({
  ...birth,
  kind: 'choice',
  items: ({ values }) => birthYears(values.childDob),
});

/**
 * Asks for the day, in a calendar.
 * Ages and age group are worked out alike from a year and from a day. No form in the app has it.
 */
export const embedDateOfBirth = perChild({
  ...birth,
  kind: 'date',
  from: () => '2000-01-01',
  to: () => new Date(),
});
