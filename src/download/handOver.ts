// A block supervisor downloads the records of all her workers under her own code. Those of the worker whom she picks
// become that worker's: lists and forms look for them there, and without a network nothing else would bring them.
import { kinds } from '@/features/kinds';
import { acting } from '@/records/acting';
import { isOfBlock } from '@/records/chain';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import { listServerCopies, recordsChanged } from '@/records/lists';
import type { Worker } from '@/state';
import { handOverCopies, handOverNamed } from '@/store/road';

async function handOver(
  some: readonly RecordKind[],
  worker: Worker,
  move: (kind: RecordKind, from: string) => Promise<number>,
): Promise<void> {
  const { user } = acting();
  if (!user || !isOfBlock(user.roleId) || worker.userCode === user.userCode) return;
  // All are begun at once, so that a screen that opens now reads after them.
  const moved = await Promise.all(some.map((kind) => move(kind, user.userCode)));
  for (const kind of some.filter((_, place) => moved[place]))
    await recordsChanged(kind, { worker: worker.userCode, user: user.userCode });
}

const ofWorkers = () => kinds.filter(({ list, own }) => list && !own);

/** What is listed for each child or family, or names nobody but them, goes where that child or family is. */
export const followParents = (worker: Worker): Promise<void> =>
  handOver(
    ofWorkers().filter(({ each, hersBy }) => each ?? hersBy),
    worker,
    async (kind, from) => {
      const { each, hersBy } = kind;
      const parents = await listServerCopies<AnyRecord>((each ?? hersBy!).kind, worker.userCode);
      if (each) {
        const items = parents.flatMap((one) => each.item(one) || []);
        return handOverCopies(kind, from, worker, { [each.column]: items });
      }
      const { field, as } = hersBy!;
      return handOverNamed(
        kind,
        from,
        worker,
        field,
        parents.flatMap((one) => one[as] ?? []),
      );
    },
  );

export async function handOverRecords(worker: Worker): Promise<void> {
  const listed = ofWorkers().filter(({ each }) => !each);
  await handOver(listed, worker, (kind, from) => handOverCopies(kind, from, worker));
  await followParents(worker);
}
