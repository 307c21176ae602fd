// The form in steps of an urban worker or an urban Korvel Sathi, new or opened.
import { add_years, toDate } from '@/base/dates';
import { text } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';
import { alertIfEmpty, toast, toastIf } from '@/forms/check';
import type { Check, Field, FormDeclaration, Situation, ValueField } from '@/forms/declaration';
import { worded } from '@/forms/options';
import { twelveVariedDigits } from '@/forms/rules';
import { RoleId } from '@/records/chain';
import { Certificate } from '@/records/personFiles';
import { Hierarchy } from '@/records/places';
import { asItems, defineQuery, itemsFrom } from '@/records/queries';
import { getByBlockTypeULB, getuchcuphcbyblockid, getUrbanWards, type Facility } from '@/records/townPlaces';
import { api } from '@/server/api';

import {
  aadhaarOf,
  AddOtherTraining,
  CERT_RESULT,
  EAT_RIGHT,
  field,
  pages,
  sameDigits,
  trainingLabels,
  trainingNames,
  yearField,
  type SharedName,
  type TrainingName,
} from './fields';
import { answersOf, datesOf, isVacantPost, newProfile, NONE, storedFile, type Profile } from './profile';
import { ofWardRow, primaryOf } from './requests';
import { alphanumeric, length, profileRules } from './rules';
import * as places from './urbanPlaces';

interface UrbanGiven {
  /** "None", then the years. */
  years: readonly PickItem[];
  opened?: Profile;
}

interface UrbanVariant {
  roleId: typeof RoleId.KORVEL_URBAN | typeof RoleId.KORVEL_SATHI_URBAN;
  isNew: boolean;
}

type At = Situation<Profile, UrbanGiven>;
type One = ValueField<Profile, UrbanGiven>;
type UrbanCheck = Check<Profile, UrbanGiven>;

const PASSED = 1;
const ADULT = 18;

const missing = {
  name: text('Please Enter KorvelName'),
  mobile: text('Please Enter your Personal Mobile Number'),
  dob: text('Please Enter Date of Birth'),
  doj: text('Please Enter Date of Joining'),
  fatherName: text('Please Enter Father Name'),
  motherName: text('Please Enter Mother Name'),
  gender: text('Please Select gender'),
  religionId: text('Please Choose Religion'),
  casteId: text('Please Select Caste'),
  maritalStatusId: text('Please Choose MaritalStatus'),
  edLevelId: text('Please Select Education'),
  isDisability: text('Please Choose Disablity  Yes (or) No'),
  drugKit: text('Please Choose Drug_Kit Yes (or) No'),
  hbncKit: text('Please Choose HBNC_Kit Yes (or) No'),
  hbycKit: text('Please Choose HBYC_Kit Yes (or) No'),
  cycle: text('Please Choose Cycle Yes (or) No'),
  korvelBadgeId: text('Please Select Korvel Badge'),
  aadharNo: text('Please Enter Aadhar Number'),
  abha: text('Please Enter your ABHA Id'),
  eprn: text('Please Enter E-Shram Portal Id'),
} satisfies Partial<Record<SharedName, string>>;
type Needed = keyof typeof missing;

const needed = (name: Needed, own?: Partial<One>) =>
  field<UrbanGiven>(name, { required: missing[name], rules: [], ...own });

const toastsFor = (...names: Needed[]) =>
  names.map(
    (name): UrbanCheck =>
      ({ values, messages }) =>
        // A date outside its bounds is not missing: its own message says what is wrong.
        messages[name] && toast(values[name] ? messages[name] : missing[name], name),
  );

const disabilityAndTribe: UrbanCheck[] = [
  alertIfEmpty('disabilityTypeId', text('Please select disability type')),
  alertIfEmpty('disabilityCertificate', text('Upload Disability Certificate')),
  alertIfEmpty('pvtgsTypeId', text('Please Select PVTGS Type')),
];

const personal: Field<Profile, UrbanGiven>[] = [
  field('photo'),
  needed('name', { required: ({ values }: At) => (isVacantPost(values) ? undefined : missing.name) }),
  needed('mobile'),
  field('familyMob', { rules: [] }),
  needed('dob'),
  needed('doj', { from: ({ values }: At) => toDate(values.dob) && add_years(toDate(values.dob), ADULT) }),
  field('fitnessCertificate', { show: ({ values }) => !!values.isOld, star: true }),
  needed('fatherName'),
  needed('motherName'),
  needed('gender'),
  needed('religionId'),
  needed('casteId'),
  needed('maritalStatusId'),
  needed('isDisability'),
  field('disabilityTypeId', { star: true }),
  field('disabilityCertificate', { show: ({ values }) => !!values.isDisability, star: true }),
  field('pvtgs'),
  field('pvtgsTypeId', { star: true }),
];

