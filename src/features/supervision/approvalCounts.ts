import { publish } from '@/base/events';
import { acting, useActing } from '@/records/acting';
import { approvers, type ApprovalCountRow, type RecordModeKey } from '@/records/chain';
import { dataFrom, defineQuery } from '@/records/queries';
import { useServerQuery } from '@/records/useServerQuery';
import { supervisedArea } from '@/records/workers';
import { api, dataOf, isOk, type ApiReply } from '@/server/api';
import type { LoginData, Worker } from '@/state';

import { RecordMode } from '../modes';
import { profileMode } from '../profile/modes';

declare module '@/base/events' {
  interface Topics {
    /** The workers of a supervisor, each with the count of the profiles in her cluster. */
    KS_LIST: { ksData: readonly KorvelSathiCountRow[] };
  }
}

// The kinds whose counts the server leaves out, whole or her share of them, while a worker has no such record.
const mayLackCounts: readonly RecordModeKey[] = ['wellness', 'incentive'];

type Status = { totalRecords?: number } & Record<string, { pending?: number } | undefined>;
type Counts = Record<string, Record<string, Status | undefined> | undefined>;

/**
 * The lines of the approval hub, in the order of the approver's role. A kind that the reply lacks has no line; one
 * whose count has no name always has its line, without numbers.
 */
export function approvalRows(roleId: number, counts: Counts): ApprovalCountRow[] {
  const approver = approvers[roleId];
  return (approver?.rows ?? []).flatMap((kind) => {
    const { modeId: mode, counts: names, approval } = RecordMode[kind];
    const row = { kind, title: approval.title, mode };
    if (!names) return row;
    const [records, status] = names;
    const found = counts[records]?.[status];
    const orNone = approver?.share === 'ksathi' && mayLackCounts.includes(kind) ? 0 : undefined;
    if (found) {
      return { ...row, total: found.totalRecords, pending: found[approver!.share]?.pending ?? orNone };
    }
    return counts[records] && orNone === 0 ? { ...row, total: 0, pending: 0 } : [];
  });
}

/** Loads the counts of somebody's records. */
function loadCounts(
  user: LoginData,
  { userCode, clusterId }: Worker,
  kinds: readonly RecordModeKey[],
  more?: { worker: object; places: object },
): Promise<ApiReply> {
  const { districtId } = user;
  const location = {
    ...supervisedArea(user),
    districtId,
    clusterIds: clusterId ? [clusterId] : [],
    hierarchyTypeId: 8,
  };
  const modes = [...new Set(kinds.map((kind) => RecordMode[kind].modeId))];
  return api.user.getAllServicesListStatusParams(
    {},
    { userCode },
    { modes, ...more?.worker, location: { ...location, ...more?.places } },
  );
}

/** Tells how many of a worker's records wait for the signed-in supervisor. */
export async function ApprovalScreenData(worker: Worker): Promise<ApprovalCountRow[]> {
  const { user } = acting();
  if (!user) return [];
  const { userId, roleId, villageList } = worker;
  const placeId = Number(user.locationTypeId) === 2 ? 'wardId' : 'villageId';
  const reply = await loadCounts(user, worker, approvers[user.roleId]?.rows ?? [], {
    worker: { userId, roleId },
    places: { villageIds: (villageList ?? []).map((place) => place[placeId]) },
  });
  return approvalRows(user.roleId, (await dataFrom<Counts>(reply)) ?? {});
}

const countsOf = defineQuery(ApprovalScreenData);

/** The counts of the worker for whom the user acts, loaded anew whenever the screen comes to the front. */
export function useApprovalCounts() {
  const { worker } = useActing();
  const { answer: rows, problem, refresh } = useServerQuery(worker && countsOf(worker));
  return { rows, problem, refresh };
}

const shared = [
  'id',
  'userId',
  'clusterId',
  'modeName',
  'name',
  'villageName',
  'villageNameHn',
  'wardName',
  'wardNameHn',
  'approvalState',
  'approvedLevelId',
  'blockId',
  'userCode',
];

/** A supervised person with the counts of her cluster; without them where the server gave none. */
export type KorvelSathiCountRow = Partial<Worker> & { totalRecords?: number; cId?: number | null };

/** Publishes a supervisor's people with the profiles counted in their clusters, once every answer has come. */
export async function KorvelSathiScreenData(people: readonly Worker[]): Promise<void> {
  const { user } = acting();
  if (!user || people.length === 0) return;
  const [records, status] = profileMode.counts ?? ['', ''];
  const ksData = await Promise.all(
    people.map(async (person) => {
      const reply = await loadCounts(user, person, ['profile']);
      const found = isOk(reply) ? dataOf<Counts>(reply)?.[records]?.[status] : undefined;
      const own = Object.fromEntries(shared.map((field) => [field, person[field]]));
      return { ...found, cId: person.clusterId, ...own };
    }),
  );
  publish('KS_LIST', { ksData });
}
