import { day, readDate, Refusal, type Call } from '../calls';
import type { DemoFeature } from '../feature';
import { inherit, show, withNames } from '../kinds';
import { table } from '../lists';
import { recordById } from '../records';
import { birthOf, entering, patientOf, userByCode, type Put, type Stage } from '../seeding';
import { list, type Fields, type Row, type Store } from '../store';

import { ageInDays, childrenOf, hasDied, same, years } from './shared';

/** Vaccines with the days of life from which and until which each may be given. */
export const vaccines = table(
  'vaccineName vaccineNameHn vaccineRange from until',
  `BCG | बीसीजी | At birth | 0 | 365
  OPV 0 | ओपीवी 0 | At birth | 0 | 15
  Hepatitis B | हेपेटाइटिस बी | At birth | 0 | 1
  OPV 1 | ओपीवी 1 | 6 weeks | 42 | 1825
  Pentavalent 1 | पेंटावेलेंट 1 | 6 weeks | 42 | 365
  Rotavirus 1 | रोटावायरस 1 | 6 weeks | 42 | 365
  OPV 2 | ओपीवी 2 | 10 weeks | 70 | 1825
  Pentavalent 2 | पेंटावेलेंट 2 | 10 weeks | 70 | 730
  OPV 3 | ओपीवी 3 | 14 weeks | 98 | 1825
  Pentavalent 3 | पेंटावेलेंट 3 | 14 weeks | 98 | 730
  Measles Rubella 1 | खसरा रूबेला 1 | 9 to 12 months | 270 | 1825
  Vitamin A 1 | विटामिन ए 1 | 9 to 12 months | 270 | 1825
  Measles Rubella 2 | खसरा रूबेला 2 | 16 to 24 months | 480 | 1825
  DPT booster 1 | डीपीटी बूस्टर 1 | 16 to 24 months | 480 | 2555
  DPT booster 2 | डीपीटी बूस्टर 2 | 5 to 6 years | 1825 | 2555`,
);

const lists = {
  getAllVaccinations: vaccines.map((vaccine) => ({ ...vaccine, vaccineId: vaccine.id })),
};

/** Every vaccine of a child: when it may be given, and when it was. */
function vaccineRows(store: Store, birth: Row): (Fields & { vaccineId: number; isGiven: boolean })[] {
  const given = store
    .all('childVaccination')
    .filter((record) => Number(record.childId) === birth.id)
    .flatMap((record) => list(record.vaccinList));
  const born = readDate(birth.dob)?.toISOString();
  const { dob, genderId, casteId, religionId, motherName, childName } = birth;
  const isDead = hasDied(store, birth);
  return vaccines.map((vaccine) => {
    const entry = given.find((one) => Number(one.vaccineId) === vaccine.id);
    const age = ageInDays(birth);
    return {
      childId: birth.id,
      childName,
      dob,
      genderId,
      casteId,
      religionId,
      motherName,
      vaccineId: Number(vaccine.id),
      vaccineName: vaccine.vaccineName,
      vaccineNameHn: vaccine.vaccineNameHn,
      vaccineRange: vaccine.vaccineRange,
      vaccEligStart: day(Number(vaccine.from), born),
      vaccEligEnd: isDead ? '' : day(Number(vaccine.until), born),
      vaccinationDate: entry?.vaccinationDate ?? null,
      isGiven: entry !== undefined,
      isEligible: !isDead && age >= Number(vaccine.from) && age <= Number(vaccine.until),
    };
  });
}

/** Whether a vaccine could be given between the two days of a request, or was. */
function isAsked({ body }: Call, row: Fields): boolean {
  const [from, until] = [String(body.fromDate ?? day()), String(body.toDate ?? day())];
  const givenOn = String(row.vaccinationDate ?? '').slice(0, 10);
  return (
    (String(row.vaccEligStart) <= until && String(row.vaccEligEnd) >= from) ||
    (from <= givenOn && givenOn <= until)
  );
}

/** The vaccines that fall due for a user's children between two days. */
const dueRows = (call: Call) =>
  childrenOf(call)
    .flatMap((birth) => vaccineRows(call.store, birth))
    .filter((row) => !row.isGiven && isAsked(call, row));

const detailsOf = (birth: Row): Fields => ({
  ...patientOf(birth),
  beneficiaryName: birth.childName,
  guardianName: birth.motherName,
  age: years(birth.dob),
});

/** Enters vaccines, each as given on the first day on which it could be. */
function vaccinate(put: Put, birth: Row, ids: readonly number[], stage?: Stage): void {
  const vaccinList = vaccines
    .filter(({ id }) => ids.includes(Number(id)))
    .map(({ id, vaccineName, from }) => ({
      vaccineId: id,
      vaccineName,
      vaccineStatusId: 1,
      vaccinationDate: day(Number(from), readDate(birth.dob)?.toISOString()),
    }));
  put('childVaccination', { ...detailsOf(birth), visitDate: birth.dob, vaccinList }, stage);
}

