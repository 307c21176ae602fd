import { DateHelper, DateUtils } from '@/base/dates';
import { t, text } from '@/base/texts';
import type { Id } from '@/base/values';
import { sameId } from '@/components/pickers/items';
import { ApprovalDecision, isRejected, remarkOf, RoleId } from '@/records/chain';
import { defineKind, numberLine, type Ahead } from '@/records/kinds';
import { copyIn } from '@/records/lists';
import { newRecord } from '@/records/newRecord';
import { dayOf } from '@/records/rows';
import { api, dataOf } from '@/server/api';
import { ANC_DETAILS_LIST } from '@/store/names';

import { eligibleCouple } from '../couples/couple';
import { endsInAbortion, findPregnancies } from '../couples/pregnancies';
import { ecTracking } from '../couples/visit';

import { ancMode } from './modes';
import {
  ofRegistration,
  reopened,
  stateOf,
  statusToSend,
  symptomIds,
  toPregnancy,
  type Measure,
  type Measured,
  type OfWoman,
  type Symptom,
} from './pregnantWoman';

/** An antenatal visit, or the report that a pregnancy has ended in an abortion. */
export interface AncVisit extends OfWoman, Measured {
  /** The id of her registration. */
  pwId: Id;
  /** The day of her registration. */
  pvisitDate: string | null;
  lmpDate: string | null;
  isAborted: boolean | null;
  abortionDate: string | null;
  isAncDone: boolean | null;
  ancNo: number | null;
  ancDate: string | null;
  /** The day of her last care before this visit, before which its own care cannot lie. */
  prevAncDate?: string | null;
  isPmsma: boolean | '' | null;
  instTypeId: Id;
  instId: Id;
  instName: string | null;
  systolic: Measure;
  diastolic: Measure;
  ancServiceReceivedList: readonly { serviceReceivedId: Id }[];
  diabetic: boolean | null;
  fetalMoveId: Id;
  ancSymptomList: readonly Symptom[];
  pwStatus: string | null;
  nextVisitDate: string | null;
  /** The server has her delivery. */
  isDeliveryDone?: boolean | null;
  // No field shows these; the server expects them.
  ancVisitNo?: number;
  ancTypeId?: Id;
  govtAnc?: Id;
  privateInstitution?: Id;
}

// The entries "None" of the server's lists.
export const NO_SYMPTOM = 29;
export const NO_SERVICE = 4;

/** The server lists what was found and given with its names, and takes the ids alone. */
const idsOnly = ({ ancSymptomList, ancServiceReceivedList }: AncVisit) => ({
  ancSymptomList: symptomIds(ancSymptomList),
  ancServiceReceivedList: (ancServiceReceivedList ?? []).map(({ serviceReceivedId }) => ({
    serviceReceivedId,
  })),
});

declare module '@/server/requests' {
  interface Bodies {
    saveAncReg: AncVisit;
  }
}

/**
 * A visit with the number of its care. Her form counts what the phone knew, and others may have entered some since:
 * care that is new to the server comes after all that it has of this pregnancy.
 */
async function numbered(visit: AncVisit, look: () => Promise<readonly AncVisit[] | undefined>) {
  const before = await copyIn(anc)({ id: visit.id });
  if (!visit.isAncDone || (visit.id && before?.isAncDone !== false)) return visit;
  const others = (await look())?.filter(({ id }) => !id || !sameId(id, visit.id));
  return others ? { ...visit, ancNo: nextAncNo(visit.pwId, others) } : visit;
}

const sortableDay = (date: unknown) => DateHelper.formatToDateYYYYMMDD(date as string);

/** The waiting records that tell of a pregnancy. After the one that ends it, they would mark her as pregnant again. */
export const tellingOfPregnancy = (ecId: Id, end: string | null): Ahead[] => [
  {
    kind: eligibleCouple,
    when: ({ id, isPregnant }, before) => sameId(id, ecId) && !!isPregnant && !before?.isPregnant,
  },
  {
    kind: ecTracking,
    when: (visit, before) =>
      sameId(visit.ecId, ecId) &&
      !!visit.isPregnant &&
      !before?.isPregnant &&
      sortableDay(visit.visitDate) <= sortableDay(end),
  },
];

