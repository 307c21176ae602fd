// A record was approved as she had sent it, in a request whose answer got lost: that stands, and she is asked nothing.
import '../../../testing/mocks';
import { breakLine, mendLine } from '../../../testing/line';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

const [worker, sathi] = ['61000001', '51000001'];

test('she is not told that it stays as it was decided, where she has since corrected another day', async () => {
  const phone = await new Handset(sathi).start();
  const kind = phone.kind('apr');
  await phone.refresh('apr');
  const [{ id }] = (await phone.list('apr')).filter((one) => one.statusId !== 14) as [Any];
  const correct = async (place: number, workDone: string) => {
    const form = await phone.open(
      kind,
      phone.app.samples['work plan']!.start as (one?: Any) => Any,
      await phone.find('apr', id),
    );
    return form.press(({ aprTaskList }: Any) => ({
      aprTaskList: aprTaskList.map((task: Any, at: number) => (at === place ? { ...task, workDone } : task)),
    }));
  };
  breakLine();
  expect(await correct(0, 'Two households')).toMatchObject({ state: 'kept' });
  mendLine();
  later(660_000);
  const [day] = (await there('apr')).find((one) => one.id === id).aprTaskList;
  expect(day).toMatchObject({ workDone: 'Two households' });
  const block = desk();
  await block.signIn('41000001');
  await block.call('user.sendFormApproval', {
    query: { userCode: '41000001' },
    body: { id: day.id, userCode: sathi, modeId: kind.mode!.modeId, aprStatusId: 14, aprRemarks: 'Yes' },
  });
  later(660_000);
  phone.connected(false);
  await correct(1, 'Three households');
  phone.connected(true);
  expect(await phone.upload()).toMatchObject({ sent: 1, left: [] });
});

test('nobody else is blamed for a day that stays as it was approved before she corrected it', async () => {
  const phone = await new Handset(sathi).start();
  const rows = await there('apr');
  const plan = rows.find((one) => one.userCode === sathi && one.statusId !== 14);
  Object.assign(plan.aprTaskList[0], { statusId: 14, approvedLevelId: 8 });
  await desk().demo('records', { kind: 'apr', rows });
  await phone.refresh('apr');
  const { kind, start } = phone.app.samples['work plan']!;
  const form = await phone.open(kind, start as (one?: Any) => Any, await phone.find('apr', plan.id));
  breakLine();
  const said = await form.press(({ aprTaskList: [first, second, ...others] }: Any) => ({
    aprTaskList: [{ ...first, workDone: 'Two' }, { ...second, workDone: 'Three' }, ...others],
  }));
  expect(said).toMatchObject({ state: 'kept' });
  mendLine();
  later(660_000);
  expect(await phone.upload()).toMatchObject({ left: [] });
  const { aprTaskList: days } = (await there('apr')).find((one) => one.id === plan.id);
  expect([days[0].workDone, days[1].workDone]).toEqual([plan.aprTaskList[0].workDone, 'Three']);
});

const anHour = 3_600_000;

test.each([
  ['the worker', worker],
  ['her Korvel Sathi, who approves it herself', sathi],
])('it stays approved, and nobody is asked, where %s has saved it', async (_, user) => {
  const theirs = await new Handset(sathi, worker).start();
  const phone = user === sathi ? theirs : await new Handset(worker).start();
  await phone.refresh('family');
  const { id } = (await phone.list('family')).find(({ approvedLevelId }) => approvedLevelId === 1);
  const save = async () => {
    const { kind, start } = phone.app.samples.family!;
    return (await phone.open(kind, start as (one?: Any) => Any, await phone.find('family', id))).press({});
  };
  // Each save makes another cipher of the Aadhaar number.
  expect(await save()).toMatchObject({ state: 'sent' });
  later(anHour);
  await phone.refresh('family');
  breakLine();
  expect(await save()).toMatchObject({ state: 'kept' });
  mendLine();

  const kind = theirs.kind('family');
  const pending = (await theirs.app.pendingRecords(
    theirs.app.fromKind(kind),
    kind.mode!,
    { userCode: worker },
    5,
  )) as Any[];
  const one = pending.find((record) => record.id === id);
  await theirs.app.decide(kind, { ...one, rowKey: id }, { choice: 'approve', reason: '' });
  later(anHour);
  expect(await phone.upload()).toMatchObject({ left: [] });
  expect((await there('family')).find((record) => record.id === id)).toMatchObject({ approvedLevelId: 2 });
});

test.each([true, false])(
  'an approved record that she saves unchanged can be corrected afterwards (the first request arrived: %s)',
  async (arrives) => {
    const phone = await new Handset(worker).start();
    await phone.refresh('family');
    const [{ id }] = (await phone.list('family')) as [Any];
    const save = async (change: Any) => {
      const { kind, start } = phone.app.samples.family!;
      return (await phone.open(kind, start as (one?: Any) => Any, await phone.find('family', id))).press(
        change,
      );
    };
    expect(await save({})).toMatchObject({ state: 'sent' });
    const rows = await there('family');
    Object.assign(
      rows.find((one) => one.id === id),
      { statusId: 13, approvedLevelId: 2 },
    );
    await desk().demo('records', { kind: 'family', rows });
    later(anHour);
    await phone.refresh('family');
    breakLine(arrives);
    expect(await save({})).toMatchObject({ state: 'kept' });
    mendLine();
    later(660_000);
    expect(await save({ mobNo: '9876500077' })).toMatchObject({ state: 'sent' });
    expect((await there('family')).find((one) => one.id === id)).toMatchObject({ mobNo: '9876500077' });
  },
);
