// Records as she enters them, with all that they belong to.
import { kinds } from '@/features/kinds';
import { network } from '@/platform/network';
import { acting } from '@/records/acting';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import { listRecords } from '@/records/lists';
import { reasonText } from '@/records/reason';
import type { Listed } from '@/records/rows';
import { saveRecord } from '@/records/save';
import { uploadAll, waitingRecords } from '@/sync/upload';

import { samples, type Before, type Sample } from '../samples';

export const user = () => acting().user!.userCode;
export const waiting = () => waitingRecords(kinds, user());

/** Keeps a record of a sample on the phone, as if she had entered it without network. */
export async function enter(sample: Sample): Promise<Listed<AnyRecord>> {
  const planned = (await sample.planned?.(before)) as Listed<AnyRecord> | undefined;
  const typed = await sample.typed(before);
  const start = { ...(await sample.start(planned)), ...typed };
  const values = { ...start, ...sample.corrected(sample.mark(1), start) };
  const request = (await sample.finish?.(values)) ?? values;
  jest.spyOn(network, 'state').mockImplementation(async () => ({ connected: false }));
  const kind: RecordKind = { ...sample.kind, needsNetwork: undefined };
  expect(await saveRecord(kind, request, planned)).toMatchObject({ state: 'kept' });
  jest.spyOn(network, 'state').mockImplementation(async () => ({ connected: true }));
  return (await listRecords<AnyRecord>(kind, { sync_status: 0 }))[0]!;
}

export async function upload(some: readonly RecordKind[] = kinds): Promise<string[]> {
  const { left, refreshed } = await uploadAll(some, user());
  await refreshed;
  return left.map(({ reason }) => reasonText(reason));
}

export const before: Before = {
  waiting: (name) => enter(samples[name]!),
  async sent(name) {
    await enter(samples[name]!);
    expect(await upload()).toEqual([]);
    return (await listRecords(samples[name]!.kind))[0];
  },
};
