// Queries for what only the server has. No answer is stored: it lives as long as a screen shows it.
import { NavigationContext } from '@react-navigation/native';
import { hashKey, QueryClient, useQueries, useQuery } from '@tanstack/react-query';
import { use, useCallback, useEffect } from 'react';

import { subscribe } from '@/base/events';
import { useLanguage } from '@/base/texts';
import { fieldsOf, messageOf, saysNone } from '@/server/api';
import { store } from '@/state';

import { acting, useActing } from './acting';
import type { RecordKind } from './kinds';
import { findLostInShown } from './lists';
import { NoAnswer, type NoQuery, type ServerQuery } from './queries';

const client = new QueryClient({
  defaultOptions: {
    // The client of the server knows best whether there is a network, and the user when to try again.
    queries: { networkMode: 'always', retry: false, refetchOnWindowFocus: false, refetchOnReconnect: false },
  },
});

let signedIn = acting().user?.userCode;
store.subscribe(() => {
  const now = acting().user?.userCode;
  if (now !== signedIn) client.clear();
  signedIn = now;
});

/** When she last changed something on the server: what was requested before that may be older than her own save. */
let changedAt = 0;
subscribe('SERVER_CHANGED', () => (changedAt = Date.now()));

export interface QueryAnswer<Value> {
  /** The answer to this very query; it stays when a later load fails. */
  answer: Value | undefined;
  loading: boolean;
  /** Why the last load failed. */
  problem?: string;
  /** The server said no, as it may where there is nothing. */
  isRefused?: boolean;
  /** Its words for that, if any. */
  words?: string;
  refresh: () => void;
  /** Waits for an answer that is newer than her last save; nothing where it is there. */
  renew?: () => Promise<unknown> | undefined;
}

interface Options<Value> {
  /**
   * Loads once, and not again when the screen comes to the front or something was saved: for an answer that a form
   * stands on.
   */
  once?: boolean;
  /** Keeps the answer until the sign-out: for pick lists that are drawn again and again. */
  remembered?: boolean;
  /** An answer that the screen was opened with: nothing is loaded at first. */
  known?: Value;
}

const keyOf = <Value>(
  query: ServerQuery<Value> | NoQuery,
  { user, userCode }: Pick<ReturnType<typeof acting>, 'user' | 'userCode'>,
) => [user?.userCode, query && query.own ? '' : userCode, query ? query.key : null];

// The library takes no `undefined` for an answer, and some answers are just that: so each goes in a box.
const boxed =
  <Value>({ load }: ServerQuery<Value>) =>
  async () => {
    const requestedAt = Date.now();
    return { value: await load(), requestedAt };
  };

/** Loads the answer. While there is no query, as before a year is chosen, nothing is loaded. */
export function useServerQuery<Value>(
  query: ServerQuery<Value> | NoQuery,
  { once = false, remembered = false, known }: Options<Value> = {},
): QueryAnswer<Value> {
  const { t, language } = useLanguage();
  const queryKey = keyOf(query, useActing());
  const navigation = use(NavigationContext);
  const { data, dataUpdatedAt, error, isFetching, refetch } = useQuery<{
    value: Value;
    requestedAt?: number;
  }>(
    {
      queryKey,
      queryFn: () => boxed(query as ServerQuery<Value>)(),
      enabled: !!query,
      gcTime: remembered ? Infinity : 0,
      initialData: known === undefined ? undefined : { value: known },
      staleTime: known === undefined ? 0 : Infinity,
    },
    client,
  );

  const hash = query ? hashKey(queryKey) : undefined;
  const refresh = useCallback(() => {
    if (!hash) return;
    // The answer on its way may be older than what the caller wants to see.
    void client.cancelQueries({ predicate: ({ queryHash }) => queryHash === hash }).then(() => refetch());
  }, [hash, refetch]);

  const requestedAt = data?.requestedAt ?? dataUpdatedAt;
  const renew = useCallback(() => {
    if (!hash || requestedAt >= changedAt) return undefined;
    // A refresh ends the query on its way, and leaves the older answer: then its own is waited for.
    const come = async (tries: number): Promise<void> => {
      const now = await refetch({ cancelRefetch: false });
      if (tries > 1 && !now.isError && (now.data?.requestedAt ?? 0) < changedAt) await come(tries - 1);
    };
    return come(5);
  }, [hash, requestedAt, refetch]);

  useEffect(() => {
    if (once) return undefined;
    // A screen is told of its focus when it opens, too: then it has just loaded.
    let wasAway = navigation?.isFocused() === false;
    const stops = [
      navigation?.addListener('blur', () => (wasAway = true)),
      navigation?.addListener('focus', () => wasAway && refresh()),
      subscribe('SERVER_CHANGED', () => navigation?.isFocused() !== false && refresh()),
    ];
    return () => stops.forEach((stop) => stop?.());
  }, [navigation, once, refresh]);
  useEffect(() => (error ? subscribe('ONLINE_INITIATED', refresh) : undefined), [error, refresh]);

  const reply = !isFetching && error instanceof NoAnswer ? error.reply : undefined;
  // Said anew when she changes the language.
  const problem = error && !isFetching ? t(reply ? messageOf(reply, language) : error.message) : undefined;
  // Where there were rows before, a refusal does not mean that there are none.
  const hadRows = Array.isArray(data?.value) && data.value.length > 0;
  const isRefused = saysNone(reply) && !hadRows;
  const words = fieldsOf(reply).message ? problem : undefined;
  return { answer: data?.value, loading: isFetching, problem, isRefused, words, refresh, renew };
}

const answersOf = (results: readonly { data?: { value: unknown } }[]) =>
  results.map(({ data }) => data?.value);

/** The answers to several queries, each kept until the sign-out; undefined where one has not come. */
export function usePickLists<Value>(queries: readonly ServerQuery<Value>[]): readonly (Value | undefined)[] {
  const who = useActing();
  const options = queries.map((query) => ({
    queryKey: keyOf(query, who),
    queryFn: boxed(query),
    gcTime: Infinity,
  }));
  return useQueries({ queries: options, combine: answersOf }, client) as (Value | undefined)[];
}

const none: readonly never[] = [];

/**
 * A list that only the server has, as the `source` of a `RecordList`. With its `kind`, what still waits on the phone
 * stands in it, too, and records whose answer was lost are looked for in each answer.
 */
export function useServerList<Row>(query: ServerQuery<readonly Row[]> | NoQuery, kind?: RecordKind) {
  const { answer, words, ...state } = useServerQuery(query);
  useEffect(() => {
    if (kind?.serverOnly && answer) findLostInShown(kind, answer as readonly object[]).catch(console.warn);
  }, [kind, answer]);
  return {
    records: answer ?? none,
    kind,
    ...state,
    ...(state.isRefused && { problem: words }),
  };
}
