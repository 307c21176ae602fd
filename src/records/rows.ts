// The row that holds a record on the phone, and the record as forms, lists and the server know it.
import { DateHelper, getMonthName } from '@/base/dates';
import { t } from '@/base/texts';
import { withOnly } from '@/base/values';
import { store } from '@/state';
import { pickList, type ReferenceName } from '@/state/pickLists';
import { entities, type EntityName } from '@/store/entities';
import type { RecordRow } from '@/store/road';

import { isNothing } from './alike';
import { isRejected, rejectRemark } from './chain';
import type { AnyRecord, RecordKind } from './kinds';
import { readReason } from './reason';

/** What the phone adds to a record that it lists. None of it is ever sent. */
export interface Marks {
  /** Names the record on this phone, also while the server has no id for it. */
  rowKey: number;
  /** 0 while the phone alone holds what it shows. */
  sync_status: number;
  /** Why the server refused the record, for the user to read. */
  refusal?: string;
  /** Why a supervisor had rejected the record that she has corrected here. */
  returnedFor?: string;
  /** The record that she has corrected here was rejected. */
  isReturned?: true;
  /** A request with the record went out, and may have arrived. */
  unanswered?: true;
}
export type Listed<Rec extends object> = Rec & Marks;

/** The fields of a stored json text; nothing where it cannot be read. */
export function readRecord(json: string | null): AnyRecord | undefined {
  try {
    const record: unknown = JSON.parse(json ?? '');
    return typeof record === 'object' && record !== null ? (record as AnyRecord) : undefined;
  } catch {
    return undefined;
  }
}

/** Numbers that the server gives to a record, once. */
const numbersGiven = ['id', 'regNo', 'caseNo', 'familyMbrId', 'hashCode', 'visitNo'];

/** A record with the numbers that the server gave it, as its copy has them. */
export function withGivenNumbers(record: AnyRecord, serverJson: string | null | undefined): AnyRecord {
  const there = serverJson ? readRecord(serverJson) : undefined;
  if (!there) return record;
  const missing = numbersGiven.filter((name) => isNothing(record[name]) && !isNothing(there[name]));
  return { ...record, ...withOnly(there, missing) };
}

/** What the server's list says of a record's files. No request of a correction holds it. */
const filesThere = ['fileDetails', 'documentPath', 'fileTypeId'];

/** A row's record. The numbers that the server gave belong to it, also where an edit was begun without them. */
export function recordIn({
  json,
  serverJson,
}: Pick<RecordRow, 'json' | 'serverJson'>): AnyRecord | undefined {
  const record = readRecord(json);
  return record && withGivenNumbers(record, serverJson);
}

export function listed<Rec extends object>(row: RecordRow): Listed<Rec> | undefined {
  const record = recordIn(row);
  if (!record) return undefined;
  const { rowKey, sync_status, refusal, attempt, serverJson } = row;
  const corrected = (serverJson && readRecord(serverJson)) || {};
  const returnedFor = rejectRemark(corrected);
  return {
    ...withOnly(
      corrected,
      filesThere.filter((name) => !(name in record) && !isNothing(corrected[name])),
    ),
    ...record,
    rowKey,
    sync_status,
    ...(refusal && { refusal: readReason(refusal) }),
    ...(returnedFor && { returnedFor }),
    ...(isRejected(corrected) && { isReturned: true }),
    ...(attempt && sync_status === 0 && { unanswered: true }),
  } as Listed<Rec>;
}

/** How a record is called among others: "Eligible Couple · Sunita". */
export const nameOf = (kind: RecordKind, record: AnyRecord): string =>
  [t(kind.titleOf?.(record) ?? kind.title), kind.called?.(record)].filter(Boolean).join(' · ');

/** What the server lists of decisions, and of its own accord. Other remarks are her own words. */
export const ofDecision = /^(approv|reject|statusId$|formStatus)|AprRemarks$/i;

export const withoutDecision = (record: AnyRecord): AnyRecord =>
  Object.fromEntries(Object.entries(record).filter(([name]) => !ofDecision.test(name)));

export function withoutMarks<Rec extends object>(values: Rec & Partial<Marks>): Rec {
  const {
    rowKey: _rowKey,
    sync_status: _status,
    refusal: _refusal,
    returnedFor: _returnedFor,
    isReturned: _isReturned,
    unanswered: _unanswered,
    ...record
  } = values;
  return record as unknown as Rec;
}

/** The columns of a record's row, for the worker whose record it is. */
export const rowOf = <Rec extends object>(
  kind: RecordKind<Rec>,
  record: Rec,
  userCode: string,
): AnyRecord => ({
  id: (record as AnyRecord).id,
  name: kind.listName,
  json: JSON.stringify(record),
  userCode,
  ...kind.rowColumns?.(record),
});

/** The financial year of a record, as the phone's list of years has it. */
export function yearOf({ fnYearId }: AnyRecord, list: ReferenceName = 'financialYearsList'): string {
  const years = pickList(list, store.getState().master[list]);
  return years.find(({ id }) => !!fnYearId && Number(id) === Number(fnYearId))?.label ?? '';
}

/** The id of a year or a month that a list of the server names by its word alone. */
export const idNamed = (list: ReferenceName, word: unknown): unknown =>
  pickList(list, store.getState().master[list]).find(({ label }) => !!word && label === word)?.id;

/** Names a record by its month or its day: for a kind's `called`. */
export const monthOf = ({ monthId, monthName }: AnyRecord) =>
  t(getMonthName(String(monthId)) || String(monthName ?? ''));
/** Two records of one month of the year wait side by side: with the year they are told apart. */
export const monthAndYearOf = (record: AnyRecord, list?: ReferenceName) =>
  [monthOf(record), record.year || yearOf(record, list)].filter(Boolean).join(' ');
export const dayOf = (date: unknown) => DateHelper.formatToOnlyDate(date as string);

/** The fields of a record that its flat table has columns for. */
export const sameFields = (entity: EntityName) => (record: AnyRecord) =>
  Object.fromEntries(
    Object.keys(entities[entity]).flatMap((name) => (name in record ? [[name, record[name]]] : [])),
  );
