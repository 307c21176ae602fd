import { ApprovalLevel, RecordStatus } from '@/records/chain';

import { day, done, Reply } from '../calls';
import type { DemoFeature } from '../feature';
import { listOf, nameOf, show } from '../kinds';
import { months } from '../lists';
import { reporters } from '../people';
import { recordsOf } from '../records';
import { userOf, workersOf } from '../rights';
import { list } from '../store';

import { daysOf, thisMonth, thisYear, same, inMonth, reportPage, decideOpen } from './shared';

export const plansDemo: DemoFeature = {
  kinds: {
    apr: {
      save: 'saveAprReg',
      lists: ['getAprListById'],
      needs: ['monthId', 'year'],
      once: ['year', 'monthId'],
      show(plan) {
        const aprTaskList = list(plan.aprTaskList).map((task) => {
          const work = nameOf(listOf('getAllAdvWorks'), task.advncWorkId, 'workName', 'workNameHn');
          const place = nameOf(listOf('getAllVisitPlaces'), task.placeVisitId, 'placeName', 'placeNameHn');
          const named = { advncWorkName: work.workName, advncWorkNameHn: work.workNameHn, ...place };
          return {
            ...named,
            ...task,
            aprId: plan.id,
            year: plan.year,
            monthId: plan.monthId,
            dayName: task.day,
          };
        });
        return { ...daysOf(plan, 'aprTaskList'), aprTaskList, aprTaskNewList: aprTaskList };
      },
    },
  },
  answers: {
    getAprListByIdMonth: (call) => {
      const data = inMonth(call, 'apr', userOf(call, call.query.userCode)).map((one) =>
        show('apr', one, call),
      );
      return new Reply({ status: 'OK', message: 'Success', data, count: data.length });
    },
    getAprMonthData: (call) => {
      const plans = recordsOf(call.store, 'apr', userOf(call, call.query.userCode));
      const next = [thisMonth(), (thisMonth() % 12) + 1];
      return months.filter((month) => {
        const year = thisYear() + (thisMonth() === 12 && month.id === 1 ? 1 : 0);
        const isPlanned = plans.some((plan) => same(plan.monthId, month.id) && same(plan.year, year));
        return next.includes(Number(month.id)) && !isPlanned;
      });
    },
    getUserListApr: (call) =>
      reporters(call)
        .filter((user) => !call.body.roleId || same(user.roleId, call.body.roleId))
        .filter((user) => inMonth(call, 'apr', user).length > 0)
        .map(({ id, name, userCode }) => ({ id, name, userCode })),
    getSupportTeamAprData: (call) => {
      const wanted = Array.isArray(call.body.userIds) ? call.body.userIds.map(Number) : [];
      return reporters(call)
        .filter((user) => wanted.includes(user.id))
        .flatMap((user) => inMonth(call, 'apr', user))
        .map((plan) => show('apr', plan, call));
    },
    getKorvelListByLocation: (call) => {
      const modes = Array.isArray(call.body.modes) ? call.body.modes.map(Number) : [];
      const all = (key: 'apr' | 'mpr') =>
        workersOf(call.store, call.user)
          .flatMap((worker) => recordsOf(call.store, key, worker))
          .map((one) => show(key, one, call));
      return {
        ...(modes.includes(23) ? { MPR: all('mpr') } : {}),
        ...(modes.includes(22) ? { APR: all('apr') } : {}),
      };
    },
    getAprReportData: reportPage('apr', 'Advance work plan'),

    /** Decides many entries at once; answers with those that changed. */
    sendBulkApproval: (call) => {
      const data = list(call.body.serviceDeatilsList).flatMap((item) => decideOpen(call, item.id, item));
      return done('Records updated successfully', 'रिकॉर्ड पर फ़ैसला दर्ज हुआ', data);
    },
  },
  perWorker({ put, thisMonth }) {
    const task = { date: day(-2), day: 'Monday', advncWorkId: 1, placeVisitId: 5, workDone: 'गृह भेंट' };
    const open = {
      ...task,
      statusId: RecordStatus.InChain,
      approvedLevelId: ApprovalLevel.PendingKorvelSathi,
    };
    put('apr', { ...thisMonth, aprTaskList: [open, { ...open, date: day(-1), advncWorkId: 7 }] });
  },
};
