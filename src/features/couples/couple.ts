import { DateHelper, DateUtils, toDate } from '@/base/dates';
import { text } from '@/base/texts';
import type { Id } from '@/base/values';
import type { PickItem } from '@/components/pickers/items';
import { marked } from '@/forms/check';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { remarkOf, RecordStatus, RoleId } from '@/records/chain';
import { defineKind, type DecisionRules } from '@/records/kinds';
import { newRecord, openedRecord, placesOfWork, withoutPlaceNames } from '@/records/newRecord';
import { isAadhaarNumber } from '@/server/aadhaar';
import { api } from '@/server/api';
import { ELIGIBLE_COUPLE_LIST } from '@/store/names';

import { homeOfFamily, placeNames, toFamily } from '../families/family';
import type { OfFamily } from '../families/familyChoice';

import { eligibleCoupleMode } from './modes';
import { findPregnancies } from './pregnancies';

export interface Child {
  id?: number;
  childDob?: string | null;
  noOfChild?: number;
}

/** A means of family planning that a couple uses or used. */
export interface Method {
  id?: number;
  conMethodId: Id;
  isDeleted?: boolean;
}

/** A woman of reproductive age and her husband, with their children and their family planning. */
export interface Couple extends ListedRecord, OfFamily {
  regNo?: Id;
  caseNo?: Id;
  /** The number of the last visit that the server has of her. */
  visitNo?: number | null;
  femaleName: string | null;
  aadharNo?: string | null;
  encrAadharNo: string | null;
  mobNo: string | null;
  dob: string | null;
  age: number | string | null;
  isMarried: boolean;
  marriageDate: string | null;
  isHofHusband: boolean;
  husbandName: string | null;
  survivingChild: number;
  girlCount: number;
  boyCount: number;
  ecChildBirthDetail: readonly Child[];
  /** The children, under the key with which the server gives them back. */
  ecChildBirthDetailModel?: readonly Child[] | null;
  youngestChildAgeId?: Id;
  childAgeGroup?: string | null;
  isPregnant: boolean | null;
  /** The day on which she left the register, as "DD-MM-YYYY". */
  enrollmentRemovalDate: string | null;
  isFamilyPlanning: boolean | '' | null;
  ecRegConMethodList: readonly Method[];
  /** The means of family planning that was chosen last. */
  fpInstrumentNameId: Id;
  enrollmentDate: string | null;
  workingReasonOnbehalfOthers: string | null;
  year?: number | null;
  // Keys that the server expects and no field shows.
  hashCode?: string | null;
  pregnantFirstChild?: boolean | null;
  rejectReason?: string | null;
  priority?: string;
  districtId?: number | null;
  hierarchyTypeId?: number | null;
  createdBy?: number | null;
}

/**
 * The methods that are left to a woman, none once she is pregnant. The form keeps them until the save, so that an
 * answer which she takes back has lost nothing.
 */
export const methodsLeft = <Used extends Method>(methods: readonly Used[], isPregnant: boolean | null) =>
  isPregnant
    ? // One of a record that the server has just taken has no number yet.
      [...marked(methods, 'isDeleted'), ...methods.filter(({ id, isDeleted }) => !id && isDeleted)]
    : methods;

type Planning = Pick<Couple, 'isPregnant' | 'isFamilyPlanning' | 'ecRegConMethodList'>;
const planningLeft = ({ isPregnant, isFamilyPlanning, ecRegConMethodList }: Planning) => ({
  isFamilyPlanning: isPregnant ? false : isFamilyPlanning,
  ecRegConMethodList: methodsLeft(ecRegConMethodList ?? [], isPregnant),
});

/**
 * How a woman stands in a choice: two of one name are told apart by their husbands. Records call the husband of a woman
 * who is not married "NA".
 */
export const withHusband = ({
  femaleName,
  husbandName,
}: Partial<Pick<Couple, 'femaleName' | 'husbandName'>>) =>
  [femaleName, husbandName !== 'NA' && husbandName].filter(Boolean).join(' · ');

const inOrder = (children: readonly Child[]) =>
  children.map(({ id = 0, childDob }, place) => ({
    id,
    pregnant: false,
    noOfChild: place + 1,
    childDob,
    age: DateUtils.getAge(childDob),
  }));