const isOfType =
  (...types: number[]) =>
  ({ values }: At) =>
    types.includes(Number(values.hierarchyTypeId));

/** The choice of a place. The opened profile's own place keeps its name, whatever the server offers. */
const place = (level: string, label: string) =>
  ({
    kind: 'choice',
    name: `${level}Id`,
    label,
    items: ({ given: { opened } }: At) => {
      const known = [opened, opened && primaryOf(opened)].filter((one) => !!one?.[`${level}Name`]);
      return asItems(known as object[], `${level}Name`, `${level}Id`).filter(({ id }) => id);
    },
    fill: ({ label, labelHindi }: PickItem) => ({
      [`${level}Name`]: label,
      [`${level}NameHn`]: labelHindi ?? label,
    }),
  }) as const;

const belowType = ['clusterId', 'hscHwcId', 'wardId'];
const belowBlock = ['uchcId', 'uphcId', ...belowType];

function workingArea(isWorker: boolean, isNew: boolean): Field<Profile, UrbanGiven>[] {
  const facility = (kind: Facility, label: string): One => ({
    ...place(kind, label),
    query: ({ values: { blockId, ulbId } }) =>
      blockId
        ? getuchcuphcbyblockid(Number(blockId), kind)
        : !isWorker && !!ulbId && places.getListOfUCHC(ulbId, kind),
  });
  return [
    {
      ...place('district', text('District')),
      ...(isWorker ? { items: 'districtsList' } : { query: places.getDistrictsList }),
      required: text('Please Select District'),
      clears: ['ulbId', 'blockId', ...belowBlock],
    },
    {
      kind: 'choice',
      name: 'locationTypeId',
      label: text('Korvel Type'),
      items: 'locationTypesList',
      required: text('Please Select Korvel Type'),
    },
    {
      kind: 'choice',
      name: 'blockTypeId',
      label: text('Block Type'),
      items: 'blockTypesList',
      required: text('Select City Name'),
    },
    {
      ...place('ulb', text('ULB')),
      query: places.ulbs,
      required: text('Select ULB Name'),
      clears: ['blockId', ...belowBlock],
    },
    {
      ...place('block', text('Block/CHCs')),
      query: ({ values: { ulbId } }) =>
        !!ulbId && places.getULBByDistrictIdList(ulbId, isWorker && isNew ? null : 0),
      required: text('Please Select Block'),
      clears: belowBlock,
    },
    facility('uchc', text('UCHC')),
    facility('uphc', text('UPHC')),
    {
      kind: 'choice',
      name: 'hierarchyTypeId',
      label: text('Facilitation Centre'),
      query: () => getByBlockTypeULB(),
      required: text('Please Select Facilitation Centre'),
      clears: belowType,
    },
    {
      ...place('cluster', text('Cluster')),
      show: isOfType(Hierarchy.cluster),
      query: ({ values: { ulbId } }) =>
        ulbId ? places.getNameOfTheCluster(Hierarchy.cluster, ulbId) : !isWorker && places.getClustersList(),
      required: text('Please Select Cluster'),
      clears: isWorker ? ['wardId'] : [],
    },
    {
      ...place('hscHwc', text('HSC/HWC')),
      show: isOfType(Hierarchy.hscHwc),
      query: ({ values: { ulbId } }) => !!ulbId && places.getNameOfTheCluster(Hierarchy.hscHwc, ulbId),
      required: text('Please Select HSC/HWC'),
    },
  ];
}

const wardAndCentre: Field<Profile, UrbanGiven>[] = [
  {
    ...place('ward', text('Ward')),
    show: isOfType(Hierarchy.cluster, Hierarchy.hscHwc),
    query: () => getUrbanWards(),
    required: text('Please Select Ward'),
  },
  {
    kind: 'text',
    name: 'tolaName',
    label: text('Mohalla/Tola'),
    required: text('Please Enter Mohalla Tola'),
  },
  {
    kind: 'text',
    name: 'anganwadiCode',
    label: text('Anganwadi code'),
    required: text('Please Enter Anganwadi Code'),
  },
  {
    kind: 'text',
    name: 'anganwadiCenterName',
    label: text('Anganwadi Centre Name'),
    required: text('Please Enter Anganwadi center Name'),
  },
  {
    kind: 'text',
    name: 'anganwadiSevikaName',
    label: text('Anganwadi Centre Worker Name'),
    required: text('Anganwadi Centre Worker Name'),
  },
];

const years = ({ given }: Pick<At, 'given'>) => given.years;
const modes = [
  worded(1, text('Residential')),
  worded(2, text('Non-Residential')),
  worded(3, text('Virtual')),
];
const trainingModes = defineQuery(() => itemsFrom(api.master.getResidential({}), 'trainingType'));

const training = (name: TrainingName | 'eatRightTr', label: string): One => ({
  ...yearField<Profile, UrbanGiven>(name, label, years),
  required: profileRules[name].unanswered,
});

