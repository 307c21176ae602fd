import { text } from '@/base/texts';
import { acting } from '@/records/acting';
import { RoleId } from '@/records/chain';
import { rowOfWorker, storedWorkers, whereWorkersAre } from '@/records/workers';
import { api, listOf } from '@/server/api';
import type { LoginData, Worker } from '@/state';
import { KorvelRepository } from '@/store';
import { replaceServerCopies } from '@/store/road';

import type { DownloadStep } from './steps';
import { tryTwiceForList } from './tryTwice';

/** The roles that a supervisor finds in her list of workers. */
const supervised: Readonly<Partial<Record<number, readonly number[]>>> = {
  [RoleId.KORVEL_SATHI_RURAL]: [RoleId.KORVEL_RURAL],
  [RoleId.KORVEL_SATHI_URBAN]: [RoleId.KORVEL_URBAN],
  [RoleId.BAF]: [RoleId.KORVEL_SATHI_RURAL],
  [RoleId.UCF]: [RoleId.KORVEL_URBAN, RoleId.KORVEL_SATHI_URBAN],
};

/**
 * The people whom a supervisor supervises, for her lists and searches. Who supervises nobody has no such step.
 * `ifNobody` says what becomes of those on the phone when the server lists none.
 */
export function workerSteps(user: LoginData, ifNobody: 'clear' | 'keep'): DownloadStep[] {
  const { userCode } = user;
  const roleIds = supervised[Number(user.roleId)];
  if (!roleIds) return [];
  const run = async () => {
    const requestedAt = Date.now();
    const search = { name: null, mobile: null, userCode: null };
    const body = { userCode, search, roleIds, location: whereWorkersAre(user) };
    const reply = await tryTwiceForList(
      () => api.user.getKorvelList({}, { userCode, page: 0, size: 1000 }, body),
      async () => (await storedWorkers()).length === 0,
    );
    const people = listOf<Worker>(reply);
    if (people.length === 0 && ifNobody === 'keep') return;
    // After her sign-out nobody reads them any more.
    if (acting().user?.userCode !== userCode) return;
    const rows = people.map((person) => rowOfWorker(person, userCode));
    await replaceServerCopies(KorvelRepository, { userCode }, rows, requestedAt);
  };
  return [{ name: text('Workers'), run }];
}
