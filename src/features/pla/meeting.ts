import { DateHelper, storedDay } from '@/base/dates';
import { t, text } from '@/base/texts';
import { without, withOnly } from '@/base/values';
import { dayAndTopic, labelIn } from '@/forms/meetingParts';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { ApprovalLevel, isKorvelSathi } from '@/records/chain';
import { defineKind } from '@/records/kinds';
import { placesOfWork, villagesOfWork } from '@/records/newRecord';
import { isUrban } from '@/records/places';
import type { Marks } from '@/records/rows';
import { saveRecord, type Editor } from '@/records/save';
import { api } from '@/server/api';
import { PLA_REGISTRATION_LIST } from '@/store/names';

import { plaMode } from './modes';

type Id = number | null;
type Text = string | null;

/** `spId`: the place of the chosen provider in the server's list, counted from 1. */
export const Provider = { Anganwadi: 1, Anm: 2, Others: 3, Nobody: 4 } as const;

export interface ProviderEntry {
  spId: number;
  awcSevikaName?: Text;
  anmName?: Text;
  anmId?: Id;
  spName?: Text;
  spDesig?: Text;
}

export type Count =
  | 'totalWomen'
  | 'stCounts'
  | 'scCounts'
  | 'othersCounts'
  | 'adosGirl_10_19'
  | 'pwomenCounts'
  | 'mother3yrChild'
  | 'menCounts'
  | 'totalParticipant';

const women = ['adosGirl_10_19', 'pwomenCounts', 'mother3yrChild'] as const;
const people = [...women, 'menCounts'] as const;

type Counts = Readonly<Record<Count, number>>;

/** Everybody who came, and the women among them. The castes are counted beside these groups, not with them. */
function totalsOf(counts: Partial<Counts>) {
  const sum = (names: readonly Count[]) => names.reduce((all, name) => all + (Number(counts[name]) || 0), 0);
  return { totalWomen: sum(women), totalParticipant: sum(people) };
}

type Total = 'totalWomen' | 'totalParticipant';

/** Says of each total whether somebody has typed it, other than its groups add up to. No request holds these. */
const typedAs = { totalWomen: 'isWomenTyped', totalParticipant: 'isParticipantTyped' } as const;
type Typed = Partial<Record<(typeof typedAs)[Total], boolean>>;
const totals = Object.keys(typedAs) as Total[];

const isTyped = (total: Total, counts: Partial<Counts>): boolean =>
  !!Number(counts[total]) && Number(counts[total]) !== totalsOf(counts)[total];

const eachTotal = <Value>(value: (total: Total) => Value) =>
  Object.fromEntries(totals.map((total) => [typedAs[total], value(total)]));

/** Which totals of a meeting were typed: the server does not tell it. */
const typedIn = (meeting: Partial<Counts> & Typed): Typed =>
  eachTotal((total) => meeting[typedAs[total]] ?? isTyped(total, meeting));

/** The totals that follow from their groups. */
const addedUp = (meeting: Counts & Typed): Partial<Counts> =>
  withOnly(
    totalsOf(meeting),
    totals.filter((total) => !meeting[typedAs[total]]),
  );

/**
 * What changes with a count: its totals, too. One that somebody has typed stays as it is, also where the groups reach
 * it for a moment; a blank one is added up again.
 */
export function withTotals(counts: Counts & Typed, changes: Partial<Counts>): Partial<Counts> & Typed {
  const now = { ...counts, ...changes };
  const typed: Typed = eachTotal((total) =>
    total in changes ? isTyped(total, now) : !!Number(now[total]) && !!counts[typedAs[total]],
  );
  return { ...addedUp({ ...now, ...typed }), ...changes, ...typed };
}

/** A participatory meeting: planned by the server, filled in by the worker. */
export interface Meeting extends ListedRecord, Record<Count, number>, Typed, ReturnType<typeof placesOfWork> {
  modeId: number;
  modeName: Text;
  hashCode: Text;
  regNo?: Id;
  meetingDate: Text;
  scheduledDate: Text;
  meetingNo: Id;
  requestTypeId: number;
  hierarchyTypeId: Id;
  priority: string;
  plaMeetingProviderList: readonly ProviderEntry[] | null;
  mtypeId: Id;
  mtitleId: Id;
  meetingName: Text;
  entryDate: Text;
  spId: Id;
  anmName: Text;
  workingReasonOnbehalfOthers: Text;
  workForUserCode: Text;
  rejectReason: null;
  awcSevikaName: Text;
  isBackLog: boolean;
  villageList?: readonly { villageId?: Id; wardId?: Id }[] | null;
  /** In the backlog: the number of the meeting that must be entered first. */
  meetingNoLocal?: Id;
  // Only the form has these two; the request holds them in `plaMeetingProviderList`.
  anmId?: Id;
  otherServiceProviders?: readonly ProviderEntry[];
}

