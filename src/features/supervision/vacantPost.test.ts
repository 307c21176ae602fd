import type { Worker } from '@/state';

import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');
const told: string[] = [];
jest.mock('@/base/alerts', () => ({
  ...jest.requireActual('@/base/alerts'),
  AppOkAlert: (message: string) => void told.push(message),
}));

const one = testPhone(() => jest.requireActual<typeof import('./vacantPost')>('./vacantPost'));
const { own } = one;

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

  // Her list names the woman who has left until it is loaded again.
  told.length = 0;
  await own.callVacent(listed, 'userId');
  expect(told).toEqual(['The post is vacant now.']);
});

test('a post that somebody else has given to another woman meanwhile keeps her', async () => {
  await one.signIn('51000001');
  const { userCode, userId, id, name } = await postOf('61000001');
  // Her list still names the woman who has left.
  const listed = { userCode, userId, id, name } as unknown as Worker;

  const block = one.desk();
  await block.signIn('41000001');
  const { data: profile } = await block.call('user.getProfileById', { id: '61000001' });
  const body = { ...profile, name: 'Gita Netam', mobile: '9876500077', motherName: 'Kamla' };
  const query = { userCode: '41000001' };
  expect(await block.call('user.createkorvelprofile', { query, body })).toMatchObject({ status: 'OK' });

  await own.callVacent(listed, 'userId');
  expect(await postOf('61000001')).toMatchObject({ name: 'Gita Netam', motherName: 'Kamla' });
});
