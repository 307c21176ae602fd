// On a slow phone she presses a row, nothing happens yet, and her next press meets another one. What opens is the last
// of them, whole: else the one would be saved, or decided on, as the other.
import '../../testing/mocks';

import { fireEvent, screen } from '@testing-library/react-native';

import { family } from '@/features/families/family';
import type { AnyRecord } from '@/records/kinds';
import { refreshList } from '@/records/lists';
import { fromKind, pendingRecords } from '@/records/pending';

import { press, read, save, tick, type, until } from '../../testing/hands';
import { desk, signIn, walkFrom } from '../../testing/screens';

const [worker, sathi] = ['61000001', '51000001'];
const households = (): Promise<AnyRecord[]> => desk().demo('records?kind=family');
const row = (name: string) => until(() => screen.queryAllByText(new RegExp(name)).at(0), name);

/** Two households of the worker, of which the second is pressed just after the first, or after "Add". */
async function twoHouseholds() {
  const rows = await households();
  const [first, second] = rows.filter(({ userCode }) => userCode === worker) as [AnyRecord, AnyRecord];
  const pending = { statusId: 13, approvedLevelId: 1, rejectReason: null };
  Object.assign(first, pending, { name: 'Ramesh Netam', mobNo: '9876500031' });
  Object.assign(second, pending, { name: 'Suresh Sahu', mobNo: '9876500032' });
  await desk().demo('records', { kind: 'family', rows });
  return [first, second] as const;
}
const saved = async ({ id }: AnyRecord) => (await households()).find((one) => one.id === id)!;

test.each(['Ramesh Netam', 'Add'])(
  'her correction goes to the household that the form shows, where she pressed "%s" just before',
  async (before) => {
    const [first, second] = await twoHouseholds();
    await signIn(worker);
    await refreshList(family);
    walkFrom('FamilyFormsListPage');
    const [one, other] = [await row(before), await row('Suresh Sahu')];
    fireEvent.press(one);
    fireEvent.press(other);
    await until(() => screen.queryByDisplayValue('9876500032'), 'the second household');
    await type('Mobile Number', '9876500011');
    expect(await save()).toContain('Record inserted successfully');
    await tick(300);
    expect(await saved(first)).toMatchObject({ name: 'Ramesh Netam', mobNo: '9876500031' });
    expect(await saved(second)).toMatchObject({ name: 'Suresh Sahu', mobNo: '9876500011' });
  },
);

test('an approval is on the household that the form shows', async () => {
  const [first, second] = await twoHouseholds();
  await signIn(sathi, worker);
  const formData = await pendingRecords(fromKind(family), family.mode!, { userCode: worker }, 5);
  walkFrom('FamilyFormsListPage', { formId: 1, approval: true, formData });
  const [one, other] = [await row('Ramesh Netam'), await row('Suresh Sahu')];
  fireEvent.press(one);
  fireEvent.press(other);
  await until(() => screen.queryAllByText('9876500032').at(0), 'the second household');
  await press('Approve');
  await tick(200);
  await press('Submit');
  expect(await read()).toContain('approved');
  expect([await saved(first), await saved(second)].map(({ approvedLevelId }) => approvedLevelId)).toEqual([
    1, 2,
  ]);
});
