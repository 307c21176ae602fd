import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { visitDays } from '../questions';
import { stageAt } from '../seeding';
import type { Fields } from '../store';

export const birthsDeathsDemo: DemoFeature = {
  kinds: {
    birth: {
      save: 'saveChildBirthReg',
      lists: ['getBirthListById'],
      needs: ['familyMbrId'],
      refers: { familyMbrId: ['family', 'familyMbrId'], ecId: ['eligibleCouple'] },
      complete: ({ id }) => ({ regNo: 700000 + id }),
      after(birth, store, isNew) {
        // The first home visit is planned with the birth; the phone fills it in under its own id.
        const visit = { childId: birth.id, userCode: birth.userCode, visitNo: 1, isPlanned: true };
        if (isNew) store.put('homeVisit', { ...visit, visitDays: visitDays(birth.isHighRisk === true)[0] });
      },
    },
    death: {
      save: 'saveChildDeathReg',
      lists: ['getDeathListById'],
      needs: ['deceasedName'],
      refers: { familyMbrId: ['family', 'familyMbrId'] },
      complete: ({ id }) => ({ regNo: 800000 + id }),
    },
  },
  perCouple({ put, woman, home, isPregnant, index }) {
    if (isPregnant) return;
    const { femaleName: motherName, ...rest } = woman;
    const mother: Fields = { ...rest, ...home };
    const isNewborn = index % 2 === 1;
    const isHighRisk = index % 4 === 1;
    const dob = day(isNewborn ? -25 : -400);

    const child = {
      childName: isNewborn ? 'Baby' : 'Arav',
      genderId: isNewborn ? 2 : 1,
      dob,
      visitDate: dob,
    };
    const parents = { motherName, motherAadhaar: mother.aadharNo, fatherName: 'Ramesh' };
    const place = {
      brTime: '10:30',
      brPlace: 'Institute',
      instTypeId: 1,
      instName: 'Community health centre',
    };
    const weight = { isHighRisk, brWeightKg: isHighRisk ? 1 : 2, brWeightGram: isHighRisk ? 1900 : 2800 };
    const birthStatusList = [{ birthStatusId: 1, birthStatus: 'Normal Birth', birthStatusHn: 'सामान्य जन्म' }];
    put(
      'birth',
      { ...mother, ...parents, ...child, ...place, ...weight, birthStatusList },
      index === 1 ? 'atAnm' : stageAt(index),
    );
  },
  perWorker({ put, headOfFamily: { familyId } }) {
    const death = { deceasedName: 'Dukhiram', age: 71, genderId: 1, dob: '1955-01-01', deathDate: day(-20) };
    put('death', {
      ...death,
      familyMbrId: familyId,
      deathPlaceId: 1,
      deathTypeId: 1,
      religionId: 1,
      casteId: 4,
    });
  },
};
