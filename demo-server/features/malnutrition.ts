import { day, readDate } from '../calls';
import type { DemoFeature } from '../feature';
import { nameOf, show } from '../kinds';
import { approvalStates, table } from '../lists';
import { recordById, recordsOf } from '../records';
import { birthOf, entering, patientOf, userByCode, type Stage } from '../seeding';
import { list, type Fields, type Row } from '../store';

const lists = {
  getAllMastersMtcSymptoms: table(
    'id mtcSymptoms mtcSymptomsHn',
    `1 | Swelling of both feet | दोनों पैरों में सूजन
    2 | No appetite | भूख न लगना
    3 | Vomiting | उल्टी
    4 | Diarrhoea | दस्त
    5 | Fever | बुखार
    11 | No symptoms | कोई लक्षण नहीं
    29 | Not examined | जाँच नहीं हुई`,
  ),
};

/** A discharged child is seen again after 15, 30, 60 and 90 days. */
const visitsAfter = (discharged: string, place: Fields[string]): Fields[] =>
  [15, 30, 60, 90].map((days, index) => ({
    followupNo: index + 1,
    schedulePlace: place,
    scheduleDate: day(days, discharged),
  }));

/** A case that began so many days ago. With `visited` the child has left the centre, and was seen so many times. */
function caseOf(birth: Row, referredBy: Fields[string], daysAgo: number, visited?: number): Fields {
  const { childName, motherName, fatherName, tolaName, dob, mobNo } = birth;
  const [born, admitted] = [readDate(dob)!, readDate(day(-daysAgo))!];
  const childAge = (admitted.getFullYear() - born.getFullYear()) * 12 + admitted.getMonth() - born.getMonth();
  const symptoms = lists.getAllMastersMtcSymptoms
    .slice(1, 3)
    .map(({ id, mtcSymptoms, mtcSymptomsHn }) => ({ id, mtcSymptoms, mtcSymptomsHn }));
  // prettier-ignore
  const admission = {
    addmDate: day(-daysAgo), addmWeight: 7200, addmHeight: 78, addmWhsdScore: 3, addmMuac: 11.2, addmHb: 8.4,
    addmSugar: 70, symptoms: JSON.stringify(symptoms),
  };
  // prettier-ignore
  const discharge = {
    dischargeDate: day(15 - daysAgo), dischargeWeight: 8300, dischargeHeight: 78, dischargeWhsdScore: 2,
    dischargeMuac: 12, dischargeHb: 9.6, dischargeSugar: 88, diet: 'खिचड़ी, अंडा, दूध', dietPlan: 'दिन में पाँच बार',
    ironSyrupQty: 2, ironSyrupDay: 60,
  };
  const centerName = 'Belpani MTC';
  const isDischarged = visited !== undefined;
  const visits = visitsAfter(`${discharge.dischargeDate}T12:00`, centerName).map((visit, place) => {
    const seen = {
      followupWeight: 8500 + 200 * place,
      followupHeight: 79,
      followupWhsdScore: 2,
      followupMuac: 12.5,
    };
    return place < (visited ?? 0) ? { ...visit, ...seen, followupDate: visit.scheduleDate } : visit;
  });
  // prettier-ignore
  return {
    ...patientOf(birth),
    childName, motherName, fatherName, tolaName, dob, childAge, phoneNo: mobNo,
    centerName, samNo: '12', registerNo: '34', referredBy, referralDate: day(-daysAgo - 1),
    caseNo: 1, isAdmitted: true, isDischarged,
    mtcVital: isDischarged ? { ...admission, ...discharge } : admission,
    mtcFollowup: isDischarged ? visits : [],
  };
}

/** Older brothers and sisters of the seeded babies. The first is too old for the centre. */
const children: [name: string, genderId: number, months: number, stay?: [Stage, number, number?]][] = [
  ['Bhola', 1, 55],
  ['Pinki', 2, 44],
  ['Chintu', 1, 32, ['new', 10]],
  ['Guddi', 2, 40, ['first', 50, 1]],
  ['Sonu', 1, 30, ['approved', 130, 4]],
  ['Rani', 2, 28, ['atAnm', 6]],
];

export const malnutritionDemo: DemoFeature = {
  lists,
  kinds: {
    mtc: {
      save: 'saveMTCReg',
      lists: ['getMtcListById'],
      one: 'getMtcById',
      needs: ['childId'],
      refers: { childId: ['birth'] },
      complete(record) {
        const vital: Fields = { ...(record.mtcVital as Fields | null), id: record.id };
        const discharged = readDate(vital.dischargeDate);
        if (!discharged || list(record.mtcFollowup).length > 0) return { mtcVital: vital };
        const visits = visitsAfter(discharged.toISOString(), record.centerName);
        return {
          mtcVital: vital,
          mtcFollowup: visits.map((one, at) => ({ ...one, id: record.id * 10 + at })),
        };
      },
      show: ({ approvedLevelId }) => ({
        approvalLevelHn: nameOf(approvalStates, approvedLevelId, 'approvalStateHn').approvalStateHn,
      }),
    },
  },
  answers: {
    getMtcListByChildId: (call) => {
      const birth = recordById(call, 'birth', call.id);
      const cases = call.store.all('mtc').filter((one) => Number(one.childId) === birth.id);
      return cases.reverse().map((one) => show('mtc', one, call));
    },
  },
  perCouple({ store, put, woman, index }) {
    const birth = birthOf(store, woman);
    if (birth && index === 2)
      put('mtc', caseOf(birth, userByCode(store, String(birth.userCode)).name, 60, 0));
  },
  seed(store) {
    for (const [userCode, count] of [
      ['61000001', children.length],
      ['62000001', 4],
    ] as const) {
      const worker = userByCode(store, userCode);
      const put = entering(store, worker);
      const babies = recordsOf(store, 'birth', worker).filter(({ isHighRisk }) => !isHighRisk);
      children.slice(0, count).forEach(([childName, genderId, months, stay], place) => {
        const dob = day(-Math.round(months * 30.44));
        const born = { ...babies[place % babies.length], childName, genderId, dob, visitDate: dob };
        const birth = put('birth', born, 'approved');
        if (stay) put('mtc', caseOf(birth, worker.name, stay[1], stay[2]), stay[0]);
      });
    }
  },
};
