import { useEffect, useRef } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { isEmpty, toastIf, toastIfEmpty } from '@/forms/check';
import { fieldsNamed, reasonOnBehalf } from '@/forms/commonFields';
import type { Check, Field, FormDeclaration, Situation, ValueField } from '@/forms/declaration';
import { letters, long, mobileDigits } from '@/forms/rules';
import { RoleId } from '@/records/chain';
import { useRecords } from '@/records/useRecords';
import { resetTo } from '@/routes';
import { isAadhaarNumber } from '@/server/aadhaar';

import { childBirthYears } from '../couples/childBirths';
import type { Couple } from '../couples/couple';
import { coupleForm, type CoupleGiven } from '../couples/coupleForm';
import { family } from '../families/family';

import type { DiaryCouple, Variant } from './diaryCouple';

type Own = ValueField<DiaryCouple, CoupleGiven>;

/** A field of the couple's own form, with the `changes` that these forms make to it. */
const asInCouple = (name: keyof Couple, changes?: Pick<Own, 'required' | 'rules' | 'show' | 'onChange'>) =>
  ({ ...fieldsNamed(coupleForm, name)[0], ...changes }) as Own;

const nameRules = [letters(text('Name Contains Only Character'))];
const mobileLength = long(10, text('Please enter valid mobile number'), text('Too long'));

const ofMeeting: readonly Field<DiaryCouple, CoupleGiven>[] = [
  { kind: 'date', name: 'dateofMeeting', label: text('Meeting Date') },
  { kind: 'time', name: 'timeofAttendance', label: text('Time of attendance') },
];

const doNotAddUp = ({ values }: Situation<DiaryCouple, unknown>) =>
  values.survivingChild > 0 &&
  Number(values.survivingChild) !== Number(values.girlCount) + Number(values.boyCount);

const fieldsOf = (variant: Variant): Field<DiaryCouple, CoupleGiven>[] => [
  ...(variant.isMeeting ? ofMeeting : []),
  variant.family === 'picked'
    ? asInCouple('familyMbrId')
    : {
        kind: 'text',
        name: 'familyMbrId',
        label: text('Family ID'),
        required: text('Please Enter Family ID_typed'),
      },
  asInCouple('femaleName', { rules: nameRules }),
  {
    kind: 'name',
    name: 'hofName',
    label: text('Name of Head Member in the Family'),
    required: text('Please Enter Name of Head Member in the Family_typed'),
    rules: nameRules,
    onChange: ({ values, set }) => values.isHofHusband && set({ husbandName: values.hofName }),
  },
  {
    kind: 'aadhaar',
    name: 'aadharNo',
    label: ({ values }) =>
      values.encrAadharNo && !values.aadharNo
        ? text('Aadhaar Number (already stored)')
        : text('Aadhaar Number'),
    required: ({ values }) => (values.encrAadharNo ? undefined : text('Please Enter Aadhar Number')),
    rules: [(typed) => (isAadhaarNumber(typed) ? undefined : text('Aadhar Number Must be 12 Digits'))],
    // A new number drops the cipher of the old one, which the server would go on reading.
    onChange: ({ set }) => set({ encrAadharNo: null }),
  },
  asInCouple('mobNo', {
    rules: [mobileLength, mobileDigits(variant.wrongMobile)],
  }),
  asInCouple('dob'),
  asInCouple('age', { required: undefined }),
  asInCouple('isMarried', { required: undefined }),
  asInCouple('isHofHusband'),
  asInCouple('husbandName', { required: undefined }),
  asInCouple('marriageDate', { required: undefined }),
  {
    kind: 'number',
    name: 'survivingChild',
    label: text('No. of Surviving Child'),
    maxLength: 2,
    required: text('Please Enter Number of Surviving Child'),
    // A field that she has emptied changes nothing yet: she is about to type another number.
    onChange: (hand) => !isEmpty(hand.values.survivingChild) && asInCouple('survivingChild').onChange?.(hand),
  },
  asInCouple('girlCount'),
  asInCouple('boyCount'),
  childBirthYears,
  // The means of family planning are not asked for here, and stay as they are.
  asInCouple('isFamilyPlanning', { show: undefined, onChange: undefined }),
  {
    ...reasonOnBehalf,
    show: ({ mode, role }) => (mode === 'new' || mode === 'edit') && role !== RoleId.KORVEL_RURAL,
  },
];

const checksOf = (variant: Variant): Check<DiaryCouple, CoupleGiven>[] => [
  toastIfEmpty(
    'familyMbrId',
    variant.family === 'picked'
      ? text('Please Select Family Member ID')
      : text('Please Select Family Member ID_typed'),
  ),
  toastIfEmpty('femaleName', text('Please Enter Female Name')),
  toastIfEmpty('hofName', text('Please Enter Head Member in the Family')),
  toastIf(
    'aadharNo',
    ({ values }) => !values.aadharNo && !values.encrAadharNo,
    text('Please Enter Aadhaar Number'),
  ),
  toastIfEmpty('mobNo', text('Please Enter Mobile Number')),
  toastIfEmpty('dob', text('Please Enter Date Of Birth')),
  toastIf(
    'survivingChild',
    ({ values }) => isEmpty(values.survivingChild),
    text('Please Enter Number of Surviving Child'),
  ),
  toastIf(
    'girlCount',
    (at) => doNotAddUp(at) && !at.values.girlCount,
    text('Please Enter Number of Girl Child'),
  ),
  toastIf(
    'boyCount',
    (at) => doNotAddUp(at) && !at.values.boyCount,
    text('Please Enter Number of Boy Child'),
  ),
  toastIf(
    'ecChildBirthDetail',
    ({ values }) => values.survivingChild > 0 && !values.ecChildBirthDetail.some(({ childDob }) => childDob),
    text('Please Enter Surviving child date of birth details'),
  ),
  toastIf(
    'workingReasonOnbehalfOthers',
    ({ values, role }) => variant.reminded.includes(role) && isEmpty(values.workingReasonOnbehalfOthers),
    text('Please Enter Working Reason Onbehalf Others'),
  ),
];

export const formOf = (variant: Variant): FormDeclaration<DiaryCouple, CoupleGiven> => ({
  name: variant.name,
  fields: fieldsOf(variant),
  checks: checksOf(variant),
});

/** Brings the worker's households, and says once if she has none. */
export function useFamilyNotice(isWanted: boolean): void {
  const { records, loading, problem } = useRecords(family);
  const isDue = isWanted && !loading && !problem && records.length === 0;
  const isSaid = useRef(false);
  useEffect(() => {
    if (!isDue || isSaid.current) return;
    isSaid.current = true;
    AppOkAlert(t('Please register family'));
  }, [isDue]);
}

/** Opens the list of couples, where a save on one of these forms ends. */
export const toCouples = (): void => resetTo('EligibleCoupleModuleListScreen', { formId: 2 });