/** The id, in the picker, of an ANM of whom only the name is known. */
export const NAMED_ONLY = -1;

function placeOf(opened?: Partial<Meeting>) {
  const { user } = acting();
  const [first] = opened?.villageList ?? [];
  const own = placesOfWork();
  if (!isUrban(user))
    return { villageId: (opened ? (first ?? opened).villageId : own.villageId) || null, wardId: null };
  const [firstWard] = villagesOfWork();
  return {
    villageId: null,
    wardId: (opened ? (first ?? opened).wardId : own.wardId && firstWard?.wardId) || null,
  };
}

const isNamed = ({ meetingName, mtitleId }: Partial<Meeting>) => !!meetingName || !!Number(mtitleId);

/** Whether the worker has entered the meeting. What the server lists as backlog she has not, whatever its level. */
export function isEntered(meeting: Partial<Meeting>, isBackLog = false): boolean {
  const { sync_status, approvedLevelId } = meeting;
  if (sync_status === 0) return true;
  if (isBackLog && sync_status === undefined) return false;
  // Of a meeting that was saved just now, the phone knows no level until its list has come.
  const level = Number(approvedLevelId) || (isNamed(meeting) ? 0 : ApprovalLevel.NotFilled);
  return level !== ApprovalLevel.NotFilled;
}

/** Which kind of provider took part. The server lists the people themselves, and an empty list for "nobody". */
function providerOf({ plaMeetingProviderList: named, spId, ...meeting }: Partial<Meeting>): number {
  return named?.[0]?.spId ?? spId ?? (named && isEntered(meeting) ? Provider.Nobody : 0);
}

/** Every key of the request, for a new meeting or an opened one. */
export function PLAFormInitialValues(opened?: Partial<Meeting>, isBackLog = false): Meeting {
  const { user, worker } = acting();
  const own = placesOfWork();
  const today = DateHelper.formatToOnlyDate(new Date());
  const heldOn = opened && isEntered(opened, isBackLog) ? opened.meetingDate : null;
  const providers = opened?.plaMeetingProviderList;
  const anm = providers?.find(({ spId }) => spId === Provider.Anm);
  const anmName = anm?.anmName ?? (user?.profileData?.anmName as Text | undefined) ?? null;
  return {
    modeId: plaMode.modeId,
    modeName: plaMode.modeName,
    id: opened?.id ?? 0,
    hashCode: opened?.hashCode ?? null,
    meetingDate: storedDay(heldOn || opened?.scheduledDate),
    scheduledDate: opened ? (opened.scheduledDate ?? null) : new Date().toISOString(),
    meetingNo: opened?.meetingNo ?? null,
    totalWomen: opened?.totalWomen ?? 0,
    stCounts: opened?.stCounts ?? 0,
    scCounts: opened?.scCounts ?? 0,
    othersCounts: opened?.othersCounts ?? 0,
    adosGirl_10_19: opened?.adosGirl_10_19 ?? 0,
    pwomenCounts: opened?.pwomenCounts ?? 0,
    mother3yrChild: opened?.mother3yrChild ?? 0,
    menCounts: opened?.menCounts ?? 0,
    totalParticipant: opened?.totalParticipant ?? 0,
    ...typedIn(opened ?? {}),
    stateId: opened?.stateId || own.stateId,
    districtId: opened?.districtId || own.districtId,
    blockTypeId: opened?.blockTypeId || own.blockTypeId,
    blockId: opened?.blockId || own.blockId,
    locationTypeId: opened?.locationTypeId || own.locationTypeId,
    clusterId: opened?.clusterId || own.clusterId,
    hscHwcId: opened?.hscHwcId || own.hscHwcId,
    gpId: opened?.gpId || own.gpId,
    ...placeOf(opened),
    requestTypeId: 1,
    hierarchyTypeId: opened || user?.hierarchyTypeId ? 8 : null,
    priority: 'p2',
    plaMeetingProviderList: providers ?? [],
    mtypeId: opened?.mtypeId ?? null,
    mtitleId: opened?.mtitleId ?? null,
    meetingName: opened ? (opened.meetingName ?? null) : '',
    entryDate: opened?.meetingName ? (opened.entryDate ?? null) : today,
    spId: opened ? providerOf(opened) : 0,
    anmName,
    workingReasonOnbehalfOthers: opened?.workingReasonOnbehalfOthers ?? null,
    workForUserCode: worker?.userCode ?? null,
    isWorkForOther: !!worker,
    ulbId: (opened ?? own).ulbId ?? null,
    uchcId: (opened ?? own).uchcId ?? null,
    uphcId: (opened ?? own).uphcId ?? null,
    rejectReason: null,
    awcSevikaName: providers?.[0]?.awcSevikaName ?? null,
    isBackLog: isBackLog || (opened?.sync_status === 0 && opened.isBackLog === true),
    anmId: anm?.anmId ?? (anmName ? NAMED_ONLY : null),
    otherServiceProviders: (providers ?? [])
      .filter(({ spId }) => spId === Provider.Others)
      .map(({ spId, spName, spDesig }) => ({ spId, spName, spDesig })),
  };
}

