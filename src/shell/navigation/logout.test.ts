import { kinds } from '@/features/kinds';
import { push } from '@/platform/push';
import { rowOf } from '@/records/rows';
import { getOfflineData, getUserId, saveOfflineData, saveUserId } from '@/server/session';
import { store } from '@/state';
import { LoginRepository, startDataSource } from '@/store';
import { replaceServerCopies, visibleRows } from '@/store/road';

import { LogoutUserTemp, makeRoomFor } from './logout';

jest.mock('@/base/log');
jest.mock('@/server/signOut');
jest.mock('@/features/kinds', () => ({
  kinds: [
    { title: 'Listed', entity: 'FamilyRegistration', list: jest.fn() },
    { title: 'Only here', entity: 'OtherMeetingForm' },
  ],
}));

test("another user's sign-in forgets how far the last one's download had come, and keeps the new keys", async () => {
  await startDataSource();
  store.dispatch({ type: 'DO_LOGIN', payload: { userCode: 'W', roleId: 6 } });
  await saveOfflineData();
  await saveUserId('"V"');
  const forget = jest.spyOn(push, 'forget');
  await makeRoomFor('W');
  expect(await getOfflineData()).toBe('true');
  expect(forget).not.toHaveBeenCalled();
  await makeRoomFor('V');
  expect(forget).toHaveBeenCalledTimes(1);
  expect([await getOfflineData(), await getUserId()]).toEqual([null, '"V"']);
});

test('a sign-out clears what the server can give again, and keeps the rows of a kind without a list', async () => {
  await startDataSource();
  for (const kind of kinds) await replaceServerCopies(kind, null, [rowOf(kind, { id: 7 }, 'W')], Date.now());
  await LogoutUserTemp('W');
  const held = await Promise.all(kinds.map((kind) => visibleRows(kind, { userCode: 'W' }, 'W')));
  expect(held).toMatchObject([[], [{ rowKey: 7 }]]);
});

test('a sign-out in the middle of which the app was closed leaves nothing that passes for the next download', async () => {
  await startDataSource();
  const [kind] = kinds;
  await replaceServerCopies(kind!, null, [rowOf(kind!, { id: 7 }, 'W')], Date.now());
  await saveOfflineData();
  // Her login record has gone already.
  await LoginRepository.emptyTable();
  store.dispatch({ type: 'DO_LOGOUT' });
  await makeRoomFor('V');
  expect([await getOfflineData(), await visibleRows(kind!, {}, 'V')]).toEqual([null, []]);
});
