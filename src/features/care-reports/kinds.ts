import { text } from '@/base/texts';
import { acting } from '@/records/acting';
import { blockRoles, korvelSathiRoles, RoleId, workerRoles } from '@/records/chain';
import { defineKind, type DecisionRules } from '@/records/kinds';
import { monthAndYearOf } from '@/records/rows';
import { api } from '@/server/api';
import * as names from '@/store/names';

import { allCells, cellsOf, withDetails, type HbycReport } from './hbyc';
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
  follows: [{ from: ['fnYearId'], gives: ['monthId'], called: text('Select Year') }],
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
  columns: ({ monthId, fnYearId }) => ({ monthId: monthId ?? 0, fnYearId: fnYearId ?? 0 }),
  identity: ['monthId', 'fnYearId'],
  single: true,
  called: ({ monthId, fnYearId }) => monthAndYearOf({ monthId, fnYearId }, 'financialYearsListHbyc'),
  countedFor: korvelSathiRoles,
  form: 'HomeBasedChildScreen',
  echo: cellsOf,
  follows: [
    {
      from: allCells,
      gives: ['hbycDetailsList'],
      by: (report) =>
        withDetails(
          report,
          report.hbycDetailsList.map(({ quesId }) => Number(quesId)),
        ),
    },
  ],
  refuses: ({ message }) => message === 'Record Already Exists',
  decision: decidedBy(blockRoles, 'HBYC Notification sent successfully'),
});