const isCertified = ({ values }: At) => !!values.ashaCertTrYear && values.ashaCertTrYear !== NONE;
const noResult = text('Please select Asha Certification Result');
const noCertificate = text('Please Upload Result Certificate');

const trainings: Field<Profile, UrbanGiven>[] = [
  ...trainingNames.map((name): One => ({
    ...training(name, trainingLabels[name]),
    onChange: (hand) => {
      if (name === 'ashaCertTrYear' && !isCertified(hand))
        hand.set({ ashaCertResult: null, ashaEnrNo: null });
    },
  })),
  {
    kind: 'choice',
    name: 'ashaCertResult',
    label: CERT_RESULT,
    items: 'ashaCertResultTypes',
    show: isCertified,
    required: noResult,
  },
  field('ashaCertificate', {
    show: (at) => isCertified(at) && at.values.ashaCertResult === PASSED,
    required: noCertificate,
  }),
  field('ashaEnrNo', { show: isCertified }),
  training('eatRightTr', EAT_RIGHT),
  AddOtherTraining({ years, modes, query: () => trainingModes(), topicLength: 25 }),
];

const numbers: Field<Profile, UrbanGiven>[] = [
  needed('aadharNo', {
    rules: [length(12, 13, text('Aadhar Number Must be 12 Digits')), twelveVariedDigits],
  }),
  needed('abha', { rules: [length(14, 15, text('Abha Id Must be 14 characters')), alphanumeric] }),
  needed('eprn', { rules: [length(12, 13, text('EPRN Id Must be 12 characters')), alphanumeric] }),
];

export function urbanForm({ roleId, isNew }: UrbanVariant): FormDeclaration<Profile, UrbanGiven> {
  const isWorker = roleId === RoleId.KORVEL_URBAN;
  // The form of an opened Korvel Sathi says what is missing only under its fields.
  const toasts = isWorker || isNew ? toastsFor : () => [];
  return {
    name: `urbanProfile/${roleId}`,
    pagesAs: 'steps',
    fields: [
      {
        ...pages.personal,
        checks: [
          ...toasts('name', 'mobile', 'dob', 'doj', 'fatherName', 'motherName', 'religionId', 'casteId'),
          ...toasts('maritalStatusId'),
          ...disabilityAndTribe,
        ],
      },
      ...personal,
      { ...pages.working, holdsNext: true },
      ...workingArea(isWorker, isNew),
      ...(isWorker ? wardAndCentre : []),
      pages.qualification,
      needed('edLevelId'),
      needed('drugKit'),
      needed('hbncKit'),
      needed('hbycKit'),
      needed('cycle'),
      ...(isWorker ? [needed('korvelBadgeId')] : []),
      { ...pages.training, holdsNext: true },
      ...trainings,
      pages.social,
      ...numbers,
    ],
    // The checks of the first step run ahead of these.
    checks: [
      sameDigits,
      toastIf(
        'aadharNo',
        ({ values }) => /^[01]\d{11}$/.test(aadhaarOf(values)),
        text('Aadhar Number should not start with 0 and 1'),
      ),
      ...toasts('edLevelId'),
      alertIfEmpty('fitnessCertificate', text('Please Upload Fitness Certificate')),
      alertIfEmpty('ashaCertResult', noResult),
      alertIfEmpty('ashaCertificate', noCertificate),
    ],
  };
}

/** The type of a worker's facilitation centre. Her profile is stored for a ward, so her other places must tell it. */
function centreTypeOf({ hierarchyTypeId, clusterId, hscHwcId }: Profile) {
  if (Number(hierarchyTypeId) !== Hierarchy.ward) return hierarchyTypeId;
  return clusterId ? Hierarchy.cluster : hscHwcId ? Hierarchy.hscHwc : hierarchyTypeId;
}

export function startOfUrban(roleId: UrbanVariant['roleId'], opened?: Profile): Profile {
  if (!opened) {
    const hierarchyTypeId = roleId === RoleId.KORVEL_URBAN ? null : Hierarchy.cluster;
    return { ...newProfile(roleId), hierarchyTypeId };
  }
  const certificates: number[] = Object.values(Certificate);
  const certificate = (type: number) => storedFile(opened, (other) => other === type);
  return {
    ...answersOf(opened),
    ...datesOf(opened),
    ...(roleId === RoleId.KORVEL_URBAN && ofWardRow(opened)),
    roleId: opened.roleId ?? roleId,
    uchcId: opened.uchcId ?? null,
    uphcId: opened.uphcId ?? null,
    hierarchyTypeId: centreTypeOf(opened),
    photo: storedFile(opened, (type) => !certificates.includes(type)),
    ashaCertificate: certificate(Certificate.asha),
    disabilityCertificate: certificate(Certificate.disability),
    fitnessCertificate: certificate(Certificate.fitness),
  };
}
