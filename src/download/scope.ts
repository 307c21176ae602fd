import { kinds } from '@/features/kinds';
import { isWorker, RoleId } from '@/records/chain';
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

/** Home does not wait for the lists of single children and families, nor for what few open. */
export const isBehindHome = ({ each, behindHome }: RecordKind): boolean => !!each || !!behindHome;

/** The kinds that she fetches after the sign-in. The ANM decides on records and has none of her own. */
export function kindsFor({ roleId }: LoginData): RecordKind[] {
  const role = Number(roleId);
  return kinds.filter(({ list, roles }) => !!list && role !== RoleId.ANM && (!roles || roles.includes(role)));
}