function meetingBody({ anmId, otherServiceProviders = [], ...meeting }: Meeting) {
  const { spId, awcSevikaName, anmName } = meeting;
  const entries: Partial<Record<number, readonly ProviderEntry[]>> = {
    [Provider.Anganwadi]: [{ spId: Provider.Anganwadi, awcSevikaName }],
    [Provider.Anm]: [{ spId: Provider.Anm, anmName, anmId: anmId === NAMED_ONLY ? null : anmId }],
    [Provider.Others]: otherServiceProviders,
  };
  return {
    ...meeting,
    // Only the chosen provider goes along, none that she chose before.
    awcSevikaName: spId === Provider.Anganwadi ? awcSevikaName : null,
    plaMeetingProviderList: entries[Number(spId)] ?? [],
  };
}

declare module '@/server/requests' {
  interface Bodies {
    savePlaReg: Partial<Meeting>;
  }
}

export const pla = defineKind<Meeting>({
  title: text('PLA Registration'),
  entity: 'PLA',
  listName: PLA_REGISTRATION_LIST,
  mode: plaMode,
  form: 'PLAScreenPage',
  // The row keeps status and level for the list; the server is sent neither.
  save: (query, body) =>
    api.user.savePlaReg(
      {},
      query,
      without(withOnly(body, Object.keys(meetingBody(PLAFormInitialValues()))), Object.values(typedAs)),
    ),
  list: api.user.getPlaListById,
  body: meetingBody,
  // The list of who held it has their names, too.
  workedOut: ['awcSevikaName', 'anmName', ...Object.values(typedAs)],
  together: [
    [...people, ...totals, ...Object.values(typedAs)],
    ['mtypeId', 'mtitleId', 'meetingName'],
    ['spId', 'plaMeetingProviderList', 'awcSevikaName', 'anmName'],
  ],
  fixed: ['hierarchyTypeId', 'isBackLog'],
  echo: (listed) => {
    const { villageId, wardId } = listed.villageList?.[0] ?? {};
    return {
      ...typedIn(listed),
      spId: providerOf(listed),
      ...(villageId && { villageId }),
      ...(wardId && { wardId }),
    };
  },
  // Its level does not tell: some planned meetings have one.
  isFilledIn: isNamed,
  filledInMeanwhile: () =>
    text(
      'Somebody has entered this meeting meanwhile. Yours is kept on this phone. If you send it, it takes the place of the other one.',
    ),
  identity: ['meetingDate', 'villageId', 'wardId'],
  keptMessage: (isEdit) =>
    isEdit && !acting().worker ? undefined : t('Offline Record Inserted Successfully'),
  called: ({ meetingDate, mtitleId, meetingName }) =>
    dayAndTopic(meetingDate, labelIn('meetingNamesList', mtitleId) ?? meetingName),
  decision: {
    keys: ({ regNo, hashCode }) => ({ regNo: regNo ?? undefined, hashCode: hashCode || null }),
    remark(approved, reason, role) {
      if (!approved) return reason;
      return isKorvelSathi(role) ? 'Korvel Sathi Approved' : 'BTT Approved';
    },
    notice: () => ({ body: 'PLA Data Notification sent successfully' }),
  },
});

/**
 * A card of a meeting that is still to be entered shows a number and a date that the phone has filled in. They count
 * as hers: taken for unchanged, they would give way to those of the stored copy.
 */
export function saveMeeting(typed: Meeting, opened?: Meeting, editor?: Editor) {
  if (!opened) return saveRecord(pla, typed, undefined, editor);
  if (opened.rowKey && isEntered(opened)) return saveRecord(pla, typed, opened as Marks, editor);
  const { meetingNo: _number, meetingDate: _date, ...planned } = opened;
  return saveRecord(pla, typed, { ...planned, rowKey: opened.rowKey ?? Number(opened.id) } as Marks, editor);
}
