// The local store compared with its driver: the same rows, through the repositories and in plain SQL.
import { openConnection, type SqlConnection } from '@/platform/sqlite';
import { FamilyRepository, startDataSource } from '@/store';
import { replaceServerCopies } from '@/store/road';

const userCode = 'RK0001';
const columns = ['id', 'createdAt', 'name', 'json', 'familyId', 'userCode', 'sync_status'] as const;

/** 2,000 families of 1 KB, different in each round. */
function families(round: number) {
  return Array.from({ length: 2000 }, (_, index) => {
    const id = index + 1;
    const members = Array.from({ length: 12 }, (_member, place) => ({
      place,
      name: `नाम ${place}`,
      isHof: place === 0,
    }));
    const json = JSON.stringify({ id, round, name: `परिवार "${id}"`, members, remark: 'x'.repeat(300) });
    return {
      id,
      createdAt: new Date(),
      name: 'FamilyRegistrationList',
      json,
      familyId: id,
      userCode,
      sync_status: 1,
    };
  });
}

async function storeByHand(driver: SqlConnection, rows: ReturnType<typeof families>): Promise<void> {
  const changes = columns.slice(1).map((column) => `${column} = excluded.${column}`);
  const statement = `INSERT INTO families (${columns.join(', ')}) VALUES (?, ?, ?, ?, ?, ?, ?)
    ON CONFLICT (id) DO UPDATE SET ${changes.join(', ')}`;
  await driver.exec('BEGIN');
  for (const row of rows) {
    await driver.run(
      statement,
      columns.map((column) => (column === 'createdAt' ? row.createdAt.getTime() : row[column])),
    );
  }
  await driver.exec('COMMIT');
}

const median = (values: number[]): number => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]!;

export async function compareStoreWithDriver(rounds: number): Promise<string[]> {
  await startDataSource();
  const driver = await openConnection('bench.db');
  await driver.exec(`
    CREATE TABLE IF NOT EXISTS families (id INTEGER PRIMARY KEY, createdAt INTEGER, name TEXT, json TEXT,
      familyId INTEGER, userCode TEXT, sync_status INTEGER);
    CREATE INDEX IF NOT EXISTS families_state ON families (sync_status, userCode);`);

  const times = new Map<string, number[]>();
  const time = async (what: string, work: () => Promise<unknown>): Promise<void> => {
    // Collect garbage first, so that no measurement pays for the one before.
    globalThis.gc?.();
    const start = performance.now();
    await work();
    times.set(what, [...(times.get(what) ?? []), performance.now() - start]);
  };

  for (let round = 0; round < rounds; round += 1) {
    const rows = families(round);
    await driver.exec('DELETE FROM families');
    await time('by hand', () => storeByHand(driver, rows));
    await FamilyRepository.emptyTable();
    await time('storeRow', () => Promise.all(rows.map((row) => FamilyRepository.storeRow(row))));

    const changed = families(round + rounds);
    await time('changed by hand', () => storeByHand(driver, changed));
    await time('replaceServerCopies', () =>
      replaceServerCopies(FamilyRepository, { userCode }, changed, Date.now()),
    );

    await time('read by hand', async () => {
      const found = await driver.all<{ json: string }>(
        `SELECT ${columns.join(', ')} FROM families WHERE userCode = ?`,
        [userCode],
      );
      return found.map(({ json }) => JSON.parse(json));
    });
    await time('findRows', async () =>
      (await FamilyRepository.findRows({ userCode })).map(({ json }) => JSON.parse(json)),
    );
  }
  await driver.close();

  const ratio = (what: string, against: string, goal: number): string => {
    const [own, other] = [median(times.get(what)!), median(times.get(against)!)];
    return `${what.padEnd(21)}${(own / other).toFixed(2)} (goal: below ${goal}; ${own.toFixed(0)} ms, ${against} ${other.toFixed(0)} ms)`;
  };
  return [
    ratio('storeRow', 'by hand', 1.5),
    ratio('replaceServerCopies', 'changed by hand', 2),
    ratio('findRows', 'read by hand', 1.2),
  ];
}
