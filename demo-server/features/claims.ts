import { done, Refusal, type Call } from '../calls';
import type { DemoFeature } from '../feature';
import { nameOf, periodOf, show } from '../kinds';
import { financialYearOf, incentiveMatrix, incentives, yearId } from '../lists';
import { recordsOf, saveRecord } from '../records';
import { userOf } from '../rights';
import { list, type Fields, type Row, type Store } from '../store';

import { same, begun } from './shared';
import { isStockEntry } from './stock';

/** A claim has a line for each incentive; a registration of a single incentive is the older shape of this kind. */
const isClaim = (record: Fields) => list(record.incentiveDetails).length > 0;

/** The query names who asks; the body's `userId` names the worker. */
const ownerOf = (call: Call): Row =>
  userOf(call, call.store.get('users', call.body.userId)?.userCode ?? call.query.userCode);

const claimsOf = (call: Call): Row[] => {
  const { fnYearId, monthId } = call.body;
  return recordsOf(call.store, 'incentive', ownerOf(call)).filter(
    (record) =>
      isClaim(record) &&
      (!fnYearId || same(record.fnYearId, fnYearId)) &&
      (!monthId || same(record.monthId, monthId)),
  );
};
const shownClaims = (call: Call) => claimsOf(call).map((claim) => show('incentive', claim, call));

const rateOf = (incentiveId: number, worker: Row) =>
  Number(
    incentiveMatrix.find(
      (row) => row.incentiveId === incentiveId && row.locationTypeId === worker.locationTypeId,
    )?.amtQty,
  );

const countedKinds = [
  [1, 'pregnantWoman'],
  [2, 'delivery'],
  [3, 'homeVisit'],
  [4, 'childVaccination'],
] as const;

/** Months from before the demo's records begin have their counts in a table of their own. */
function projection(store: Store, worker: Row, { fnYearId, monthId }: Fields) {
  const isThen = (period: Fields) => same(period.fnYearId, fnYearId) && same(period.monthId, monthId);
  const earlier = store.all('earlierCounts').find((row) => row.userCode === worker.userCode && isThen(row));
  const counts =
    (earlier?.counts as number[][] | undefined) ??
    countedKinds.map(([id, key]) => [
      id,
      recordsOf(store, key, worker)
        .filter((record) => !isStockEntry(record))
        .map(periodOf)
        .filter(isThen).length,
    ]);
  return counts.map(([id = 0, sysCount = 0]) => ({
    masterIncentivesId: id,
    sysCount,
    sysAmount: sysCount * rateOf(id, worker),
  }));
}

export const claimsDemo: DemoFeature = {
  kinds: {
    incentive: { save: 'saveIncentivesReg', one: 'getIncentiveById', isCounted: isClaim },
  },
  answers: {
    getMonthsByYear: ({ body }) => begun(Number(body.fnYearId)),
    getAllIncentiveList: shownClaims,
    getIncentivaData: shownClaims,
    getIncentiveProjection: (call) => projection(call.store, ownerOf(call), call.body),
    getIncentivesListById: (call) =>
      recordsOf(call.store, 'incentive', ownerOf(call))
        .filter((record) => !isClaim(record))
        .map((record) => ({
          ...show('incentive', record, call),
          ...nameOf(incentives, record.incentiveId, 'incentive', 'incentiveHn'),
        })),
    saveIncentivesReg(call) {
      const { store, body } = call;
      if (isClaim(body) && claimsOf(call).some(({ id }) => !same(id, body.id))) {
        throw new Refusal('This month has a claim already.', 'इस महीने का दावा पहले से दर्ज है।');
      }
      const record = saveRecord(store, 'incentive', body, ownerOf(call));
      return done('Record saved successfully', 'रिकॉर्ड सेव हो गया', show('incentive', record, call));
    },
  },
  perWorker({ store, worker, put }) {
    const fnYearId = yearId(financialYearOf(new Date()) - 1);
    const { userCode } = worker;
    // April and May of last year are still to be claimed; May has a meeting, whose count she may change.
    store.put('earlierCounts', {
      userCode,
      fnYearId,
      monthId: 4,
      counts: [
        [1, 2],
        [2, 1],
      ],
    });
    store.put('earlierCounts', {
      userCode,
      fnYearId,
      monthId: 5,
      counts: [
        [1, 1],
        [6, 1],
      ],
    });
    const stages = ['approved', 'atAnm', 'rejectedByBlock', 'first', 'rejected', 'new'] as const;
    for (const [place, stage] of stages.entries()) {
      const sysGenCount = (place % 3) + 1;
      const sysGenAmt = sysGenCount * rateOf(1, worker);
      const incentiveDetails = [
        { masterIncentivesId: 1, sysGenCount, sysGenAmt, claimedCount: null, claimedAmount: null },
      ];
      put(
        'incentive',
        { fnYearId, monthId: 6 + place, userId: worker.id, incentiveAmount: sysGenAmt, incentiveDetails },
        stage,
      );
    }
    put('incentive', { incentiveId: 2, target: 3, achieved: 2, incentiveAmount: 600 });
  },
};
