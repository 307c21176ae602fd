// A correction of hers waits. In a report she has read what somebody else has filled in since, and left it alone.
import '../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test.each([
  ['the hamlet of a vaccinated child', 'vaccination', 'childVaccination', 'tolaName'],
  ['the remark on a survey', 'survey', 'homeSurvey', 'remarks'],
])('%s stays as it is corrected after that', async (_, sample, table, field) => {
  const hers = await new Handset(worker).start();
  await hers.refresh('family', 'familyMember', 'birth', table);
  const { id } = (await hers.list(table)).at(-1);
  const theirs = async (value?: string) => {
    const rows = await there(table);
    const record = rows.find((one) => one.id === id);
    if (value === undefined) delete record[field];
    else record[field] = value;
    await desk().demo('records', { kind: table, rows });
    return { ...record, rowKey: id };
  };
  const correct = async (opened: Any, mobNo: string) => {
    const { kind, start } = hers.app.samples[sample]!;
    const form = await hers.open(kind, start as (one?: Any) => Any, opened);
    expect(await form.press({ mobNo })).toMatchObject({ state: 'kept' });
  };
  await theirs();
  await hers.refresh(table);
  hers.connected(false);
  await correct(await hers.find(table, id), '9876511111');
  later(660_000);
  await correct(await theirs('First'), '9876522222');
  later(660_000);
  await theirs('Last');
  hers.connected(true);
  await hers.upload();
  const now = (await there(table)).find((one) => one.id === id);
  expect(now).toMatchObject({ mobNo: '9876522222', [field]: 'Last' });
});

test('what somebody else has answered stays, where she corrects a record that waits as a report shows it', async () => {
  const hers = await new Handset(worker).start();
  await hers.refresh('family');
  const { kind, start } = hers.app.samples.family!;
  const { id } = (await hers.list('family')).at(-1);
  const answer = async (isDisability: boolean) => {
    const rows = await there('family');
    const family = rows.find((one) => one.id === id);
    Object.assign(family, { isDisability });
    await desk().demo('records', { kind: 'family', rows });
    return { ...family, rowKey: id };
  };
  await answer(false);
  await hers.refresh('family');
  hers.connected(false);
  const form = await hers.open(kind, start as (one?: Any) => Any, await hers.find('family', id));
  expect(await form.press({ tolaName: 'Upper' })).toMatchObject({ state: 'kept' });
  later(3_600_000);
  const again = await hers.open(kind, start as (one?: Any) => Any, await answer(true));
  hers.connected(true);
  expect(await again.press({ houseNo: '7' })).toMatchObject({ state: 'sent' });
  const now = (await there('family')).find((one) => one.id === id);
  expect(now).toMatchObject({ tolaName: 'Upper', houseNo: '7', isDisability: true });
});
