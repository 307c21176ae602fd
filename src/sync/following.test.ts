import { gaveUp, isSave, mendLine, reachServer } from '../../testing/line';
import { testPhone } from '../../testing/testPhone';

jest.mock('@/base/log');
jest.mock('@/base/toast');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./unanswered')>('./unanswered'),
  ...jest.requireActual<typeof import('@/download/records')>('@/download/records'),
}));
const { own } = one;
const worker = '61000001';

/** The app is closed as an upload sends its second record, and starts anew with what the phone has noted by then. */
async function closeInUpload() {
  let saves = 0;
  let notes: string | null = null;
  globalThis.fetch = async (address, options) => {
    saves += Number(isSave(address));
    if (saves < 2) return reachServer(address, options);
    notes ??= await one.app.session.getFailingLists();
    return gaveUp();
  };
  expect(await one.upload()).toMatchObject({ sent: 1 });
  mendLine();
  one.later();
  await one.start();
  await one.app.session.saveFailingLists(notes!);
  await one.signIn(worker);
}

test.each([
  ['the line holds', undefined, 0],
  ['the line breaks after the answer', undefined, 1],
  ['the answer is lost, and the line breaks once the record is found', 'drop', 1],
  ['an upload has sent her, and the line breaks after that', 'offline', 1],
  ['the app is closed in the midst of the upload that has sent her', 'closed', 0],
])('a newborn can be visited after the next upload: %s', async (_, fault, times) => {
  await one.signIn(worker);
  const { saveRecord, listRecords, refreshList } = one.app.road;
  const birth = one.kind('birth');
  await refreshList(one.kind('eligibleCouple'));
  await refreshList(birth);
  const [mother] = await listRecords<Record<string, unknown>>(one.kind('eligibleCouple'));
  const { id: ecId, regNo: motherRegNo, familyMbrId } = mother!;
  if (fault === 'drop') await one.goesWrong('saveChildBirthReg', fault);
  // A newborn whom nobody is told to visit.
  // The births still come, but not the list of children to visit that follows from them.
  if (times) await one.goesWrong('getChildListById', 'cut', { times });
  const munna = { id: 0, familyMbrId, ecId, motherRegNo, childName: 'Munna', dob: '2026-12-24' };
  if (fault === 'offline') {
    await one.offline(() => saveRecord(birth, munna));
    expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  } else if (fault === 'closed') {
    await one.offline(() => saveRecord(birth, munna));
    await one.offline(() => saveRecord(one.kind('family'), { id: 0, name: 'Somaru' }));
    await closeInUpload();
  } else expect(await saveRecord(birth, munna)).toMatchObject({ state: 'sent' });
  const pause = () => new Promise((resolve) => setTimeout(resolve, 700));
  await pause();
  // The line is back: she does what there is to do, and the app starts anew with a network.
  one.app.events.publish('ONLINE_INITIATED', { onlineStatus: true });
  await own.settleUnanswered(one.app.all, worker);
  expect(await one.upload()).toMatchObject({ left: [] });
  await own.loadMissing(one.app.road.acting().user!);
  await pause();
  expect(await one.app.road.listRecords(one.kind('ChildList'))).toContainEqual(
    expect.objectContaining({ childName: 'Munna' }),
  );
});
