// A new household waits for its lost answer, with a correction;
// it is in her list, too, and two people correct it there.
import '../../../testing/mocks';
import { answerSaves, breakLine, mendLine } from '../../../testing/line';
import { Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';
const anHour = 3_600_000;

/**
 * The corrections in their order: by her in the row that `waits`, and by her and her Korvel Sathi in the listed one.
 */
type Turn = [who: 'waits' | 'hers' | 'refused' | 'theirs', changes: Any];

async function correctInTurn(turns: readonly Turn[]) {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset('51000001', worker).start();
  for (const phone of [hers, theirs]) await phone.refresh('family');
  const known = (await there('family')).map(({ id }) => id);
  const stored = async () => (await there('family')).find(({ id }) => !known.includes(id));
  const open = (phone: Handset, opened?: Any) => {
    const { kind, start } = phone.app.samples.family!;
    return phone.open(kind, start, opened);
  };

  breakLine();
  const typed: Any = await hers.app.samples.family!.typed({} as never);
  await (
    await open(hers)
  ).press({ ...typed, name: 'Ramesh', mobNo: '9876501234', religionId: 1, casteId: 2 });
  mendLine();
  const [waits] = await hers.waiting();
  const { id } = await stored();
  for (const [who, changes] of turns) {
    later(anHour);
    const phone = who === 'theirs' ? theirs : hers;
    if (who !== 'waits') await phone.refresh('family');
    const form = await open(phone, await phone.find('family', who === 'waits' ? waits!.row.rowKey : id));
    hers.connected(who !== 'waits');
    if (who === 'refused') answerSaves({ status: 'EXPECTATION_FAILED', message: 'No' });
    const { state } = await form.press(changes);
    mendLine();
    hers.connected(true);
    expect(state).toBe(who === 'waits' ? 'kept' : who === 'refused' ? 'refused' : 'sent');
  }
  later(anHour);
  await hers.upload();
  await hers.app.confirmArrived(waits!.kind, waits!.row.rowKey, worker);
  await hers.upload();
  expect(await hers.waiting()).toEqual([]);
  return stored();
}

const waits: Turn = ['waits', { casteId: 3 }];
const renamed: Turn = ['theirs', { name: 'Rameshwar', mobNo: '9876509999', tolaName: 'Lower' }];

test.each<[string, Turn[], Any]>([
  [
    'what her Korvel Sathi has corrected after her in the list',
    [waits, renamed, ['hers', { religionId: 2 }], ['theirs', { religionId: 3 }]],
    { religionId: 3, casteId: 3 },
  ],
  [
    'what was there, where the server has refused her correction in the list',
    [waits, renamed, ['refused', { religionId: 2 }]],
    { religionId: 1, casteId: 3 },
  ],
  [
    'what she has corrected last in the row that waits',
    [renamed, ['hers', { casteId: 4 }], waits, ['hers', { religionId: 2 }]],
    { religionId: 2, casteId: 3 },
  ],
])('once she says that it is in her list, %s stands', async (_, turns, expected) => {
  expect(await correctInTurn(turns)).toMatchObject(expected);
});

test('the request of her correction names no key of the phone', async () => {
  expect(await correctInTurn([waits, renamed, ['hers', { religionId: 2 }]])).not.toHaveProperty('rowKey');
});
