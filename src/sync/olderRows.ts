import type { RecordModeKey } from '@/records/chain';
import type { RecordKind } from '@/records/kinds';
import { readRecord, rowOf } from '@/records/rows';
import { ANM_PROFILE_MANAGEMENT_LIST, KORVEL_PROFILE_MANAGAEMENT_LIST, MPR_LIST } from '@/store/names';
import { AnmProfileManageMentTable, KorvelProfileManagementTable, MPRListTable } from '@/store/olderTables';
import { keepUnsentRow, unsentRows } from '@/store/road';

// No form of this app keeps anything in these tables. What code outside it has left there to be sent goes all the same.
const older: readonly [RecordModeKey, string, InstanceType<typeof MPRListTable>][] = [
  ['mpr', MPR_LIST, new MPRListTable()],
  ['profile', KORVEL_PROFILE_MANAGAEMENT_LIST, new KorvelProfileManagementTable()],
  ['anmProfile', ANM_PROFILE_MANAGEMENT_LIST, new AnmProfileManageMentTable()],
];

/** A new record may have the clock's milliseconds as its id there, which the server does not know. */
const isFromClock = (id: unknown): boolean => Number(id) > Date.UTC(2015, 0) && Number(id) <= Date.now();

let last: Promise<void> = Promise.resolve();

/**
 * Puts what waits in the older tables on the road of all records: it is sent, refused and listed like them. A screen
 * and an upload may ask at the same moment: one after the other, or a row would be taken over twice.
 */
export const takeOverOlderRows = (kinds: readonly RecordKind[], user: string): Promise<void> =>
  (last = last.catch(() => undefined).then(() => takeOver(kinds, user)));

async function takeOver(kinds: readonly RecordKind[], user: string): Promise<void> {
  for (const [mode, name, table] of older) {
    const kind = kinds.find((one) => one.mode?.key === mode);
    const rows = kind ? await table.getWaiting(name, user) : [];
    if (!kind || rows.length === 0) continue;
    // The app may have ended between the two writes of a row.
    const taken = new Set((await unsentRows(kind, user)).map(({ json }) => json));
    for (const { id, json, updatedOn } of rows) {
      const stored = readRecord(json) ?? {};
      const record = isFromClock(stored.id) ? { ...stored, id: 0 } : stored;
      const text = record === stored ? json : JSON.stringify(record);
      if (!taken.has(text ?? '')) {
        const values = { ...rowOf(kind, record, user), json: text };
        await keepUnsentRow(kind, { key: Number(record.id) || null, values, enteredBy: user });
      }
      await table.updateById({}, { name, id, json, updatedOn, sync_status: 1 });
    }
  }
}
