import { text } from '@/base/texts';
import { supervisorRoles, workerRoles } from '@/records/chain';
import { defineKind, defineServerKind } from '@/records/kinds';
import { monthOf } from '@/records/rows';
import { api, isOk, isTurnedDown, listOf, messageOf, type ApiReply } from '@/server/api';
import * as names from '@/store/names';

import { ambMode } from './modes';
import { keyOfMonth, type MonthEntry } from './months';
import { reportBody, type Report } from './report';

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

export const ambReport = defineServerKind<Report>({
  entity: 'ambReport',
  title: text('AMB(Anaemia Mukt Bharat)'),
  mode: ambMode,
  save: api.user.saveAMBReg,
  body: reportBody,
  async list(worker) {
    const replies = await Promise.all([
      api.master.getAMBPreviousQuarters(worker),
      api.master.getAMBCurrentQuarters(worker),
    ]);
    const failed = replies.find((reply) => !isOk(reply) && !isTurnedDown(reply));
    return failed ?? { status: 'OK', data: replies.flatMap((reply) => listOf(reply)) };
  },
  // The server lists months, not reports: `ifaId` is the id of the month's report.
  read: (reply) =>
    listOf<MonthEntry>(reply)
      .filter(({ ifaId }) => ifaId)
      .map((month) => ({ ...month, id: month.ifaId, fnYearId: month.fnyearId }) as unknown as Report),
  identity: ['fnYearId', 'monthId'],
  single: true,
  form: 'AMBScreenEdit',
  reopened: ({ fnYearId, monthId, quaterId }) => ({
    selectedItem: { fnYearId, monthId, quarterId: quaterId },
    isViewOrUpdate: true,
  }),
  called: ({ monthId }) => monthOf({ monthId }),
  success: (_, reply) => messageOf(reply),
  decision: {
    keys: () => ({}),
    remark: (approved, reason) => (approved ? 'Approved Remarks' : reason),
    notice: () => ({ body: 'AMB(Anaemia Mukt Bharat) Notification sent successfully' }),
    roles: supervisorRoles,
  },
});
