import { text } from '@/base/texts';
import type { Rule, Situation } from '@/forms/declaration';
import { matches, mobileDigits } from '@/forms/rules';
import { RoleId } from '@/records/chain';

import { isVacantPost } from './profile';

type Values = Record<string, unknown>;

export interface ProfileGiven {
  /** Her own profile, a new worker's, or that of somebody whom she supervises. */
  whose: 'own' | 'new' | 'supervised';
  /** The role of the person whose profile it is; for a new one, the user's own. */
  profileRole: number;
  /** The form stands on `KorvelViewProfileScreen`. */
  isViewScreen?: boolean;
  /** The stored profile has villages, which stay where she takes every row out. */
  hadVillages?: boolean;
  /** The stored profile needed a fitness certificate already, and without network its files are not known. */
  fitnessUnseen?: boolean;
}

type At = Situation<Values, ProfileGiven>;

/** What a field of the worker's profile asks of its value: spread into the field's declaration. */
interface ProfileRule {
  required?: string | ((at: At) => string | undefined);
  rules?: Rule<Values, ProfileGiven>[];
}

export const length =
  (least: number, most: number, message: string): Rule<unknown, unknown> =>
  (value) => {
    const { length: characters } = String(value);
    return characters >= least && characters <= most ? undefined : message;
  };

export const alphanumeric = matches(
  /^[A-Za-z0-9\u0900-\u097F ][A-Za-z0-9\u0900-\u097F \\]+$/,
  text('Please enter alphanumeric only'),
);
const name = (message: string) => matches(/^[A-Za-z\u0900-\u097F. ][A-Za-z\u0900-\u097F. \\]+$/, message);
export const mobile = [
  length(10, Infinity, text('Please enter valid mobile number')),
  length(0, 10, text('too long')),
  mobileDigits(),
];

/** "None" is an answer too: it is kept as null, while an unanswered question is empty. */
const answered = (field: string, message: string, rules?: ProfileRule['rules']) => ({
  unanswered: message,
  required: ({ values }: At) => (values[field] === null ? undefined : message),
  rules,
});

/** Block supervisors may leave the answer open. */
const unlessBlockSupervisor = (message: string): ProfileRule => ({
  required: ({ role }) => (role === RoleId.BAF ? undefined : message),
});

const whenYes = (question: string, message: string): ProfileRule => ({
  required: ({ values }) => (values[question] === true ? message : undefined),
});

