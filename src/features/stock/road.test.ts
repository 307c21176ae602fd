import { testPhone } from '../../../testing/testPhone';

import { entryDecision } from './decision';

jest.mock('@/base/log');

const one = testPhone();
const worker = '61000001';

const ors = {
  id: 0,
  type_of_item: 'Medicine',
  item_name: 'ORS',
  stock_quantity: '',
  batch: '',
  expiry_date: '',
  distribution_date: '2026-03-01',
  distributed: '2026-03-02',
  distributed_quantity: '5',
};
const onServer = async () =>
  (await one.onServer('delivery', worker)).filter(({ item_name }) => item_name === 'ORS');

test.each([
  [worker, {}],
  ['51000001', { isWorkForOther: true, workForUserCode: worker }],
])(
  'what %s sends is exactly the form, new and edited, and the entry is the worker’s',
  async (user, behalf) => {
    await one.signIn(user);
    const { saveRecord, listRecords, actFor } = one.app.road;
    if (user !== worker) actFor({ id: 77, userCode: worker });
    const save = jest.fn(one.kind('delivery').save);
    const kind = { ...one.kind('delivery'), save };

    const { message, record } = await saveRecord(kind, ors);
    expect(message).toBe(`Delivery Id: ${record?.id}\nRecord inserted successfully`);
    const [opened] = await listRecords(kind, { id: record?.id });
    const edited = { ...ors, id: record?.id, batch: 'B7' };
    await saveRecord(kind, edited, opened);
    expect(save.mock.calls.map(([{ userCode }, body]) => [{ userCode }, body])).toStrictEqual(
      [ors, edited].map((body) => [{ userCode: user }, { ...body, ...behalf }]),
    );
    expect(await onServer()).toMatchObject([edited]);
  },
);

test('after a lost reply an entry is known by its own values, and never taken for another register’s', async () => {
  await one.signIn(worker);
  const { saveRecord } = one.app.road;
  const kind = one.kind('delivery');
  await one.goesWrong('saveDeliveryDetailsReg', 'drop');
  await one.goesWrong('getDeliveryListById', 'cut');
  expect((await saveRecord(kind, ors)).state).toBe('kept');
  one.later();
  expect((await one.upload()).left).toEqual([]);
  expect(await onServer()).toHaveLength(1);

  // This entry never arrives, while the same item is entered in the inventory on another phone.
  await one.goesWrong('saveDeliveryDetailsReg', 'reply', { body: { status: 'SERVER_ERROR' } });
  expect((await saveRecord(kind, { ...ors, distributed_quantity: '6' })).state).toBe('kept');
  const procured = { id: 0, type_of_item: 'Medicine', item_name: 'ORS', procurement_date: '2026-01-01' };
  await one.app.api.user.saveDeliveryDetailsReg({ userCode: worker }, procured);
  one.later();
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  expect(await onServer()).toHaveLength(3);
});

test.each([
  [5, 'approve', 14, 'Korvel Sathi Approved'],
  [13, 'approve', 14, 'BTT Approved'],
  [11, 'approve', 14, 'BTT Approved'],
  [4, 'reject', 5, 'Why'],
] as const)('role %i sends its decision alone: %s', async (roleId, choice, aprStatusId, aprRemarks) => {
  one.app.state.store.dispatch({ type: 'DO_LOGIN', payload: { userCode: 'U', roleId } });
  const send = jest.spyOn(one.app.api.user, 'sendFormApproval').mockResolvedValue({ status: 'OK' });
  const entry = { ...ors, id: 3 };
  await one.app.road.decide(one.kind('delivery'), entry, { choice, reason: 'Why' }, entryDecision(entry));
  const request = { id: 3, hashCode: null, modeId: 7, aprStatusId, aprRemarks, approverRoleId: roleId };
  expect(send.mock.calls).toEqual([[{}, { userCode: 'U' }, request]]);
});
