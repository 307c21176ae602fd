import { isOffline, isOk, messageOf, type ApiReply } from '@/server/api';

/**
 * Asks the server, and once more where it fails: on a village's network the second attempt often comes
 * through. Without a network there is nothing to repeat. Fails with what the user is to be told, unless the
 * server may refuse.
 */
export async function ask(request: () => Promise<ApiReply>, mayBeRefused = false): Promise<ApiReply> {
  let reply = await request();
  if (!isOk(reply) && !isOffline(reply)) reply = await request();
  if (!isOk(reply) && (isOffline(reply) || !mayBeRefused)) throw new Error(messageOf(reply));
  return reply;
}
