import { isWorker, korvelSathiRoles, RoleId } from '@/records/chain';

import { Refusal, type Call } from './calls';
import type { Fields, Row, Store } from './store';

// For each supervisor's role: the place that she shares with her people, and their roles.
const reach: Record<number, { place: string; roles: number[] }> = {
  [RoleId.KORVEL_SATHI_RURAL]: { place: 'clusterId', roles: [RoleId.KORVEL_RURAL] },
  [RoleId.KORVEL_SATHI_URBAN]: { place: 'clusterId', roles: [RoleId.KORVEL_URBAN] },
  [RoleId.BAF]: { place: 'blockId', roles: [RoleId.KORVEL_RURAL, RoleId.KORVEL_SATHI_RURAL, RoleId.ANM] },
  [RoleId.UCF]: { place: 'blockId', roles: [RoleId.KORVEL_URBAN, RoleId.KORVEL_SATHI_URBAN, RoleId.ANM] },
  [RoleId.ANM]: { place: 'hscHwcId', roles: [RoleId.KORVEL_RURAL] },
};

// In a town, she works for a cluster.
const townAnm = { place: 'clusterId', roles: [RoleId.KORVEL_URBAN] };

export function supervises(user: Fields, other: Fields): boolean {
  const isTownAnm = user.roleId === RoleId.ANM && user.locationTypeId === 2;
  const own = isTownAnm ? townAnm : reach[Number(user.roleId)];
  return !!own && own.roles.includes(Number(other.roleId)) && user[own.place] === other[own.place];
}

/** The urban lists of a UCF reach over all the towns of her district. */
export const inHerTowns = (user: Fields, other: Fields) =>
  user.roleId === RoleId.UCF &&
  (other.roleId === RoleId.KORVEL_URBAN || other.roleId === RoleId.KORVEL_SATHI_URBAN) &&
  Number(user.districtId) === Number(other.districtId);

/** A Korvel Sathi also keeps the profiles of the ANMs of her block, though she does not see their records. */
export const answersFor = (user: Fields, other: Fields): boolean =>
  supervises(user, other) ||
  (other.roleId === RoleId.ANM &&
    korvelSathiRoles.some((role) => role === user.roleId) &&
    user.blockId === other.blockId);

export const maySee = (user: Fields, other: Fields) =>
  user.userCode === other.userCode || supervises(user, other);

export const findUser = (store: Store, userCode: unknown): Row | undefined =>
  store.all('users').find((user) => String(user.userCode) === String(userCode));

/** The user whose records are requested or changed: the one that the call names, if the caller may. */
export function userOf({ store, user }: Call, userCode: unknown): Row {
  if (!userCode || String(userCode) === user.userCode) return user;
  const other = findUser(store, userCode);
  if (other && maySee(user, other)) return other;
  throw new Refusal('You may not see the records of this user.', 'आप इस कार्यकर्ता के रिकॉर्ड नहीं देख सकतीं।');
}

/** The workers whose records a user answers for: herself, or those she supervises. */
export const workersOf = (store: Store, user: Row): Row[] =>
  isWorker(Number(user.roleId)) ? [user] : store.all('users').filter((other) => supervises(user, other));
