import { day, readDate } from '../calls';
import type { DemoFeature } from '../feature';
import { show } from '../kinds';
import { recordById } from '../records';
import { birthOf, patientOf } from '../seeding';
import { list, type Fields } from '../store';

export const malnutritionDemo: DemoFeature = {
  kinds: {
    mtc: {
      save: 'saveMTCReg',
      lists: ['getMtcListById'],
      one: 'getMtcById',
      needs: ['childId'],
      refers: { childId: ['birth'] },
      complete(record) {
        // A discharged child is seen again after 15, 30, 60 and 90 days.
        const discharged = readDate((record.mtcVital as Fields | null)?.dischargeDate);
        const planned = list(record.mtcFollowup);
        if (!discharged || planned.length > 0) return {};
        const mtcFollowup = [15, 30, 60, 90].map((days, index) => ({
          id: record.id * 10 + index,
          followupNo: index + 1,
          schedulePlace: record.centerName,
          scheduleDate: day(days, discharged.toISOString()),
        }));
        return { mtcFollowup };
      },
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
    if (!birth || index !== 2) return;
    const { dob, motherName, mobNo } = birth;
    const admitted = { addmDate: day(-60), addmWeight: 5200, dischargeDate: day(-45), dischargeWeight: 6100 };
    const mtcVital = { ...admitted, symptoms: '[]' };
    const centre = {
      centerName: 'Belpani',
      samNo: '12',
      registerNo: '34',
      phoneNo: mobNo,
      referralDate: day(-61),
    };
    const case1 = { caseNo: 1, isAdmitted: true, isDischarged: true, mtcVital, mtcFollowup: [] };
    put('mtc', {
      ...patientOf(birth),
      childName: birth.childName,
      motherName,
      dob,
      childAge: 13,
      ...centre,
      ...case1,
    });
  },
};
