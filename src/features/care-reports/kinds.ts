import { t, text } from '@/base/texts';
import { acting } from '@/records/acting';
import { blockRoles, korvelSathiRoles, RoleId, workerRoles } from '@/records/chain';
import { defineKind, insertedOrUpdated, type DecisionRules } from '@/records/kinds';
import { monthAndYearOf } from '@/records/rows';
import { api } from '@/server/api';
import * as names from '@/store/names';

import { ages, cellsOf, type HbycReport } from './hbyc';
import { hbncMode, hbycMode } from './modes';
import type { HbncReport, Report } from './report';

/** Remarks name the BTT, also where the UCF decides. */
const decidedBy = (roles: readonly number[], body: string): DecisionRules<Report> => ({
  roles,
  keys: ({ hashCode }) => ({ hashCode: hashCode ?? null }),
  remark: (approved, reason) => (approved ? 'BTT Approved' : `BTT Rejected :${reason}`),
  notice: () => ({ body }),
});

declare module '@/server/requests' {
  interface Bodies {
    saveHbncReg: HbncReport;
    saveHbycReg: HbycReport;
  }
}

export const hbnc = defineKind<HbncReport>({
  title: text('HBNC Registration'),
  entity: 'HBNC',
  listName: names.HOME_BASED_LIST,
  mode: hbncMode,
  save: api.user.saveHbncReg,
  list: api.user.getHbncListById,
  keptMessage: (isEdit) => (isEdit ? t('Record updated successfully') : undefined),
  together: [['fnYearId', 'monthId']],
  identity: ['monthId', 'fnYearId'],
  single: true,
  called: ({ monthId, fnYearId }) => monthAndYearOf({ monthId, fnYearId }, 'financialYearsListHbyc'),
  countedFor: korvelSathiRoles,
  roles: workerRoles,
  form: 'HouseBaseScreen',
  body(report) {
    // The server expects the UCF's own code as the one for whom she works, and no code from anybody else.
    const { roleId, userCode } = acting().user ?? {};
    const isWorkForOther = roleId === RoleId.UCF;
    return { ...report, isWorkForOther, workForUserCode: isWorkForOther ? userCode : null };
  },
  decision: decidedBy(blockRoles, 'HBNC Notification sent successfully'),
});

export const hbyc = defineKind<HbycReport>({
  title: text('HBYC Registration'),
  entity: 'HBYC',
  listName: names.Home_Based_Child_List,
  mode: hbycMode,
  save: api.user.saveHbycReg,
  list: api.user.getHbycListById,
  keptMessage: insertedOrUpdated,
  rowColumns: ({ monthId, fnYearId }) => ({ monthId: monthId ?? 0, fnYearId: fnYearId ?? 0 }),
  identity: ['monthId', 'fnYearId'],
  single: true,
  called: ({ monthId, fnYearId }) => monthAndYearOf({ monthId, fnYearId }, 'financialYearsListHbyc'),
  countedFor: korvelSathiRoles,
  form: 'HomeBasedChildScreen',
  echo: cellsOf,
  // Its requests name no ids of the rows.
  rows: { hbycDetailsList: 'quesId' },
  workedOut: ['total'],
  together: [[...ages.map((age) => `hbycDetailsList.mon${age}`), 'hbycDetailsList.total']],
  refuses: ({ message }) => message === 'Record Already Exists',
  decision: decidedBy(blockRoles, 'HBYC Notification sent successfully'),
});
