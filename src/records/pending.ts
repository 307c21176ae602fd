import { isPendingFor, type ChainFields, type RecordModeEntry, type RecordModeKey } from './chain';
import { asWhole, type RecordKind } from './kinds';
import { copyIn, listServerCopies, refreshList } from './lists';
import { forgetAllShown, noteShown, type Origin } from './shown';

/** Gives a worker's records as the server has them now, or fails with the message for the user. */
export interface PendingSource {
  (worker: { userCode: string }): Promise<readonly object[]>;
  held?: Origin['held'];
}

/** The source of a kind with a `list`, also where only the server keeps it. */
export const fromKind = (kind: RecordKind): PendingSource =>
  Object.assign(
    async ({ userCode }: { userCode: string }) => {
      const problem = await refreshList(asWhole(kind), userCode);
      if (problem) throw new Error(problem);
      // A record that only this phone holds cannot be decided on yet.
      return listServerCopies(kind, userCode);
    },
    // What the list of a single child or family writes is not compared with that of all.
    !kind.listAll && { held: copyIn(kind) },
  );

// Of these kinds a record waits only where its status and level are numbers, not texts.
const onlyNumbers: readonly RecordModeKey[] = ['diaryMeeting', 'ndd', 'wellness', 'vhsnc'];
const isNumbered = ({ statusId, approvedLevelId }: ChainFields) =>
  typeof statusId === 'number' && typeof approvedLevelId === 'number';

/** The records of a worker that wait for the decision of this role. */
export async function pendingRecords(
  source: PendingSource,
  mode: RecordModeEntry,
  worker: { userCode: string },
  role: number,
): Promise<object[]> {
  // What was noted of a record after a decision is older than what the server says now.
  forgetAllShown();
  const load = () => source(worker);
  const records = await load();
  noteShown(mode, records, { load, held: source.held });
  return records.filter(
    (record) =>
      isPendingFor(role, mode.key, record) && (!onlyNumbers.includes(mode.key) || isNumbered(record)),
  );
}
