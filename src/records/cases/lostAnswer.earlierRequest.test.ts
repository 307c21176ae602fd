// The answer to her request was lost, which held a value that stood on the server already: somebody else's later
// correction of that is not taken back unasked.
import { breakLine, mendLine } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord } from '../kinds';

jest.mock('@/base/log');
const one = testPhone();

const [hers, theirs] = ['9876500001', '9876500002'];

test.each<[string, { isEnteredByBoth: boolean; isPutBack?: boolean }]>([
  ['that her earlier request had brought, whose answer was lost, too,', { isEnteredByBoth: false }],
  ['that somebody else had entered just so', { isEnteredByBoth: true }],
  ['that she had put back after a request without an answer', { isEnteredByBoth: false, isPutBack: true }],
])('a mobile number %s stays as it was corrected since', async (_, { isEnteredByBoth, isPutBack }) => {
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const kind = one.kind('family');
  await refreshList(kind);
  const { id } = (await listRecords<AnyRecord>(kind)).at(-1)!;
  const there = (changes?: AnyRecord) => one.there('family', id, changes);
  const correct = async (changes: AnyRecord) => {
    const opened = (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
    await saveRecord(kind, { ...opened, ...changes }, opened, openEditor(undefined, opened));
  };
  const { mobNo: before } = await there();
  // Her number reaches the server by a request without an answer, or by somebody else.
  if (isEnteredByBoth) {
    await one.offline(() => correct({ mobNo: hers }));
    await there({ mobNo: hers });
  } else {
    breakLine();
    await correct({ mobNo: hers });
    mendLine();
  }
  expect(await there()).toMatchObject({ mobNo: hers });
  one.later(700_000);
  breakLine();
  const second = isPutBack ? { mobNo: before } : { tolaName: 'Upper' };
  await correct(second);
  mendLine();
  expect(await there()).toMatchObject({ mobNo: hers, ...second });
  one.later(700_000);
  await there({ mobNo: theirs });
  const { left } = await one.upload();
  // She is asked, or the other one's correction stands.
  if (left.length === 0) expect(await there()).toMatchObject({ ...second, mobNo: theirs });
});

test('a status that somebody else has ticked beside hers is no correction of the same', async () => {
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const kind = one.kind('family');
  await refreshList(kind);
  const { id } = (await listRecords<AnyRecord>(kind)).at(-1)!;
  const correct = async (changes: AnyRecord) => {
    const opened = (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
    breakLine();
    await saveRecord(kind, { ...opened, ...changes }, opened, openEditor(undefined, opened));
    mendLine();
    one.later(700_000);
  };
  await correct({ familyRegistrationStatus: [{ familyStatusId: 1 }] });
  await correct({ tolaName: 'Upper' });
  await one.there('family', id, {
    familyRegistrationStatus: [1, 2].map((familyStatusId) => ({ id: 900 + familyStatusId, familyStatusId })),
  });
  expect(await one.upload()).toMatchObject({ left: [] });
});
