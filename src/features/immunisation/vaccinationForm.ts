import { DateHelper } from '@/base/dates';
import { text } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';
import { alertIfEmpty, alertIfWrong } from '@/forms/check';
import { reasonOnBehalf } from '@/forms/commonFields';
import type { FormDeclaration } from '@/forms/declaration';
import { mobileDigits } from '@/forms/rules';
import { isPhoneKey } from '@/records/needs';
import type { Listed } from '@/records/rows';

import type { Birth } from '../births-deaths/birth';

import { FamilyTola } from './FamilyTola';
import { VaccineTables } from './VaccineTables';
import type { Entered } from './groups';
import { takenFrom, type VaccinationRecord, type Vaccine } from './vaccination';

interface ChildItem extends PickItem {
  birth: Birth;
}

/** Mother and birthday tell namesakes apart. A birth that is not sent yet goes by its key on this phone. */
export const childChoices = (births: readonly Listed<Birth>[]): ChildItem[] =>
  births.map((birth) => ({
    id: Number(birth.id) || birth.rowKey,
    label: [birth.childName, birth.motherName, DateHelper.formatToOnlyDate(birth.dob)]
      .filter(Boolean)
      .join(' · '),
    birth,
  }));

export interface Given {
  children: readonly ChildItem[];
  /** Other records that the server's schedule may not know of yet. */
  entered: readonly Entered[];
  /** The open record's vaccines that the server has already. */
  accepted: readonly Vaccine[];
  /** Those among them for which she has entered another day, which the server has not taken. */
  redated: readonly Vaccine[];
}

const validNumber = mobileDigits(text('Please Enter Valid Number'));

export const vaccinationForm: FormDeclaration<VaccinationRecord, Given> = {
  name: 'childVaccination',
  fields: [
    {
      kind: 'choice',
      name: 'childId',
      label: text('Select Child'),
      show: ({ mode }) => mode === 'new',
      items: ({ given }) => given.children,
      fill: (item) => takenFrom((item as ChildItem).birth),
      clears: ['vaccinList'],
      required: text('Please Select Child'),
    },
    {
      kind: 'text',
      name: 'beneficiaryName',
      label: text('Beneficiary Name'),
      required: text('Please Enter Name'),
    },
    { kind: 'own', part: VaccineTables },
    {
      kind: 'shown',
      name: 'familyMbrId',
      label: text('Family ID'),
      show: ({ values }) => !!values.familyMbrId && !isPhoneKey(values.familyMbrId),
    },
    {
      kind: 'choice',
      name: 'genderId',
      label: text('Gender'),
      items: 'gendersList',
      required: text('Please Select Gender'),
      half: true,
    },
    {
      kind: 'digits',
      name: 'age',
      label: text('Age'),
      maxLength: 2,
      required: text('Please Select Age'),
      half: true,
    },
    {
      kind: 'text',
      name: 'guardianName',
      label: text('Name of Mother / Father / Husband'),
      required: text('Please Enter Name of your Father or mother or Husband'),
    },
    { kind: 'text', name: 'tolaName', label: text('Tola Name'), show: ({ urban }) => !urban },
    { kind: 'own', part: FamilyTola, show: ({ urban, values }) => !urban && !!values.familyMbrId },
    {
      kind: 'choice',
      name: 'casteId',
      label: text('Caste'),
      items: 'castesList',
      required: text('Please Select Caste'),
      half: true,
    },
    {
      kind: 'choice',
      name: 'religionId',
      label: text('Religion'),
      items: 'religionsList',
      required: text('Please Select Religion'),
      half: true,
    },
    {
      kind: 'mobile',
      name: 'mobNo',
      label: text('Mobile Number'),
      // Records from the due lists have no number, and are corrected in this form, too.
      required: ({ values }) =>
        values.isSessionVaccination ? undefined : text('Please Enter Mobile Number'),
      rules: [validNumber],
    },
    reasonOnBehalf,
  ],
  checks: [
    alertIfWrong(
      'beneficiaryName',
      'genderId',
      'age',
      'guardianName',
      'tolaName',
      'casteId',
      'religionId',
      'childId',
      'mobNo',
      'workingReasonOnbehalfOthers',
    ),
    alertIfEmpty('vaccinList', text('Please add a vaccine first')),
  ],
};
