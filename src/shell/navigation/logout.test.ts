import { kinds } from '@/features/kinds';
import { rowOf } from '@/records/rows';
import { startDataSource } from '@/store';
import { replaceServerCopies, visibleRows } from '@/store/road';

import { LogoutUserTemp } from './logout';

jest.mock('@/base/log');
jest.mock('@/server/signOut');
jest.mock('@/features/kinds', () => ({
  kinds: [
    { title: 'Listed', entity: 'FamilyRegistration', list: jest.fn() },
    { title: 'Only here', entity: 'OtherMeetingForm' },
  ],
}));

test('a sign-out clears what the server can give again, and keeps the rows of a kind without a list', async () => {
  await startDataSource();
  for (const kind of kinds) await replaceServerCopies(kind, null, [rowOf(kind, { id: 7 }, 'W')], Date.now());
  await LogoutUserTemp('W');
  const held = await Promise.all(kinds.map((kind) => visibleRows(kind, { userCode: 'W' }, 'W')));
  expect(held).toMatchObject([[], [{ rowKey: 7 }]]);
});
