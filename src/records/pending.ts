import { forgetStandings, noteHanded } from './asTheyStand';
import { isPendingFor, type ChainFields, type RecordModeKey } from './chain';
import { asWhole, type RecordKind } from './kinds';
import { listServerCopies, refreshList } from './lists';

/** Gives a worker's records as the server has them now, or fails with the message for the user. */
export type PendingSource = (worker: { userCode: string }) => Promise<readonly object[]>;

/** The source of a kind with a `list`, also where only the server keeps it. */
export const fromKind =
  (kind: RecordKind): PendingSource =>
  async ({ userCode }) => {
    const problem = await refreshList(asWhole(kind), userCode);
    if (problem) throw new Error(problem);
    // A record that only this phone holds cannot be decided on yet.
    const records = await listServerCopies(kind, userCode);
    if (kind.mode) noteHanded(kind.mode, records);
    return records;
  };

// Of these kinds a record waits only where its status and level are numbers, not texts.
const onlyNumbers: readonly RecordModeKey[] = ['diaryMeeting', 'ndd', 'wellness', 'vhsnc'];
const isNumbered = ({ statusId, approvedLevelId }: ChainFields) =>
  typeof statusId === 'number' && typeof approvedLevelId === 'number';

/** The records of a worker that wait for the decision of this role. */
export const pendingRecords = async (
  source: PendingSource,
  mode: RecordModeKey,
  worker: { userCode: string },
  role: number,
): Promise<object[]> => {
  // What was noted of a record after a decision is older than what the server says now.
  forgetStandings();
  return (await source(worker)).filter(
    (record) => isPendingFor(role, mode, record) && (!onlyNumbers.includes(mode) || isNumbered(record)),
  );
};
