import type { Answer } from '../calls';
import type { DemoFeature } from '../feature';
import { approvalStates, financialYearOf, months, quarters, yearId } from '../lists';
import { recordsOf } from '../records';
import { userOf } from '../rights';

import { ageInDays, childrenOf, pastMonths, quarterOf, thisMonth, thisYear, same } from './shared';

/** The months of a financial year with the state of the user's anaemia report in each. */
const ambMonths =
  (yearsBack: number): Answer =>
  (call) => {
    const user = userOf(call, call.query.userCode);
    const year = financialYearOf(new Date()) - yearsBack;
    const reports = recordsOf(call.store, 'amb', user).filter((report) =>
      same(report.fnYearId, yearId(year)),
    );
    return quarters(year).flatMap((quarter, index) =>
      months.slice(((index + 1) % 4) * 3, ((index + 1) % 4) * 3 + 3).map((month) => {
        const calendarYear = Number(month.id) < 4 ? year + 1 : year;
        const report = reports.find((one) => same(one.monthId, month.id));
        const state = approvalStates.find((one) => report && one.id === report.approvedLevelId);
        const two = String(month.id).padStart(2, '0');
        return {
          ...quarter,
          id: yearId(year),
          monthId: month.id,
          monthName: month.monthName,
          monthNameHn: month.monthNameHn,
          year: calendarYear,
          startDate: `${calendarYear}-${two}-01`,
          endDate: `${calendarYear}-${two}-${new Date(calendarYear, Number(month.id), 0).getDate()}`,
          type: yearsBack === 0 ? 'current' : 'previous',
          isActive: calendarYear === thisYear() && same(month.id, thisMonth()),
          ifaId: report?.id ?? null,
          statusId: report?.statusId ?? null,
          approvedLevelId: report?.approvedLevelId ?? null,
          approvalLevel: state?.approvalState ?? null,
          approvalState: state?.approvalState ?? null,
          approvalStateHn: state?.approvalStateHn ?? null,
        };
      }),
    );
  };

export const ambDemo: DemoFeature = {
  kinds: {
    amb: {
      save: 'saveAMBReg',
      one: 'getAMBItemById',
      needs: ['monthId', 'fnYearId'],
      once: ['fnYearId', 'monthId'],
    },
  },
  answers: {
    getAllChildCountByUserCode: (call) => {
      const young = childrenOf(call).filter((birth) => ageInDays(birth) >= 180 && ageInDays(birth) < 1825);
      const Male = young.filter((birth) => Number(birth.genderId) === 1).length;
      return { Male, Female: young.length - Male, Total: young.length };
    },
    getAMBCurrentQuarters: ambMonths(0),
    getAMBPreviousQuarters: ambMonths(1),
  },
  perWorker({ put }) {
    const counts = {
      month6To59M: 4,
      month6To59F: 5,
      month6To59Total: 9,
      month6To59MDose: 3,
      month6To59FDose: 4,
      month6To59TotalDose: 7,
      year5To9MNonSchool: 2,
      year5To9FNonSchool: 3,
      year5To9TotalNonSchool: 5,
      ifa4To5MPink: 2,
      ifa4To5FPink: 2,
      ifa4To5TotalPink: 4,
      year20To49PwLactM: 0,
      year20To49PwLactF: 14,
      year20To49PwLactTotal: 14,
      ifa4To5MRed: 0,
      ifa4To5FRed: 11,
      ifa4To5TotalRed: 11,
    };
    for (const { stage, month, date } of pastMonths()) {
      const batchNumbers = [{ batchNum: `IFA-2${month.monthId}` }];
      put('amb', { ...month, quaterId: quarterOf(date), ...counts, batchNumbers }, stage);
    }
  },
};
