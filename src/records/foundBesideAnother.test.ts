// A new record whose answer was lost. Somebody else has corrected one value of it since, and has entered another record for the same
// worker. She says truthfully that hers is in her list.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
jest.setTimeout(60_000);

const [worker, sathi] = ['61000001', '51000001'];

test.each<[string, Any, Any, Any]>([
  [
    'couple',
    { femaleName: 'Sita', husbandName: 'Ramesh', dob: '1999-02-01', encrAadharNo: '345678901234' },
    { femaleName: 'Sita Bai' },
    { femaleName: 'Gita', husbandName: 'Suresh', dob: '1998-03-04', encrAadharNo: '345678901235' },
  ],
  [
    'family',
    { name: 'Somaru', mobNo: '9876500001', encrAadharNo: '345678901234' },
    { name: 'Somaru Ram' },
    { name: 'Mangal', mobNo: '9876500002', encrAadharNo: '345678901235' },
  ],
  ['member', { name: 'Sita', dob: '2010-05-06' }, { name: 'Sita Bai' }, { name: 'Gita', dob: '2012-07-08' }],
  [
    'death',
    { deceasedName: 'Somaru', deathDate: '2026-12-20' },
    { deathDate: '2026-12-21' },
    { deceasedName: 'Mangal', deathDate: '2026-12-18' },
  ],
])('%s: it is found there', async (sample, hers, corrected, another) => {
  const own = await new Handset(worker).start();
  const other = await new Handset(sathi, worker).start();
  const { kind } = own.app.samples[sample]!;
  const name = kind.mode!.key;
  for (const phone of [own, other]) await phone.refresh('family', name);
  const { familyMbrId } = (await own.list('family')).find(({ approvedLevelId }) => approvedLevelId === 8);
  const home = async () => ({ rowKey: familyMbrId });
  const enter = async (phone: Handset, answers: object) => {
    const { kind: its, start, typed } = phone.app.samples[sample]!;
    const form = await phone.open(its, start);
    const outcome = await form.press({ ...(await typed({ waiting: home, sent: home })), ...answers });
    later(3_600_000);
    return outcome;
  };
  const known = (await there(name)).map(({ id }) => id);

  breakLine();
  expect(await enter(own, hers)).toMatchObject({ state: 'kept' });
  mendLine();
  own.connected(false);

  await other.refresh(name);
  const { id } = (await there(name)).find((one) => !known.includes(one.id) && !(one.isHof && one.memberId))!;
  const { kind: its, start, opens } = other.app.samples[sample]!;
  const listed = (await other.list(name)).find((one) => one.id === id);
  const opened = ((await opens?.(listed))?.params as Any)?.formData ?? listed;
  expect(await (await other.open(its, start, opened)).press(corrected)).toMatchObject({ state: 'sent' });
  expect(await enter(other, another)).toMatchObject({ state: 'sent' });

  own.connected(true);
  await own.upload();
  const [[waits]] = [await own.waiting()];
  await own.app.confirmArrived(kind, waits!.row.rowKey, worker);
  expect((await own.waiting()).map(({ row }) => JSON.parse(row.refusal ?? '{}').message)).toEqual([]);
});
