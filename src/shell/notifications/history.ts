import { shownValue } from '@/base/shownValue';
import { showToast } from '@/base/toast';
import { api, dataOf, fieldsOf, isOk, messageOf, statusOf, type ApiReply } from '@/server/api';
import { store, type LoginData } from '@/state';
import { MasterRepository } from '@/store';
import { NOTIFICATIONS_ROW, PUSH_NOTIFICATION_LIST } from '@/store/names';

/** A notification as the server keeps it. `message` is a JSON text. */
export interface BellEntry {
  id: number;
  modeId?: number | null;
  UserId?: number | string | null;
  modeName?: string | null;
  message?: string | null;
  isRead?: boolean | null;
  read?: boolean | null;
  createdOn?: number | string | null;
}

/** The user's notifications: lists by category, and beside them the count that the bell shows. */
export type History = Readonly<{ count?: number; [category: string]: unknown }>;

/** What the phone knows of the signed-in user's notifications; nothing for anybody else. */
export const notifications = shownValue<History>();

const isHistory = (value: unknown): value is History =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

function parsed(json: string | null | undefined): unknown {
  try {
    return JSON.parse(json || '{}');
  } catch {
    return undefined;
  }
}

/** The notifications of all categories, in the order in which they stand. */
export const entriesOf = (history: History = {}): BellEntry[] =>
  Object.values(history).flatMap((category) => (Array.isArray(category) ? (category as BellEntry[]) : []));

/** The server is told of a notification by its id together with its kind of record. */
export const notificationKey = ({ id, modeId }: BellEntry): string => `${modeId}/${id}`;

function partOf({ message }: BellEntry, part: 'title' | 'body'): string {
  const content = parsed(message);
  const text = isHistory(content) ? content[part] : undefined;
  return typeof text === 'string' ? text : '';
}

/** Many messages only say that the notification was sent, or what its title says: there is nothing in that for her. */
const saysLittle = (body: string): boolean =>
  /notification sent successfully|^your \w+ record was (approved|rejected)$/i.test(body);

const bodyIn = (one: BellEntry): string => partOf(one, 'body').replace(/\s+/g, ' ').trim();

/**
 * What happened, as a rule the level that a record has reached; empty where the message cannot be read. Without a
 * title, it is the little that the body says.
 */
export function titleOf(one: BellEntry): string {
  const body = bodyIn(one);
  return partOf(one, 'title') || (saysLittle(body) ? body : '');
}

/** What a notification says beside its title. */
export function bodyOf(one: BellEntry): string {
  const body = bodyIn(one);
  return saysLittle(body) ? '' : body;
}

/** Takes over what the socket sent. Anything but a history is left out. */
export function readFrame(frame: unknown): History | undefined {
  const content = typeof frame === 'string' ? parsed(frame) : undefined;
  const history = isHistory(content) ? content.pushNotificationHistory : undefined;
  return isHistory(history) ? history : undefined;
}

let moments = 0;
/** Marks the moment of which a history tells: where it was requested, that of the request. */
const momentNow = () => (moments += 1);
let shownOf = 0;

/**
 * Shows a user's history and keeps it on the phone, unless she has signed out meanwhile. On a slow line an answer may
 * come after what the socket has sent since it was requested: that stays.
 */
export async function keepHistory(
  { id }: LoginData,
  history: History,
  moment: number = momentNow(),
): Promise<void> {
  if (store.getState().auth.loginData?.id !== id || moment < shownOf) return;
  shownOf = moment;
  notifications.set(history);
  await MasterRepository.storeRow({
    id: NOTIFICATIONS_ROW,
    createdAt: new Date(),
    name: PUSH_NOTIFICATION_LIST,
    sync_status: 1,
    json: JSON.stringify(history),
  });
}

/** Shows the history that is stored on the phone, if it is this user's. */
export async function showStoredHistory({ id }: LoginData): Promise<void> {
  const row = await MasterRepository.findFirstRow({ id: NOTIFICATIONS_ROW });
  const history = parsed(row?.json);
  const isHers = ({ UserId }: BellEntry) => String(UserId ?? id) === String(id);
  const isWanted = store.getState().auth.loginData?.id === id && !notifications.get();
  if (isWanted && isHistory(history) && entriesOf(history).every(isHers)) notifications.set(history);
}

/** Who has no notifications is told that there is nothing at this address. */
const hasNone = (reply: ApiReply) =>
  [statusOf(reply), fieldsOf(reply).httpStatus].some((status) => Number(status) === 404);

/** Brings the user's notifications. Gives the message for her when that fails. */
export async function fetchHistory(user: LoginData): Promise<string | undefined> {
  const moment = momentNow();
  const reply = await api.master.getPushNotificationData({ userCode: user.userCode });
  if (!isOk(reply) && !hasNone(reply)) return messageOf(reply);
  const history = isOk(reply) ? dataOf<unknown>(reply) : undefined;
  await keepHistory(user, isHistory(history) ? history : { count: 0 }, moment);
  return undefined;
}

/** Marks a notification as read or deleted on the server, and on the phone once the server has agreed. */
async function settle(one: BellEntry, change: 'isRead' | 'isDeleted'): Promise<void> {
  const user = store.getState().auth.loginData;
  if (!user) return;
  const { id, modeId, UserId: userId } = one;
  const reply = await api.master.updateReadandDelete(
    { userCode: user.userCode },
    { id, userId, modeId, isRead: null, isDeleted: null, [change]: true },
  );
  if (!isOk(reply)) return showToast(messageOf(reply));
  // The socket may already have delivered this change.
  const { count = 0, ...categories } = notifications.get() ?? {};
  const known = entriesOf(categories).find((other) => notificationKey(other) === notificationKey(one));
  if (!known || (change === 'isRead' && known.isRead)) return;
  const settled = (list: readonly BellEntry[]) =>
    list.flatMap((other) => {
      if (notificationKey(other) !== notificationKey(one)) return other;
      return change === 'isRead' ? { ...other, isRead: true, read: true } : [];
    });
  const changed = Object.entries(categories).map(([name, value]) => [
    name,
    Array.isArray(value) ? settled(value) : value,
  ]);
  const history = { ...Object.fromEntries(changed), count: known.isRead ? count : Math.max(0, count - 1) };
  // This tells of nothing new: what is still on its way from the server may.
  await keepHistory(user, history, shownOf);
}

export async function handleNotificationPress(one: BellEntry): Promise<void> {
  if (one.isRead !== true) await settle(one, 'isRead');
}
export const deletetheNotification = (one: BellEntry): Promise<void> => settle(one, 'isDeleted');
