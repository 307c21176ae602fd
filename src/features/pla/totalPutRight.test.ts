// One person alone puts right a total of a meeting, which somebody has once typed wrong.
import { breakLine, mendLine } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';

import type { Count, Meeting } from './meeting';

jest.mock('@/base/log');

const one = testPhone(() => jest.requireActual<typeof import('./meeting')>('./meeting'));
const { own } = one;

const counts = { adosGirl_10_19: 10, pwomenCounts: 0, mother3yrChild: 0, menCounts: 4 };

test.each<[string, object, readonly Partial<Record<Count, number>>[], object]>([
  [
    'typed as its groups add up to',
    { totalWomen: 10, totalParticipant: 41 },
    [{ totalParticipant: 14 }],
    { totalParticipant: 14 },
  ],
  [
    'cleared, and added up again with the next count',
    { totalWomen: 10, totalParticipant: 41 },
    [{ totalParticipant: 0 }, { menCounts: 5 }],
    { totalParticipant: 15 },
  ],
  [
    'with the count that was missing',
    { totalWomen: 10, totalParticipant: 15 },
    [{ menCounts: 5 }],
    { totalParticipant: 15 },
  ],
])('it is there as she has it: %s', async (_, stood, steps, expected) => {
  await one.signIn('61000003');
  const rows = await one.onServer('pla');
  const record = rows.find(({ approvedLevelId }) => [1, 9].includes(Number(approvedLevelId))) ?? rows[0]!;
  Object.assign(record, { approvedLevelId: 1, statusId: 13, mtypeId: 1, mtitleId: 1, ...counts, ...stood });
  await one.desk().demo('records', { kind: 'pla', rows });
  const { refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(own.pla);
  const opened = (await listRecords(own.pla)).find(({ id }) => id === record.id)!;
  const begun = own.PLAFormInitialValues(opened);
  const typed = steps.reduce<Meeting>(
    (values, step) => ({ ...values, ...own.withTotals(values, step) }),
    begun,
  );
  expect(typed).toMatchObject(expected);
  expect(await own.saveMeeting(typed, opened, openEditor(undefined, begun))).toMatchObject({ state: 'sent' });
  expect((await one.onServer('pla')).find(({ id }) => id === record.id)).toMatchObject(expected);
});

test('it is there as she has it, where the answer to her wrong one was lost', async () => {
  await one.signIn('61000003');
  const rows = await one.onServer('pla');
  const record = rows.find(({ approvedLevelId }) => [1, 9].includes(Number(approvedLevelId))) ?? rows[0]!;
  const stood = { totalWomen: 10, totalParticipant: 14 };
  Object.assign(record, { approvedLevelId: 1, statusId: 13, mtypeId: 1, mtitleId: 1, ...counts, ...stood });
  await one.desk().demo('records', { kind: 'pla', rows });
  const { refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(own.pla);
  const correct = async (changes: Partial<Record<Count, number>>) => {
    const opened = (await listRecords(own.pla)).find(({ id }) => id === record.id)!;
    const begun = own.PLAFormInitialValues(opened);
    const typed = { ...begun, ...own.withTotals(begun, changes) };
    return own.saveMeeting(typed, opened, openEditor(undefined, begun));
  };
  breakLine();
  expect(await correct({ totalParticipant: 41 })).toMatchObject({ state: 'kept' });
  mendLine();
  one.later();
  expect(await correct({ totalParticipant: 15, menCounts: 5 })).toMatchObject({ state: 'sent' });
  expect((await one.onServer('pla')).find(({ id }) => id === record.id)).toMatchObject({
    menCounts: 5,
    totalParticipant: 15,
  });
});
