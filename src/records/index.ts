// The road of one record, for forms and lists.
export { actFor, acting, endActing, useActing, type Acting } from './acting';
export { decide, type Decision } from './decide';
export { defineKind, type AnyRecord, type RecordKind } from './kinds';
export { findRecord, listRecords, refreshList, whenRecordsChange } from './lists';
export type { Listed, Marks } from './rows';
export { discardRecord, saveRecord, type Outcome } from './save';
export { useRecords, type Records } from './useRecords';
