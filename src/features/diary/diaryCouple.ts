// The weekly report and the cluster, HSC/HWC and CHC forms save an eligible couple, with a request of their own.
import { DateHelper, DateUtils } from '@/base/dates';
import { t, text } from '@/base/texts';
import { backWhenTurnedDown } from '@/forms/deciding';
import { acting } from '@/records/acting';
import { korvelSathiRoles, RoleId } from '@/records/chain';
import type { RecordKind } from '@/records/kinds';

import {
  births,
  calculateYoungChildAge,
  decision,
  eligibleCouple,
  startOfCouple,
  type Couple,
} from '../couples/couple';

export interface DiaryCouple extends Couple {
  /** The server's spelling in these forms, and a key of its own beside `isPregnant`. */
  ispregnant?: boolean | null;
  dateofMeeting?: string | null;
  timeofAttendance?: string | null;
}

/** What sets one of these forms apart. */
export interface Variant {
  name: string;
  title: string;
  /** The household is picked among the worker's, or its number is typed. */
  family: 'picked' | 'typed';
  /** When she is told that the worker has no household yet. */
  wantsFamilies: 'always' | 'unlessDeciding' | 'never';
  /** The message for ten digits that begin as no mobile number does. */
  wrongMobile: string;
  /** Roles that a toast reminds of the reason for entering the couple in the worker's place. */
  reminded: readonly number[];
  /** The form has the date and time of a meeting, and works out no age group. */
  isMeeting?: true;
  /** Decisions on the form's records do not carry their `hashCode`. */
  withoutHashCode?: true;
}

const firstDigit = text('Mobile number should starts with 6,7,8 or 9');
const notValid = text('Please Enter Valid Mobile Number');

export const variants = {
  weekly: {
    name: 'weeklyReport',
    title: text('Weekly Report Dairy'),
    family: 'picked',
    wantsFamilies: 'always',
    wrongMobile: firstDigit,
    reminded: [RoleId.KORVEL_SATHI_RURAL],
    withoutHashCode: true,
  },
  cluster: {
    name: 'clusterMeeting',
    title: text('Cluster Meeting Form'),
    family: 'typed',
    wantsFamilies: 'never',
    wrongMobile: notValid,
    reminded: korvelSathiRoles,
    isMeeting: true,
  },
  hscHwc: {
    name: 'hscHwcMeeting',
    title: text('HSC/HWC Meeting Form'),
    family: 'picked',
    wantsFamilies: 'unlessDeciding',
    wrongMobile: firstDigit,
    reminded: korvelSathiRoles,
  },
  chc: {
    name: 'chcVisit',
    title: text('CHC Visit Details Form'),
    family: 'typed',
    wantsFamilies: 'unlessDeciding',
    wrongMobile: notValid,
    reminded: korvelSathiRoles,
  },
} as const satisfies Record<string, Variant>;

/** Keys that the couple's own form sends of a new couple, and these forms do not. */
// prettier-ignore
const notAsked = [
  'isPregnant', 'ecRegConMethodList', 'rejectReason', 'ulbId', 'uchcId', 'uphcId', 'locationTypeId', 'blockTypeId',
];

/** The values with which the form opens, for a new couple or an opened one. */
export function startOfDiaryCouple({ isMeeting }: Variant, opened?: DiaryCouple): DiaryCouple {
  const own = {
    year: new Date().getFullYear(),
    ispregnant: opened?.ispregnant ?? false,
    ...(isMeeting && {
      timeofAttendance: opened?.timeofAttendance ?? null,
      dateofMeeting: opened?.dateofMeeting ?? null,
    }),
  };
  if (opened) {
    const aadharNo = opened.aadharNo ? String(opened.aadharNo) : null;
    return { ...startOfCouple(opened), ...own, aadharNo, encrAadharNo: opened.encrAadharNo ?? null };
  }
  const { user, worker } = acting();
  const owner = worker ?? user;
  const blank = Object.entries(startOfCouple()).filter(([key]) => !notAsked.includes(key));
  return {
    ...Object.fromEntries(blank),
    ...own,
    religionId: owner?.religionId || null,
    casteId: owner?.casteId || null,
    // The number of children begins blank, not with 0: she must say so herself.
    survivingChild: null,
    marriageDate: '',
    pregnantFirstChild: '',
    youngestChildAgeId: '',
    childAgeGroup: '',
  } as unknown as DiaryCouple;
}

/** The age group of an edited couple: the server's, unless it has none or the children were changed. */
function ageGroupOf({
  ecChildBirthDetail: children,
  ecChildBirthDetailModel: stored,
  ...couple
}: DiaryCouple) {
  const ages = children.map(({ childDob }) => ({ age: DateUtils.getAge(childDob) }));
  if (ages.some(({ age }) => Number.isNaN(age))) return {};
  const derived = calculateYoungChildAge(ages);
  if (births(stored ?? []) !== births(children)) return derived;
  return {
    youngestChildAgeId: couple.youngestChildAgeId || derived.youngestChildAgeId,
    childAgeGroup: couple.childAgeGroup || derived.childAgeGroup,
  };
}

/** The kind of couples as one of these forms saves it and decides on it. Its rows are those of all couples. */
export const kindOf = (variant: Variant): RecordKind<DiaryCouple> => ({
  ...(eligibleCouple as unknown as RecordKind<DiaryCouple>),
  body(values: DiaryCouple) {
    const { ecChildBirthDetailModel: _stored, encrAadharNo, wardId, ...couple } = values;
    const isStored = !!couple.id;
    return {
      ...couple,
      ...((isStored || encrAadharNo) && { encrAadharNo }),
      ...((isStored || wardId) && { wardId }),
      ...(isStored && !variant.isMeeting && ageGroupOf(values)),
      ecChildBirthDetail: couple.ecChildBirthDetail.map(({ id, childDob }, place) => ({
        ...(!!id && { id }),
        pregnant: false,
        noOfChild: place + 1,
        childDob: DateHelper.formatToOnlyDate(childDob),
      })),
    };
  },
  keptMessage: () => t('Record inserted successfully'),
  decision: {
    afterRefusal: backWhenTurnedDown(),
    remark: decision.remark,
    keys: ({ regNo, hashCode, familyMbrId }) => ({
      regNo,
      hashCode: (!variant.withoutHashCode && hashCode) || null,
      familyMbrId,
    }),
    notice: () => null,
    success: () => t('Record updated successfully'),
  },
});
