import type { Answer } from '../calls';
import type { DemoFeature } from '../feature';
import { approvalStates, financialYearOf, months, quarters, yearId } from '../lists';
import { recordsOf } from '../records';
import { userOf } from '../rights';

import { ageInDays, childrenOf, thisMonth, thisYear, same } from './shared';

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
          // The phone keeps the months of several users in one table.
          id: user.id * 10_000 + yearId(year) * 100 + Number(month.id),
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
  perWorker({ put, lastMonth }) {
    const infants = { month6To59M: 4, month6To59F: 5, month6To59Total: 9 };
    const doses = { month6To59MDose: 3, month6To59FDose: 4, month6To59TotalDose: 7 };
    put('amb', { ...lastMonth, ...infants, ...doses, batchNumbers: [{ batchNum: 'IFA-221' }] });
  },
};
