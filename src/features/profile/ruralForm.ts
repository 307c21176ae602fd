import { DateHelper } from '@/base/dates';
import { serverFile } from '@/base/fileTypes';
import { text } from '@/base/texts';
import { firstOfEach, type PickItem } from '@/components/pickers/items';
import { notTaken } from '@/forms/builders';
import { alertIf, alertIfWrong } from '@/forms/check';
import type { Field, FormDeclaration, Situation, ValueField } from '@/forms/declaration';
import { worded } from '@/forms/options';
import { acting } from '@/records/acting';
import { isKorvelSathi, isWorker, RoleId } from '@/records/chain';
import { Certificate } from '@/records/personFiles';
import { isUrban } from '@/records/places';
import { api } from '@/server/api';
import { store } from '@/state';
import { pickList } from '@/state/pickLists';

import { AddVillages, VillageCentres } from './AddVillages';
import {
  AddOtherTraining,
  CERT_RESULT,
  EAT_RIGHT,
  field,
  none,
  pages,
  sameDigits,
  trainingLabels,
  trainingNames,
  withStored,
  yearField,
  type SharedName,
} from './fields';
import { answersOf, datesOf, isOwn, newProfile, NONE, storedFile, type Profile } from './profile';
import { hamletOf } from './requests';
import { profileRules, profileStart, type ProfileGiven } from './rules';
import { profileOfRole } from './uploads';
import { rowsFor, withOnePrimary } from './villages';

type At = Situation<Profile, ProfileGiven>;
type One = ValueField<Profile, ProfileGiven>;

const PASSED = 1;
const NOT_PASSED = 2;

/** Every year from 2007 to 2024, then "None". */
const years: readonly PickItem[] = [
  ...Array.from({ length: 18 }, (_, place) => 2007 + place).map((id) => ({ id, label: String(id) })),
  none,
];
const yearTexts = years.map((year) => (year === none ? none : { ...year, id: year.label }));

const modes = [
  worded(1, text('Residential')),
  worded(2, text('Non Residential')),
  worded(3, text('Virtual')),
];

const ruled = (name: SharedName, own?: Partial<One>) =>
  field<ProfileGiven>(name, { ...profileRules[name as keyof typeof profileRules], ...own });

const training = (name: keyof typeof profileRules, label: string): One => ({
  ...yearField<Profile, ProfileGiven>(name, label, () => yearTexts),
  ...profileRules[name],
});

const unique = (
  length: number,
  method: 'getAdhaarExists' | 'getAbhaExists' | 'getEprnExists' | 'getGoldenCardExists',
) => ({
  verify: notTaken<Profile, ProfileGiven>(length, (typed, { values }) =>
    api.user[method](typed, { userCode: values.userCode || acting().user?.userCode }),
  ),
});

const needsFitness = ({ values }: At) => !!(values.isDisability || values.isOld);

