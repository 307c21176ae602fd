import { DateUtils } from '@/base/dates';
import { text } from '@/base/texts';
import { alertIfEmpty, alertIfWrong } from '@/forms/check';
import type { FormDeclaration, Situation } from '@/forms/declaration';
import { genders } from '@/forms/options';

import { ChildChoice } from './ChildParts';
import { FollowUp } from './FollowUp';
import { admitDate, centre, noChild, referralDetails, referrer, today, type Given } from './sections';
import { hasLeftCentre, lastDischarge, type CaseValues } from './treatment';
import { alertIfMissing, anyReading, noSugar, reading, sugarMessage } from './vitals';

const lockedIfGiven = <Name extends keyof CaseValues>(name: Name) => ({
  name,
  lock: ({ values }: Situation<CaseValues, Given>) => values.settled.includes(name),
});

const longText = { kind: 'text', lines: 4, maxLength: 600 } as const;

export const caseForm: FormDeclaration<CaseValues, Given> = {
  name: 'mtcCase',
  fields: [
    { kind: 'page', label: text('Child Information') },
    { kind: 'own', part: ChildChoice },
    centre,
    {
      kind: 'text',
      ...lockedIfGiven('childName'),
      label: text('Child Name'),
      required: text('Please Enter Child Name'),
    },
    {
      kind: 'date',
      ...lockedIfGiven('dob'),
      label: text('Date of Birth'),
      to: today,
      required: text('Please Enter Date of birth'),
    },
    {
      kind: 'number',
      ...lockedIfGiven('childAge'),
      label: text('Age(In months)'),
      required: text('Please Enter Child Age'),
    },
    {
      kind: 'options',
      ...lockedIfGiven('genderId'),
      label: text('Gender'),
      items: genders,
      required: text('Please Select Gender'),
    },
    {
      kind: 'text',
      ...lockedIfGiven('motherName'),
      label: text('Mother Name'),
      required: text('Please Enter Mother name'),
    },
    { ...referrer, ...lockedIfGiven('referredBy'), required: text('Please Enter Reffered name') },
    ...referralDetails('PickerModalSymptomsContainerMtcEdit'),

    { kind: 'page', label: text('Admission') },
    admitDate,
    anyReading('weight', 'addmWeight'),
    anyReading('height', 'addmHeight', 100),
    anyReading('whsd', 'addmWhsdScore', 10),
    anyReading('muac', 'addmMuac'),
    anyReading('hb', 'addmHb', 12),
    anyReading('sugar', 'addmSugar', 10),

    { kind: 'page', label: text('Discharge') },
    {
      kind: 'date',
      name: 'dischargeDate',
      label: text('Discharge Date'),
      star: true,
      from: ({ values }) => DateUtils.addDays(values.addmDate, 1),
      to: ({ values }) => lastDischarge(values),
    },
    reading('weight', 'dischargeWeight', 5),
    // Room for the decimal: with three characters, 68.5 cm would be 68, and 12.1 cm would be 12.
    reading('height', 'dischargeHeight', 5),
    reading('whsd', 'dischargeWhsdScore', 3),
    reading('muac', 'dischargeMuac', 4),
    reading('hb', 'dischargeHb', 10, { star: false }),
    reading('sugar', 'dischargeSugar', 3, {
      star: false,
      required: ({ given }) => (hasLeftCentre(given) ? undefined : noSugar),
      rules: [(value, { given }) => (hasLeftCentre(given) ? undefined : sugarMessage(value))],
    }),
    { ...longText, name: 'diagonsis', label: text('Diagnosis') },

    { kind: 'page', label: text('Diet') },
    { ...longText, name: 'diet', label: text('Food Recommendations'), star: true },
    { ...longText, name: 'dietPlan', label: text('Quantity & Frequency'), star: true },

    { kind: 'page', label: text('Medicine') },
    { kind: 'heading', label: text('Iron Syrup') },
    reading('syrup', 'ironSyrupQty', 600, { star: false }),
    { kind: 'signed', name: 'ironSyrupDay', label: text('Days'), maxLength: 600, half: true },
    { kind: 'text', name: 'otherRemarks', label: text('Remarks'), maxLength: 600 },

    { kind: 'page', label: text('Follow Up') },
    { kind: 'own', part: FollowUp },
  ],
  checks: [
    noChild,
    alertIfWrong('centerName', 'childName', 'dob', 'childAge', 'genderId', 'motherName'),
    alertIfWrong('samNo', 'registerNo', 'referredBy', 'referralDate', 'phoneNo'),
    alertIfEmpty('dischargeDate', text('Please Enter discharge date')),
    alertIfMissing('dischargeWeight', text('Please Enter Weight in Grams')),
    alertIfMissing('dischargeHeight', text('Please Enter Height in Cms')),
    alertIfMissing('dischargeWhsdScore', text('Please Enter W/H SD score')),
    alertIfMissing('dischargeMuac', text('Please Enter MUAC in cms')),
  ],
};
