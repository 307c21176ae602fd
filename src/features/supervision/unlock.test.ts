import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./kinds')>('./kinds'),
  ...jest.requireActual<typeof import('./unlock')>('./unlock'),
}));
const { own: supervision } = one;

test('an account that the server unlocked without an answer leaves the list, also where she is told later', async () => {
  const { lockedUsers, unlock, ofOneUser } = supervision;
  const { listRecords, refreshList } = one.app.road;
  await one.signIn('53000002');
  await refreshList(lockedUsers);
  const [first, second, ...others] = await listRecords(lockedUsers);
  const looks: (() => Promise<string | undefined>)[] = [];
  one.app.events.subscribe('LOOK_LATER', (look) => void looks.push(look));

  await one.goesWrong('postUpdateUsersByUserCode', 'drop');
  expect(await unlock([first as never], ofOneUser)).toMatchObject({ isDone: true });
  expect(await listRecords(lockedUsers)).toHaveLength(1 + others.length);

  await one.goesWrong('postUpdateUsersByUserCode', 'cut');
  expect(await unlock([second as never], ofOneUser)).toEqual({
    isDone: false,
    message: expect.stringContaining('looks again in a minute'),
  });
  // The server was only slow.
  await one.app.api.user.postUpdateUsersByUserCode(
    { userCode: one.user },
    { userModel: [{ userId: second!.id as number, roleId: second!.roleId as number }] },
  );
  expect(await looks[0]!()).toBe('The account is unlocked.');
  expect(await listRecords(lockedUsers)).toHaveLength(others.length);
});
