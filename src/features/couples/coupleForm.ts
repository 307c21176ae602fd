import { useMemo } from 'react';

import { DateHelper } from '@/base/dates';
import { text } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';
import { alertIf, alertIfWrong, marked, toastIf, toastIfEmpty } from '@/forms/check';
import { aadhaarFirstDigit, aadhaarField, aadhaarSameDigits, reasonOnBehalf } from '@/forms/commonFields';
import type { FormDeclaration } from '@/forms/declaration';
import { usePickList } from '@/state/pickLists';

import { familyChoice, useFamilies, type FamilyItem } from '../families/familyChoice';

import { childBirthYears } from './childBirths';
import { ageOf, headAsHusband, lastMethod, type Couple } from './couple';
import { pregnancyQuestion } from './pregnancyQuestion';

/** What the screen hands to the form beside the record. */
export interface CoupleGiven {
  families: readonly FamilyItem[];
  methods: readonly PickItem[];
}

/** The date picker for her birth opens this many years back, near most women's birth year. */
const USUAL_AGE = 25;
const usualBirth = () => {
  const today = new Date();
  return new Date(today.getFullYear() - USUAL_AGE, today.getMonth(), 1);
};

const datesKnown = ({ ecChildBirthDetail }: Couple) =>
  ecChildBirthDetail.filter(({ childDob }) => childDob).length;

export const coupleForm: FormDeclaration<Couple, CoupleGiven> = {
  name: 'couple',
  fields: [
    {
      ...familyChoice,
      required: text('Please Enter Family ID'),
      onChange: ({ values, set }) => set(headAsHusband(values)),
    },
    {
      kind: 'name',
      name: 'femaleName',
      label: text('Name of Female'),
      required: text('Please Enter Name of Female'),
    },
    aadhaarField,
    {
      kind: 'mobile',
      name: 'mobNo',
      label: text('Mobile Number'),
      required: text('Please Enter Mobile Number'),
    },
    {
      kind: 'date',
      name: 'dob',
      label: text('Date of Birth'),
      to: () => new Date(),
      opensOn: usualBirth,
      required: text('Please Choose Date of Birth'),
    },
    {
      kind: 'shown',
      name: 'age',
      label: text('Age'),
      value: ({ values }) => ageOf(values).age,
      required: text('Please Enter Age'),
    },
    {
      kind: 'yesNo',
      name: 'isMarried',
      label: text('Is the woman married'),
      required: text('Please Select married or not'),
      onChange: ({ values, set }) =>
        set(
          values.isMarried
            ? headAsHusband(values)
            : { isHofHusband: false, husbandName: null, marriageDate: null },
        ),
    },
    {
      kind: 'shown',
      name: 'hofName',
      label: text('Name of Head Member in the Family'),
      required: text('Please Enter Name of Head Member in the Family'),
    },
    {
      kind: 'yesNo',
      name: 'isHofHusband',
      label: text('Is Head of the Family is the Husband?'),
      show: ({ values }) => values.isMarried,
      onChange: ({ values, set }) => set({ husbandName: values.isHofHusband ? values.hofName : null }),
    },
    {
      kind: 'text',
      name: 'husbandName',
      label: text('Husband Name'),
      show: ({ values }) => values.isMarried,
      lock: ({ values }) => values.isHofHusband,
      // No visit to her can be saved without it, and an approved couple is only read.
      required: text('Please Enter Husband Name'),
    },
    {
      kind: 'date',
      name: 'marriageDate',
      label: text('Date of Marriage'),
      show: ({ values }) => values.isMarried,
      from: ({ values }) => values.dob,
      to: () => new Date(),
      required: text('Please Choose Date of Marriage'),
    },
    {
      kind: 'count',
      name: 'survivingChild',
      label: text('No. of Surviving Child'),
      required: text('Please Enter No. of Surviving Child'),
      onChange: ({ values: { survivingChild, girlCount, boyCount }, set }) =>
        set({
          girlCount: Math.min(girlCount, survivingChild),
          boyCount: Math.min(boyCount, survivingChild),
        }),
    },
    {
      kind: 'count',
      name: 'girlCount',
      label: text('No. of Girl Child'),
      show: ({ values }) => values.survivingChild > 0,
      max: ({ values }) => values.survivingChild,
      half: true,
    },
    {
      kind: 'count',
      name: 'boyCount',
      label: text('No. of Boy Child'),
      show: ({ values }) => values.survivingChild > 0,
      max: ({ values }) => values.survivingChild,
      half: true,
    },
    childBirthYears,
    pregnancyQuestion(text('Please Choose Pregnant for first child Yes (or) No')),
    {
      kind: 'yesNo',
      name: 'isFamilyPlanning',
      label: text('Has the couple used any means of family planning?'),
      show: ({ values }) => !values.isPregnant,
      required: text('Please choose Your Family Planning Yes (or) No'),
      onChange: ({ values, set }) =>
        set({ ecRegConMethodList: marked(values.ecRegConMethodList, 'isDeleted') }),
    },
    {
      kind: 'choices',
      name: 'ecRegConMethodList',
      label: text('Family planning methods'),
      button: text('Select Instruments'),
      items: ({ given }) => given.methods,
      show: ({ values }) => !values.isPregnant && typeof values.isFamilyPlanning === 'boolean',
      idKey: 'conMethodId',
      entry: { id: 0, ecId: 0 },
      removedKey: 'isDeleted',
      onChange: ({ values, set }) => set(lastMethod(values)),
    },
    {
      kind: 'shown',
      name: 'enrollmentDate',
      label: text('Enrollment date'),
      reads: ({ values }) => DateHelper.formatToOnlyDate(values.enrollmentDate),
      required: text('Enrollment Date is required'),
    },
    reasonOnBehalf,
  ],
  checks: [
    aadhaarSameDigits,
    toastIfEmpty('familyMbrId', text('Please Select Family Member ID')),
    toastIfEmpty('femaleName', text('Please Enter Female Name')),
    toastIfEmpty('hofName', text('Please Enter Head Member in the Family')),
    toastIfEmpty('encrAadharNo', text('Please Enter Aadhaar Number')),
    toastIfEmpty('mobNo', text('Please Enter Mobile Number')),
    toastIfEmpty('dob', text('Please Enter Date Of Birth')),
    toastIf(
      'girlCount',
      ({ values }) => values.survivingChild !== values.girlCount + values.boyCount,
      text('Total Surviving Child should be equal to Sum of Girl Child and Boy Child'),
    ),
    toastIf(
      'ecChildBirthDetail',
      ({ values, mode }) => mode === 'new' && values.survivingChild > 0 && datesKnown(values) === 0,
      text('Please Enter Surviving child date of birth details'),
    ),
    alertIf(
      'ecChildBirthDetail',
      ({ values }) => datesKnown(values) < values.survivingChild,
      text('Please fill missing date of birth of surviving child'),
    ),
    alertIfWrong('familyMbrId', 'femaleName', 'hofName', 'mobNo', 'dob', 'isPregnant', 'marriageDate'),
    alertIfWrong('husbandName'),
    aadhaarFirstDigit,
    alertIfWrong('enrollmentDate', 'workingReasonOnbehalfOthers'),
  ],
};

/** The registration offers only the methods up to this id: the others are asked for at visits. */
const ASKED = 10;

/** The lists that the form chooses from. */
export function useCoupleGiven(opened?: Couple): CoupleGiven {
  const families = useFamilies(opened);
  const list = usePickList('conMethodsList');
  return { families, methods: useMemo(() => list.filter(({ id }) => Number(id) <= ASKED), [list]) };
}
