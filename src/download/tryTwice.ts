import type { RecordKind } from '@/records/kinds';
import { tryList } from '@/records/lists';
import { noteNone } from '@/records/loaded';
import type { ListFailure } from '@/records/recent';
import {
  isAnsweredNo,
  isLeftOut,
  isOffline,
  isOk,
  isSignedOut,
  isSilent,
  isUnreachable,
  messageOf,
  saysNone,
  withList,
  type ApiReply,
} from '@/server/api';

import { isNone, Refusal, SessionEnded, StopDownload } from './steps';

/** Why a list did not come. */
export function problemOf(reply: ApiReply | undefined, message = messageOf(reply)): Error {
  if (isSilent(reply)) return new StopDownload(message);
  if (saysNone(reply)) return new Refusal(message, 'none');
  if (isAnsweredNo(reply)) return new Refusal(message, 'no');
  if (isSignedOut(reply)) return new SessionEnded(message);
  if (!reply || isOk(reply) || isUnreachable(reply)) return new Error(message);
  return new Refusal(message, 'failure');
}

/**
 * Sends a request, and once more where it fails: on a village's network the second attempt often comes
 * through. Without a network, or after a minute of silence, there is nothing to repeat. Fails with what the user
 * is to be told.
 */
export async function tryTwice(request: () => Promise<ApiReply>): Promise<ApiReply> {
  let reply = await request();
  if (!isOk(reply) && !isOffline(reply) && !isSilent(reply)) reply = await request();
  if (isOk(reply)) return reply;
  throw problemOf(reply);
}

/**
 * The same for a list that takes the place of the phone's. One that the server leaves out of its answer is empty where
 * the phone `holdsNone`, and else none.
 */
export const tryTwiceForList = (
  request: () => Promise<ApiReply>,
  holdsNone: () => boolean | Promise<boolean>,
): Promise<ApiReply> =>
  tryTwice(async () => {
    const reply = withList(await request());
    return isLeftOut(reply) && (await holdsNone()) ? { status: 'OK', data: [] } : reply;
  });

/**
 * Brings a worker's records of a kind. Gives the failure where they did not come; that there are none is no failure.
 */
export async function tryRecords(kind: RecordKind, worker: string): Promise<ListFailure | undefined> {
  const failure = await tryList(kind, worker);
  if (!failure || !isNone(problemOf(failure.reply))) return failure;
  noteNone(kind, worker);
  return undefined;
}