export const profileRules = {
  abha: {
    required: text('Please Enter your ABHA Id'),
    rules: [length(14, 14, text('Abha Id Must be 14 characters')), alphanumeric],
  },
  pmjjBy: { rules: [length(0, 20, text('PMJJBY Id Must be 20 characters')), alphanumeric] },
  pmsBy: { rules: [length(0, 25, text('PMSBY Id Must be 25 characters')), alphanumeric] },
  eprn: {
    required: text('Please Enter E-Shram Portal Id'),
    rules: [length(12, 12, text('EPRN Id Must be 12 characters')), alphanumeric],
  },
  name: {
    // A vacant post may stay so.
    required: ({ values }) => (isVacantPost(values) ? undefined : text('Please Enter KorvelName')),
    rules: [
      (value, at) =>
        name(
          at.given.isViewScreen ? text('name contains only character') : text('Name contains only character'),
        )(value),
    ],
  },
  mobile: { required: text('Please Enter your Personal Mobile Number'), rules: mobile },
  familyMob: { rules: mobile },
  dob: { required: text('Please Enter Date of Birth') },
  doj: { required: text('Please Enter Date of Joining') },
  fatherName: {
    required: text('Please Enter Father Name'),
    rules: [name(text('name contains only character'))],
  },
  motherName: {
    required: text('Please Enter Mother Name'),
    rules: [name(text('name contains only character'))],
  },
  maritalStatusId: { required: text('Please Choose Marital Status') },
  religionId: { required: text('Please Choose Religion') },
  isDisability: { required: text('Please Choose Disablity Yes (or) No') },
  disabilityTypeId: whenYes('isDisability', text('Please select disability type')),
  casteId: { required: text('Please Select Caste') },
  tolaName: {
    required: text('Please Enter Tola Name'),
    rules: [
      matches(/^[A-Za-z\u0900-\u097F ][A-Za-z\u0900-\u097F \\]+$/, text('name contains only character')),
    ],
  },
  edLevelId: { required: text('Please Select Education') },
  plaTrYear: answered('plaTrYear', text('Please Enter PLA Training')),
  hbncTrYear: answered('hbncTrYear', text('Please Select HBNC Training Year')),
  hbycTrYear: answered('hbycTrYear', text('Please Select HBYC Training Year')),
  ncdTrYear: answered('ncdTrYear', text('Please Select NCD Training Year')),
  cphcTrPC: answered('cphcTrPC', text('Please Select CPHC Trainings - Palliative Care Date')),
  ashaCertResult: answered('ashaCertResult', text('Please Enter Asha  Certification result')),
  cphcTrMH: answered('cphcTrMH', text('Please Select CPHC Trainings - Mental  Health Date')),
  cphcTrOH: answered('cphcTrOH', text('Please Select CPHC Trainings - Oral Health Date')),
  cphcTrEC: answered('cphcTrEC', text('Please Select CPHC Trainings - Eye')),
  cphcTrECY: answered('cphcTrECY', text('Please Select CPHC Trainings - Emergency')),
  cphcTrSC: answered('cphcTrSC', text('Please Select CPHC Trainings - Citizen care Year')),
  cphcTrENT: answered('cphcTrENT', text('Please Select CPHC Trainings - Eye or ENT Date')),
  ashaCertTrYear: answered('ashaCertTrYear', text('Please Select Asha  Certification Training Date')),
  drugKit: unlessBlockSupervisor(text('Please Choose Drug_Kit Yes (or) No')),
  hbncKit: unlessBlockSupervisor(text('Please Choose HBNC_Kit Yes (or) No')),
  hbycKit: unlessBlockSupervisor(text('Please Choose HBYC_Kit Yes (or) No')),
  cycle: unlessBlockSupervisor(text('Please Choose Cycle Yes (or) No')),
  aadharNo: {
    required: text('Please Enter Aadhar Number'),
    rules: [length(12, 12, text('Aadhar Number Must be 12 Digits'))],
  },
  ashaEnrNo: answered('ashaEnrNo', text('Please Enter Asha Enrollment Number'), [
    length(12, 12, text('Asha Enrollment Number Must be 12 Digits')),
  ]),
  korvelBadgeId: {
    required: ({ given }) =>
      given.whose === 'supervised' && given.profileRole === RoleId.KORVEL_RURAL
        ? text('Please Select Korvel Badge')
        : undefined,
  },
  korvelBandi: {
    required: ({ given, role }) =>
      given.whose === 'supervised' || role === RoleId.KORVEL_SATHI_RURAL || role === RoleId.KORVEL_SATHI_URBAN
        ? text('Select Korvel Bandi')
        : undefined,
  },
  eatRightTr: answered('eatRightTr', text('Please Select Eat Training Year')),
  isKorvelGcHolder: { required: text('Please select Gold card holder or not') },
  korvelGcNo: whenYes('isKorvelGcHolder', text('Please enter golden card number')),
  goldenCardCreated: { required: text('Please Select Korvel created Golden card or not') },
  goldenCardNo: whenYes('goldenCardCreated', text('Please enter count of golden card created')),
} satisfies Record<string, ProfileRule>;

/** What the profile form starts with: the whole opened profile, or one where every question is still open. */
export function profileStart(profile?: Values, tolaName = ''): Values {
  const known: Values = { tolaName, ...profile };
  return { ...Object.fromEntries(Object.keys(profileRules).map((field) => [field, ''])), ...known };
}
