// What she reads after a press, and what stays of her words.
import '../../testing/mocks';

import { fireEvent, screen } from '@testing-library/react-native';

import { shownAlert } from '@/base/alerts';
import { kinds } from '@/features/kinds';
import type { AnyRecord } from '@/records/kinds';
import { fromKind, pendingRecords } from '@/records/pending';
import { openScreen } from '@/routes';

import { press, read, saveButton, tick, type, until } from '../../testing/hands';
import { later } from '../../testing/line';
import { desk, signIn, walkFrom } from '../../testing/screens';

const worker = '61000003';

// The form closes over her words, and she has to type them once more.
test('the reason that she has typed is still there once she has read the record anew', async () => {
  await signIn('51000002', worker);
  const family = kinds.find(({ mode }) => mode?.key === 'family')!;
  const handed = async () =>
    (await pendingRecords(fromKind(family), family.mode!, { userCode: worker }, 5)) as AnyRecord[];
  const formData = await handed();
  const [{ id, name }] = formData as [AnyRecord];
  walkFrom('FamilyFormsListPage', { approval: true, formData });
  await press(String(name));
  await press('Reject');
  await type('Reject Reason', 'This family lives in the next village');

  const rows: AnyRecord[] = await desk().demo('records?kind=family');
  Object.assign(
    rows.find((one) => one.id === id)!,
    { tolaName: 'Lower' },
  );
  await desk().demo('records', { kind: 'family', rows });
  later(601_000);
  await press('Submit');
  expect(await read()).toContain('has been changed since you opened it');
  await tick(300);
  openScreen('FamilyFormsListPage', { approval: true, formData: (await handed()) as never });
  await press(String(name));
  await press('Reject');
  await until(() => screen.queryByDisplayValue('This family lives in the next village'), 'her reason');
});

// She reads that her record is saved, and behind the message that it is still being sent.
test('nothing says that a record is still being sent once she is told that it is saved', async () => {
  await signIn('61000001');
  const families: AnyRecord[] = await desk().demo('records?kind=family&userCode=61000001');
  walkFrom('FamilyFormsListPage');
  await press(String(families.find(({ approvedLevelId }) => approvedLevelId === 1)!.name));
  fireEvent.press((await saveButton())!);
  const told = await until(() => shownAlert.get(), 'What she is told');
  expect(told.message).toContain('successfully');
  await tick(4500);
  expect(screen.queryByText(/is still being sent/)).toBeNull();
});