/** The children of a listed couple, or of a request, as they were counted: a server may list them in any order. */
const childrenOf = ({ ecChildBirthDetail, ecChildBirthDetailModel }: Couple): readonly Child[] =>
  [...(ecChildBirthDetail?.length ? ecChildBirthDetail : (ecChildBirthDetailModel ?? []))].sort(
    (one, other) => Number(one.noOfChild) - Number(other.noOfChild) || 0,
  );

export const ageOf = ({ dob }: Pick<Couple, 'dob'>) => ({ age: dob ? DateUtils.getAge(dob) : ('' as const) });

/** Until the couple is sent, the typed number stands in the place of its cipher. */
export const aadhaarOf = ({ aadharNo, encrAadharNo }: Partial<Couple>) =>
  (isAadhaarNumber(encrAadharNo) && encrAadharNo) || aadharNo || null;

/** The husband's name, where he is the head of the family. */
export const headAsHusband = ({ isHofHusband, hofName }: Pick<Couple, 'isHofHusband' | 'hofName'>) =>
  isHofHusband ? { husbandName: hofName } : {};

/** The UCF's approval of couples and visits is sent with the block supervisor's remark. */
export const decision: DecisionRules<ListedRecord> = {
  remark: remarkOf(RoleId.UCF, 'BTT Approved'),
};

declare module '@/server/requests' {
  interface Bodies {
    saveEligibleCoupleReg: Partial<Couple>;
  }
}

/** The record also holds which of its methods was chosen last. */
export function lastMethod({
  ecRegConMethodList,
}: Pick<Couple, 'ecRegConMethodList'>): Partial<Pick<Couple, 'fpInstrumentNameId'>> {
  const last = ecRegConMethodList?.findLast(({ isDeleted }) => !isDeleted);
  return last ? { fpInstrumentNameId: last.conMethodId } : {};
}

export const eligibleCouple = defineKind<Couple>({
  title: text('Eligible Couple'),
  entity: 'EligibleCoupleRegistration',
  listName: ELIGIBLE_COUPLE_LIST,
  mode: eligibleCoupleMode,
  form: 'EligibleCoupleScreen',
  save: (query, body) => api.user.saveEligibleCoupleReg(query, withoutPlaceNames(body)),
  list: api.user.getEcListById,
  body({ ecChildBirthDetailModel: stored, ecChildBirthDetail = [], ...couple }) {
    const children = inOrder(ecChildBirthDetail);
    // The group that the server has stands until the children are changed.
    const hasGroup =
      couple.youngestChildAgeId && couple.childAgeGroup && stored && births(stored) === births(children);
    return {
      ...couple,
      ecChildBirthDetail: children,
      ...(!hasGroup && (children.length === 0 && !couple.id ? noChild : calculateYoungChildAge(children))),
      ...planningLeft(couple),
    };
  },
  rowColumns: ({ familyMbrId, regNo, caseNo, aadharNo, isPregnant }) => ({
    familyId: familyMbrId,
    regNo: regNo ?? 0,
    visitNo: 0,
    caseNo: caseNo ?? 0,
    aadharNo,
    isPregnant,
  }),
  aadhaar: ['encrAadharNo'],
  needs: [{ ...toFamily, copies: { ...homeOfFamily, hofName: 'name' } }],
  identity: ['familyMbrId', 'femaleName', 'husbandName', 'dob'],
  echo: (couple) => ({ ecChildBirthDetail: childrenOf(couple) }),
  rows: { ecChildBirthDetail: 'id', ecRegConMethodList: 'conMethodId' },
  fromCopied: headAsHusband,
  workedOut: ['age', 'noOfChild', 'youngestChildAgeId', 'childAgeGroup', 'fpInstrumentNameId'],
  keepsRows: ['ecRegConMethodList'],
  // A child that somebody else has added stays, and counts:
  // else the form would drop the last one. One that has died may be listed still.
  overNewest: (couple, newest) =>
    Number(newest.survivingChild) < childrenOf(newest).length
      ? couple
      : {
          ...couple,
          survivingChild: Math.max(Number(couple.survivingChild), couple.ecChildBirthDetail?.length ?? 0),
        },
  together: [
    ['familyMbrId', 'hofName', 'casteId', 'religionId', ...placeNames],
    ['dob', 'age'],
    [
      ...['survivingChild', 'girlCount', 'boyCount'],
      ...['ecChildBirthDetail', 'ecChildBirthDetail.childDob', 'youngestChildAgeId', 'childAgeGroup'],
    ],
    ['isMarried', 'isHofHusband', 'husbandName', 'marriageDate'],
    ['isFamilyPlanning', 'ecRegConMethodList', 'fpInstrumentNameId'],
  ],
  called: withHusband,
  also: findPregnancies,
  decision,
});

