// A slow line: she corrects a record again and again while its first request is still on its way.
import '../../../testing/mocks';
import { answerSaves, isSave, mendLine, reachServer } from '../../../testing/line';
import { Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';
const pause = (time: number) => new Promise<void>((over) => setTimeout(over, time));

/**
 * Has each save wait before it leaves, or before its answer comes, and notes how many of them are on their way at once.
 */
function slowDown(waits: readonly { leaves?: Promise<unknown>; answer?: Promise<unknown> }[]) {
  const line = { sent: 0, atOnce: 0, most: 0 };
  globalThis.fetch = async (address, options) => {
    if (!isSave(address)) return reachServer(address, options);
    const { leaves, answer } = waits[line.sent] ?? {};
    line.sent += 1;
    line.atOnce += 1;
    line.most = Math.max(line.most, line.atOnce);
    await leaves;
    const reply = await reachServer(address, options);
    await answer;
    line.atOnce -= 1;
    return reply;
  };
  return line;
}

test('a value that she gives back while her first request is on its way is the last on the server', async () => {
  const table = 'childVaccination';
  const hers = await new Handset(worker).start();
  await hers.refresh(table);
  const [{ id }] = await hers.list(table);
  const { kind, start } = hers.app.samples.vaccination!;
  let answer = () => {};
  const line = slowDown([{ answer: new Promise<void>((come) => (answer = come)) }]);
  const presses: Promise<Any>[] = [];
  const opened = await hers.find(table, id);
  const values = await (start as (one?: Any) => Any)(opened);
  for (const mobNo of ['9876500001', '9876500002', '9876500001']) {
    const { saveRecord, openEditor } = hers.app;
    presses.push(saveRecord(kind, { ...values, mobNo }, opened, openEditor(undefined, values)));
    await pause(100);
  }
  answer();
  for (const press of presses) expect(await press).toMatchObject({ state: 'sent' });
  mendLine();
  later();
  await hers.upload();
  expect(line.most).toBe(1);
  expect((await there(table)).find((one) => one.id === id)).toMatchObject({ mobNo: '9876500001' });
});

test('a new record that the server numbers meanwhile is not on its way twice', async () => {
  const hers = await new Handset(worker).start();
  await hers.refresh('family');
  const known = (await hers.list('family')).map(({ rowKey }) => rowKey);
  const { kind, start, typed } = hers.app.samples.family!;
  const press = async (changes: Any, opened?: Any) =>
    (await hers.open(kind, start as (one?: Any) => Any, opened)).press(changes);
  const listed = async () => (await hers.list('family')).find(({ rowKey }) => !known.includes(rowKey));
  let answer = () => {};
  const line = slowDown([{ answer: new Promise<void>((come) => (answer = come)) }, { leaves: pause(1500) }]);

  const presses = [press(await typed({} as never))];
  while (line.sent === 0) await pause(20);
  presses.push(press({ tolaName: 'Upper' }, await listed()));
  await pause(100);
  answer();
  await presses[0];
  await pause(100);
  presses.push(press({ houseNo: '12' }, await listed()));
  for (const one of presses) expect(await one).toMatchObject({ state: 'sent' });
  mendLine();
  later();
  await hers.upload();
  expect(line.most).toBe(1);
  expect((await there('family')).at(-1)).toMatchObject({ tolaName: 'Upper', houseNo: '12' });
});

test('what the server refuses after she has left the form names its record, and where it waits', async () => {
  const hers = await new Handset(worker).start();
  await hers.refresh('family');
  const [opened] = await hers.list('family');
  const { kind, start } = hers.app.samples.family!;
  const values = { ...(await (start as (one?: Any) => Any)(opened)), tolaName: 'Upper' };
  answerSaves({ status: 'EXPECTATION_FAILED', message: 'This village is closed for today' });
  const hasLeft = () => true;
  const outcome = await hers.app.saveRecord(kind, values, opened, hers.app.openEditor(hasLeft, values));
  mendLine();
  expect(outcome.message.split('\n')).toEqual([
    `Family Registration · ${opened.name}`,
    'This village is closed for today',
    'You find it under Sync Data.',
  ]);
  expect(await hers.waiting()).toHaveLength(1);
});
