// What she has corrected, whose answer got lost, and that somebody else has corrected since: where the list had left the blank out
// before, and where it stands in a group of values.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

/** Opens a record as its list does, and gives what corrects it. */
async function open(phone: Handset, sample: string, id: number) {
  const { kind, start, opens, corrected, mark } = phone.app.samples[sample]!;
  const reply = kind.serverOnly ? ((await (kind as Any).list({ userCode: worker }, 0)) as Any) : undefined;
  const listed = reply
    ? { ...reply.data.find((one: Any) => one.id === id), rowKey: id, sync_status: 1 }
    : (await phone.app.listRecords<Any>(kind)).find((one) => one.id === id);
  const opened = { ...listed, ...((await opens?.(listed))?.params as Any)?.formData };
  const form = await phone.open(kind, start as (one?: Any) => Any, opened);
  return (no: number) => form.press((values: Any) => corrected(mark(no), values));
}

test.each([
  ['the mobile number of a member', 'member', 'familyMember'],
  ['the hamlet of a deworming day that had none', 'deworming day', 'ndd'],
  ['the height of a malnourished child', 'treatment of a child', 'mtc'],
])('%s stays as the other has corrected it, or she is asked', async (_, sample, table) => {
  const [hers, theirs] = [await new Handset(worker).start(), await new Handset('51000001', worker).start()];
  const { kind, mark } = hers.app.samples[sample]!;
  for (const phone of [hers, theirs]) {
    await phone.refresh('family', 'birth');
    if (!kind.serverOnly) await phone.app.refreshList(phone.app.samples[sample]!.kind);
  }
  const ids = kind.serverOnly
    ? (await there(table, worker)).filter((one) => one.nddDetails?.length).map(({ id }) => id)
    : (await hers.app.listRecords<Any>(kind)).map(({ id }) => id);
  const id = ids.at(-1);
  const save = await open(hers, sample, id);
  breakLine();
  expect(await save(1)).toMatchObject({ state: 'kept' });
  mendLine();
  later(660_000);
  if (!kind.serverOnly) await theirs.app.refreshList(theirs.app.samples[sample]!.kind);
  expect(await (await open(theirs, sample, id))(2)).toMatchObject({ state: 'sent' });
  later(660_000);
  await hers.upload();
  expect(JSON.stringify((await there(table)).find((one) => one.id === id))).toContain(String(mark(2)));
});
