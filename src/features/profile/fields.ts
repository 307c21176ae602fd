// What the profile forms share: each field's control and label. What a field demands is each form's own.
import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { sameId, type PickItem } from '@/components/pickers/items';
import { Common as icons } from '@/components/theme/images';
import { toastIfSameDigits } from '@/forms/commonFields';
import type { Field, Hand, Page, Situation, ValueField } from '@/forms/declaration';
import { worded } from '@/forms/options';
import type { ServerQuery } from '@/records/queries';

import { ProfilePhoto } from './ProfilePhoto';
import { ageOf, NONE, type OtherTraining, type Profile } from './profile';

type Shared = ValueField<Profile, unknown>;

const page = (label: string, icon: Page<Profile, unknown>['icon']) =>
  ({ kind: 'page', label, icon }) as const;

export const pages = {
  personal: page(text('Personal Details'), icons.PERSONAL_ICON),
  working: page(text('Working Profile'), icons.WORKING_ICON),
  support: page(text('Support Team'), icons.SUPPORT_ICON),
  qualification: page(text('Qualification'), icons.QUALIFICATION_ICON),
  training: page(text('Training'), icons.TRAINING_ICON),
  kits: page(text('KIT Available'), icons.KIT_ICON),
  social: page(text('Social Security Benefits'), icons.SOCIAL_ICON),
  goldenCard: page(text('Golden Card'), icons.WORKING_ICON),
};

const LAST_BIRTH = '2004-01-01';

/** Tells her when both mobile numbers are the same. The typed number stays. */
const unlessSame =
  (message: string) =>
  ({ values: { mobile, familyMob } }: Hand<Profile, unknown>) => {
    if (String(mobile).length === 10 && String(mobile) === String(familyMob)) AppOkAlert(t(message));
  };

const yesNo = (label: string) => ({ kind: 'yesNo', label }) as const;
const certificate = (label: string) => ({ kind: 'file', label, button: text('Upload') }) as const;

/** A "No" takes back the answer to the question that the "Yes" had opened. */
const opens = (label: string, ...clears: string[]) => ({ ...yesNo(label), clears });

type Unnamed<One> = One extends unknown ? Omit<One, 'name'> : never;

const controls = {
  photo: {
    kind: 'photo',
    label: text('Please Upload Your Recent Photo'),
    button: text('Upload'),
    shownBy: ProfilePhoto,
  },
  name: { kind: 'name', label: text('Name') },
  mobile: {
    kind: 'mobile',
    label: text('Personal Mobile Number'),
    onChange: unlessSame(text('Personal Mobile Number cannot be same as family mobile number')),
  },
  familyMob: {
    kind: 'mobile',
    label: text('Family Mobile Number'),
    onChange: unlessSame(text('Family mobile number cannot be same as personal mobile number')),
  },
  dob: {
    kind: 'date',
    label: text('Date of Birth'),
    from: '1955-01-01',
    to: LAST_BIRTH,
    opensOn: '1990-01-01',
    onChange: ({ values, set }) => set(ageOf(values.dob)),
  },
  doj: { kind: 'date', label: text('Date of Joining'), to: () => new Date() },
  fatherName: { kind: 'name', label: text('Father Name') },
  motherName: { kind: 'name', label: text('Mother Name') },
  gender: { kind: 'choice', label: text('Gender'), items: 'gendersList' },
  maritalStatusId: { kind: 'choice', label: text('Marital Status'), items: 'maritalStatusList' },
  religionId: { kind: 'choice', label: text('Religion'), items: 'religionsList' },
  casteId: { kind: 'choice', label: text('Caste'), items: 'castesList' },
  pvtgs: opens(text('Does she belong to a PVTG?'), 'pvtgsTypeId'),
  pvtgsTypeId: {
    kind: 'choice',
    label: text('PVTG Type'),
    items: 'pvtgsTypes',
    show: ({ values }) => !!values.pvtgs,
  },
  isDisability: opens(text('Does she have a disability?'), 'disabilityTypeId'),
  disabilityTypeId: {
    kind: 'choice',
    label: text('Disability Type'),
    items: 'disabilitiesList',
    show: ({ values }) => !!values.isDisability,
  },
  fitnessCertificate: certificate(text('Fitness Certificate')),
  disabilityCertificate: certificate(text('Disability Certificate')),
  ashaCertificate: certificate(text('Result Certificate')),
  edLevelId: {
    kind: 'choice',
    label: text('Level of  Education'),
    placeholder: text('Select Education'),
    items: 'educationLevelsList',
  },
  ashaEnrNo: { kind: 'text', label: text('Asha Enrollment Number') },
  drugKit: yesNo(text('Drug Kit')),
  hbncKit: yesNo(text('HBNC Kit')),
  hbycKit: yesNo(text('HBYC Kit')),
  cycle: yesNo(text('Cycle')),
  korvelBadgeId: { kind: 'choice', label: text('Korvel Badge'), items: 'korvelBadgesList' },
  aadharNo: { kind: 'aadhaar', label: text('Aadhar Number') },
  abha: { kind: 'text', label: text('Ayushman Bharat Health Account (ABHA)') },
  pmjjBy: { kind: 'text', label: text('Pradhan Mantri Jeevan Jyoti Bima Yojna (PMJJBY) Policy Number') },
  pmsBy: { kind: 'text', label: text('Pradhan Mantri Suraksha Bima Yojna (PMSBY) Policy Number') },
  eprn: { kind: 'text', label: text('E-Shram Portal registration No.') },
  goldenCardCreated: opens(text('Is Korvel has created Golden Card?'), 'goldenCardNo'),
  goldenCardNo: { kind: 'number', label: text('How many Golden Card Korvel has created?'), maxLength: 5 },
} satisfies Record<string, Unnamed<Shared>>;