const fields = (isOwnProfile: boolean): Field<Profile, ProfileGiven>[] => [
  field('photo'),
  { kind: 'own', part: VillageCentres },

  pages.personal,
  ruled('name', { iconType: 'NAME' }),
  ruled('mobile', { iconType: 'MOBILE' }),
  ruled('familyMob', { iconType: 'MOBILE', info: text('No_number') }),
  {
    kind: 'digits',
    name: 'whatsappNo',
    iconType: 'MOBILE',
    label: text('WhatsApp Number'),
    maxLength: 10,
    isPhone: true,
    onChange: ({ values, set }) =>
      set(values.whatsappNo ? { isPrimaryWhatsapp: true } : { whatsappNo: null, isPrimaryWhatsapp: null }),
  },
  ruled('dob', { iconType: 'MONTH', keptAs: 'DD-MM-YYYY' }),
  ruled('doj', { iconType: 'MONTH', keptAs: 'DD-MM-YYYY' }),
  ruled('motherName', { iconType: 'NAME' }),
  ruled('fatherName', { iconType: 'NAME' }),
  field('gender'),
  ruled('maritalStatusId'),
  ruled('religionId'),
  ruled('casteId'),
  field('pvtgs'),
  field('pvtgsTypeId'),
  ruled('isDisability'),
  ruled('disabilityTypeId'),
  field('fitnessCertificate', { show: needsFitness, star: true }),

  pages.working,
  { kind: 'own', part: AddVillages },
  {
    kind: 'text',
    name: 'tolaName',
    label: text('Tola'),
    placeholder: text('Tola'),
    maxLength: 100,
    ...profileRules.tolaName,
  },

  pages.qualification,
  ruled('edLevelId'),

  pages.training,
  ...trainingNames.map((name) => training(name, trainingLabels[name])),
  {
    kind: 'choice',
    name: 'ashaCertResult',
    label: CERT_RESULT,
    items: ({ values }) => {
      const results = pickList('ashaCertResultTypes', store.getState().master.ashaCertResultTypes);
      return withStored([...results, none], values.ashaCertResult);
    },
    ...profileRules.ashaCertResult,
    onChange: ({ values, set }) => values.ashaCertResult === NOT_PASSED && set({ ashaCertificate: null }),
  },
  field('ashaCertificate', { show: ({ values }) => values.ashaCertResult !== NOT_PASSED }),
  ruled('ashaEnrNo', { onChange: ({ values, set }) => values.ashaEnrNo === '' && set({ ashaEnrNo: null }) }),
  training('eatRightTr', EAT_RIGHT),
  AddOtherTraining({ years: () => years, modes, locked: isOwnProfile }),

  pages.kits,
  ruled('drugKit'),
  ruled('hbncKit'),
  ruled('hbycKit'),
  ruled('cycle'),
  // Her supervisor gives the badge.
  ruled('korvelBadgeId', {
    show: ({ given, values }) => given.whose !== 'own' && isWorker(Number(values.roleId)),
  }),
  {
    kind: 'yesNo',
    name: 'korvelBandi',
    label: text('Korvel Bandi'),
    show: ({ given, role }) => given.whose !== 'own' || isKorvelSathi(role),
    ...profileRules.korvelBandi,
  },

  pages.social,
  ruled('aadharNo', { iconType: 'AADHAR', ...unique(12, 'getAdhaarExists') }),
  ruled('abha', { iconType: 'NUMBER', ...unique(14, 'getAbhaExists') }),
  ruled('pmjjBy', { iconType: 'NUMBER' }),
  ruled('pmsBy', { iconType: 'NUMBER' }),
  ruled('eprn', { iconType: 'NUMBER', ...unique(12, 'getEprnExists') }),

  pages.goldenCard,
  {
    kind: 'yesNo',
    name: 'isKorvelGcHolder',
    label: text('Is Korvel Having Golden Card?'),
    clears: ['korvelGcNo'],
    ...profileRules.isKorvelGcHolder,
  },
  {
    kind: 'text',
    name: 'korvelGcNo',
    label: text('Golden Card Number'),
    maxLength: 9,
    show: ({ values }) => values.isKorvelGcHolder === true,
    ...profileRules.korvelGcNo,
    ...unique(9, 'getGoldenCardExists'),
  },
  ruled('goldenCardCreated'),
  ruled('goldenCardNo', {
    show: ({ values }) => values.goldenCardCreated === true,
    placeholder: text('How many Golden Card Korvel has created?'),
  }),
];

