// A case: one stay of a child at a malnutrition treatment centre, with the four visits after it.
import { storedDay, toDate, type DateInput } from '@/base/dates';
import { isBlank, type Id } from '@/base/values';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { isRejected, RoleId } from '@/records/chain';
import { enteringChain, placesOfWork } from '@/records/newRecord';

/** A measured value, as it was typed or as the server keeps it. */
export type Reading = string | number | null;

export interface Symptom {
  id: number | string;
  mtcSymptoms: string;
  mtcSymptomsHn?: string | null;
}

/** The server plans the visits. The phone fills them in, and never adds or moves one. */
export interface Visit {
  followupNo: number;
  scheduleDate: string | null;
  followupDate: string | null;
  schedulePlace: string | null;
  followupHeight: Reading;
  followupWeight: Reading;
  followupWhsdScore: Reading;
  followupMuac: Reading;
}

const readings = [
  ...['addmWeight', 'addmHeight', 'addmWhsdScore', 'addmMuac', 'addmHb', 'addmSugar'],
  ...['dischargeWeight', 'dischargeHeight', 'dischargeWhsdScore', 'dischargeMuac', 'dischargeHb'],
  ...['dischargeSugar', 'ironSyrupQty', 'ironSyrupDay'],
] as const;
const notes = ['addmDate', 'dischargeDate', 'diet', 'dietPlan', 'otherRemarks', 'diagonsis'] as const;
const vitalNames: readonly (keyof Vitals)[] = [...readings, ...notes];

export type Vitals = Record<(typeof readings)[number], Reading> &
  Record<(typeof notes)[number], string | null>;

/** What a case takes from the child's birth. */
export interface Child {
  familyMbrId: Id;
  childName: string | null;
  dob: string | null;
  genderId: Id;
  casteId: Id;
  religionId: Id;
  motherName: string | null;
  fatherName: string | null;
  tolaName: string | null;
}

export interface Case extends ListedRecord, Child {
  /** The id of the birth. */
  childId: Id;
  childAge: number | null;
  caseNo: number;
  centerName: string | null;
  samNo: string | null;
  registerNo: string | null;
  phoneNo: string | number | null;
  referredBy: string | null;
  referralDate: string | null;
  isAdmitted: boolean | null;
  isDischarged: boolean | null;
  /** The readings of the stay. `symptoms` is a JSON text. */
  mtcVital: (Partial<Vitals> & { id?: Id; symptoms?: string | null }) | null;
  mtcFollowup: readonly Visit[] | null;
  hashCode?: string | null;
  entryDate?: string | null;
  mohalla?: string | null;
  workingReasonOnbehalfOthers: string | null;
  approvalLevel?: string;
  approvalLevelHn?: string;
  approvalState?: string;
  approvalStateHn?: string;
}

/** A case in its forms, where the vitals and the symptoms stand beside the rest. */
export interface CaseValues extends Case, Vitals {
  symptoms: readonly Symptom[];
  /** The fields that came filled in, and are not hers to change. */
  settled: readonly string[];
}

const OLDEST = 48;
const VISITS = 4;

/** The age in calendar months: the day of the month plays no part. */
export function ageInMonths(dob: DateInput, today = new Date()): number | null {
  const born = toDate(dob);
  return born ? (today.getFullYear() - born.getFullYear()) * 12 + today.getMonth() - born.getMonth() : null;
}

export const isEligible = (dob: DateInput, today?: Date): boolean =>
  (ageInMonths(dob, today) ?? Infinity) <= OLDEST;

type Stage = Partial<Pick<Case, 'isAdmitted' | 'isDischarged' | 'mtcFollowup'>>;

export const hasLeftCentre = ({ isAdmitted, isDischarged }: Stage): boolean => !!isAdmitted && !!isDischarged;

export const isComplete = ({ mtcFollowup }: Stage): boolean =>
  mtcFollowup?.length === VISITS && mtcFollowup.every(({ followupDate }) => !!followupDate);

/** A referral that the server refused, or a supervisor rejected, before the child had left the centre. */
export const isOpenReferral = (one: Partial<Case>): boolean =>
  !Number(one.id) ||
  (!one.isDischarged && !one.mtcVital?.dischargeDate && (one.sync_status === 0 || isRejected(one)));

/** The last day on which the child can have left the centre: that of the first visit since, or today. */
export const lastDischarge = ({ mtcFollowup }: Stage): string =>
  [new Date(), ...(mtcFollowup ?? []).map(({ followupDate }) => followupDate)]
    .flatMap((day) => storedDay(day) || [])
    .sort()[0]!;

/** Whether a reading is a number. A lone minus sign is none. */
export const isNumber = (value: unknown): boolean => !isBlank(value) && Number.isFinite(Number(value));

export function symptomsOf({ mtcVital }: Pick<Case, 'mtcVital'>): Symptom[] {
  try {
    const symptoms: unknown = JSON.parse(mtcVital?.symptoms ?? '');
    return Array.isArray(symptoms) ? symptoms.filter((one) => typeof one === 'object' && one) : [];
  } catch {
    return [];
  }
}

/** The symptom "None", which has another number for the UCF. */
export const noSymptom = (role: unknown): number => (Number(role) === RoleId.UCF ? 29 : 11);

const vitalsOf = (from: Partial<Vitals> | null) =>
  Object.fromEntries(vitalNames.map((name) => [name, from?.[name] ?? null])) as Vitals;

const isVital = (name: string) => vitalNames.some((one) => one === name);