/** More children of the first worker, with gaps in their vaccines. Two share a name; one has no record at all. */
const children: [name: string, genderId: number, days: number, given: number[], stage?: Stage][] = [
  ['Riya', 2, 60, [1, 3], 'new'],
  ['Kabir', 1, 150, []],
  ['Riya', 2, 320, [1, 4, 5], 'first'],
  ['Tara', 2, 520, [1, 4, 7, 9], 'approved'],
  ['Mohit', 1, 720, [1, 4, 5, 7, 8], 'rejectedByBlock'],
];

export const immunisationDemo: DemoFeature = {
  lists,
  kinds: {
    childVaccination: {
      save: 'saveChildVaccinationReg',
      lists: ['getChildVaccListById'],
      needs: ['childId'],
      refers: { childId: ['birth'] },
      complete(record, store) {
        const child = store.get('birth', record.childId);
        const holds = (rows: Row[], vaccine: Fields) =>
          rows.flatMap((row) => list(row.vaccinList)).some((one) => same(one.vaccineId, vaccine.id));
        const before = store.get('childVaccination', record.id);
        const others = store
          .all('childVaccination')
          .filter((one) => one.id !== record.id && same(one.childId, record.childId));
        const again = vaccines.find(
          (one) => holds([record], one) && !holds(before ? [before] : [], one) && holds(others, one),
        );
        if (again) {
          throw new Refusal(
            `The child has already had ${again.vaccineName}.`,
            `बच्चे को ${again.vaccineNameHn} पहले ही लग चुका है।`,
          );
        }
        return inherit(record, child, 'regNo', 'familyMbrId');
      },
      show: ({ vaccinList }) => ({
        vaccinList: withNames(vaccinList, 'vaccineId', vaccines, 'vaccineName', 'vaccineNameHn'),
      }),
    },
  },
  answers: {
    getVaacinationListByChildId: (call) => {
      const birth = recordById(call, 'birth', call.id);
      const record = call.store.all('childVaccination').findLast((one) => Number(one.childId) === birth.id);
      const vaccinList = vaccineRows(call.store, birth).map(({ isGiven, ...row }) => ({
        ...row,
        isVaccinated: isGiven ? 'Yes' : 'No',
      }));
      return { ...(record ? show('childVaccination', record, call) : {}), ...detailsOf(birth), vaccinList };
    },
    getVaccinesDueListCount: (call) => {
      const due = dueRows(call);
      return vaccines.map(({ id, vaccineName, vaccineNameHn, vaccineRange }) => {
        const count = due.filter((row) => row.vaccineId === id).length;
        return { vaccineId: id, vaccineName, vaccineNameHn, vaccineRange, count };
      });
    },
    getVaccinesDueListDetails: (call) => {
      const wanted = Number(call.body.vaccineId ?? 0);
      const rows: Record<string, Fields[]> = {};
      for (const { isGiven: _given, ...row } of dueRows(call)) {
        if (wanted === 0 || wanted === row.vaccineId)
          (rows[row.vaccineId] ??= []).push({ ...row, isVaccinated: 'No' });
      }
      return rows;
    },
    getVaccinesOverviewDetails: (call) => {
      const children = childrenOf(call).map((birth) => {
        const rows = vaccineRows(call.store, birth)
          .filter((row) => isAsked(call, row))
          .map(({ isGiven, ...row }) => ({ ...row, isVaccinated: String(isGiven) }));
        return [String(birth.id), rows] as const;
      });
      return Object.fromEntries(children.filter(([, rows]) => rows.length > 0));
    },
  },
  perCouple({ store, put, woman, index }) {
    const birth = birthOf(store, woman);
    if (birth) vaccinate(put, birth, index % 2 === 1 ? [1, 2, 3] : [1, 2], index === 1 ? 'atAnm' : 'new');
  },
  seed(store) {
    const worker = userByCode(store, '61000001');
    const put = entering(store, worker);
    const couples = store.all('eligibleCouple').filter(({ userCode }) => userCode === worker.userCode);
    const sibling = store.all('birth').find((one) => one.userCode === worker.userCode && !one.isHighRisk);
    for (const [place, [childName, genderId, age, given, stage]] of children.entries()) {
      const couple = couples[place % couples.length];
      if (!couple) continue;
      const { familyMbrId, casteId, religionId, mobNo } = couple;
      const parents = {
        ecId: couple.id,
        motherName: couple.femaleName,
        motherAadhaar: couple.aadharNo,
        motherRegNo: couple.regNo,
        fatherName: couple.husbandName,
      };
      const child = { childName, genderId, dob: day(-age), visitDate: day(-age) };
      const birth = put(
        'birth',
        { ...sibling, familyMbrId, casteId, religionId, mobNo, ...parents, ...child },
        'approved',
      );
      if (given.length > 0) vaccinate(put, birth, given, stage);
    }
  },
};
