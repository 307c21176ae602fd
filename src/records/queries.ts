// Queries to the server, and the reading of its replies. No screen is needed to declare or to test one.
import { eachOnce } from '@/base/values';
import {
  api,
  dataOf,
  isLeftOut,
  isOk,
  isTurnedDown,
  listOf,
  messageOf,
  withList,
  type ApiReply,
} from '@/server/api';
import type { PickListItem } from '@/state/pickLists';

/** Why a query has no answer. */
export class NoAnswer extends Error {
  constructor(readonly reply: ApiReply) {
    super(messageOf(reply));
  }
}

export interface ServerQuery<Value> {
  /** Tells the query from every other, so that no answer is shown for another. */
  key: readonly unknown[];
  /** Gives the answer, or fails with the message for the user. */
  load: () => Promise<Value>;
  own?: boolean;
}

/** What `values.blockId && villagesOf(values.blockId)` gives while nothing is chosen. */
export type NoQuery = false | null | undefined | '' | 0;

let declared = 0;

/**
 * Declares a query, outside any component. Its arguments are its key, beside the signed-in user and the worker
 * for whom she acts; with `own`, the answer is the same for whomever she acts.
 */
export function defineQuery<Input extends readonly unknown[], Value>(
  load: (...input: Input) => Promise<Value>,
  { own = false } = {},
): (...input: Input) => ServerQuery<Value> {
  const number = (declared += 1);
  return (...input) => ({ key: [number, ...input], load: () => load(...input), own });
}

type Reply = ApiReply | Promise<ApiReply>;

/** The data of an "OK". Any other reply fails with its message. */
export async function dataFrom<Data = Record<string, unknown>>(requested: Reply): Promise<Data | undefined> {
  const reply = await requested;
  if (!isOk(reply)) throw new NoAnswer(reply);
  return dataOf<Data>(reply);
}

/** The list of an "OK". Some methods refuse where they have no rows: `refusedIsEmpty` is for those. */
export async function listFrom<Row = Record<string, unknown>>(
  requested: Reply,
  { refusedIsEmpty = false } = {},
): Promise<Row[]> {
  const reply = withList(await requested);
  // The phone keeps no copy of what a screen asks for.
  if (isLeftOut(reply) || (refusedIsEmpty && isTurnedDown(reply))) return [];
  if (!isOk(reply)) throw new NoAnswer(reply);
  return listOf<Row>(reply);
}

/** Rows as a pick list, each id once. `label` names the English text; the Hindi one ends in "Hn". */
export function asItems(rows: readonly object[], label: string, id = 'id'): PickListItem[] {
  const items = (rows as readonly Record<string, unknown>[]).map((row) => ({
    ...row,
    id: row[id] as PickListItem['id'],
    label: String(row[label] ?? ''),
    labelHindi: String(row[`${label}Hn`] || (row[label] ?? '')),
  }));
  return eachOnce(items);
}

/** The list of a reply as a pick list: `itemsFrom(api.user.getValidMonths(…), 'monthName', 'monthId')`. */
export const itemsFrom = async (requested: Reply, label: string, id?: string): Promise<PickListItem[]> =>
  asItems(await listFrom(requested), label, id);

export const financialYears = defineQuery(() => itemsFrom(api.master.getFinancialYear({}), 'financialYear'));
