import { api, dataOf } from '@/server/api';

/** The push token of another user's phone; nothing when the server knows none. */
export async function getGlobalToken(userId: number | string): Promise<string | undefined> {
  return dataOf<{ fcmToken?: string }>(await api.user.getFcmToken({}, { userId }))?.fcmToken;
}

/**
 * Tells a worker on her phone what was decided on her record, in the words of the server's reply to the
 * decision. Nobody waits for it, and a decision stands without it.
 */
export async function Notification(
  _record: unknown,
  token: string | undefined,
  _decision: number,
  approvalData: { approvalLevelState?: string } | undefined,
  body = 'Notification Sent Successfully...!',
): Promise<void> {
  if (!approvalData) return;
  await api.user.sendNotification({
    title: approvalData.approvalLevelState,
    body,
    tokenList: [token],
  });
}
