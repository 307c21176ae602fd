// The answer to her corrected Aadhaar number was lost, and somebody else has corrected the number once more.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];

test.each([
  ['household', 'family', 'family', {}],
  ['household, beside its mobile number', 'family', 'family', { mobNo: '9876511111' }],
  ['couple', 'couple', 'eligibleCouple', {}],
])('the number of a %s is not taken back unasked', async (_, sample, table, also) => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  for (const phone of [hers, theirs]) await phone.refresh('family', table);
  const { id } = (await hers.list(table)).find((one) => one.aadharNo && !one.isPregnant);
  const correct = async (phone: Handset, values: Any) => {
    const { kind, start } = phone.app.samples[sample]!;
    return (await phone.open(kind, start as Any, await phone.find(table, id))).press(values);
  };
  const said = async () => (await there(table)).find((one) => one.id === id).aadharNo;

  breakLine();
  expect(await correct(hers, { encrAadharNo: '234567890124', ...also })).toMatchObject({ state: 'kept' });
  mendLine();
  expect(String(await said())).toBe('234567890124');
  later(3_600_000);
  await theirs.refresh(table);
  expect(await correct(theirs, { encrAadharNo: '234567890135' })).toMatchObject({ state: 'sent' });
  expect(String(await said())).toBe('234567890135');
  later(3_600_000);
  await hers.upload();
  // She may be asked; until she has answered, the later correction stands.
  expect(String(await said())).toBe('234567890135');
});
