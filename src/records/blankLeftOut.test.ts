// She fills in what her copy of a record leaves out, as it is blank; the answer gets lost, and somebody corrects it since.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

const read = {
  'own profile': async (phone: Handset) =>
    ((await phone.app.api.user.getProfileById(worker)) as Any).data as Any,
  'deworming day': async (phone: Handset, id: number) => {
    const { kind, opens } = phone.app.samples['deworming day']!;
    const { data } = (await (kind as Any).list({ userCode: worker }, 0)) as { data: Any[] };
    const listed = data.find((one) => one.id === id);
    return { ...listed, ...((await opens?.(listed))?.params as Any)?.formData };
  },
};

test.each([
  ['own profile', 'users', 'familyMob', '9876500224', '9876500226'],
  ['deworming day', 'ndd', 'tolaName', 'Uper', 'Upper'],
] as const)('%s: the correction is not taken back in silence', async (sample, table, field, value, right) => {
  const [hers, theirs] = [
    await new Handset(worker).start(),
    await new Handset('51000001', table === 'ndd' ? worker : undefined).start(),
  ];
  const { id } = (await there(table, worker)).at(-1)!;
  const correct = async (phone: Handset, to: string) => {
    const { kind, start } = phone.app.samples[sample]!;
    const opened = { ...(await read[sample](phone, id)), rowKey: id, sync_status: 1 };
    const form = await phone.open(kind, start as (one?: Any) => Any, opened);
    return form.press({ [field]: to });
  };
  const said = async () => (await there(table)).find((one) => one.id === id)[field];
  expect(await said()).toBeUndefined();
  breakLine();
  expect(await correct(hers, value)).toMatchObject({ state: 'kept' });
  mendLine();
  expect(await said()).toBe(value);
  later(660_000);
  expect(await correct(theirs, right)).toMatchObject({ state: 'sent' });
  later(660_000);
  const { left } = await hers.upload();
  if (left.length === 0) expect(await said()).toBe(right);
});
