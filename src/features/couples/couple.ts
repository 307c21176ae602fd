import { DateHelper, DateUtils, toDate } from '@/base/dates';
import { text } from '@/base/texts';
import type { Id } from '@/base/values';
import type { PickItem } from '@/components/pickers/items';
import { marked } from '@/forms/check';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { isAlike } from '@/records/alike';
import { remarkOf, RecordStatus, RoleId } from '@/records/chain';
import { partsOfBoth, sumOf, wayToCount } from '@/records/counts';
import { defineKind, type DecisionRules, type Versions } from '@/records/kinds';
import { newRecord, openedRecord, placesOfWork, withoutPlaceNames } from '@/records/newRecord';
import { isAadhaarNumber } from '@/server/aadhaar';
import { api } from '@/server/api';
import { ELIGIBLE_COUPLE_LIST } from '@/store/names';

import { family, homeOfFamily, placeNames } from '../families/family';
import type { OfFamily } from '../families/familyChoice';

import { eligibleCoupleMode } from './modes';
import { findPregnancies } from './pregnancies';

export interface Child {
  id?: number;
  childDob?: string | null;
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

/** How a woman stands in a choice: two of one name are told apart by their husbands. */
export const withHusband = ({
  femaleName,
  husbandName,
}: Partial<Pick<Couple, 'femaleName' | 'husbandName'>>) =>
  [femaleName, husbandName].filter(Boolean).join(' · ');

const inOrder = (children: readonly Child[]) =>
  children.map(({ id = 0, childDob }, place) => ({
    id,
    pregnant: false,
    noOfChild: place + 1,
    childDob,
    age: DateUtils.getAge(childDob),
  }));

/** The children of a listed couple, or of a request. */
const childrenOf = ({ ecChildBirthDetail, ecChildBirthDetailModel }: Couple): readonly Child[] =>
  ecChildBirthDetail?.length ? ecChildBirthDetail : (ecChildBirthDetailModel ?? []);

const girlsAndBoys = ['girlCount', 'boyCount'] as const;
const countedChildren = { whole: 'survivingChild', parts: girlsAndBoys };

/**
 * The children of whom two people have told: without one that somebody has taken out, as it has died, and of whom she has only
 * corrected the year. Where `isHers`, they are those whom she has counted.
 */
function childrenLeft(
  { ecChildBirthDetail = [] }: Couple,
  { hers, theirs, then }: Versions,
  isHers: boolean,
): readonly Child[] {
  const isIn = (couple: object, { id }: Child) => childrenOf(couple as Couple).some((one) => one.id === id);
  if (isHers)
    return childrenOf(hers as object as Couple).map((child) =>
      isIn(theirs, child) ? child : { ...child, id: 0 },
    );
  const isGone = (child: Child) => !!child.id && isIn(then, child) && !isIn(theirs, child);
  const hasCounted = Number(hers.survivingChild) !== Number(then.survivingChild);
  return ecChildBirthDetail.filter((child) => hasCounted || !isGone(child));
}

/**
 * A child of the same year that two people have each entered is one, unless they have counted a girl and a boy: then it has a
 * twin, whose birth would be missing.
 */
function withTwins(laid: Couple, newest: Couple, [madeFrom, ...sent]: readonly Couple[]): Couple {
  const missingIn = (couple: Couple) => Number(couple.survivingChild) - childrenOf(couple).length;
  if (!madeFrom || missingIn(madeFrom) !== 0 || missingIn(newest) !== 0) return laid;
  // A request of hers that went unanswered may have brought the child.
  const hers = sent.flatMap(childrenOf);
  const theirs = childrenOf(newest).filter(
    (child) =>
      !childrenOf(madeFrom).some(({ id }) => id === child.id) &&
      !hers.some(({ childDob }) => isAlike(childDob, child.childDob)),
  );
  if (theirs.length === 0 || theirs.length !== missingIn(laid)) return laid;
  const twins = theirs.map(({ childDob }) => ({ childDob }));
  return { ...laid, ecChildBirthDetail: inOrder([...laid.ecChildBirthDetail, ...twins]) };
}

/**
 * The year of a child that was counted before, and that two people have each filled in otherwise: hers stands, as of any answer.
 * The child would else be there twice.
 */
function withOwnYears(laid: Couple, newest: Couple, madeFrom?: Couple): Couple {
  const counts = ['girlCount', 'boyCount', 'survivingChild'] as const;
  const isCountedAnew = (couple: Couple, names: readonly (typeof counts)[number][]) =>
    names.some((name) => Number(couple[name]) !== Number(madeFrom?.[name]));
  if (!madeFrom || isCountedAnew(newest, counts) || isCountedAnew(laid, ['girlCount', 'boyCount']))
    return laid;
  const survivingChild = Number(madeFrom.survivingChild);
  const known = childrenOf(madeFrom).map(({ id }) => id);
  const surplus = laid.ecChildBirthDetail.length - survivingChild;
  if (known.length >= survivingChild || surplus <= 0) return laid;
  // What only the other one has entered stands before hers.
  const theirs = laid.ecChildBirthDetail.filter(({ id }) => !!id && !known.includes(id)).slice(0, surplus);
  const ids = theirs.map(({ id }) => id);
  const children = inOrder(
    laid.ecChildBirthDetail
      .filter((child) => !theirs.includes(child))
      .map((child) => (child.id ? child : { ...child, id: ids.shift() })),
  );
  return { ...laid, ecChildBirthDetail: children, survivingChild, ...calculateYoungChildAge(children) };
}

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
  columns: ({ familyMbrId, regNo, caseNo, aadharNo, isPregnant }) => ({
    familyId: familyMbrId,
    regNo: regNo ?? 0,
    visitNo: 0,
    caseNo: caseNo ?? 0,
    aadharNo,
    isPregnant,
  }),
  aadhaar: ['encrAadharNo'],
  needs: [
    {
      kind: family,
      link: 'familyMbrId',
      takes: { familyMbrId: 'familyMbrId' },
      copies: { ...homeOfFamily, hofName: 'name' },
    },
  ],
  identity: ['familyMbrId', 'femaleName', 'husbandName', 'dob'],
  echo: (couple) => ({ ecChildBirthDetail: childrenOf(couple) }),
  overNewest: (laid, newest, earlier) => withOwnYears(withTwins(laid, newest, earlier), newest, earlier[0]),
  rows: { ecChildBirthDetail: 'id', ecRegConMethodList: 'conMethodId' },
  workedOut: ['age', 'noOfChild'],
  keepsRows: ['ecRegConMethodList'],
  follows: [
    { from: ['familyMbrId'], gives: ['hofName', 'casteId', 'religionId', ...placeNames] },
    { from: ['dob'], gives: ['age'], by: ageOf },
    {
      // Two people may each have counted one more girl, and entered another child: the form would drop the last of them.
      from: ['survivingChild', ...girlsAndBoys, 'ecChildBirthDetail'],
      gives: ['survivingChild', ...girlsAndBoys, 'ecChildBirthDetail'],
      by(couple, both) {
        const counted = { ...countedChildren, listed: couple.ecChildBirthDetail?.length };
        const isHers = !!both && wayToCount({ ...couple }, counted, both) === 'hers';
        const ecChildBirthDetail = both ? childrenLeft(couple, both, isHers) : couple.ecChildBirthDetail;
        const parts = partsOfBoth(couple, counted, both);
        const survivingChild = Math.max(sumOf(parts, girlsAndBoys), ecChildBirthDetail?.length ?? 0);
        return { ...parts, ecChildBirthDetail, survivingChild };
      },
    },
    {
      from: ['ecChildBirthDetail'],
      gives: ['ecChildBirthDetail', 'youngestChildAgeId', 'childAgeGroup'],
      by({ ecChildBirthDetail }) {
        const children = inOrder(ecChildBirthDetail);
        return { ecChildBirthDetail: children, ...calculateYoungChildAge(children) };
      },
    },
    {
      from: ['isMarried'],
      gives: ['isHofHusband', 'husbandName', 'marriageDate'],
      called: text('Is the woman married'),
    },
    {
      from: ['isHofHusband'],
      gives: ['husbandName'],
      called: text('Is Head of the Family is the Husband?'),
    },
    { from: ['isHofHusband', 'hofName'], gives: ['husbandName'], by: headAsHusband },
    {
      from: ['isFamilyPlanning'],
      gives: ['ecRegConMethodList'],
      called: text('Has the couple used any means of family planning?'),
    },
    { from: ['isPregnant'], gives: ['isFamilyPlanning', 'ecRegConMethodList'], by: planningLeft },
    { from: ['ecRegConMethodList'], gives: ['fpInstrumentNameId'], by: lastMethod },
  ],
  called: ({ femaleName }) => femaleName,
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
      districtId: opened.districtId || placesOfWork().districtId,
      isPregnant: isPregnant ?? false,
      ecChildBirthDetail: childrenOf(opened),
      ecRegConMethodList: ecRegConMethodList ?? [],
    };
  }
  return {
    ...newRecord(acting()),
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
