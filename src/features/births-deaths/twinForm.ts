import { text } from '@/base/texts';
import { alertIf, alertIfWrong } from '@/forms/check';
import type { Check, FormDeclaration } from '@/forms/declaration';
import { genders } from '@/forms/options';

import { StatusChoice } from './StatusChoice';
import { inKilograms, type TwinFields } from './birth';
import { lacksIllness, type BirthStatusEntry } from './statuses';

interface Born {
  birthStatusList: readonly BirthStatusEntry[];
}
export type Twin = TwinFields & Born;

/** The checks of a child's statuses, for the first child and for its twin. */
export const statusChecks: readonly Check<Born, unknown>[] = [
  alertIf(
    'birthStatusList',
    ({ values }) => !values.birthStatusList.length,
    text('Please select birth status'),
  ),
  alertIf(
    'birthStatusList',
    ({ values }) => lacksIllness(values.birthStatusList),
    text('Please select type of illness'),
  ),
];

export const twinForm: FormDeclaration<Twin> = {
  name: 'twin',
  fields: [
    { kind: 'text', name: 'childName2', label: text('Name of the Twin') },
    {
      kind: 'time',
      name: 'brTime2',
      label: text("Twin's Time of Birth"),
      required: text('Please Select Time'),
    },
    {
      kind: 'number',
      name: 'brWeightGram2',
      label: text("Twin's Weight in Grams"),
      maxLength: 4,
      required: text('Please Enter Grams'),
    },
    {
      kind: 'shown',
      name: 'brWeightKg2',
      label: text('Weight in Kg'),
      value: ({ values }) => inKilograms(values.brWeightGram2),
    },
    {
      kind: 'options',
      name: 'genderId2',
      label: text("Twin's Gender"),
      items: genders,
      required: text('Please Select Gender'),
    },
    { kind: 'own', part: StatusChoice },
  ],
  checks: [
    alertIfWrong('brTime2'),
    alertIf('brWeightGram2', ({ values }) => !values.brWeightGram2, text('Please Enter Grams')),
    alertIfWrong('genderId2'),
    ...statusChecks,
  ],
};