const notVisited = {
  followupDate: null,
  schedulePlace: null,
  followupHeight: null,
  followupWeight: null,
  followupWhsdScore: null,
  followupMuac: null,
};

/** Adds the inner keys that the server leaves out while they are empty, so that what she enters there is a change. */
export const withAllKeys = ({ mtcVital, mtcFollowup }: Case) => ({
  mtcVital: { symptoms: null, ...mtcVital, ...vitalsOf(mtcVital) },
  mtcFollowup: (mtcFollowup ?? []).map((visit): Visit => ({ ...notVisited, ...visit })),
});

export const childOf = (childId: Id | undefined, child: Partial<Child> = {}) => ({
  childId: childId ?? null,
  familyMbrId: child.familyMbrId ?? null,
  childName: child.childName ?? null,
  dob: storedDay(child.dob),
  childAge: ageInMonths(child.dob),
  genderId: child.genderId ?? null,
  casteId: child.casteId ?? null,
  religionId: child.religionId ?? null,
  motherName: child.motherName ?? null,
  fatherName: child.fatherName ?? null,
  tolaName: child.tolaName ?? null,
});

const givenFields = ['childName', 'dob', 'childAge', 'genderId', 'motherName', 'referredBy'] as const;

export const settledIn = (record: Pick<Case, (typeof givenFields)[number]>): string[] =>
  givenFields.filter((name) => !isBlank(record[name]));

function fixedValues() {
  const { user } = acting();
  return {
    ...enteringChain(),
    providerName: user?.name ?? null,
    requestTypeId: 1,
    hierarchyTypeId: user?.hierarchyTypeId ?? 1,
    entryDate: new Date().toISOString(),
  };
}

function places() {
  const { user, worker } = acting();
  const { ulbId = null, uchcId = null, uphcId = null, wardId = null } = worker ?? user ?? {};
  return { ...placesOfWork(), ulbId, uchcId, uphcId, wardId };
}

const inForm = (record: Case): CaseValues => ({
  ...record,
  ...vitalsOf(record.mtcVital),
  symptoms: symptomsOf(record),
  settled: settledIn(record),
});

export const newReferral = (birth?: Partial<Child> & Pick<ListedRecord, 'id'>): CaseValues =>
  inForm({
    ...places(),
    ...fixedValues(),
    ...childOf(birth?.id, birth),
    id: 0,
    mohalla: null,
    hashCode: null,
    caseNo: 1,
    centerName: null,
    samNo: null,
    registerNo: null,
    phoneNo: null,
    referredBy: acting().user?.name ?? null,
    referralDate: null,
    isAdmitted: null,
    isDischarged: null,
    mtcVital: null,
    mtcFollowup: [],
    workingReasonOnbehalfOthers: null,
  });

/** A stored case in its form. Places that the server does not list with it, as the district, are the worker's. */
export function openedCase(record: Case, isToDecide = false): CaseValues {
  const { stateId, districtId, blockId, blockTypeId, locationTypeId, clusterId } = placesOfWork();
  const area = { stateId, districtId, blockId, blockTypeId, locationTypeId, clusterId };
  const reason = isToDecide ? 'due to approval flow no reason' : null;
  return inForm({
    ...area,
    ...record,
    ...fixedValues(),
    phoneNo: record.phoneNo || null,
    workingReasonOnbehalfOthers: record.workingReasonOnbehalfOthers || reason,
  });
}

/** A referral of a child that has been at the centre before. */
export const afterCase = (values: CaseValues, latest: Case): CaseValues => ({
  ...values,
  ...childOf(values.childId, { ...values, ...latest }),
  caseNo: values.caseNo + (hasLeftCentre(latest) ? 1 : 0),
  isAdmitted: latest.isAdmitted,
  isDischarged: latest.isDischarged,
});

export function caseBody(values: CaseValues) {
  // The phone keeps the user's own level as `levelOfUser`, as in a birth: there `approvedLevelId` is the record's.
  const { symptoms, settled: _settled, approvedLevelId: _level, ...rest } = values;
  const record = Object.fromEntries(Object.entries(rest).filter(([name]) => !isVital(name)));
  const vitals = {
    ...Object.fromEntries(readings.map((name) => [name, isNumber(values[name]) ? values[name] : null])),
    ...Object.fromEntries(notes.map((name) => [name, isBlank(values[name]) ? null : values[name]])),
  } as Vitals;
  const named = symptoms.map(({ id, mtcSymptoms, mtcSymptomsHn }) => ({ id, mtcSymptoms, mtcSymptomsHn }));
  return {
    ...record,
    levelOfUser: acting().user?.approvedLevelId,
    dob: storedDay(values.dob),
    phoneNo: values.phoneNo || null,
    isAdmitted: !!(values.isAdmitted || vitals.addmDate),
    isDischarged: !!(values.isDischarged || vitals.dischargeDate),
    otherRemarks: vitals.otherRemarks,
    mtcVital: { ...values.mtcVital, ...vitals, symptoms: JSON.stringify(named) },
  };
}

export function referralBody(values: CaseValues) {
  const { otherRemarks: _remarks, mtcVital, ...body } = caseBody(values);
  const isKnown = (name: string) => name === 'id' || name === 'symptoms' || isVital(name);
  const given = Object.entries(mtcVital).filter(([name, value]) => isKnown(name) && value !== null);
  return {
    ...body,
    // A correction leaves the referrer and the age as they were.
    referredBy: (Number(values.id) && values.referredBy) || (acting().user?.name ?? null),
    childAge: Number(values.id) ? values.childAge : ageInMonths(values.dob),
    mtcVital: Object.fromEntries(given),
  };
}
