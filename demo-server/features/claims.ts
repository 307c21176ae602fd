import type { Call } from '../calls';
import type { DemoFeature } from '../feature';
import { periodOf, show } from '../kinds';
import { incentiveRate } from '../lists';
import { recordsOf } from '../records';
import { userOf } from '../rights';
import { list, type Row } from '../store';

import { same, begun } from './shared';

/** Claims with the amounts per incentive; registrations of single incentives are the other shape of this kind. */
const claimsOf = (call: Call, user: Row): Row[] =>
  recordsOf(call.store, 'incentive', user).filter((record) => {
    const { fnYearId, monthId } = call.body;
    return (
      list(record.incentiveDetails).length > 0 &&
      (!fnYearId || same(record.fnYearId, fnYearId)) &&
      (!monthId || same(record.monthId, monthId))
    );
  });

export const claimsDemo: DemoFeature = {
  kinds: {
    incentive: { save: 'saveIncentivesReg', lists: ['getIncentivesListById'], one: 'getIncentiveById' },
  },
  answers: {
    getMonthsByYear: ({ body }) => begun(Number(body.fnYearId)),
    getAllIncentiveList: (call) =>
      claimsOf(call, userOf(call, call.query.userCode)).map((claim) => show('incentive', claim, call)),
    getIncentivaData: (call) =>
      claimsOf(call, userOf(call, call.query.userCode)).map((claim) => show('incentive', claim, call)),
    getIncentiveProjection: (call) => {
      const user = userOf(call, call.query.userCode);
      const count = (key: 'pregnantWoman' | 'delivery' | 'homeVisit' | 'childVaccination') =>
        recordsOf(call.store, key, user).filter((record) => {
          const period = periodOf(record);
          return same(period.fnYearId, call.body.fnYearId) && same(period.monthId, call.body.monthId);
        }).length;
      return [count('pregnantWoman'), count('delivery'), count('homeVisit'), count('childVaccination')].map(
        (sysCount, index) => {
          return { masterIncentivesId: index + 1, sysCount, sysAmount: sysCount * incentiveRate(index + 1) };
        },
      );
    },
  },
  perWorker({ worker, put, lastMonth }) {
    const counted = {
      masterIncentivesId: 1,
      sysGenCount: 2,
      sysGenAmt: 200,
      claimedCount: null,
      claimedAmount: null,
    };
    put('incentive', { ...lastMonth, userId: worker.id, incentiveAmount: 200, incentiveDetails: [counted] });
  },
};