const checks: FormDeclaration<Profile, ProfileGiven>['checks'] = [
  sameDigits,
  // The tola stands under the villages, which are no field themselves.
  alertIf(
    'tolaName',
    ({ values, given }) =>
      (given.whose === 'new' ||
        (given.whose === 'supervised' && given.profileRole === RoleId.KORVEL_RURAL)) &&
      !values.villageList?.length &&
      !given.hadVillages,
    text('Please Select Village'),
  ),
  alertIfWrong('name', 'mobile', 'dob', 'doj', 'motherName', 'fatherName', 'maritalStatusId', 'religionId'),
  alertIfWrong('casteId', 'isDisability', 'disabilityTypeId'),
  alertIf(
    'fitnessCertificate',
    ({ values, given }) => !values.fitnessCertificate && !given.fitnessUnseen,
    text('Please Upload Fitness Certificate'),
  ),
  alertIfWrong('tolaName', 'edLevelId', 'plaTrYear', 'hbncTrYear', 'hbycTrYear', 'ncdTrYear', 'cphcTrPC'),
  alertIfWrong('ashaCertResult', 'cphcTrMH', 'cphcTrOH', 'cphcTrEC', 'cphcTrECY', 'cphcTrSC', 'cphcTrENT'),
  alertIfWrong('drugKit', 'hbncKit', 'hbycKit', 'cycle', 'aadharNo', 'eatRightTr', 'ashaEnrNo'),
  alertIfWrong(
    'korvelBadgeId',
    'korvelBandi',
    'korvelGcNo',
    'pmjjBy',
    'pmsBy',
    'eprn',
    'abha',
    'goldenCardNo',
  ),
  alertIf(
    'ashaCertificate',
    ({ values, given, role }) =>
      given.whose === 'new' &&
      role !== RoleId.BAF &&
      !!values.ashaCertTrYear &&
      values.ashaCertTrYear !== NONE &&
      values.ashaCertResult === PASSED &&
      !values.ashaCertificate,
    text('Please upload certificate in pdf format'),
  ),
];

const formOf = (isOwnProfile: boolean): FormDeclaration<Profile, ProfileGiven> => ({
  name: 'profile',
  pagesAs: 'sections',
  fields: fields(isOwnProfile),
  checks,
});
export const ownForm = formOf(true);
export const othersForm = formOf(false);

/** Her photo and certificates as the server has them. Without network her own are known from the sign-in. */
function filesOf(profile: Profile) {
  const { loginData, profilePicPath } = store.getState().auth;
  const links = isOwn(profile) ? { ...loginData, picUrl: profilePicPath || loginData?.picUrl } : profile;
  const file = (type: number, link: unknown) =>
    storedFile(profile, (other) => other === type) ?? serverFile(link);
  return {
    // She may have sent a newer photo since she signed in.
    photo: isOwn(profile)
      ? file(profileOfRole(profile.roleId).photo, links.picUrl)
      : serverFile(links.picUrl),
    ashaCertificate: file(Certificate.asha, links.ashaCertificateUrl),
    fitnessCertificate: file(Certificate.fitness, links.fitnessCertificateUrl),
  };
}

function villagesOf(profile: Profile) {
  const stored = profile.villageList ?? [];
  if (!isOwn(profile)) return stored;
  // A Korvel Sathi answers for every village of her list, until she has chosen others.
  const all = firstOfEach(pickList('villagesList', store.getState().master.villagesList));
  const takesAll = isKorvelSathi(profile.roleId) && stored.length === 0;
  return takesAll ? rowsFor(all, stored) : withOnePrimary(stored);
}

export function startOfProfile(opened?: Profile): Profile {
  const profile = opened ?? newProfile(isUrban(acting().user) ? RoleId.KORVEL_URBAN : RoleId.KORVEL_RURAL);
  const answers = answersOf(profile);
  return {
    ...profileStart(answers),
    ...datesOf(profile, DateHelper.formatToOnlyDate),
    ...filesOf(profile),
    tolaName: hamletOf(profile.villageList ?? []) || hamletOf([profile]),
    ashaCertResult: answers.ashaCertResult === null ? NONE : (answers.ashaCertResult ?? ''),
    ashaEnrNo: answers.ashaEnrNo || null,
    villageList: villagesOf(profile),
  };
}

export function givenOf(opened: Profile | undefined, isViewScreen = false): ProfileGiven {
  const whose = opened && isOwn(opened) ? 'own' : opened?.id ? 'supervised' : 'new';
  const { isOld, isDisability } = opened ?? {};
  return {
    whose,
    profileRole: Number(whose === 'new' ? acting().user?.roleId : opened?.roleId),
    isViewScreen,
    hadVillages: whose !== 'new' && !!opened?.villageList?.length,
    fitnessUnseen: whose === 'supervised' && !('mediaFileList' in opened!) && !!(isOld || isDisability),
  };
}
