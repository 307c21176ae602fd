// A record may belong to another that the phone alone knows so far: it then names that one by its key here.
import { firstPhoneKey, visibleRow } from '@/store/road';

import type { AnyRecord, Need, RecordKind } from './kinds';
import { readRecord } from './rows';

/** Whether a field names a record that the server did not know when it was chosen. */
export const isPhoneKey = (value: unknown): boolean => Number(value) >= firstPhoneKey;

/** What a record takes over from the one it belongs to, once the server has numbered that one. */
export async function numbersOf(
  { kind, link, takes }: Need<AnyRecord>,
  key: number,
  user: string,
): Promise<AnyRecord | undefined> {
  const row = await visibleRow(kind, key, user);
  const owner = row && row.rowKey !== key ? readRecord(row.json) : undefined;
  if (!owner?.[takes[link] ?? '']) return undefined;
  return Object.fromEntries(Object.entries(takes).map(([field, source]) => [field, owner[source ?? '']]));
}

/** A record that waits, as it stands now: those that it belongs to may have been sent before it. */
export async function withNumbers<Rec extends object>(
  kind: RecordKind,
  record: Rec,
  user: string,
): Promise<Rec> {
  const fields = record as AnyRecord;
  const taken = (kind.needs ?? [])
    .filter(({ link }) => isPhoneKey(fields[link]))
    .map((need) => numbersOf(need, Number(fields[need.link]), user));
  return Object.assign({}, record, ...(await Promise.all(taken))) as Rec;
}
