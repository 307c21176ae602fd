import { ApprovalLevel, RecordStatus, RoleId } from '@/records/chain';

import { done, readDate, Reply, type Call } from '../calls';
import type { DemoFeature } from '../feature';
import { monthOf, nameOf, show } from '../kinds';
import { both, formStatuses, months, table, yearId } from '../lists';
import { liesWithin, placeNames } from '../places';
import { decided, recordsOf, tellOwner } from '../records';
import { findUser, userOf, workersOf } from '../rights';
import { entering, userByCode } from '../seeding';
import { list, type Fields, type Row, type Store, type Value } from '../store';

import { reportPage, same, thisMonth, thisYear } from './shared';

/**
 * Plans and reports are made for calendar years: from January to March there is one more of them than financial years.
 */
const yearsWithMonths = (last = thisYear()) =>
  Array.from({ length: yearId(last) }, (_, place) => {
    const id = place + 1;
    return { id, financialYearId: id, year: last - yearId(last) + id, monthList: months };
  });

const advanceWorks = table(
  'workName workNameHn isRural isUrban',
  `Home visit | गृह भेंट | true | true
  Village health and nutrition day | गाँव का स्वास्थ्य और पोषण दिवस | true | false
  Participatory meeting | पीएलए बैठक | true | false
  Cluster meeting | क्लस्टर बैठक | true | true
  Health centre meeting | स्वास्थ्य केंद्र की बैठक | true | true
  Escorting a delivery | प्रसव के लिए साथ जाना | true | true
  Immunisation session | टीकाकरण सत्र | true | true
  Survey of families | परिवारों का सर्वे | true | true
  Village health committee | ग्राम स्वास्थ्य समिति | true | false
  Training | ट्रेनिंग | true | true
  Ward health committee | वार्ड स्वास्थ्य समिति | false | true
  Other | अन्य | true | true`,
);

const visitPlaces = both(
  'placeName',
  `State headquarter | राज्य मुख्यालय
  District headquarter | ज़िला मुख्यालय
  Block headquarter | ब्लॉक मुख्यालय
  Cluster | क्लस्टर
  Village | गाँव
  Other | अन्य`,
);

const urbanVisitPlaces = visitPlaces.map((place) =>
  place.id === 5 ? { ...place, placeName: 'Ward', placeNameHn: 'वार्ड' } : place,
);

const lists = {
  getAllMonthData: () => yearsWithMonths(),
  // In December the plan of January is made: its year must be on offer.
  getAllAPRFinancialYear: () => yearsWithMonths(thisYear() + 1),
  getAllActivityRoles: both(
    'roleName',
    `Self | खुद
    KS | कोरवेल साथी
    BAF | बीएएफ
    DAF | डीएएफ
    DPC | डीपीसी
    State | राज्य`,
  ),
  getAllActivityStatus: both(
    'activityName',
    `Not Started | शुरू नहीं हुआ
    Abundoned | छोड़ दिया
    Not Completed | पूरा नहीं हुआ
    Completed | पूरा हुआ`,
  ),
  getAllAdvWorks: advanceWorks,
  getAllVisitPlaces: visitPlaces,
};

// Plans and monthly reports are approved entry by entry, by the block in one step.
const entryLists = { apr: ['aprTaskList'], mpr: ['mprTaskModelList', 'mprAdditionalWorkModelList'] };

/** Decides a plan, a report or one of their entries; nothing where it is none of these or decided already. */
export function decideEntry(call: Call, key: 'apr' | 'mpr', id: Value, request: Fields): Row | undefined {
  const entryOf = (record: Row) =>
    entryLists[key].flatMap((field) => list(record[field])).find((entry) => Number(entry.id) === Number(id));
  const record = call.store.all(key).find((row) => row.id === Number(id) || entryOf(row));
  const owner = record && findUser(call.store, record.userCode);
  if (!record || !owner) return undefined;
  const isOpen = (one: Fields) => ![8, 9, 10, 17].includes(Number(one.approvedLevelId));
  const entry = entryOf(record);
  if (!isOpen(entry ?? record)) return undefined;

  const change = decided(call.user, owner, request.aprStatusId, request.aprRemarks);
  const lists = entryLists[key].map((field) => [
    field,
    list(record[field]).map((one) => (!entry || one === entry ? { ...one, ...change } : one)),
  ]);
  const next: Row = { ...record, ...(Object.fromEntries(lists) as Fields) };
  const entries = entryLists[key].flatMap((field) => list(next[field]));
  // Once all entries are decided, the month is rejected only where none of them was approved.
  const { approvedLevelId, statusId } =
    entries.find((one) => one.statusId === RecordStatus.Approved) ?? change;
  const whole = { ...next, ...change, approvedLevelId, statusId };
  if (entries.some(isOpen) && entry) return call.store.put(key, next);
  const month = call.store.put(key, whole);
  tellOwner(call, key, month);
  return month;
}

export const daysOf = (record: Fields, tasks: string) => {
  const days = new Set(list(record[tasks]).map((task) => readDate(task.date)?.toDateString()));
  const monthDays = new Date(Number(record.year), Number(record.monthId), 0).getDate();
  return { ...monthOf(record), uniqueDaysTask: days.size, monthDays };
};

