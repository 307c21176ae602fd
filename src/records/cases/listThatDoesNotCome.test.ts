// A list does not come, with which a correction or a decision would be compared: she is asked, and waits for a silent
// server once.
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord, RecordKind } from '../kinds';

jest.mock('@/base/log');

const [worker, sathi] = ['61000003', '51000002'];

const one = testPhone();
const { kind, goesWrong, onServer } = one;

const ramesh = { id: 0, name: 'Ramesh', mobNo: '9876500001', villageId: 4, tolaName: 'Upper' };

const families = async () =>
  (await onServer('family', worker)).filter(({ mobNo }) => String(mobNo).startsWith('98765000'));

const newest = async (of: RecordKind) => (await one.app.road.listRecords(of))[0]!;

const says = (words: string) => ({ state: 'refused', message: expect.stringContaining(words) });

/** A family that the server has, as her list shows it. */
async function listedFamily() {
  await one.signIn(worker);
  const { saveRecord, refreshList } = one.app.road;
  await saveRecord(kind('family'), ramesh);
  await refreshList(kind('family'));
  return newest(kind('family'));
}

describe('while a list does not come', () => {
  const visits = () => ({ ...kind('family'), needsNetwork: () => true });

  test('a form that needs the network asks, and her next press sends', async () => {
    const opened = await listedFamily();
    one.later(601_000);
    await goesWrong('getFamilyListById', 'fail', { times: 99 });
    const { saveRecord, openEditor } = one.app.road;
    const editor = openEditor();
    const press = () => saveRecord(visits(), { ...opened, tolaName: 'Lower' }, opened, editor);
    expect(await press()).toMatchObject(says('does not come from the server'));
    expect(await press()).toMatchObject({ state: 'sent' });
    expect(await families()).toMatchObject([{ tolaName: 'Lower' }]);
  });

  test('a correction that waits can be sent all the same after a day with a network', async () => {
    const opened = await listedFamily();
    await one.offline(() =>
      one.app.road.saveRecord(kind('family'), { ...opened, tolaName: 'Lower' }, opened),
    );
    await goesWrong('getFamilyListById', 'fail', { times: 99 });
    const hours = 60 * 60_000;
    expect((await one.upload()).left).toEqual([expect.stringContaining('does not answer just now')]);
    one.later(hours);
    one.app.events.publish('OFFLINE_INITIATED', { offlineStatus: true });
    // She is without a network for two days.
    one.later(48 * hours);
    expect((await one.upload()).left).toEqual([expect.stringContaining('does not answer just now')]);
    one.later(24 * hours);
    expect((await one.upload()).left).toEqual([expect.stringContaining('does not come from the server')]);
    await one.app.attempts.sendAgain(kind('family'), opened.rowKey, worker);
    expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
    expect(await families()).toMatchObject([{ tolaName: 'Lower' }]);
  });

  test('a silent server is waited for once: the next save is kept at once, and the next decision asks', async () => {
    const opened = await listedFamily();
    one.later(601_000);
    await goesWrong('getFamilyListById', 'reply', { delay: 1500, times: 99 });
    one.app.client.timeLimit.plain = 1000;
    const { saveRecord, openEditor } = one.app.road;
    const save = (tolaName: string) =>
      saveRecord(kind('family'), { ...opened, tolaName }, opened, openEditor());
    expect(await save('Lower')).toMatchObject({ state: 'kept' });
    await one.app.road.discardRecord(kind('family'), opened.rowKey, worker);
    const waits = async (press: () => Promise<unknown>) => {
      const startedAt = performance.now();
      await press();
      return performance.now() - startedAt > 900;
    };
    expect(await waits(() => save('Middle'))).toBe(false);
  });

  test('a decision asks whether it is to go all the same; the next does not wait again for a silent server', async () => {
    await listedFamily();
    await one.signIn(sathi);
    one.app.road.actFor({ userCode: worker });
    const { fromKind, pendingRecords } = one.app.pending;
    const of = kind('family');
    const handed = await pendingRecords(fromKind(of), of.mode!, { userCode: worker }, 5);
    const [first, second] = handed as AnyRecord[];
    one.later(601_000);
    await goesWrong('getFamilyListById', 'reply', { delay: 1500, times: 99 });
    one.app.client.timeLimit.plain = 1000;
    const decide = (record?: AnyRecord) =>
      one.app.road.decide(of, record!, { choice: 'approve', reason: '' });
    expect(await decide(first)).toMatchObject(says('does not tell just now'));
    const startedAt = performance.now();
    expect(await decide(second)).toMatchObject(says('does not tell just now'));
    expect(performance.now() - startedAt).toBeLessThan(900);
    expect(await decide(second)).toMatchObject({ message: 'Record approved successfully' });
  });
});
