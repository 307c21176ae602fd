import { ApiClient } from './client';
import { methods, pathOf, verbOf, type Arguments, type Group, type Role } from './methods';
import type { ApiReply } from './replies';

export type { ApiReply, ServerReply } from './replies';
export {
  ANOTHER_DEVICE,
  dataOf,
  fieldsOf,
  isAnsweredNo,
  isConflict,
  isOffline,
  isOk,
  isRefused,
  isSentAway,
  isSignedOut,
  isSilent,
  isTurnedDown,
  isUnanswered,
  isUnreachable,
  listOf,
  messageOf,
  outcomeOf,
  saysNone,
  statusOf,
  when417,
  withList,
  isLeftOut,
  withWords,
} from './replies';

type Table = Readonly<Record<string, readonly Role[]>>;
type Methods<Of extends Table> = {
  readonly [Name in keyof Of]: (...given: Arguments<Name, Of[Name]>) => Promise<ApiReply>;
};
export type UserAPI = Methods<(typeof methods)['user']>;
export type MasterAPI = Methods<(typeof methods)['master']>;

/** The methods of a group, each sending its arguments where the table says. */
export function methodsOf<Name extends Group>(group: Name, apiClient: ApiClient) {
  if (!apiClient) throw new Error('[apiClient] required');
  const table: Table = methods[group];
  const made: Record<string, (...given: unknown[]) => Promise<ApiReply>> = {};
  for (const [name, roles] of Object.entries(table))
    made[name] = (...given) => call(apiClient, pathOf(group, name), roles, given);
  // The table has the same names: TypeScript loses them in a loop.
  return made as Methods<(typeof methods)[Name]>;
}

function call(
  apiClient: ApiClient,
  path: string,
  roles: readonly Role[],
  given: unknown[],
): Promise<ApiReply> {
  const params: Record<string, unknown> = {};
  let body: unknown;
  // When the optional leading object is left out, the other arguments shift by one.
  const skipped = roles[0] === 'lead' && given.length < roles.length ? 1 : 0;
  roles.slice(skipped).forEach((role, place) => {
    const value = given[place];
    if (role === 'query') Object.assign(params, value);
    else if (role === 'id')
      params.id = typeof value === 'object' ? (value as { id?: unknown } | null)?.id : value;
    else if (role === 'number') body = { number: value };
    else if (role !== 'lead') body = value;
  });
  if (roles.includes('file')) return apiClient.postImage(path, body, params, true);
  if (verbOf(roles) === 'GET') return apiClient.get(path, params);
  return apiClient.postParamsPayload(path, params, body);
}

const apiClient = new ApiClient();

/** Every method of the server: `await api.user.getFamilyListById({ userCode })`. */
export const api = { user: methodsOf('user', apiClient), master: methodsOf('master', apiClient) };
