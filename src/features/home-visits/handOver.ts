import { sameId } from '@/components/pickers/items';
import { acting } from '@/records/acting';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import { listServerCopies, tellLists } from '@/records/lists';
import { rowOf, withoutMarks } from '@/records/rows';
import { replaceServerCopies } from '@/store/road';

import { childDetails, childList, homeVisit } from './kinds';

/**
 * A block supervisor downloads all children under her own code. Those of the worker whom she has picked become
 * that worker's, with their schedules and visits: without a network nothing else would bring them.
 */
export async function handOverChildren(): Promise<void> {
  const { user, worker } = acting();
  if (!user || !worker?.id || worker.userCode === user.userCode) return;

  const move = async (kind: RecordKind, isHers: (record: AnyRecord) => boolean) => {
    const readAt = Date.now();
    const records = (await listServerCopies(kind, user.userCode)).filter(isHers);
    if (records.length === 0 || acting().user?.userCode !== user.userCode) return;
    const rows = records.map((record) => rowOf(kind, withoutMarks(record), worker.userCode));
    await replaceServerCopies(kind, null, rows, readAt);
    tellLists(kind);
  };

  await move(childList, ({ korvelId }) => sameId(korvelId as number, worker.id));
  const children = await listServerCopies(childList, worker.userCode);
  const ids = new Set(children.map(({ childId }) => Number(childId)));
  for (const kind of [childDetails, homeVisit]) await move(kind, ({ childId }) => ids.has(Number(childId)));
}
