import {
  isOffline,
  isOk,
  isSignedOut,
  isSilent,
  isUnreachable,
  messageOf,
  type ApiReply,
} from '@/server/api';

import { Refusal, StopDownload } from './steps';

/**
 * Asks the server, and once more where it fails: on a village's network the second attempt often comes
 * through. Without a network, or after a minute of silence, there is nothing to repeat. Fails with what the user
 * is to be told, unless the server may refuse.
 */
export async function ask(request: () => Promise<ApiReply>, mayBeRefused = false): Promise<ApiReply> {
  let reply = await request();
  if (!isOk(reply) && !isOffline(reply) && !isSilent(reply)) reply = await request();
  if (isSilent(reply)) throw new StopDownload(messageOf(reply));
  if (isUnreachable(reply) || isSignedOut(reply)) throw new Error(messageOf(reply));
  if (isOk(reply) || mayBeRefused) return reply;
  throw new Refusal(messageOf(reply));
}
