import { api, isLeftOut, isOk, listOf, messageOf, withList } from '@/server/api';
import type { LoginData, Worker } from '@/state';
import { withPlaces } from '@/state/loginRecord';
import { KorvelRepository } from '@/store';
import { replaceServerCopies, serverCopyOf } from '@/store/road';

import { acting } from './acting';
import { isKorvelSathi, isOfBlock, isWorker, RoleId } from './chain';
import { Hierarchy } from './places';
import { readRecord } from './rows';

/** A place as a list of places; none where the user has no such place. */
const some = (id?: number | null): number[] => (id ? [id] : []);

/** The place that a supervisor answers for, as the server's lists and counts of workers want it. */
export const supervisedArea = (user: Partial<LoginData>) => ({
  stateId: user.stateId,
  districtIds: some(user.districtId),
  blockTypeId: user.blockTypeId,
  blockId: user.blockId,
  blockIds: some(user.blockId),
  locationTypeId: user.locationTypeId,
});

/** A user's cluster, centre and gram panchayat. Each counts only where it is the level of her own post. */
export function postOf(user: Partial<LoginData> = {}, level = Number(user.hierarchyTypeId)) {
  return {
    clusterId: level === Hierarchy.cluster ? user.clusterId : 0,
    hscHWCId: level === Hierarchy.hscHwc ? (user.hscHWCId ?? user.hscHwcId) : 0,
    gpId: level === Hierarchy.gp ? user.gpId : 0,
  };
}

/** Where the server looks for the people whom a user supervises. */
export function whereWorkersAre(user: LoginData) {
  const isBlock = isOfBlock(user.roleId);
  const post = postOf(user, isBlock ? 0 : undefined);
  return {
    ...supervisedArea(user),
    ...(!isBlock && { districtId: user.districtId }),
    hierarchyTypeId: isBlock ? 0 : 8,
    ...post,
    clusterIds: some(post.clusterId),
    hscHwcIds: some(post.hscHWCId),
    gpIds: some(post.gpId),
  };
}

const codeIn = (json: string) => readRecord(json)?.userCode;

/** The row of somebody whom a user supervises. Searches look for the name in the row itself. */
export const rowOfWorker = (person: Pick<Worker, 'id' | 'name'>, userCode: string) => ({
  id: person.id,
  korvelId: person.id,
  name: person.name,
  userCode,
  json: JSON.stringify(person),
});

/** The supervisor's people whom the phone holds: never she herself, nor somebody whom the server does not know yet. */
export async function storedWorkers(): Promise<Worker[]> {
  const { userCode = '' } = acting().user ?? {};
  const rows = await KorvelRepository.findRows({ userCode });
  const people = rows.flatMap(({ json }) => (readRecord(json) as Worker | undefined) ?? []);
  return people.filter((person) => person.userCode && person.userCode !== userCode);
}

/** A worker as the phone holds her, in the places of a newer list. */
function moved(held: Worker, listed: Worker): Worker {
  const { villageList = null } = held;
  const { profileData, ...now } = withPlaces(
    { ...held, profileData: { villageList } } as LoginData,
    listed,
    Number(held.locationTypeId ?? acting().user?.locationTypeId),
  );
  return { ...now, villageList: profileData?.villageList?.length ? profileData.villageList : villageList };
}

/**
 * Brings a supervisor's workers on the phone up to date: some were moved and, with `isWhole`, some have come or left.
 * Who is in both lists stays as she is but for her places, since the phone may hold her whole profile.
 */
async function keepWorkers(
  userCode: string,
  workers: readonly Worker[],
  requestedAt: number,
  isWhole: boolean,
): Promise<void> {
  const held = await KorvelRepository.findRows({ userCode });
  const isListed = ({ korvelId }: (typeof held)[number]) =>
    workers.some(({ id }) => Number(id) === Number(korvelId));
  const come = workers.filter(({ id }) => !held.some(({ korvelId }) => Number(id) === Number(korvelId)));
  const left = held.filter((row) => !isListed(row) && codeIn(row.json) && codeIn(row.json) !== userCode);
  const stay = await Promise.all(
    workers.map(async (worker) => {
      const copy = (await serverCopyOf(KorvelRepository, Number(worker.id)))?.json;
      const before = copy && (readRecord(copy) as Worker | undefined);
      const now = before && moved(before, worker);
      return now && JSON.stringify(now) !== JSON.stringify(before) ? [now] : [];
    }),
  );
  // After her sign-out nobody reads them any more.
  if (acting().user?.userCode !== userCode) return;
  await replaceServerCopies(
    KorvelRepository,
    isWhole ? { userCode, korvelId: left.map(({ korvelId }) => korvelId) } : null,
    [...(isWhole ? come : []), ...stay.flat()].map((worker) => rowOfWorker(worker, userCode)),
    requestedAt,
  );
}

/**
 * The workers for whom the signed-in supervisor can work: those that the server names, or, where it does not
 * answer, those on the phone. With nobody to show, the message says why. Who supervises Korvel Sathis asks
 * for the workers of one of them.
 */
export async function getKorvelList(
  sathi?: Worker,
): Promise<{ workers: readonly Worker[]; message?: string }> {
  const { user } = acting();
  if (!user) return { workers: [] };
  const isRural = Number(user.locationTypeId) === 1;
  const { userCode } = sathi ?? user;
  // A supervisor without a cluster is looked up by her user code.
  const clusterId = (sathi ?? user).clusterId || userCode;
  const requestedAt = Date.now();
  const hasClusters = sathi || isRural || user.roleId !== RoleId.UCF;
  const query = { userCode, page: 0, size: 1000 };
  const reply = withList(
    await api.user.getKorvelList({}, query, {
      userCode,
      roleIds: [isRural ? RoleId.KORVEL_RURAL : RoleId.KORVEL_URBAN],
      location: {
        ...supervisedArea(user),
        hierarchyTypeId: sathi ? 8 : 0,
        clusterId,
        clusterIds: hasClusters ? [clusterId] : [],
        hscHwcIds: [],
        gpIds: [],
      },
    }),
  );
  if (isOk(reply)) {
    const workers = listOf<Worker>(reply);
    // That of a block leaves out its Korvel Sathis, whom the phone lists, too.
    const isWhole = isKorvelSathi(user.roleId);
    if (workers.length > 0) await keepWorkers(user.userCode, workers, requestedAt, isWhole);
    return { workers };
  }
  const stored = sathi ? [] : await storedWorkers();
  // Some servers leave an empty list out of their answer.
  if (isLeftOut(reply) && stored.length === 0) return { workers: [] };
  const workers = stored.filter((worker) => isWorker(Number(worker.roleId)));
  return { workers, message: messageOf(reply) };
}