export const anc = defineKind<AncVisit>({
  title: text('ANC Details Registration'),
  entity: 'ANCRegistration',
  listName: ANC_DETAILS_LIST,
  mode: ancMode,
  form: 'ANCDetailsFormScreen',
  save: api.user.saveAncReg,
  list: api.user.getAncListById,
  anyStatus: true,
  body: (visit) => ({
    ...visit,
    year: undefined,
    prevAncDate: visit.prevAncDate || undefined,
    pwStatus: statusToSend(visit.pwStatus),
    ...idsOnly(visit),
  }),
  echo: (listed) => Object.fromEntries(Object.entries(idsOnly(listed)).filter(([name]) => name in listed)),
  rows: { ancSymptomList: 'symptomId', ancServiceReceivedList: 'serviceReceivedId' },
  rowColumns: ({ regNo, ancNo, caseNo, pwId, ancDate }) => ({
    regNo: regNo ?? 0,
    ancNo: ancNo ?? 0,
    caseNo: caseNo ?? 0,
    pwId: pwId ?? 0,
    ancDate: ancDate ?? 0,
  }),
  aadhaar: ['encrAadharNo'],
  needs: [{ ...toPregnancy, copies: { ...ofRegistration, pvisitDate: 'visitDate', lmpDate: 'lmpDate' } }],
  numberedBy: 'pwId',
  amongOthers: numbered,
  workedOut: ['pwStatus'],
  together: [
    ['isAborted', 'abortionDate'],
    // Without care these are only hidden.
    ...['ancDate', 'isPmsma', 'ancServiceReceivedList', 'fetalMoveId'].map((name) => ['isAncDone', name]),
    ['instTypeId', 'instId', 'instName'],
    ['ancSymptomList', 'pwStatus'],
  ],
  // A correction may report the abortion, too.
  after: ({ isAborted, ecId, abortionDate }) =>
    isAborted && ecId ? tellingOfPregnancy(ecId, abortionDate) : [],
  // The report of an abortion ends her pregnancy in the record of her couple, and one that is taken back restores it.
  changes: ({ id, isAborted }) => (id || isAborted ? [eligibleCouple] : []),
  also: findPregnancies,
  // A visit at which no care was given has no `ancDate`.
  identity: ['pwId', 'visitDate', 'ancDate'],
  called: ({ femaleName, visitDate }) => [femaleName, dayOf(visitDate)].filter(Boolean).join(' · '),
  headline: ({ id }) => numberLine(t('ANC Id:'), id),
  decision: {
    remark: remarkOf(RoleId.UCF, 'UCF approved'),
    // Only a rejection names the family.
    send(query, body) {
      const { familyMbrId: _, ...approval } = body;
      const isApproval = approval.aprStatusId === ApprovalDecision.Approve;
      return api.user.sendFormApproval({}, query, isApproval ? approval : body);
    },
    success: (approved, reply) =>
      `${t('ANC Id:')}${dataOf<AncVisit>(reply)?.id ?? ''}\n` +
      (approved ? t('Record Approved successfully') : t('Record Rejected successfully')),
  },
});

const visitsOf = (pwId: Id, visits: readonly AncVisit[]) => visits.filter((one) => sameId(one.pwId, pwId));

/** The number of her next antenatal care: one more than her highest, sent or not. */
export const nextAncNo = (pwId: Id, visits: readonly AncVisit[]): number =>
  Math.max(0, ...visitsOf(pwId, visits).map(({ ancNo }) => Number(ancNo) || 0)) + 1;

/** The last day up to today on which she had antenatal care, as "YYYY-MM-DD". */
export const latestAncDate = (pwId: Id, visits: readonly AncVisit[]): string | null =>
  visitsOf(pwId, visits)
    // A date that was picked before the answer became "No" stays in the record.
    .filter(({ isAncDone, ancDate }) => ancDate && isAncDone !== false)
    .map(({ ancDate }) => DateHelper.formatToDateYYYYMMDD(ancDate))
    .filter((day) => !isAhead(day))
    .sort()
    .pop() || null;

/** Whether a day is still to come, so that nothing can have been done on it. */
export const isAhead = (day: string | null | undefined): boolean =>
  DateHelper.formatToDateYYYYMMDD(day ?? null) > DateHelper.formatToDateYYYYMMDD(new Date());

/** Once her pregnancy has ended, a visit is only read, unless it came back or the server does not have it yet. */
export const isClosed = (visit: AncVisit): boolean =>
  (visit.isAborted === true || visit.isDeliveryDone === true) &&
  visit.sync_status !== 0 &&
  !visit.refusal &&
  !isRejected(visit);

/** Whether her pregnancy has ended in an abortion. */
export const hasAborted = (pwId: Id, visits: readonly AncVisit[]): boolean =>
  visitsOf(pwId, visits).some(endsInAbortion);

/** What the form of a new visit begins with, or how it shows one that was opened. */
export function startOfAnc(opened?: AncVisit): AncVisit {
  const fresh = newRecord();
  const blank = {
    ...fresh,
    fetalMoveId: 1,
    isAncDone: null,
    visitDate: null,
    ecId: '',
    femaleName: '',
    familyMbrId: '',
    aadharNo: '',
    encrAadharNo: '',
    eddDate: DateUtils.getTodayDateNew(),
    isAborted: null,
    abortionDate: '',
    ancDate: null,
    isPmsma: '',
    ancTypeId: '',
    govtAnc: '',
    privateInstitution: '',
    ancNo: 1,
    ancVisitNo: 5,
    height: null,
    weightKg: null,
    weightGrm: null,
    systolic: null,
    diastolic: '',
    diabetic: null,
    pwStatus: null,
    nextVisitDate: null,
    pwId: null,
    regNo: null,
    caseNo: null,
    lmpDate: null,
    ancServiceReceivedList: [],
    ancSymptomList: [],
    instTypeId: null,
    instName: null,
    instId: null,
    pvisitDate: null,
  } satisfies AncVisit;
  // Every request carries these values, whatever the server's list has handed back.
  const fixed = {
    priority: '',
    stateId: stateOf(opened),
    hierarchyTypeId: fresh.hierarchyTypeId ?? 5,
  } satisfies Partial<AncVisit>;
  if (!opened) return { ...blank, ...fixed };
  return {
    ...reopened(opened),
    ...fixed,
    districtId: opened.districtId || fresh.districtId,
    fetalMoveId: opened.fetalMoveId || blank.fetalMoveId,
    ancServiceReceivedList: opened.ancServiceReceivedList ?? [],
    ancSymptomList: opened.ancSymptomList ?? [],
  };
}