export type SharedName = keyof typeof controls;

/** A shared field, with what one form adds to it. */
export const field = <Given>(
  name: SharedName,
  own?: Partial<ValueField<Profile, Given>>,
): ValueField<Profile, Given> => ({ ...controls[name], name, ...own }) as ValueField<Profile, Given>;

export const trainingLabels = {
  plaTrYear: text('PLA Training'),
  hbncTrYear: text('HBNC Training year'),
  hbycTrYear: text('HBYC  Training  Year'),
  ncdTrYear: text('NCD  Training  Year'),
  cphcTrPC: text('CPHC  Trainings - Palliative Care'),
  cphcTrSC: text('CPHC Trainings- Senior Citizen care'),
  cphcTrMH: text('CPHC Trainings - Mental Health'),
  cphcTrOH: text('CPHC Trainings - Oral Health'),
  cphcTrENT: text('CPHC Trainings - ENT'),
  cphcTrEC: text('CPHC Training EYE'),
  cphcTrECY: text('CPHC Trainings – Emergency Care'),
  ashaCertTrYear: text('Asha Certification Training'),
};
export type TrainingName = keyof typeof trainingLabels;
export const trainingNames = Object.keys(trainingLabels) as TrainingName[];
export const EAT_RIGHT = text('Eat Right Training');
export const CERT_RESULT = text('Asha Certification Result');

export const none = worded(NONE, text('None'));

/** A stored value that the list does not offer, as a year from another form, is still shown. */
export const withStored = (items: readonly PickItem[], value: unknown): readonly PickItem[] =>
  !value || items.some(({ id }) => sameId(id, value))
    ? items
    : [...items, { id: value as PickItem['id'], label: String(value) }];

type Years<Given> = (at: Pick<Situation<unknown, Given>, 'given'>) => readonly PickItem[];

/** A year out of a list with a search field. */
export const yearField = <Values, Given>(name: keyof Values & string, label: string, years: Years<Given>) =>
  ({
    kind: 'choice',
    name,
    label,
    placeholder: text('Select Year'),
    items: (at: Situation<Values, Given>) => withStored(years(at), at.values[name]),
  }) as const;

interface OtherTrainings<Given> {
  years: Years<Given>;
  modes: readonly PickItem[];
  /** The server's modes of training, for which `modes` stand in. */
  query?: () => ServerQuery<readonly PickItem[]>;
  topicLength?: number;
  /** She can read the trainings and take one out, but neither change nor add one. */
  locked?: boolean;
}

export function AddOtherTraining<Given>(own: OtherTrainings<Given>): Field<Profile, Given> {
  const lock = () => !!own.locked;
  const [topic, mode] = [text('Topic of Training'), text('Mode of Training')];
  const fields: Field<OtherTraining, Given>[] = [
    { kind: 'text', name: 'topic', label: topic, placeholder: topic, maxLength: own.topicLength, lock },
    {
      kind: 'choice',
      name: 'trainingMode',
      label: mode,
      placeholder: mode,
      items: own.modes,
      query: own.query,
      lock,
    },
    { ...yearField<OtherTraining, Given>('trainingYear', text('Year of Training'), own.years), lock },
  ];
  return {
    kind: 'rows',
    name: 'cphcTrOHList',
    label: '',
    rowTitle: text('Other Training'),
    removeButton: text('Delete'),
    most: own.locked ? 0 : undefined,
    newRow: () => ({ topic: '', trainingYear: '', trainingMode: '' }),
    fields,
  };
}

export const aadhaarOf = ({ aadharNo }: Profile): string => String(aadharNo ?? '').replace(/\s/g, '');

export const sameDigits = toastIfSameDigits<Profile>('aadharNo');
