// Fields that the referral form and the case form share.
import { remove_years } from '@/base/dates';
import { t, text } from '@/base/texts';
import type { PickerName } from '@/components/pickers/openPicker';
import { alertIfEmpty } from '@/forms/check';
import type { Check, Field } from '@/forms/declaration';
import { mobileNumber } from '@/forms/rules';
import { asItems } from '@/records/queries';

import { symptomList } from './lookups';
import { noSymptom, type CaseValues } from './treatment';

export interface Given {
  approval: boolean;
  /** How far the child's treatment had come when the form opened. */
  isAdmitted: boolean;
  isDischarged: boolean;
}

type CaseField = Field<CaseValues, Given>;

export const today = () => new Date();

export const noChild: Check<CaseValues, Given> = alertIfEmpty('childId', text('Please Enter Child Id'));

export const centre: CaseField = {
  kind: 'text',
  name: 'centerName',
  label: text('Center Name'),
  required: text('Please Enter Center name'),
};

export const referrer = {
  kind: 'text',
  name: 'referredBy',
  label: text('Reffered Name'),
  maxLength: 600,
} as const;

export const referralDetails = (picker: PickerName): CaseField[] => [
  {
    kind: 'date',
    name: 'referralDate',
    label: text('Reffered To MTC Date'),
    to: today,
    required: text('Please Enter Reffered date'),
  },
  {
    kind: 'digits',
    name: 'samNo',
    label: text('SAM No.'),
    maxLength: 10,
    half: true,
    required: text('Please Enter SAM number'),
  },
  {
    kind: 'digits',
    name: 'registerNo',
    label: text('Register No.'),
    maxLength: 10,
    half: true,
    required: text('Please Enter Registration Number'),
  },
  {
    kind: 'mobile',
    name: 'phoneNo',
    label: text('Mobile Number'),
    star: true,
    rules: [mobileNumber(text('Please enter valid mobile number'), text('too long'))],
  },
  {
    kind: 'choices',
    name: 'symptoms',
    label: text('Symptoms'),
    button: text('Select Symptoms'),
    picker,
    pickerTitle: () => t('Select Instruments', { context: 'symptoms' }),
    query: () => symptomList(),
    // Without network the chosen symptoms still have their names.
    items: ({ values }) => asItems(values.symptoms, 'mtcSymptoms'),
    idKey: 'id',
    entry: ({ label, labelHindi }) => ({ mtcSymptoms: label, mtcSymptomsHn: labelHindi }),
    alone: ({ role, given }) => noSymptom(given.approval ? undefined : role),
  },
];

export const admitDate: CaseField = {
  kind: 'date',
  name: 'addmDate',
  label: text('Admit Date'),
  star: true,
  from: ({ values }) => values.referralDate || remove_years(today(), 1),
  to: today,
};
