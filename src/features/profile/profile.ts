// The profile of a worker or a supervisor: one document, which always goes to the server whole.
import { DateHelper, DateUtils } from '@/base/dates';
import { serverFile, type FileValue } from '@/base/fileTypes';
import { t } from '@/base/texts';
import type { Id } from '@/base/values';
import { acting } from '@/records/acting';
import { placesOfWork } from '@/records/newRecord';
import { store } from '@/state';

type Day = string | null;

/** A village, or in a town a ward, with its anganwadi centre. */
export interface PlaceRow {
  villageId?: Id;
  wardId?: Id;
  hscHwcId?: Id;
  isPrimary?: boolean | null;
  [field: string]: unknown;
}

export interface OtherTraining {
  topic: string;
  trainingYear: Id;
  trainingMode: Id;
}

interface MediaFile {
  serviceTypeId: number;
  fileUrl: string | null;
  fileTypeId?: number;
}

export interface Profile {
  id?: number;
  userCode?: string | null;
  roleId?: number;
  districtId?: Id;
  blockId?: Id;
  hscHwcId?: Id;
  villageId?: Id;
  wardId?: Id;
  dob?: Day;
  doj?: Day;
  villageList?: readonly PlaceRow[] | null;
  cphcTrOHList?: readonly OtherTraining[] | null;
  mediaFileList?: readonly MediaFile[] | null;
  /** When it was requested. */
  requestedAt?: number;
  [field: string]: unknown;
}

export const isOwn = ({ userCode }: Profile): boolean =>
  !!userCode && String(userCode) === acting().user?.userCode;

/** What a profile's screen is called: an opened one is headed by its person's name. */
export const headed = (title: string, profile?: Profile | null): string =>
  profile?.name ? `${t(title)}: ${String(profile.name)}` : title;

/** What a new profile begins with: its owner's role, and the places of the supervisor who enters it. */
export const newProfile = (roleId: number): Profile => ({
  id: 0,
  roleId,
  ...placesOfWork({ user: acting().user, userCode: '' }),
  villageList: [],
  cphcTrOHList: [],
});

/** From this age on she needs a fitness certificate. */
const OLD = 60;

export function ageOf(dob: Day | undefined): { age?: number; isOld?: boolean } {
  const age = DateUtils.getAge(dob);
  return Number.isNaN(age) ? {} : { age, isOld: age >= OLD };
}

/** Whether a post that was marked as vacant has got no person since. */
export const isVacantPost = ({ isVacant, name }: Profile): boolean =>
  isVacant === true && (!name || name === VACANT);

/** Both dates in the form in which a screen writes them. What is no date is missing. */
export const datesOf = ({ dob, doj }: Profile, write = DateHelper.formatToDateYYYYMMDD) => ({
  dob: write(dob) || null,
  doj: write(doj) || null,
});

/** The id of "None" in a list of years or results. The urban forms send it as it is, the rural form as null. */
export const NONE = 'null';

export const trainings = [
  ...['plaTrYear', 'hbncTrYear', 'hbycTrYear', 'ncdTrYear', 'cphcTrPC', 'cphcTrSC', 'cphcTrMH'],
  ...['cphcTrOH', 'cphcTrENT', 'cphcTrEC', 'cphcTrECY', 'ashaCertTrYear', 'eatRightTr'],
];
export const kits = ['drugKit', 'hbncKit', 'hbycKit', 'cycle'];

/** Some fields of a profile, each as `read` gives it. */
export const each = (
  profile: Profile,
  names: readonly string[],
  read: (value: unknown) => unknown,
): Profile => Object.fromEntries(names.map((name) => [name, read(profile[name])]));

/** A stored answer as true or false; null where there is none. */
export function yesOrNo(answer: unknown): boolean | null {
  const word = String(answer).toLowerCase();
  return ['true', 'yes'].includes(word) ? true : ['false', 'no'].includes(word) ? false : null;
}

/** The result of her certification, which the rural form stores by its label and the urban forms by its id. */
export function certResultOf(stored: unknown): { id: number; label: string } | undefined {
  const found = store
    .getState()
    .master.ashaCertResultTypes.find(({ id, certResult }) =>
      [String(id), certResult].includes(String(stored)),
    );
  return found && { id: Number(found.id), label: String(found.certResult) };
}

/** What a vacant post is called in place of a person. */
export const VACANT = 'Vaccant';

/** What the server keeps of the woman who has left a post: the request that marks it as vacant does not empty this. */
const leftBehind = [
  ...['korvelBadgeId', 'ashaEnrNo', 'ashaCertResultId', 'eatRightTr', 'pvtgsTypeId'],
  ...['whatsappNo', 'isPrimaryWhatsapp'],
];

/** A stored profile with its answers in the form in which the controls hold them. */
export function answersOf(stored: Profile): Profile {
  // What stood there already would become the next person's.
  const profile = isVacantPost(stored)
    ? { ...stored, ...each(stored, leftBehind, () => null), name: '' }
    : stored;
  const result = profile.ashaCertResult || profile.ashaCertResultId;
  return {
    ...profile,
    ...ageOf(profile.dob),
    ...each(profile, trainings, (year) => (year === null ? NONE : (year ?? ''))),
    ...each(profile, kits, yesOrNo),
    ashaCertResult: certResultOf(result)?.id ?? profile.ashaCertResult,
    villageList: profile.villageList ?? [],
    cphcTrOHList: (profile.cphcTrOHList ?? []).map((row) => ({
      ...row,
      // The rural form stores "None" in the language in which it was chosen.
      trainingYear: Number.isNaN(Number(row.trainingYear)) ? NONE : row.trainingYear,
    })),
  };
}

/** The newest of her files that fits. */
export function storedFile(profile: Profile, fits: (serviceTypeId: number) => boolean): FileValue | null {
  const file = profile.mediaFileList?.findLast(({ serviceTypeId }) => fits(Number(serviceTypeId)));
  return serverFile(file?.fileUrl, file?.fileTypeId);
}

/** What the phone adds to a profile to show it, or to any record that it saves. None of it is sent. */
export const notSent = [
  ...['mediaFileList', 'picUrl', 'ashaCertificateUrl', 'fitnessCertificateUrl', 'disabilityCertificateUrl'],
  ...['ashatypeGet', 'fitnessfileTypeGet', 'disabilityTypeGet', 'isWorkForOther', 'workForUserCode'],
];
