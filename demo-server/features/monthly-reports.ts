import { done } from '../calls';
import type { DemoFeature } from '../feature';
import { show } from '../kinds';
import { months } from '../lists';
import { recordsOf } from '../records';
import { userOf } from '../rights';
import { list } from '../store';

import { daysOf, same, inMonth, reportPage, decideOpen } from './shared';

export const monthlyReportsDemo: DemoFeature = {
  kinds: {
    mpr: {
      save: 'saveMprRegNew',
      lists: ['getMprListById'],
      needs: ['monthId', 'year'],
      once: ['year', 'monthId'],
      show: (report) => daysOf(report, 'mprTaskModelList'),
      reply: ({ id }) => [{ id }],
    },
  },
  answers: {
    getMonthsByUserCode: (call) => {
      const year = Number(call.id) > 1000 ? Number(call.id) : Number(call.id) + 2020;
      const reports = recordsOf(call.store, 'mpr', userOf(call, call.query.userCode));
      return months.filter((month) =>
        reports.some((one) => same(one.year, year) && same(one.monthId, month.id)),
      );
    },
    getMprDataBymonthyear: (call) =>
      inMonth(call, 'mpr', userOf(call, call.query.userCode)).map((one) => show('mpr', one, call)),
    getMprReportData: reportPage('mpr', 'Monthly progress report'),
    saveMprAdditionalWork: (call) => {
      const ids = Array.isArray(call.body.ids) ? call.body.ids : [];
      return done(
        'Records updated successfully',
        'रिकॉर्ड पर फ़ैसला दर्ज हुआ',
        ids.flatMap((id) => decideOpen(call, id, call.body)),
      );
    },
  },
  perWorker({ store, worker, put, thisMonth }) {
    const [open] = list(recordsOf(store, 'apr', worker)[0]?.aprTaskList);
    const mprTaskModelList = [{ ...open, id: 0, activityStatusId: 4 }];
    put('mpr', { ...thisMonth, mprTaskModelList, mprAdditionalWorkModelList: [] });
  },
};
