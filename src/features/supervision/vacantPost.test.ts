import type { Worker } from '@/state';

import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

let own: typeof import('./vacantPost');
const one = testPhone(() => {
  own = jest.requireActual('./vacantPost');
});

const postOf = async (userCode: string) => (await one.onServer('users', userCode))[0]!;

test('a post keeps its places, which the list of workers need not tell, and stays where they do not come', async () => {
  await one.signIn('51000001');
  const before = await postOf('61000001');
  const { userCode, userId, id, name } = before;
  const listed = { userCode, userId, id, name } as unknown as Worker;

  await one.goesWrong('getProfileById', 'refuse');
  await own.callVacent(listed, 'userId');
  expect(await postOf('61000001')).toEqual(before);

  await own.callVacent(listed, 'userId');
  const { isVacant, villageList, blockId, roleId, locationTypeId } = before;
  expect(isVacant).not.toBe(true);
  expect(await postOf('61000001')).toMatchObject({
    isVacant: true,
    villageList: (villageList as { villageId: number }[]).map(({ villageId }) => ({ villageId })),
    blockId,
    roleId,
    locationTypeId,
  });
});
