import type { RecordModeKey } from '@/records/chain';

import { readDate, type Call } from './calls';
import {
  approvalStates,
  castes,
  financialYearOf,
  formStatuses,
  genders,
  months,
  religions,
  yearId,
} from './lists';
import { placeNames } from './places';
import { list, type Fields, type Row, type Store, type Value } from './store';

/** What sets one kind of record apart from the others. */
export interface Kind {
  save: string;
  /** Methods that list a worker's records. */
  lists?: string[];
  /** The method that answers with one record, by its id. */
  one?: string;
  /** Fields without which a record is refused. */
  needs?: string[];
  /** Fields that name a record of another kind: by its id, or by the field given. */
  refers?: Record<string, [kind: RecordModeKey, by?: string]>;
  /** Fields that tell a worker's records apart: a second one with the same values is refused. */
  once?: string[];
  /** Whether a record gives way to a new one with the same values in `once`. */
  makesRoom?(record: Row): boolean;
  /** What a save stores, where it does not simply replace the fields that it names. */
  merge?(body: Fields, previous?: Row): Fields;
  /** The numbers and fields that the server adds to a record. */
  complete?(record: Row, store: Store, isNew: boolean): Fields;
  /** What else changes when a record is saved. `before` is the record that a correction replaces. */
  after?(record: Row, store: Store, before?: Row): void;
  /** The names that only the lists of this kind carry. */
  show?(record: Row, store: Store): Fields;
  /** Takes the decision of a call, where that is not one on the whole record; nothing where it is decided already. */
  decide?(call: Call): Row | undefined;
  /** Whether the approval hub counts a record; left out, it counts all. */
  isCounted?(record: Row): boolean;
  /** What the reply to a save holds, where it is not the record. */
  reply?(record: Row): Value;
}

export const nameOf = (items: Fields[], id: Value, ...fields: string[]): Fields => {
  const item = items.find((one) => String(one.id ?? one.Id) === String(id));
  return Object.fromEntries(item ? fields.map((field) => [field, item[field]]) : []);
};

/** The rows of a list inside a record, each with the name that its id stands for. */
export const withNames = (rows: Value, id: string, items: Fields[], ...fields: string[]) =>
  list(rows).map((row) => ({ ...row, ...nameOf(items, row[id], ...fields) }));

export const monthOf = (record: Fields) => nameOf(months, Number(record.monthId), 'monthName', 'monthNameHn');

/** The fields of another record that a new one takes over where it has none of its own. */
export const inherit = (record: Row, from: Row | undefined, ...fields: string[]): Fields =>
  Object.fromEntries(from ? fields.map((field) => [field, record[field] || from[field]]) : []);

export const change = (store: Store, kind: RecordModeKey, id: Value, fields: Fields) => {
  const row = store.get(kind, id);
  if (row) store.put(kind, { ...row, ...fields });
};

/** Every kind by its key: filled from the features. */
export const kinds: Partial<Record<RecordModeKey, Kind>> = {};

const labelsOf = (record: Fields): Fields => {
  const religion = nameOf(religions, record.religionId, 'religion', 'religionHn');
  const caste = nameOf(castes, record.casteId, 'casteName', 'casteNameHn');
  const state = nameOf(approvalStates, record.approvedLevelId, 'approvalState', 'approvalStateHn');
  return {
    ...religion,
    ...caste,
    caste: caste.casteName,
    casteHn: caste.casteNameHn,
    ...nameOf(genders, record.genderId, 'genderType', 'genderTypeHn'),
    ...nameOf(formStatuses, record.statusId, 'formStatus', 'formStatusHn'),
    ...state,
    approvalLevel: state.approvalState,
    approvedLevelState: state.approvalState,
    approvedLevelStateHn: state.approvalStateHn,
  };
};

/** Kinds whose lists tell the place of a record once more, in a list. */
const tellsPlaces: readonly RecordModeKey[] = ['family', 'pregnantWoman', 'pla', 'apr'];

/** The place of a record as the list of places has it. Of some meetings it stands nowhere else. */
function placesOf(kind: RecordModeKey, record: Row): Fields {
  if (!tellsPlaces.includes(kind)) return {};
  const { villageId = null, wardId = null } = record;
  const isThereAlone = kind === 'pla' && record.id % 2 === 0;
  return {
    villageList: villageId || wardId ? [{ villageId, wardId, ...placeNames(record) }] : [],
    ...(isThereAlone && { villageId: null, wardId: null }),
  };
}

/** A record as lists and details show it: with the names that its ids stand for, and its owner. */
export function show(kind: RecordModeKey, record: Row, { store }: Pick<Call, 'store'>): Fields {
  const owner = store.all('users').find((user) => user.userCode === record.userCode);
  const fnYear = record.fnYearId
    ? `${2020 + Number(record.fnYearId)}-${21 + Number(record.fnYearId)}`
    : undefined;
  return {
    ...placeNames(record),
    ...(record.monthId ? monthOf(record) : {}),
    ...(fnYear ? { fnYear, financialYear: fnYear } : {}),
    ...record,
    ...labelsOf(record),
    ...placesOf(kind, record),
    familyMbrIdInt: Number(record.familyMbrId) || null,
    clusterId: owner?.clusterId,
    korvelId: owner?.id,
    korvelCode: owner?.userCode,
    korvelName: owner?.name,
    userName: owner?.name,
    ...kinds[kind]?.show?.(record, store),
  };
}

/** The financial year and month to which a record belongs in the report filters. */
export function periodOf(record: Fields): { fnYearId: number; monthId: number } {
  // The visit of a delivery is that of the woman's registration.
  const told = [record.deliveryDate, record.visitDate, record.enteredOn, record.createdOn].map(readDate);
  const date = told.find(Boolean) ?? new Date();
  return { fnYearId: yearId(financialYearOf(date)), monthId: date.getMonth() + 1 };
}
