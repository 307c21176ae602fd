// Whose profiles are requested.
import { eachOnce } from '@/base/values';
import { acting } from '@/records/acting';
import { isKorvelSathi, isOfBlock, RoleId } from '@/records/chain';
import type { RecordKind } from '@/records/kinds';
import { noteFields } from '@/records/loaded';
import { isUrban } from '@/records/places';
import { readRecord } from '@/records/rows';
import { postOf, supervisedArea, whereWorkersAre } from '@/records/workers';
import { api, dataOf, isOk, isRefused, listOf, withList, type ApiReply } from '@/server/api';
import type { LoginData } from '@/state';
import { readSignedInUser } from '@/state/loginRecord';
import { unsentRows } from '@/store/road';

import { trainings, type Profile } from './profile';

/** The signed-in user, also in the background task, where the state store is empty. */
const signedIn = async () => acting().user ?? (await readSignedInUser());

function peopleOf(user: LoginData, roleId: number): Promise<ApiReply> {
  const { userCode } = user;
  return api.user.getKorvelList(
    {},
    { userCode, page: 0, size: 1000 },
    { userCode, roleIds: [roleId], location: whereWorkersAre(user) },
  );
}

/** Where null is the answer "None": what nobody has answered there stays open. */
const nullIsAnswer: readonly string[] = [...trainings, 'ashaCertResult'];

/** A profile that has come whole: what the server has ever told of another is blank where this one lacks it. */
export async function withBlanks(whole: Profile): Promise<Profile> {
  const names = await noteFields('profile', Object.keys(whole));
  return {
    ...Object.fromEntries([...names].map((name) => [name, nullIsAnswer.includes(name) ? '' : null])),
    ...whole,
  };
}

/** The people of these lists. Those whose correction waits come whole: a list need not tell all of them. */
async function withWholes(waiting: readonly Profile[], lists: readonly ApiReply[]): Promise<ApiReply> {
  const edited = waiting.filter((one) => one.id && one.userCode);
  const profiles = await Promise.all(edited.map((one) => api.user.getProfileById(String(one.userCode))));
  // One profile that the server no longer gives must not hold the others back.
  const failed = [...lists, ...profiles.filter((reply) => !isRefused(reply))].filter((reply) => !isOk(reply));
  if (failed.length > 0) return failed[0] ?? null;
  const found: Profile[] = [
    ...lists.flatMap((reply) => listOf<Profile>(reply)),
    ...(await Promise.all(profiles.filter(isOk).map((reply) => withBlanks(dataOf<Profile>(reply) ?? {})))),
  ];
  return { status: 'OK', data: eachOnce(found) };
}

const waitingProfiles = async (kind: RecordKind, userCode: string): Promise<Profile[]> =>
  (await unsentRows(kind, userCode)).map(({ json }) => readRecord(json) ?? {});

/**
 * A Korvel Sathi's workers, or a block's Korvel Sathis. Whoever waits on the phone is looked for, too: an edit is
 * laid over her newest profile, and a new worker whose reply was lost must be found before she is sent again.
 */
export async function listProfiles(kind: RecordKind, userCode: string): Promise<ApiReply> {
  const user = await signedIn();
  if (!user) return null;
  const [workers, sathis] = isUrban(user)
    ? [RoleId.KORVEL_URBAN, RoleId.KORVEL_SATHI_URBAN]
    : [RoleId.KORVEL_RURAL, RoleId.KORVEL_SATHI_RURAL];
  const waiting = await waitingProfiles(kind, userCode);
  const roles = [
    ...(isOfBlock(user.roleId) ? [sathis] : []),
    ...(isKorvelSathi(user.roleId) || waiting.some(({ id }) => !id) ? [workers] : []),
  ];
  return withWholes(waiting, await Promise.all(roles.map((role) => peopleOf(user, role))));
}

/** The ANMs of the place where the signed-in user works. */
export async function listAnms(kind: RecordKind, query: { userCode: string }): Promise<ApiReply> {
  const reply = withList(
    await api.user.getKorvelList({}, { ...query, page: 0, size: 1000 }, await anmsAround()),
  );
  return isOk(reply) ? withWholes(await waitingProfiles(kind, query.userCode), [reply]) : reply;
}

async function anmsAround() {
  const user: Partial<LoginData> = (await signedIn()) ?? {};
  return {
    userCode: user.userCode,
    roleIds: [RoleId.ANM],
    location: {
      ...supervisedArea(user),
      districtId: user.districtId,
      hierarchyTypeId: null,
      clusterIds: [],
      hscHwcIds: [],
      gpIds: [],
      ...postOf(user, isOfBlock(user.roleId) ? 0 : undefined),
    },
  };
}
