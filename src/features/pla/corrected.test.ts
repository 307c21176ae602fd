import { testPhone } from '../../../testing/testPhone';

import type { Meeting } from './meeting';

jest.mock('@/base/log');

let own: typeof import('./meeting');
const one = testPhone(() => {
  own = jest.requireActual('./meeting');
});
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

test('when a supervisor has corrected a count, a total follows where it was the sum, and stays where it was typed', async () => {
  const counts = { adosGirl_10_19: 10, pwomenCounts: 0, mother3yrChild: 0, menCounts: 4 };
  const listed = await entered({ approvedLevelId: 1, statusId: 13, ...counts });
  const cases = [
    // What stood there, what she changes, what the supervisor changes, and what is there in the end.
    [{ totalWomen: 12, totalParticipant: 20 }, {}, { menCounts: 5 }, [12, 20]],
    [{ totalWomen: 10, totalParticipant: 14 }, {}, { menCounts: 5, totalParticipant: 15 }, [10, 15]],
    [
      { totalWomen: 10, totalParticipant: 14 },
      { pwomenCounts: 2 },
      { menCounts: 5, totalParticipant: 15 },
      [12, 17],
    ],
    [
      { totalWomen: 10, totalParticipant: 14 },
      { totalParticipant: 30 },
      { menCounts: 5, totalParticipant: 15 },
      [10, 30],
    ],
    [{ totalWomen: 10, totalParticipant: 14 }, {}, { totalParticipant: 40 }, [10, 40]],
    [{ totalWomen: 10, totalParticipant: 14 }, { pwomenCounts: 2 }, { totalParticipant: 40 }, [12, 40]],
    [
      { totalWomen: 10, totalParticipant: 20 },
      { pwomenCounts: 2 },
      { menCounts: 5, totalParticipant: 15 },
      [12, 17],
    ],
    [{ totalWomen: 0, totalParticipant: 0 }, {}, {}, [0, 0]],
    [{ totalWomen: 10, totalParticipant: 20 }, { menCounts: 6 }, { menCounts: 5 }, [10, 20]],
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
    const opened = (await one.app.road.listRecords(own.pla)).find(({ id }) => id === listed.id) as never;
    const values = own.PLAFormInitialValues(opened);
    const counted = Object.keys(hers).length > 0 && own.withTotals(values, hers);
    const typed = { ...values, ...counted, mtitleId: 2 };
    await one.offline(() => own.saveMeeting(typed, opened));
    await write(theirs);
    await one.upload();
    const { mtitleId, totalWomen, totalParticipant } = await there(listed.id);
    seen.push([mtitleId, totalWomen, totalParticipant]);
  }
  expect(seen).toEqual(cases.map(([, , , totals]) => [2, ...totals]));
});

test('of those who held a meeting, all stay whom two people have named, and who was taken out stays out', async () => {
  const [ram, sita, hers, theirs] = ['Ram', 'Sita', 'Hers', 'Theirs'].map((spName) => ({
    spId: 3,
    spName,
    spDesig: 'Panch',
  })) as [object, object, object, object];
  const listed = await entered({
    approvedLevelId: 1,
    statusId: 13,
    spId: 3,
    plaMeetingProviderList: [ram, sita],
  });
  const values = own.PLAFormInitialValues(listed);
  const typed = { ...values, otherServiceProviders: [...values.otherServiceProviders!, hers] };
  await one.offline(() => own.saveMeeting(typed as Meeting, listed));
  const rows = (await one.onServer('pla')).map((row) =>
    row.id === listed.id ? { ...row, plaMeetingProviderList: [sita, theirs] } : row,
  );
  await one.desk().demo('records', { kind: 'pla', rows });
  one.later(601_000);
  await one.upload();
  const { plaMeetingProviderList } = await there(listed.id);
  expect(plaMeetingProviderList!.map(({ spName }) => spName).sort()).toEqual(['Hers', 'Sita', 'Theirs']);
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
