import { text } from '@/base/texts';
import { alertIfWrong } from '@/forms/check';
import type { Field, FormDeclaration, Rule, Situation, ValueField } from '@/forms/declaration';

import { periodFields, placeAndPeriod } from './period';
import { hbncCounts, type HbncCount, type HbncReport, type Problem } from './report';

interface Given {
  /** The workers under the user when the form opened. */
  korvelCount: number;
}
type CountRule = Rule<HbncReport, Given>;

/** Refuses a count above another one. While that one is empty, only its own message is shown. */
const atMost =
  (bound: (at: Situation<HbncReport, Given>) => number | null, message: string): CountRule =>
  (value, at) =>
    Number(value) > (bound(at) ?? Infinity) ? message : undefined;

const count = (
  name: HbncCount,
  label: string,
  required: string,
  ...rules: CountRule[]
): ValueField<HbncReport, Given> => ({ kind: 'number', name, label, required, rules, maxLength: 4 });

const withinLiveBirths = atMost(
  ({ values }) => values.newbornReported,
  text("Value can't be greater than live births in the korvel catchment area (Home/Instuition)"),
);

const problem = (
  name: Problem,
  label: string,
  says: Record<'identified' | 'referred' | 'tooMany', string>,
): Field<HbncReport, Given> => ({
  kind: 'gridRow',
  label,
  cells: [
    count(`${name}Idfd`, text('Identified'), says.identified, withinLiveBirths),
    count(
      `${name}Rfrd`,
      text('Referred'),
      says.referred,
      atMost(({ values }) => values[`${name}Idfd`], says.tooMany),
    ),
  ],
});

export const hbncForm: FormDeclaration<HbncReport, Given> = {
  name: 'hbnc',
  fields: [
    ...periodFields('getValidMonths'),
    { kind: 'shown', name: 'totalKorvel', label: text('Total No. of Korvels') },
    count(
      'stillBirthCount',
      text('Still births in the Korvel catchment area (Home/Institution)'),
      text('Please Enter Still births in the Korvel catchment area (Home/Intuition)'),
    ),
    count(
      'mdrCount',
      text('Number of MDR(Maternal Death)'),
      text('Please Enter Number of MDR(Maternal Death)'),
    ),
    count(
      'hvKorvel',
      text('No. of Korvel Started doing home visit'),
      text('Please Enter No. of Korvel Started doing home visit'),
      // An opened report has the workers of its own month.
      atMost(
        ({ values, given }) => values.totalKorvel ?? given.korvelCount,
        text('Value must be less than number of Korvels'),
      ),
    ),
    count(
      'newbornReported',
      text('Live births in the Korvel catchment area (Home/Institution)'),
      text('Please Enter Live births in the Korvel catchment area (Home/Intuition)'),
    ),
    count(
      'newbornHvHbnc',
      text('No. of New borns received all scheduled home visits under HBNC'),
      text('Please Enter No. of New borns received all scheduled home visits under HBNC'),
    ),
    problem('newborn', text('No. of Preterm (Less than 8 Month 14 Days) Newborn'), {
      identified: text('Please Enter No. of Preterm (Less than 8 Month 14 Days) Newborn identified'),
      referred: text('Please Enter No. of Preterm (Less than 8 Month 14 Days) Newborn referred'),
      tooMany: text('Value must be less than Preterm (Less than 8 Month 14 Days) Newborn identified'),
    }),
    problem('lowBirth', text('No. of LBW Newborn'), {
      identified: text('Please Enter No. of LBW Newborn identified'),
      referred: text('Please Enter No. of LBW Newborn referred'),
      tooMany: text('Value must be less than LBW Newborn identified'),
    }),
    problem('visibleBrt', text('No. of Visible Birth Defect'), {
      identified: text('Please Enter No. of Visible Birth Defect identified'),
      referred: text('Please Enter No. of Visible Birth Defect referred'),
      tooMany: text('Value must be less than Visible Birth Defect identified'),
    }),
    problem('newbornBfeed', text('No. of Newborn having Problem in breastFeeding'), {
      identified: text('Please Enter No. of Newborn having Problem in breastFeeding'),
      referred: text('Please Enter No. of Newborn referred having Problem in breastFeeding'),
      tooMany: text('Value must be less than Newborn having Problem in breastFeeding'),
    }),
    problem('sepsis', text('No. of Sepsis Cases'), {
      identified: text('Please Enter No. of Sepsis Cases Identified'),
      referred: text('Please Enter No. of Sepsis Cases Referred'),
      tooMany: text('Value must be less than No. of Sepsis Cases Identified'),
    }),
    problem('sick', text('No. of sick Newborn'), {
      identified: text('Please Enter No. of sick Newborn identified'),
      referred: text('Please Enter No. of sick Newborn referred'),
      tooMany: text('Value must be less than sick Newborn identified'),
    }),
    problem('pneumonia', text('No. of Pneumonia Newborn'), {
      identified: text('Please Enter No. of Pneumonia Newborn identified'),
      referred: text('Please Enter No. of Pneumonia Newborn referred'),
      tooMany: text('Value must be less than Pneumonia Newborn identified'),
    }),
    problem('diarrohea', text('No. of Newborn with Diarrhoea'), {
      identified: text('Please Enter No. of Newborn identified with Diarrohea'),
      referred: text('Please Enter No. of Newborn identified with Diarrohea referred'),
      tooMany: text('Value must be less than Newborn identified with Diarrohea'),
    }),
    count(
      'death_0_42_days',
      text('No. of Newborn death reported under HBNC (0 - 42 Days)'),
      text('Please Enter No. of Newborn death reported under HBNC (0 - 42 Days)'),
    ),
    count(
      'death_43_1_year',
      text('No. of Newborn death reported under HBNC (43 Days - 1 Year)'),
      text('Please Enter No. of Newborn death reported under HBNC (43 Days - 1 Year)'),
    ),
    count(
      'death_1_5_year',
      text('No. of child death reported under HBYC (Above 1 Year - 5 Years)'),
      text('Please Enter No. of child death reported under HBYC (Above 1 Year - 5 Years)'),
    ),
    count(
      'sncuDischarge',
      text('SNCU discharges followed up'),
      text('Please Enter SNCU discharges followed up'),
    ),
  ],
  checks: [...placeAndPeriod, alertIfWrong(...hbncCounts)],
};