/** Ties the records of a woman to her couple. */
export const toCouple = {
  kind: eligibleCouple,
  link: 'ecId',
  takes: { ecId: 'id', familyMbrId: 'familyMbrId', regNo: 'regNo', caseNo: 'caseNo' },
  takesAll: true,
} as const;

export const births = (children: readonly Child[]) => children.map(({ childDob }) => childDob).join();

const ageGroups = [1, 5, 8, 10];

const noChild = { youngestChildAgeId: '', childAgeGroup: '' };

/** The age group of the youngest child. An edit of a couple without children names the oldest group. */
export function calculateYoungChildAge(children: readonly { age: number }[]) {
  const age = Math.min(...children.map((child) => child.age));
  const group = ageGroups.findIndex((limit) => age <= limit);
  return group < 0
    ? { youngestChildAgeId: 5, childAgeGroup: '>10' }
    : { youngestChildAgeId: group + 1, childAgeGroup: `<=${ageGroups[group]}` };
}

/** A couple's eldest may be grown up. */
const YEARS_OF_BIRTHS = 40;

/**
 * The years in which a child can be born, each with the day that stands for it: 1 February, but never one that is
 * still to come. The child's own day stands for its year.
 */
export function birthYears(known?: string | null, today = new Date()): PickItem[] {
  const own = toDate(known)?.getFullYear();
  const oldest = Math.max(YEARS_OF_BIRTHS, own ? today.getFullYear() - own : 0);
  return Array.from({ length: oldest + 1 }, (_, ago) => {
    const year = today.getFullYear() - ago;
    const february = new Date(year, 1, 1);
    const day = DateHelper.formatToDateYYYYMMDD(february > today ? today : february);
    return { id: known && own === year ? known : day, label: String(year) };
  });
}

/** Values that every request carries, whatever the server's list has handed back. */
function fixedValues() {
  const { user } = acting();
  return {
    priority: '3',
    statusId: RecordStatus.InChain,
    rejectReason: null,
    hierarchyTypeId: user?.hierarchyTypeId ?? 1,
    createdBy: user?.id ?? null,
  } satisfies Partial<Couple>;
}

/** The values with which the form opens, for a new couple or an opened one. */
export function startOfCouple(opened?: Couple): Couple {
  if (opened) {
    const { ecRegConMethodList, isPregnant } = opened;
    return {
      ...openedRecord(opened),
      ...fixedValues(),
      // His field is locked where he is the head, and an older record may lack his name.
      ...(opened.isMarried && !opened.husbandName && headAsHusband(opened)),
      districtId: opened.districtId || placesOfWork().districtId,
      isPregnant: isPregnant ?? false,
      ecChildBirthDetail: childrenOf(opened),
      ecRegConMethodList: ecRegConMethodList ?? [],
    };
  }
  return {
    ...newRecord(),
    hashCode: null,
    regNo: null,
    caseNo: 1,
    ...fixedValues(),
    familyMbrId: null,
    hofName: '',
    casteId: null,
    religionId: null,
    femaleName: '',
    aadharNo: '',
    encrAadharNo: null,
    mobNo: null,
    dob: '',
    age: '',
    isMarried: false,
    marriageDate: null,
    isHofHusband: false,
    husbandName: null,
    survivingChild: 0,
    girlCount: 0,
    boyCount: 0,
    ecChildBirthDetail: [],
    isPregnant: false,
    pregnantFirstChild: null,
    enrollmentRemovalDate: '',
    isFamilyPlanning: '',
    ecRegConMethodList: [],
    fpInstrumentNameId: null,
    enrollmentDate: new Date().toISOString(),
  };
}
