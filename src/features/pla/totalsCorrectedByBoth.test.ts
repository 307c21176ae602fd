import { testPhone } from '../../../testing/testPhone';

import type { Meeting } from './meeting';

jest.mock('@/base/log');

const one = testPhone(() => jest.requireActual<typeof import('./meeting')>('./meeting'));
const { own } = one;
const worker = '61000003';

/** A meeting that was entered, as the server has it. */
async function entered(more: object): Promise<Meeting> {
  await one.signIn(worker);
  const rows = await one.onServer('pla');
  const at = rows.findIndex(
    ({ approvedLevelId }) => Number(approvedLevelId) === 1 || Number(approvedLevelId) === 9,
  );
  const place = at < 0 ? 0 : at;
  rows[place] = { ...rows[place], ...more };
  await one.desk().demo('records', { kind: 'pla', rows });
  await one.app.road.refreshList(own.pla);
  const found = (await one.app.road.listRecords(own.pla)).find(({ id }) => id === rows[place]!.id);
  return found as unknown as Meeting;
}
const there = async (id: unknown) =>
  (await one.onServer('pla')).find((row) => row.id === id) as unknown as Meeting;

test('a total is that of whoever has counted, and she is asked where a supervisor and she have', async () => {
  const counts = { adosGirl_10_19: 10, pwomenCounts: 0, mother3yrChild: 0, menCounts: 4 };
  const listed = await entered({ approvedLevelId: 1, statusId: 13, ...counts });
  const added = { totalWomen: 10, totalParticipant: 14 };
  const typed = { totalWomen: 10, totalParticipant: 20 };
  const corrected = { menCounts: 5, totalParticipant: 15 };
  // What stood there, what she changes, what the supervisor
  // changes, whether she is asked, and what is there in the end.
  const cases = [
    [{ totalWomen: 12, totalParticipant: 20 }, {}, { menCounts: 5 }, false, [12, 20]],
    [added, {}, corrected, false, [10, 15]],
    [added, {}, { totalParticipant: 40 }, false, [10, 40]],
    [{ totalWomen: 0, totalParticipant: 0 }, {}, {}, false, [0, 0]],
    [typed, { menCounts: 6 }, { menCounts: 5 }, false, [10, 20]],
    [added, { pwomenCounts: 2 }, corrected, true, [12, 16]],
    [added, { totalParticipant: 30 }, corrected, true, [10, 30]],
    [added, { pwomenCounts: 2 }, { totalParticipant: 40 }, true, [12, 16]],
    [typed, { pwomenCounts: 2 }, corrected, true, [12, 20]],
  ] as const;
  const seen: unknown[] = [];
  const write = async (changes: object) => {
    const rows = (await one.onServer('pla')).map((row) =>
      row.id === listed.id ? { ...row, ...changes } : row,
    );
    await one.desk().demo('records', { kind: 'pla', rows });
  };
  for (const [stood, hers, theirs] of cases) {
    await write({ ...counts, ...stood, mtitleId: 1 });
    await one.app.road.refreshList(own.pla);
    const opened = (await one.app.road.listRecords(own.pla)).find(({ id }) => id === listed.id)!;
    const values = own.PLAFormInitialValues(opened);
    const counted = Object.keys(hers).length > 0 && own.withTotals(values, hers);
    await one.offline(() => own.saveMeeting({ ...values, ...counted, mtitleId: 2 }, opened));
    await write(theirs);
    const { left } = await one.upload();
    if (left.length > 0) {
      await one.app.attempts.sendAgain(own.pla, opened.rowKey, worker);
      expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
    }
    const { mtitleId, totalWomen, totalParticipant } = await there(listed.id);
    seen.push([mtitleId, left.length > 0, totalWomen, totalParticipant]);
  }
  expect(seen).toEqual(cases.map(([, , , isAsked, totals]) => [2, isAsked, ...totals]));
});

test('the name of a provider that she corrects is not lost with the request', async () => {
  const listed = await entered({
    approvedLevelId: 1,
    statusId: 13,
    plaMeetingProviderList: [{ id: 5, spId: 3, spName: 'Ram', spDesig: 'Panch' }],
  });
  const values = own.PLAFormInitialValues(listed);
  const typed = { ...values, otherServiceProviders: [{ spId: 3, spName: 'Shyam', spDesig: 'Panch' }] };
  await one.goesWrong('savePlaReg', 'cut');
  await own.saveMeeting(typed, listed);
  one.later();
  await one.upload();
  expect((await there(listed.id)).plaMeetingProviderList).toMatchObject([{ spName: 'Shyam' }]);
});
