import { comes } from '../../testing/comes';
import { testPhone } from '../../testing/testPhone';

jest.mock('@/base/log');
jest.mock('@/base/toast');

let places: typeof import('./ownPlaces');
let begun: typeof import('@/records/newRecord');
const one = testPhone(() => {
  places = jest.requireActual('./ownPlaces');
  begun = jest.requireActual('@/records/newRecord');
});
const worker = '61000001';
const village = {
  villageId: 603,
  villageName: 'Dhanora',
  villageNameHn: 'धनोरा',
  hscHwcId: 77,
  isPrimary: true,
};
const signedIn = () => one.app.state.store.getState().auth.loginData!;
/** Her lists of places follow last. */
const hasVillages = () => one.app.state.store.getState().master.villagesList.length > 0;

test('a worker who was moved enters records in her new village from the next start on, also without a network', async () => {
  await one.signIn(worker);
  await one.app.login.getAllMasters(signedIn());
  const before = signedIn();
  expect(before.villageId).toBeTruthy();
  const data = { userCode: worker, villageId: 603, hscHwcId: null, villageList: [village] };
  await one.goesWrong('getProfileById', 'reply', { body: { status: 'OK', data }, times: 1 });
  const stop = places.followPlaces(before);
  await comes(hasVillages, 'her villages').finally(stop);
  const moved = {
    villageId: 603,
    villageName: 'Dhanora',
    hscHwcId: 77,
    blockId: before.blockId,
    blockName: before.blockName,
    profileData: { villageList: [village] },
  };
  expect(signedIn()).toMatchObject(moved);
  expect(begun.newRecord()).toMatchObject({ villageId: 603, hscHwcId: 77, blockId: before.blockId });
  expect(await one.app.login.readLoginRecord()).toMatchObject({ ...moved, korvelCode: worker });
});

test('what a profile leaves out stays, and nobody else is changed by an answer that comes late', async () => {
  await one.signIn(worker);
  const before = signedIn();
  const data = { userCode: worker, villageId: null, villageList: null };
  await one.goesWrong('getProfileById', 'reply', { body: { status: 'OK', data }, times: 1 });
  let stop = places.followPlaces(before);
  await new Promise((resolve) => setTimeout(resolve, 300));
  stop();
  expect(signedIn()).toBe(before);

  await one.goesWrong('getProfileById', 'reply', {
    body: { status: 'OK', data: { ...data, villageId: 603 } },
    delay: 300,
    times: 1,
  });
  stop = places.followPlaces(before);
  await new Promise((resolve) => setTimeout(resolve, 100));
  await one.signIn('61000002');
  const other = signedIn();
  await new Promise((resolve) => setTimeout(resolve, 500));
  stop();
  expect(signedIn()).toBe(other);
});

test('her new village is asked for again where the first request found no line', async () => {
  await one.signIn('61000001');
  const user = signedIn();
  await one.goesWrong('getProfileById', 'cut');
  const village = { villageId: 603, villageName: 'Dhanora', isPrimary: true };
  const data = { userCode: user.userCode, villageId: 603, villageList: [village] };
  await one.goesWrong('getProfileById', 'reply', { body: { status: 'OK', data }, times: 5 });
  const stop = places.followPlaces(user);
  // While the first request is on its way, the line that is back begins no other.
  const lookAgain = () => {
    one.app.events.publish('ONLINE_INITIATED', { onlineStatus: true });
    return hasVillages();
  };
  expect(hasVillages()).toBe(false);
  await comes(lookAgain, 'her villages').finally(stop);
  expect(signedIn()).toMatchObject({ villageId: 603 });
});
