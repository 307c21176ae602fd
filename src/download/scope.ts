import { kinds } from '@/features/kinds';
import { isKorvelSathi, isWorker, RoleId } from '@/records/chain';
import type { RecordKind } from '@/records/kinds';
import { storedWorkers } from '@/records/workers';
import type { LoginData } from '@/state';

/** Whose records the phone of this user holds: her own, or those of the workers whom a Korvel Sathi guides. */
export async function workersOf({ userCode, roleId }: LoginData): Promise<string[]> {
  const role = Number(roleId);
  if (role !== RoleId.KORVEL_SATHI_RURAL && role !== RoleId.KORVEL_SATHI_URBAN) return [userCode];
  const workers = await storedWorkers();
  return workers.filter(({ roleId: one }) => isWorker(Number(one))).map((worker) => worker.userCode);
}

/**
 * Whether her phone holds records of this kind that are hers, beside those of her workers: a Korvel Sathi reports on
 * the care of newborns, as each of them does.
 */
const entersHerself = ({ own, countedFor }: RecordKind, { roleId }: LoginData): boolean =>
  !own && isKorvelSathi(roleId) && !!countedFor?.includes(Number(roleId));

const isForRole = ({ roles }: RecordKind, { roleId }: LoginData): boolean =>
  !roles || roles.includes(Number(roleId));

/** Whose records of a kind her phone holds. */
export async function ownersOf(kind: RecordKind, user: LoginData): Promise<string[]> {
  if (kind.own) return [user.userCode];
  const workers = isForRole(kind, user) ? await workersOf(user) : [];
  return entersHerself(kind, user) ? [...workers, user.userCode] : workers;
}

/** Home does not wait for the lists of single children and families, nor for what few open. */
export const isBehindHome = ({ each, behindHome }: RecordKind): boolean => !!each || !!behindHome;

/** The kinds that she fetches after the sign-in. The ANM decides on records and has none of her own. */
export function kindsFor(user: LoginData): RecordKind[] {
  if (Number(user.roleId) === RoleId.ANM) return [];
  return kinds.filter((kind) => !!kind.list && (isForRole(kind, user) || entersHerself(kind, user)));
}
