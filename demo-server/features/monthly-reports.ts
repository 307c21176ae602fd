import { done } from '../calls';
import type { DemoFeature } from '../feature';
import { show } from '../kinds';
import { both, months } from '../lists';
import { recordsOf } from '../records';
import { userOf } from '../rights';
import { entering, userByCode } from '../seeding';
import { list, type Fields } from '../store';

import {
  approval,
  approveOfBlock,
  daysOf,
  decideEntry,
  decideOpen,
  hasApprovedTasks,
  inMonth,
  monthAhead,
  shownEntry,
  waiting,
} from './plans';
import { reportPage, same } from './shared';

const lists = {
  getAllTrainingsType: both(
    'trainingName',
    'Induction | पहली ट्रेनिंग\nNewborn care | नवजात देखभाल\nNon-communicable diseases | एनसीडी (बीपी, शुगर)',
  ),
};

const eachRow = (report: Fields, change: (row: Fields) => Fields) => ({
  mprTaskModelList: list(report.mprTaskModelList).map(change),
  mprAdditionalWorkModelList: list(report.mprAdditionalWorkModelList).map(change),
});

const extra = { id: 0, workDetail: 'दवा किट पहुँचाई', placeVisitId: 2, assignedById: 3, activityStatusId: 4 };

export const monthlyReportsDemo: DemoFeature = {
  lists,
  kinds: {
    mpr: {
      decide: (call) => decideEntry(call, 'mpr', call.body.id, call.body),
      save: 'saveMprRegNew',
      lists: ['getMprListById'],
      needs: ['monthId', 'year'],
      once: ['year', 'monthId'],
      after: approveOfBlock('mpr'),
      merge(body, previous) {
        const { advncWorkId, otherAdvncWrk } = body;
        const merged = (field: string, more?: Fields) => {
          const sent = list(body[field]).map((row) => waiting({ ...row, ...more }, body));
          const known = list(previous?.[field]).map((row) => sent.find(({ id }) => same(id, row.id)) ?? row);
          return [...known, ...sent.filter((row) => !known.includes(row))];
        };
        return {
          year: Number(body.year),
          monthId: Number(body.monthId),
          mprTaskModelList: merged('mprTaskModelList', { advncWorkId, otherAdvncWrk }),
          mprAdditionalWorkModelList: merged('mprAdditionalWorkModelList'),
        };
      },
      show: (report) => ({
        ...daysOf(report, 'mprTaskModelList'),
        ...eachRow(report, (row) => shownEntry(row, report)),
      }),
      reply: ({ id }) => [{ id }],
    },
  },
  answers: {
    getMonthsByUserCode: (call) => {
      const year = Number(call.id) > 1000 ? Number(call.id) : Number(call.id) + 2020;
      const plans = recordsOf(call.store, 'apr', userOf(call, call.query.userCode)).filter(hasApprovedTasks);
      return months.filter((month) =>
        plans.some((one) => same(one.year, year) && same(one.monthId, month.id)),
      );
    },
    getMprDataBymonthyear: (call) =>
      inMonth(call, 'mpr', userOf(call, call.query.userCode))
        .filter(({ statusId }) => call.body.isApproved !== true || statusId === approval.statusId)
        .map((one) => show('mpr', one, call)),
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
  seed(store) {
    for (const sathi of ['51000001', '53000001'].map((code) => userByCode(store, code))) {
      const put = entering(store, sathi);
      // The first days of a planned month, reported one by one.
      const report = (month: Fields, days: number) => {
        const isOfMonth = ({ year, monthId }: Fields) =>
          same(year, month.year) && same(monthId, month.monthId);
        const plan = recordsOf(store, 'apr', sathi).find(isOfMonth);
        const saves = list(plan?.aprTaskList)
          .slice(0, days)
          .map((task, at) =>
            put('mpr', {
              ...month,
              advncWorkId: task.advncWorkId,
              // The app names a ward as the village.
              mprTaskModelList: [
                {
                  ...task,
                  id: 0,
                  aprId: plan?.id,
                  villageId: task.villageId ?? task.wardId ?? null,
                  activityStatusId: 4,
                },
              ],
              mprAdditionalWorkModelList: at === 0 ? [{ ...extra, date: task.date, day: task.day }] : [],
            }),
          );
        return saves.at(-1)!;
      };
      const old = report(monthAhead(-3), 24);
      store.put('mpr', { ...old, ...approval, ...eachRow(old, (row) => ({ ...row, ...approval })) });
      report(monthAhead(-1), 3);
    }
  },
};
