// Storing a downloaded list through the record layer, compared with writing the same rows in plain SQL.
import { openConnection } from '@/platform/sqlite';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import { refreshList } from '@/records/lists';
import { store } from '@/state';
import { FamilyRepository, startDataSource } from '@/store';

const userCode = 'RK0001';

/** 2,000 records of 1 KB. */
const records = (round: number): AnyRecord[] =>
  Array.from({ length: 2000 }, (_, index) => ({
    id: index + 1,
    name: `परिवार ${index}`,
    familyMbrId: 2_000_000 + index,
    round,
    members: Array.from({ length: 12 }, (_member, place) => ({ place, name: `नाम ${place}`, isHof: !place })),
    remark: 'x'.repeat(300),
  }));

const median = (values: number[]): number => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]!;

async function compareDownloadedList(rounds: number): Promise<string[]> {
  await startDataSource();
  store.dispatch({ type: 'DO_LOGIN', payload: { userCode, roleId: 6 } });
  const driver = await openConnection('by-hand.db');
  await driver.exec(`CREATE TABLE IF NOT EXISTS families (id INTEGER PRIMARY KEY, createdAt INTEGER, name TEXT,
    json TEXT, familyId INTEGER, userCode TEXT, sync_status INTEGER)`);
  const insert = `INSERT INTO families VALUES (?, ?, 'FamilyRegistrationList', ?, ?, '${userCode}', 1)`;

  let list: AnyRecord[] = [];
  const kind: RecordKind = {
    title: 'Family',
    entity: 'FamilyRegistration',
    list: async () => ({ status: 'OK', data: list }),
    rowColumns: ({ id }) => ({ familyId: id }),
  };
  const byHand: number[] = [];
  const byRoad: number[] = [];
  const time = async (times: number[], work: () => Promise<unknown>) => {
    globalThis.gc?.();
    const start = performance.now();
    await work();
    times.push(performance.now() - start);
  };
  for (let round = 0; round < rounds; round += 1) {
    list = records(round);
    await driver.exec('DELETE FROM families');
    await FamilyRepository.emptyTable();
    await time(byHand, async () => {
      await driver.exec('BEGIN');
      for (const record of list) {
        await driver.run(insert, [
          record.id as number,
          Date.now(),
          JSON.stringify(record),
          record.id as number,
        ]);
      }
      await driver.exec('COMMIT');
    });
    await time(byRoad, () => refreshList(kind, userCode));
  }
  const [own, other] = [median(byRoad), median(byHand)];
  const times = `${own.toFixed(0)} ms, by hand ${other.toFixed(0)} ms`;
  return [`refreshList          ${(own / other).toFixed(2)} (goal: below 2; ${times})`];
}

Object.assign(window, { compareDownloadedList });
