import { requestOf } from '@/records/request';
import { saveRecord } from '@/records/save';
import { api } from '@/server/api';
import { store } from '@/state';

import { childVaccination } from './kinds';
import { vaccinesDataByChildId } from './queries';
import { saveAllChildData } from './saving';
import {
  ChildVaccinationDueFormInitialValues,
  redated,
  sessionRecord,
  type VaccinationRecord,
  type VaccineRow,
} from './vaccination';

jest.mock('@/records/save');

const user = { id: 9, userCode: 'W', roleId: 6, approvedLevelId: 1, hierarchyTypeId: 8, villageId: 5 };
beforeEach(() => void store.dispatch({ type: 'DO_LOGIN', payload: user }));

async function sent(values: VaccinationRecord) {
  const save = jest.spyOn(api.user, 'saveChildVaccinationReg').mockResolvedValue({ status: 'OK' });
  await childVaccination.save?.(
    { userCode: 'W' },
    requestOf(childVaccination, values, { worker: 'W', user: 'W' }),
  );
  return save.mock.lastCall?.at(-1);
}

const fixed = {
  priority: '12',
  modeId: 12,
  modeName: 'CHILD_VACC',
  statusId: 13,
  approvedLevelId: 1,
  createdBy: 9,
};
const bcg = { vaccineId: 1, vaccineName: 'BCG' };
const ofChild = (childId: number, at = new Date().toISOString()) =>
  sessionRecord(
    ChildVaccinationDueFormInitialValues(),
    { ...bcg, childId, childName: 'Riya', motherName: 'Meera' } as VaccineRow,
    at,
  );

test('a session sends one vaccine for one child, in the calendar year', async () => {
  const at = new Date(2026, 0, 2, 10).toISOString();
  expect(await sent(ofChild(4, at))).toMatchObject({
    ...fixed,
    id: 0,
    childId: 4,
    guardianName: 'Meera',
    year: new Date().getFullYear(),
    isSessionVaccination: true,
    sessionName: null,
    vaccinationDate: '2026-01-02',
    vaccinList: [{ ...bcg, vaccineStatusId: 1, vaccinationDate: at, processedStatus: null }],
  });
});

test('a new date changes its own vaccine, and leaves place, month and session', async () => {
  const vaccinList = [
    { id: 31, vaccineId: 2, vaccineName: 'OPV 0', vaccinationDate: '2025-03-01' },
    { id: 32, ...bcg, vaccinationDate: '2025-03-01' },
  ];
  const kept = { id: 3, month: 3, year: 2025, villageId: 77, sessionName: 'Monday' };
  const listed = { ...kept, approvedLevelId: 9, statusId: 5, vaccinList } as unknown as VaccinationRecord;
  expect(await sent(redated(listed, bcg, '2025-03-04'))).toMatchObject({
    ...fixed,
    ...kept,
    vaccinList: [vaccinList[0], { id: 32, ...bcg, vaccinationDate: '2025-03-04' }],
  });
});

test('a batch names the children that failed, and is a success only without any', async () => {
  jest
    .mocked(saveRecord)
    .mockImplementation(async (_, record) =>
      (record as VaccinationRecord).childId === 2
        ? { state: 'refused', message: 'Had it' }
        : { state: 'sent', message: '' },
    );
  expect(
    await saveAllChildData(
      [1, 2, 3].map((id) => ofChild(id)),
      'Done',
    ),
  ).toMatchObject({
    state: 'refused',
    message: 'Riya (2): Had it',
    saved: [{ childId: 1 }, { childId: 3 }],
  });
  expect(await saveAllChildData([ofChild(1)], 'Done')).toMatchObject({ state: 'sent', message: 'Done' });
});

test('a birth that only the phone knows has no schedule', async () => {
  await expect(vaccinesDataByChildId(-7).load()).rejects.toThrow('not sent yet');
});
