import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone();
const worker = '61000004';

const enterFamily = () =>
  one.offline(() => one.app.road.saveRecord(one.kind('family'), { id: 0, name: 'Ramesh', villageId: 4 }));

test('the phone wakes the closed app, which sends what waits, once', async () => {
  await one.signIn(worker);
  await one.app.login.getAllMasters(one.app.state.store.getState().auth.loginData!);
  await enterFamily();
  const token = await one.app.session.getJwtToken();
  await one.start();
  // In tests, the key-value store is lost when the app restarts.
  await one.app.session.setJwtToken(token);
  await one.app.session.saveUserId(JSON.stringify(worker));
  await one.goesWrong('saveFamilyReg', 'late', { delay: 100 });

  const { performBackgroundTask } = one.app.background;
  const run = performBackgroundTask();
  expect(performBackgroundTask()).toBe(run);
  await run;
  expect(await one.onServer('family')).toMatchObject([{ name: 'Ramesh', userCode: worker }]);
});

test('without a user or a network it ends and changes nothing', async () => {
  const { performBackgroundTask } = one.app.background;
  await performBackgroundTask();
  await one.signIn(worker);
  await enterFamily();
  await one.offline(performBackgroundTask);
  expect(await one.onServer('family')).toEqual([]);
});

test('the forms of an app that stays open get the refreshed lists', async () => {
  await one.signIn(worker);
  const data = [{ id: 77, casteName: 'New' }];
  await one.goesWrong('getCastes', 'reply', { body: { status: 'OK', data }, times: 1 });
  await one.app.background.performBackgroundTask();
  expect(one.app.state.store.getState().master.castesList).toEqual(data);
});
