import { text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { acting } from '@/records/acting';
import { isRejected, isWorker, supervisorRoles, workerRoles } from '@/records/chain';
import { defineKind, defineServerKind, type AnyRecord, type RecordKind } from '@/records/kinds';
import { monthAndYearOf, readRecord } from '@/records/rows';
import {
  api,
  dataOf,
  isOk,
  isRefused,
  isTurnedDown,
  listOf,
  messageOf,
  withList,
  type ApiReply,
} from '@/server/api';
import * as names from '@/store/names';
import { comparedRows } from '@/store/road';

import { ambMode } from './modes';
import { isDateBetween1And15, keyOfMonth, onlyUpdatedEarly, type MonthEntry } from './months';
import { countedTogether, reportBody, type Report } from './report';

const read = (reply: ApiReply) =>
  listOf<MonthEntry>(reply).map((month, place) => ({ ...month, id: keyOfMonth(month), place }));

declare module '@/server/requests' {
  interface Bodies {
    saveAMBReg: Report;
  }
}

export const ambCurrentYear = defineKind<MonthEntry>({
  title: text('Anaemia reports of this year'),
  entity: 'AMBCurrentDataList',
  listName: names.AMB_CURRENT_DATA_LIST,
  list: api.master.getAMBCurrentQuarters,
  read,
  roles: workerRoles,
});

export const ambPreviousYear = defineKind<MonthEntry>({
  title: text('Anaemia reports of last year'),
  entity: 'AMBPreviousDataList',
  listName: names.AMB_PREVIOUS_DATA_LIST,
  list: api.master.getAMBPreviousQuarters,
  read,
  roles: workerRoles,
});

/**
 * The server lists months, not reports: `ifaId` is the id of the month's report. One that waits on the phone can only
 * be compared with the whole of it.
 */
async function reportsOf(worker: { userCode: string }): Promise<ApiReply> {
  const requested = [api.master.getAMBPreviousQuarters(worker), api.master.getAMBCurrentQuarters(worker)];
  const replies = (await Promise.all(requested)).map(withList);
  const failed = replies.find((reply) => !isOk(reply) && !isTurnedDown(reply));
  if (failed) return failed;
  const waiting = (await comparedRows(ambReport, worker.userCode)).map(({ json }) => readRecord(json) ?? {});
  const reports = replies
    .flatMap((reply) => listOf<MonthEntry>(reply))
    .filter(({ ifaId }) => ifaId)
    .map((month) => ({ ...month, id: month.ifaId, fnYearId: month.fnyearId }));
  const hersOf = (report: AnyRecord) =>
    waiting.find((one) => sameId(one.fnYearId, report.fnYearId) && sameId(one.monthId, report.monthId));
  // Only the whole report tells when it was rejected, and why.
  const wholes = await Promise.all(
    reports.map((report) =>
      hersOf(report) || isRejected(report) ? api.user.getAMBItemById(Number(report.id)) : undefined,
    ),
  );
  const missing = wholes.find(
    (whole, place) => whole !== undefined && hersOf(reports[place]!) && !isOk(whole) && !isRefused(whole),
  );
  // A reply that was lost on the way is an empty text.
  if (missing !== undefined) return missing;
  const data = reports.map((report, place) => {
    const whole = dataOf<AnyRecord>(wholes[place] ?? null);
    // The server may leave out what is blank.
    const blank = whole && Object.fromEntries(Object.keys(hersOf(report) ?? {}).map((name) => [name, null]));
    return { ...blank, ...report, ...whole };
  });
  return { status: 'OK', data };
}

export const ambReport: RecordKind<Report> = defineServerKind<Report>({
  entity: 'ambReport',
  title: text('AMB(Anaemia Mukt Bharat)'),
  mode: ambMode,
  save: api.user.saveAMBReg,
  body: reportBody,
  list: reportsOf,
  wholeWhereWaiting: true,
  rows: { batchNumbers: 'id' },
  keepsRows: ['batchNumbers'],
  workedOut: countedTogether.map((names) => names.at(-1)!),
  together: countedTogether,
  identity: ['fnYearId', 'monthId'],
  single: true,
  form: 'AMBScreenEdit',
  // A supervisor corrects reports on any day.
  closedToday: () =>
    isWorker(acting().user?.roleId ?? 0) && !isDateBetween1And15() ? onlyUpdatedEarly : undefined,
  reopened: ({ fnYearId, monthId, quaterId }) => ({
    selectedItem: { fnYearId, monthId, quarterId: quaterId },
    isViewOrUpdate: true,
  }),
  called: ({ monthId, fnYearId }) => monthAndYearOf({ monthId, fnYearId }),
  success: (_, reply) => messageOf(reply),
  decision: {
    keys: () => ({}),
    remark: (approved, reason) => (approved ? 'Approved Remarks' : reason),
    notice: () => ({ body: 'AMB(Anaemia Mukt Bharat) Notification sent successfully' }),
    roles: supervisorRoles,
  },
});