export const inMonth = (call: Call, key: 'apr' | 'mpr', user: Row): Row[] => {
  const { monthId, year } = call.body;
  return recordsOf(call.store, key, user).filter(
    (record) =>
      (!Number(monthId) || same(record.monthId, monthId)) && (!Number(year) || same(record.year, year)),
  );
};

/** Decides an entry wherever it stands; one that is decided already is passed over. */
export function decideOpen(call: Call, id: Value, request: Fields): Fields[] {
  const plan = decideEntry(call, 'apr', id, request);
  const report = plan ? undefined : decideEntry(call, 'mpr', id, request);
  return [...(plan ? [show('apr', plan, call)] : []), ...(report ? [show('mpr', report, call)] : [])];
}

const isDecided = ({ statusId }: Fields) =>
  statusId === RecordStatus.Approved || statusId === RecordStatus.Rejected;

export const hasApprovedTasks = (plan: Fields) =>
  list(plan.aprTaskList).some(({ approvedLevelId }) => approvedLevelId === ApprovalLevel.FullyApproved);

/** An entry of a plan or report that has just come: it waits for the block. */
export const waiting = (entry: Fields, { locationTypeId }: Fields): Fields => ({
  ...entry,
  statusId: RecordStatus.InChain,
  approvedLevelId: same(locationTypeId, 2) ? ApprovalLevel.PendingUcf : ApprovalLevel.ApprovedByKorvelSathi,
});

export const approval = { statusId: RecordStatus.Approved, approvedLevelId: ApprovalLevel.FullyApproved };

/** Nobody in the app decides on what a block's supervisor plans and reports for herself. */
export const approveOfBlock = (key: 'apr' | 'mpr') => (month: Row, store: Store) => {
  const owner = findUser(store, month.userCode);
  if (owner?.roleId !== RoleId.BAF && owner?.roleId !== RoleId.UCF) return;
  const entries = entryLists[key].map((field) => [
    field,
    list(month[field]).map((entry) => ({ ...entry, ...approval })),
  ]);
  store.put(key, { ...month, ...(Object.fromEntries(entries) as Fields), ...approval });
};

const rejection = ({ locationTypeId }: Fields) => ({
  statusId: RecordStatus.Rejected,
  approvedLevelId: same(locationTypeId, 2) ? ApprovalLevel.RejectedByUcf : ApprovalLevel.RejectedByBaf,
});

/** An entry with the names that its ids stand for. */
export function shownEntry(entry: Fields, month: Fields): Fields {
  const visited = same(month.locationTypeId, 2) ? urbanVisitPlaces : visitPlaces;
  const work = nameOf(lists.getAllAdvWorks, entry.advncWorkId, 'workName', 'workNameHn');
  const role = nameOf(lists.getAllActivityRoles, entry.assignedById, 'roleName', 'roleNameHn');
  return {
    ...entry,
    ...placeNames(entry),
    ...monthOf(month),
    ...nameOf(visited, entry.placeVisitId, 'placeName', 'placeNameHn'),
    ...nameOf(lists.getAllActivityStatus, entry.activityStatusId, 'activityName', 'activityNameHn'),
    ...nameOf(formStatuses, entry.statusId, 'formStatus', 'formStatusHn'),
    advncWorkName: work.workName,
    advncWorkNameHn: work.workNameHn,
    advance_work: work.workName,
    assignedByName: entry.isOther ? entry.otherName : role.roleName,
    assignedByNameHn: entry.isOther ? entry.otherName : role.roleNameHn,
    year: month.year,
    monthId: month.monthId,
    dayName: entry.day,
  };
}

/** A Korvel Sathi is found by each of her villages. In a town, wards are requested as villages. */
const worksWithin = (user: Row, location: Fields) =>
  [user, ...list(user.villageList)].some((place) =>
    liesWithin({ ...place, villageId: place.villageId || place.wardId }, location),
  );

export function monthAhead(count: number): Fields {
  const first = new Date(thisYear(), thisMonth() - 1 + count, 1);
  return { year: first.getFullYear(), monthId: first.getMonth() + 1 };
}

const fourMonths = [
  { ahead: -3, days: 24, approved: 24 },
  { ahead: -2, days: 24, approved: 23 },
  { ahead: -1, days: 24, approved: 24 },
  { ahead: 1, days: 24, approved: 0 },
];

// The first two supervisors have not planned the current month yet.
const seeded = {
  '51000001': fourMonths,
  '53000001': fourMonths,
  '51000002': [
    { ahead: 0, days: 31, approved: 31 },
    { ahead: 1, days: 24, approved: 0 },
  ],
};

const works = [
  { advncWorkId: 1, placeVisitId: 5, workDone: 'नवजात बच्चों के घर जाना' },
  { advncWorkId: 7, placeVisitId: 5, workDone: 'टीकाकरण में मदद' },
  { advncWorkId: 4, placeVisitId: 4, workDone: 'कोरवेल के साथ बैठक' },
  { advncWorkId: 10, placeVisitId: 3, workDone: 'ब्लॉक में ट्रेनिंग' },
];

