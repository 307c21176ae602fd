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
