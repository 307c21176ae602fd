// What she has entered last is what her form shows, and what the server gets:
// one person, one phone, and a line that breaks.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');

test('a training whose answer was lost keeps its trainers, where its link is put right from Sync Data, and once more', async () => {
  const user = '51000001';
  const hers = await new Handset(user).start();
  const { kind, start, typed, mark, corrected } = hers.app.samples.training!;
  await hers.app.refreshList(kind as Any);
  const known = (await there('training')).map(({ id }) => id);
  const begun = { ...(await start()), ...(await typed({} as never)) };
  breakLine();
  const form = await hers.open(kind, start);
  expect(await form.press({ ...begun, ...corrected(mark(1), begun) })).toMatchObject({ state: 'kept' });
  mendLine();
  const saved = async () => (await there('training')).find(({ id }) => !known.includes(id));
  // The server takes their ids with a new training, and entries with an edit.
  const trainers = async () => (await saved()).trainerList.map((one: Any) => one.trainerId ?? one);
  const chosen = await trainers();
  expect(chosen).toHaveLength(2);
  for (const trainingLink of ['https://a.example.org', 'https://b.example.org']) {
    later(61_000);
    const [waits] = (await hers.waiting()) as Any[];
    const opened = waits
      ? await hers.find('training', waits.row.rowKey)
      : { ...(await saved()), rowKey: (await saved()).id };
    const { upDateFormData = opened } = waits ? (kind.reopened?.(opened) as Any) : {};
    const again = await hers.open(kind, start, { ...opened, ...upDateFormData });
    const said = await again.press({ trainingLink });
    expect(said.message).not.toMatch(/undefined/);
    expect([said, await hers.upload()]).toMatchObject([{}, { left: [] }]);
    expect(await saved()).toMatchObject({ trainingLink });
    expect(await trainers()).toEqual(chosen);
  }
});

test('a death that waits shows what she has entered last, also where she has changed her mind in between', async () => {
  const hers = await new Handset('61000001').start();
  await hers.refresh('family', 'death');
  const { kind, start } = hers.app.samples.death!;
  const { id } = (await hers.list('death')).find(({ statusId }) => statusId !== 14)!;
  hers.connected(false);
  const correct = async (changes: (values: Any) => Any) =>
    (await hers.open(kind, start, await hers.find('death', id))).press(changes);
  const address = ({ cvillageId, cmohalla, ctolaName }: Any) => ({
    pvillageId: cvillageId,
    pmohalla: cmohalla,
    ptolaName: ctolaName,
  });
  await correct((values) => ({ isCrPr: true, ...address(values) }));
  await correct(() => ({ isCrPr: false, ptolaName: 'Upar Para' }));
  await correct(() => ({ isCrPr: true, ptolaName: 'Naya Para' }));
  await correct(() => ({ isCrPr: false, ptolaName: 'Khale Para' }));
  expect(await start(await hers.find('death', id))).toMatchObject({ isCrPr: false, ptolaName: 'Khale Para' });
  await correct(() => ({ deceasedName: 'Somaru Sahu' }));
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({ left: [] });
  expect((await there('death')).find((one) => one.id === id)).toMatchObject({
    isCrPr: false,
    ptolaName: 'Khale Para',
    deceasedName: 'Somaru Sahu',
  });
});

test.each(['young child care report', 'newborn care report', 'claim'])(
  'a corrected %s whose answer was lost asks nothing, and stays as she has corrected it',
  async (name) => {
    const hers = await new Handset(name.endsWith('care report') ? '51000001' : '61000001').start();
    const { kind, start, typed, mark, corrected, opens, table = kind.mode!.key } = hers.app.samples[name]!;
    const finish = async (values: Any) => (await hers.app.samples[name]!.finish?.(values)) ?? values;
    const known = (await there(table)).map(({ id }) => id);
    const begun = { ...(await start()), ...(await typed({} as never)) } as Any;
    const first = await finish({ ...begun, ...corrected(mark(1), begun) });
    expect(await hers.app.saveRecord(kind as Any, first)).toMatchObject({ state: 'sent' });
    const saved = async () => (await there(table)).find(({ id }) => !known.includes(id));
    if (!kind.serverOnly) await hers.app.refreshList(kind);
    const { id } = await saved();
    const listed = kind.serverOnly
      ? ((await (kind as Any).list({ userCode: hers.user }, 0)) as Any).data.find((one: Any) => one.id === id)
      : await hers.find(kind.entity, id);
    const opened = {
      rowKey: id,
      sync_status: 1,
      ...listed,
      ...((await opens?.(listed))?.params as Any)?.formData,
    };
    later(660_000);
    const values = (await start(opened)) as Any;
    const second = await finish({ ...values, ...corrected(mark(2), values) });
    const editor = hers.app.openEditor(undefined, values);
    breakLine();
    expect(await hers.app.saveRecord(kind as Any, second, opened, editor)).toMatchObject({ state: 'kept' });
    mendLine();
    const stands = await saved();
    expect(JSON.stringify(stands)).toContain(String(mark(2)));
    later(660_000);
    expect(await hers.upload()).toMatchObject({ left: [] });
    expect(await saved()).toEqual(stands);
  },
);
