import { text } from '@/base/texts';
import { ApprovalLevel, RecordStatus, supervisorRoles } from '@/records/chain';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { monthOf } from '@/records/rows';
import { api } from '@/server/api';
import * as names from '@/store/names';

export const mpr = defineKind<AnyRecord>({
  title: text('MPR Registration Form'),
  entity: 'MPRHistory',
  listName: names.MPR_LIST_HISTORY,
  mode: 'mpr',
  save: api.user.saveMprRegNew,
  list: api.user.getMprListById,
  anyStatus: true,
  // The server writes a month's report bit by bit: what comes again changes nothing.
  harmlessTwice: true,
  called: monthOf,
  roles: supervisorRoles,
});

/** The months whose work can be reported. */
export const approvedPlans = defineKind<AnyRecord>({
  title: text('Approved work plans'),
  entity: 'MPR',
  listName: names.MPR_LIST,
  list: (query) => api.user.getAprListByIdMonth({}, query, { monthId: 0, year: 0, isApproved: true }),
  anyStatus: true,
  keep: ({ approvedLevelId, statusId }) =>
    Number(approvedLevelId) === ApprovalLevel.FullyApproved || Number(statusId) === RecordStatus.Approved,
});