function taskOf(sathi: Row, { year, monthId }: Fields, at: number): Fields {
  const date = new Date(Number(year), Number(monthId) - 1, at + 1);
  const own = list(sathi.villageList);
  const {
    villageId = null,
    wardId = null,
    blockId,
    clusterId,
    districtId,
    ulbId,
  } = own[at % own.length] ?? {};
  return {
    ...works[at % works.length],
    id: 0,
    villageId,
    wardId,
    blockId,
    clusterId,
    districtId,
    ulbId,
    date: date.toLocaleDateString('en-GB').replaceAll('/', '-'),
    day: date.toLocaleDateString('en-GB', { weekday: 'long' }),
  };
}

/** The users of a role below or at the caller, for the reports that she looks through. */
const reporters = (call: Call): Row[] => {
  const workers = workersOf(call.store, call.user);
  return workers.includes(call.user) ? workers : [call.user, ...workers];
};

export const plansDemo: DemoFeature = {
  listsByValue: {
    getAdvWorksByLocationTypeId: (type) =>
      advanceWorks
        .filter((work) => work[type === 2 ? 'isUrban' : 'isRural'])
        .map((work) => ({ ...work, locationTypeId: type })),
    getVisitPlaceByLocationTypeId: (type) => (type === 2 ? urbanVisitPlaces : visitPlaces),
  },
  lists,
  kinds: {
    apr: {
      decide: (call) => decideEntry(call, 'apr', call.body.id, call.body),
      save: 'saveAprReg',
      lists: ['getAprListById'],
      needs: ['monthId', 'year'],
      once: ['year', 'monthId'],
      // A month whose plan came back is planned anew.
      makesRoom: ({ statusId }) => statusId === RecordStatus.Rejected,
      after: approveOfBlock('apr'),
      merge(body, previous) {
        // A decided task stays as it is, whatever comes in its place.
        const decided = list(previous?.aprTaskList).filter(isDecided);
        const sent = list(body.aprTaskList);
        const kept = (task: Fields) => decided.find(({ id }) => same(id, task.id));
        const left = decided.filter(({ id }) => !sent.some((task) => same(task.id, id)));
        return { aprTaskList: [...left, ...sent.map((task) => kept(task) ?? waiting(task, body))] };
      },
      show(plan) {
        const aprTaskList = list(plan.aprTaskList).map((task) => ({
          ...shownEntry(task, plan),
          aprId: plan.id,
        }));
        return { ...daysOf(plan, 'aprTaskList'), aprTaskList, aprTaskNewList: aprTaskList };
      },
    },
  },
  answers: {
    getAprListByIdMonth: (call) => {
      const data = inMonth(call, 'apr', userOf(call, call.query.userCode))
        .filter((plan) => call.body.isApproved !== true || hasApprovedTasks(plan))
        .map((one) => show('apr', one, call));
      return new Reply({ status: 'OK', message: 'Success', data, count: data.length });
    },
    getAprMonthData: (call) => {
      const plans = recordsOf(call.store, 'apr', userOf(call, call.query.userCode)).filter(
        ({ statusId }) => statusId !== RecordStatus.Rejected,
      );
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
      const [from, to] = [call.body.fromDate, call.body.toDate].map((date) => readDate(date)?.getTime());
      const isWithin = ({ date }: Fields) => {
        const time = Number(readDate(date));
        return time >= (from ?? time) && time <= (to ?? time);
      };
      return reporters(call)
        .filter((user) => wanted.includes(user.id))
        .flatMap((user) => inMonth(call, 'apr', user))
        .map((plan) => show('apr', plan, call))
        .map((plan) => ({ ...plan, aprTaskList: list(plan.aprTaskList).filter(isWithin) }));
    },
    getKorvelListByLocation: (call) => {
      const modes = Array.isArray(call.body.modes) ? call.body.modes.map(Number) : [];
      const location = (call.body.location ?? {}) as Fields;
      const all = (key: 'apr' | 'mpr') =>
        workersOf(call.store, call.user)
          .filter((worker) => worker.id !== call.user.id && worksWithin(worker, location))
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
  seed(store) {
    for (const [userCode, plans] of Object.entries(seeded)) {
      const sathi = userByCode(store, userCode);
      for (const { ahead, days, approved } of plans) {
        const month = monthAhead(ahead);
        const length = new Date(Number(month.year), Number(month.monthId), 0).getDate();
        const aprTaskList = Array.from({ length: Math.min(days, length) }, (_, at) =>
          taskOf(sathi, month, at),
        );
        const plan = entering(store, sathi)('apr', { ...month, aprTaskList }, approved ? 'approved' : 'new');
        if (!approved) continue;
        const decided = list(plan.aprTaskList).map((task, at) => ({
          ...task,
          ...(at < approved ? approval : rejection(sathi)),
        }));
        store.put('apr', { ...plan, aprTaskList: decided });
      }
    }
  },
};
