import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord, DecisionRules, RecordKind } from '../kinds';

jest.mock('@/base/log');

const one = testPhone();

test('a decision carries the keys that its screen names, after the save that goes first', async () => {
  await one.signIn('51000001');
  const save = jest.fn(async () => ({ status: 'OK', data: { id: 7 } }));
  const send = jest.fn(async () => ({ status: 'OK' }));
  const kind: RecordKind = {
    entity: 'olderProfile',
    serverOnly: true,
    title: 'Profile',
    mode: one.kind('profile').mode,
    save,
  };
  const rules: DecisionRules<AnyRecord> = {
    send,
    keys: ({ userCode }) => ({ userCode }),
    remark: () => 'Rejected',
    withoutReason: true,
    saveFirst: () => true,
    success: () => 'Done',
  };
  const reject = () =>
    one.app.road.decide(kind, { id: 0, userCode: 'W', regNo: 5 }, { choice: 'reject', reason: '' }, rules);
  expect(await reject()).toMatchObject({ state: 'sent', message: 'Done' });
  expect(send.mock.calls).toEqual([
    [
      { userCode: '51000001' },
      { id: 7, userCode: 'W', modeId: 1, aprRemarks: 'Rejected', aprStatusId: 5, approverRoleId: 5 },
    ],
  ]);

  save.mockResolvedValue({ status: 'EXPECTATION_FAILED', message: 'No' } as never);
  expect(await reject()).toEqual({ state: 'refused', message: 'No' });
  expect(send).toHaveBeenCalledTimes(1);
});

test("one child is asked for alone, under the user's code, and its row is made with its birth", async () => {
  await one.signIn('51000001');
  const { actFor, refreshList, listRecords } = one.app.road;
  actFor({ userCode: '61000001' });
  const list = jest.fn(async () => ({ status: 'OK', data: [] }));
  const treatment: RecordKind = { ...one.kind('BirthRegistrationmtc'), list, requestedAs: 'user' };
  await refreshList(one.kind('birth'));
  await refreshList(treatment);
  const before = await listRecords(treatment);
  expect(before.length).toBeGreaterThan(0);

  list.mockClear();
  await refreshList(treatment, '61000001', before[0].id);
  expect(list.mock.calls).toEqual([[{ userCode: '51000001' }, before[0].id]]);
  expect(await listRecords(treatment)).toEqual(before);
});
