import { t } from '@/base/texts';
import { check } from '@/forms/check';
import { actFor } from '@/records/acting';
import { requestOf, savedMessage } from '@/records/request';
import { api } from '@/server/api';
import { store } from '@/state';

import {
  canForward,
  categoriesOf,
  filesOf,
  forwardToState,
  grievance,
  historyOf,
  startOfGrievance,
  startOfOpened,
} from './grievance';
import { grievanceForm } from './grievanceForm';

beforeAll(() => {
  store.dispatch({
    type: 'DO_LOGIN',
    payload: { userCode: 'U', roleId: 5, stateId: 1, blockId: 2, wardId: 0 },
  });
  // A grievance is the user's own, also while she acts for a worker.
  actFor({ userCode: 'W', blockId: 9 });
});

test.each([
  [{}, 'Please select Complaint On Behalf Of'],
  [{ complaintId: 1 }, 'Please select the Type of Grievance'],
  [{ complaintId: 1, grvnCategoryId: 0, description: ' \n' }, 'Please Enter Description'],
  [{ complaintId: 2, grvnCategoryId: 0, description: 'Late' }, undefined],
])('the checks of %j', (typed, message) => {
  const about = { mode: 'new' as const, role: 5, urban: false, given: { categories: [], takesFile: true } };
  expect(check(grievanceForm, about, { ...startOfGrievance(), ...typed }).complaint?.texts[0]).toBe(message);
});

test('the request of a new grievance, and of one that is changed', () => {
  const nowhere = {
    blockTypeId: null,
    clusterId: null,
    districtId: null,
    hierarchyTypeId: null,
    hscHwcId: null,
  };
  const places = { ...nowhere, stateId: 1, blockId: 2, locationTypeId: null, villageId: null, wardId: null };
  const typed = { complaint: '', complaintId: null, grvnCategoryId: null, description: '' };
  const fresh = {
    ...places,
    ...typed,
    id: 0,
    grvnResLevelId: 1,
    modeId: 55,
    modeName: 'GRIEVANCE',
    requestTypeId: 1,
  };
  expect(requestOf(grievance, startOfGrievance(), { worker: 'U', user: 'U' })).toStrictEqual(fresh);

  const own = { id: 4, blockId: 7, grvnResLevelId: 2, grn: 'G4', statusId: 19, resolutionName: 'Resolved' };
  const listed = { ...own, stateId: 0, categoryName: 'Kit', fileDetails: [] };
  expect(requestOf(grievance, startOfOpened(listed), { worker: 'U', user: 'U' })).toStrictEqual({
    ...fresh,
    ...own,
    createdOn: '',
    resolutionNameHn: '',
  });
  expect(grievance.files?.[0]?.fields({ id: 4 }, 'U', 'text/plain')).toEqual(
    Object.entries({
      modeId: 55,
      fileTypeId: 15,
      serviceTypeId: 29,
      mimeType: 'text/plain',
      id: 4,
      userCode: 'U',
    }),
  );
});

test('a grievance that the server accepts without a word is called saved', () => {
  expect(savedMessage(grievance, {}, { status: 'OK' })).toBe(t('Record inserted successfully'));
});

test('only a resolved grievance below the state is forwarded, with its status as it is', async () => {
  const all = [
    { statusId: 19 },
    { statusId: 19, grvnResLevelId: 3 },
    { statusId: 19, grvnResLevelId: 4 },
    { statusId: 13 },
  ];
  expect(all.map(canForward)).toEqual([true, true, false, false]);
  const send = jest.spyOn(api.user, 'postForwardToState').mockResolvedValue({ status: 'OK' });
  await forwardToState({ id: 4, statusId: 19, grvnResLevelId: 2 });
  expect(send).toHaveBeenCalledWith(
    { userCode: 'U' },
    { id: 4, resDesc: null, grvnResLevelId: 4, statusId: 19, isTransferred: true },
  );
});

test('a stored file belongs to the side of who attached it, and the later one wins', () => {
  const fileDetails = [{ roleId: 6 }, { roleId: 10 }, null, { roleId: 13 }, { roleId: 8 }];
  expect(filesOf({ fileDetails })).toEqual({
    ISSUE_SUBMISSION: { roleId: 13 },
    SUBMISSION_OF_RESOLUTION: { roleId: 10 },
  });
  expect(filesOf({})).toEqual({});
});

test('a category with one name shows it in both languages, and a failed history is no empty one', async () => {
  const data = [{ id: 1, categoryNameHn: 'दवा' }];
  jest.spyOn(api.master, 'getAllGrievanceCategoriesByUserCode').mockResolvedValue({ status: 'OK', data });
  expect(await categoriesOf().load()).toEqual([{ id: 1, label: 'दवा', labelHindi: 'दवा' }]);
  jest
    .spyOn(api.master, 'getAllGrievanceHistoryByUserCode')
    .mockResolvedValue({ status: 'CONFLICT', message: 'Busy' });
  await expect(historyOf().load()).rejects.toThrow('Busy');
});
