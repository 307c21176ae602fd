import { testPhone } from '../../testing/testPhone';

jest.mock('@/base/log');

let grievances: typeof import('@/features/grievances/grievance');
let ekyc: typeof import('@/features/families/ekyc');
let vacant: typeof import('@/features/supervision/vacantPost');
let alerts: typeof import('@/base/alerts');
const one = testPhone(() => {
  grievances = jest.requireActual('@/features/grievances/grievance');
  ekyc = jest.requireActual('@/features/families/ekyc');
  vacant = jest.requireActual('@/features/supervision/vacantPost');
  alerts = jest.requireActual('@/base/alerts');
});

test('a correction that was begun before a forwarding leaves the grievance at the state', async () => {
  await one.signIn('61000001');
  const solved = async () =>
    (await one.onServer('grievance')).find(({ grvnCategoryId }) => grvnCategoryId === 2)!;
  const opened = (await solved()) as import('@/features/grievances/grievance').Grievance;
  await one.goesWrong('postForwardToState', 'drop');
  expect(await grievances.forwardToState(opened)).not.toMatchObject({ status: 'OK' });
  expect(await grievances.wasForwarded(opened)).toBe(true);
  const values = { ...grievances.startOfOpened(opened), description: 'Still no zinc' };
  const saved = await one.app.road.saveRecord(grievances.grievance, values, { rowKey: Number(opened.id) });
  expect(saved).toMatchObject({ state: 'sent' });
  expect(await solved()).toMatchObject({ grvnResLevelId: 4, description: 'Still no zinc' });
});

test('a post that was made vacant is reported so, though the answer was lost', async () => {
  await one.signIn('51000002');
  const [worker] = await one.onServer('users', '61000003');
  const told = jest.spyOn(alerts, 'AppOkAlert').mockImplementation();
  await one.goesWrong('createkorvelprofile', 'drop');
  await vacant.callVacent({ ...worker, userCode: '61000003', userId: Number(worker?.id) }, 'userId');
  expect(told).toHaveBeenCalledWith('The post is vacant now.');
});

test('of the two requests of an e-KYC only the one that failed is repeated', async () => {
  await one.signIn('61000001');
  const first = jest.spyOn(one.app.api.user, 'saveAadharDetails');
  const person = { uid: '234567890124', Poi: { name: 'Sita', gender: 'F' } };
  const send = () => ekyc.saveEkyc(person, { member_name_eng: 'Sita' }, 7, { aadhaar: 2, ration: 2 });
  await one.goesWrong('savePDSDetails', 'cut');
  expect(await send()).toMatchObject({ state: 'refused' });
  expect(await send()).toMatchObject({ state: 'sent' });
  expect(first).toHaveBeenCalledTimes(1);
});

test('a record that stands as it did was corrected where its answers are others, and not by a remark', () => {
  const { fateBetween } = jest.requireActual<typeof import('./lookAgain')>('./lookAgain');
  const before = { statusId: 13, approvedLevelId: 1, name: 'Ramesh', villageId: 4, ksAprRemarks: null };
  const fates = [{ villageId: '4', ksAprRemarks: 'Ask her' }, { name: 'Suresh' }, { approvedLevelId: 2 }];
  expect(fates.map((now) => fateBetween(before, { ...before, ...now }))).toEqual([
    undefined,
    'corrected',
    'approve',
  ]);
});
