import { done, Refusal, type Call } from '../calls';
import type { DemoFeature } from '../feature';
import { nameOf, periodOf, show } from '../kinds';
import { financialYearOf, financialYears, table, yearId } from '../lists';
import { recordsOf, saveRecord } from '../records';
import { userOf } from '../rights';
import { list, type Fields, type Row, type Store, type Value } from '../store';

import { same, begun } from './shared';
import { isStockEntry } from './stock';

const incentives = table(
  'id incentive incentiveHn isEditAllowed rural urban maxQty eligDistricts',
  `1 | Registration of a pregnancy | गर्भवती का पंजीयन | false | 100 | 80 | | null
  2 | Delivery in a health centre | स्वास्थ्य केंद्र में प्रसव | false | 300 | 200 | | null
  3 | Home visits to a newborn | नवजात की गृह भेंट | false | 250 | 250 | | null
  4 | Full immunisation | सभी टीके | false | 100 | 100 | | null
  5 | Village health committee meeting | ग्राम स्वास्थ्य समिति की बैठक | true | 150 | 150 | 1 | null
  6 | Participatory meeting | पीएलए बैठक | true | 100 | 120 | 2 | null
  7 | Malaria slide | मलेरिया की स्लाइड | true | 15 | 10 | 20 | []
  8 | Kala-azar spraying | कालाज़ार का छिड़काव | true | 100 | 100 | 2 | [999]`,
);

const incentiveModel = (from: number, to: number) =>
  incentives.slice(from, to).map(({ id, incentive, incentiveHn, isEditAllowed, eligDistricts }) => ({
    id,
    incentive,
    incentiveHn,
    isEditAllowed,
    eligDistricts,
    remarks: isEditAllowed ? 'Enter how many you did this month' : 'Counted from your records',
    remarksHn: isEditAllowed ? 'इस महीने जितने किए, वह संख्या लिखें' : 'आपके रिकॉर्ड से गिना जाता है',
    labelName: 'Count of the month',
    labelNameHn: 'महीने की संख्या',
  }));

const incentiveGroups: Value = {
  incentiveGrpModelList: [
    {
      id: 1,
      grp: 'Mother and child',
      grpHn: 'माँ और बच्चा',
      subGrpModel: [{ id: null, incentiveModel: incentiveModel(0, 4) }],
    },
    {
      id: 2,
      grp: 'Community',
      grpHn: 'समुदाय',
      subGrpModel: [
        { id: 1, subGrp: 'Meetings', subGrpHn: 'बैठकें', incentiveModel: incentiveModel(4, 6) },
        {
          id: 2,
          subGrp: 'Disease control',
          subGrpHn: 'बीमारियों की रोकथाम',
          incentiveModel: incentiveModel(6, 8),
        },
      ],
    },
  ],
};

const incentiveMatrix = incentives.flatMap(({ id, rural, urban, maxQty }) =>
  [rural, urban].map((amtQty, place) => ({ incentiveId: id, locationTypeId: place + 1, amtQty, maxQty })),
);

const lists = {
  getMasterIncentivesfnyear: financialYears,
  getMasterIncentives: incentiveGroups,
  getAllIncentive: incentives,
  getAllIncentiveMatrixRecords: incentiveMatrix,
};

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

/**
 * A claim with the amounts that are due: those of its request are only what a phone says. The counts of a stored claim
 * stay, also where it has none: her approver has read it.
 */
function workedOut({ store, body }: Call, worker: Row): Fields {
  const counted = projection(store, worker, body);
  const stored = store.get('incentive', body.id);
  const before = list(stored?.incentiveDetails);
  const lines = list(body.incentiveDetails).map((line) => {
    const id = Number(line.masterIncentivesId);
    const isOf = (one: Fields) => same(one.masterIncentivesId, id);
    const rate = rateOf(id, worker) || 0;
    const { isEditAllowed, maxQty } = incentives.find((one) => one.id === id) ?? {};
    // A count of 0 comes as none.
    const isOverridden = isEditAllowed === true && (line.isOverridden === true || !!line.claimedCount);
    const sysGenCount = Number((stored ? before.find(isOf)?.sysGenCount : counted.find(isOf)?.sysCount) ?? 0);
    const claimedCount = isOverridden
      ? Math.min(Number(line.claimedCount) || 0, Number(maxQty ?? Infinity)) || null
      : null;
    const amounts = { sysGenAmt: sysGenCount * rate, claimedAmount: claimedCount && claimedCount * rate };
    return { ...line, isOverridden, sysGenCount, claimedCount, ...amounts };
  });
  const due = lines.map(({ isOverridden, sysGenAmt, claimedAmount }) =>
    isOverridden ? (claimedAmount ?? 0) : sysGenAmt,
  );
  return { ...body, incentiveDetails: lines, incentiveAmount: due.reduce((sum, one) => sum + one, 0) };
}

export const claimsDemo: DemoFeature = {
  lists,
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
      const owner = ownerOf(call);
      const record = saveRecord(store, 'incentive', isClaim(body) ? workedOut(call, owner) : body, owner);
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
    const stages = ['approved', 'approved', 'rejectedByBlock', 'first', 'rejected', 'new'] as const;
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
