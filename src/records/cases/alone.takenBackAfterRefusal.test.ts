// What she takes back in a form that stayed open, since her first press was refused or answered by a question.
import '../../../testing/mocks';
import { answerSaves, mendLine } from '../../../testing/line';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test.each(['new', 'known'])(
  'of a %s household that waits, a mobile number goes as she has put it back after a refusal',
  async (age) => {
    const hers = await new Handset(worker).start();
    await hers.refresh('family');
    const of = hers.kind('family');
    const start = hers.app.samples.family!.start as (opened?: Any) => Any;
    const known = age === 'known' ? (await hers.list('family')).find(({ id }) => Number(id)) : undefined;
    hers.connected(false);
    const first = await hers.open(of, start, known);
    await first.press({ name: 'Ramesh Oraon', mobNo: '9876501234', fcounts: 2 });
    hers.connected(true);
    const named = ({ name }: Any) => name === 'Ramesh Oraon';
    const form = await hers.open(of, start, (await hers.list('family')).find(named));
    answerSaves({ status: 'EXPECTATION_FAILED', message: 'No' });
    expect(await form.press({ mobNo: '9876505555' })).toMatchObject({ state: 'refused' });
    mendLine();
    expect(await form.press({ mobNo: '9876501234' })).toMatchObject({ state: 'sent' });
    expect((await there('family')).find(named)).toMatchObject({ mobNo: '9876501234' });
  },
);

test('the husband goes as she has put him back, where she was asked about an approval first', async () => {
  const hers = await new Handset(worker).start();
  const rows = await there('eligibleCouple');
  const couple = rows.find(({ userCode, isPregnant }) => userCode === worker && !isPregnant);
  const married = { isMarried: true, isHofHusband: false, husbandName: 'Hari' };
  Object.assign(couple, married, { statusId: 13, approvedLevelId: 1 });
  await desk().demo('records', { kind: 'eligibleCouple', rows });
  await hers.refresh('family', 'eligibleCouple');
  const start = hers.app.samples.couple!.start as (opened?: Any) => Any;
  const open = async () =>
    hers.open(hers.kind('eligibleCouple'), start, await hers.find('eligibleCouple', couple.id));
  hers.connected(false);
  await (await open()).press({ mobNo: '9876501111' });
  Object.assign(couple, { approvedLevelId: 8, statusId: 14 });
  await desk().demo('records', { kind: 'eligibleCouple', rows });
  later(3_600_000);
  hers.connected(true);
  const form = await open();
  expect(await form.press({ husbandName: 'Somra' })).toMatchObject({ state: 'refused' });
  expect(await form.press({ husbandName: 'Hari' })).toMatchObject({ state: 'sent' });
  const now = (await there('eligibleCouple')).find(({ id }) => id === couple.id);
  expect(now).toMatchObject({ husbandName: 'Hari', mobNo: '9876501111' });
});
