import { day, readDate, type Call } from '../calls';
import type { DemoFeature } from '../feature';
import { inherit, show } from '../kinds';
import { vaccines } from '../lists';
import { recordById } from '../records';
import { birthOf, patientOf } from '../seeding';
import { list, type Fields, type Row, type Store } from '../store';

import { ageInDays, childrenOf } from './shared';

/** Every vaccine of a child: when it may be given, and when it was. */
function vaccineRows(store: Store, birth: Row): (Fields & { vaccineId: number; isGiven: boolean })[] {
  const given = store
    .all('childVaccination')
    .filter((record) => Number(record.childId) === birth.id)
    .flatMap((record) => list(record.vaccinList));
  const born = readDate(birth.dob)?.toISOString();
  const { dob, genderId, casteId, religionId, motherName, childName } = birth;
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
      vaccEligEnd: day(Number(vaccine.until), born),
      vaccinationDate: entry?.vaccinationDate ?? null,
      isGiven: entry !== undefined,
      isEligible: age >= Number(vaccine.from) && age <= Number(vaccine.until),
    };
  });
}

/** The vaccines that fall due for a user's children between two days. */
function dueRows(call: Call) {
  const from = String(call.body.fromDate ?? day());
  const until = String(call.body.toDate ?? day());
  return childrenOf(call)
    .flatMap((birth) => vaccineRows(call.store, birth))
    .filter((row) => !row.isGiven && String(row.vaccEligStart) <= until && String(row.vaccEligEnd) >= from);
}

export const immunisationDemo: DemoFeature = {
  kinds: {
    childVaccination: {
      save: 'saveChildVaccinationReg',
      lists: ['getChildVaccListById'],
      needs: ['childId'],
      refers: { childId: ['birth'] },
      complete: (record, store) =>
        inherit(record, store.get('birth', record.childId), 'regNo', 'familyMbrId'),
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
      return { ...(record ? show('childVaccination', record, call) : {}), childId: birth.id, vaccinList };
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
    getVaccinesOverviewDetails: (call) =>
      Object.fromEntries(
        childrenOf(call).map((birth) => [
          String(birth.id),
          vaccineRows(call.store, birth).map(({ isGiven, ...row }) => ({
            ...row,
            isVaccinated: String(isGiven),
          })),
        ]),
      ),
  },
  perCouple({ store, put, woman, index }) {
    const birth = birthOf(store, woman);
    if (!birth) return;
    const { dob, motherName } = birth;
    const vaccinList = [1, 2, 3].map((vaccineId) => ({
      vaccineId,
      vaccineStatusId: 1,
      vaccinationDate: dob,
    }));
    const named = { beneficiaryName: birth.childName, guardianName: motherName };
    put(
      'childVaccination',
      { ...patientOf(birth), ...named, visitDate: dob, vaccinList },
      index === 1 ? 'atAnm' : 'new',
    );
  },
};
