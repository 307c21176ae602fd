import { useCallback, useEffect, useState } from 'react';

import { t } from '@/base/texts';
import { fieldsOf, saysNone } from '@/server/api';
import { isConnectedToInternet } from '@/server/network';
import { isPhoneKey, visibleRow } from '@/store/road';

import { ownerOf, useActing } from './acting';
import type { AnyRecord, RecordKind } from './kinds';
import { listRecords, relistRecords, tryList, whenRecordsChange } from './lists';
import { hasCome } from './loaded';
import { hasComeSince, type ListFailure } from './recent';
import { readRecord, type Listed } from './rows';

export interface Records<Rec extends object> {
  records: readonly Listed<Rec>[];
  /** The phone's own records are still being read, or newer ones are on their way. */
  loading: boolean;
  /** Why the server's records did not come; those of the phone are shown. */
  problem?: string;
  /** The server said no, as it may where there are none, and the phone holds none of its records. */
  isRefused?: boolean;
  refresh: () => void;
}

/** What kept the sources of one list from coming: a refusal that may mean that there are none comes last. */
export function problemAmong(
  ...sources: readonly Pick<Records<object>, 'problem' | 'isRefused'>[]
): Pick<Records<object>, 'problem' | 'isRefused'> {
  const failed = sources.filter(({ problem }) => problem);
  const { problem, isRefused } = failed.find((one) => !one.isRefused) ?? failed[0] ?? {};
  return { problem, isRefused };
}

/**
 * For a screen whose rows come from other records, too, as children with their treatments: a refusal that may mean that
 * there are none of these is no alarm above the others.
 */
export const withoutAlarm = <Source extends Records<object>>(source: Source): Source =>
  source.isRefused ? { ...source, problem: undefined } : source;

const noRefresh = () => {};

/** The source of a list whose rows need no loading. */
export const sourceOf = <Row>(records: readonly Row[]) => ({ records, loading: false, refresh: noRefresh });
export const noRecords = sourceOf<never>([]);

interface Held<Rec extends object> {
  records?: readonly Listed<Rec>[];
  /** Why the phone could not read its records. */
  problem?: string;
  /** Only the first records are read so far. */
  isPart?: boolean;
}

const unread: Held<never> = {};

// The rows that are drawn before all are read: more than a screen holds, also where a tab shows only some of them.
const FIRST_ROWS = 40;

const drawn = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));

/** Reads the phone's records, and again when they or `times` change. A list gets its `first` rows ahead of the rest. */
export function useHeld<Rec extends object>(
  kind: RecordKind<Rec>,
  match?: AnyRecord,
  times = 0,
  first?: number,
): Held<Rec> {
  const scope = JSON.stringify([ownerOf(kind, useActing()), match ?? {}]);
  const [held, setHeld] = useState<Held<Rec> & { scope: string }>();

  useEffect(() => {
    let open = true;
    const wanted = JSON.parse(scope)[1] as AnyRecord;
    let records: readonly Listed<Rec>[] | undefined;
    /** The keys of what has changed since the last reading; undefined among them stands for all. */
    const changed = new Set<number | undefined>();
    const readChanged = async () => {
      const keys = [...changed];
      changed.clear();
      const some = keys.filter((key) => key !== undefined);
      if (!open || keys.length === 0) return;
      records =
        records && some.length === keys.length
          ? await relistRecords(kind, wanted, records, some)
          : await listRecords(kind, wanted);
      if (open) setHeld({ scope, records });
    };
    const readFirst = async (count: number) => {
      const part = await listRecords(kind, wanted, count);
      const isPart = part.length >= count;
      if (open) setHeld({ scope, records: part, isPart });
      if (isPart) await drawn();
    };
    const failed = (error: Error) => {
      const problem = t(error.message);
      records = undefined;
      if (open)
        setHeld((before) => ({ ...(before?.scope === scope && before), scope, problem, isPart: false }));
    };
    let reading = first && times === 0 ? readFirst(first).catch(failed) : Promise.resolve();
    const read = (rowKey?: number) => {
      changed.add(rowKey);
      reading = reading.then(readChanged).catch(failed);
    };
    read();
    const stop = whenRecordsChange(kind, read);
    return () => {
      open = false;
      stop();
    };
  }, [kind, scope, times, first]);

  // What was read for another worker is never shown as this one's.
  return held?.scope === scope ? held : unread;
}

/**
 * The records of the worker for whom the user acts, as this phone holds them, and whatever changes in them while
 * the screen is open; nothing until they are read. `match` names looked-up columns, as { familyId: 5 }.
 */
export const useHeldRecords = <Rec extends object>(
  kind: RecordKind<Rec>,
  match?: AnyRecord,
): readonly Listed<Rec>[] | undefined => useHeld(kind, match).records;

const isCopy = ({ sync_status }: Pick<Listed<object>, 'sync_status'>) => sync_status !== 0;

/** An opened record as the server has it: of one that waits, the copy under it; nothing of a new one. */
export function useServerCopy<Rec extends { rowKey?: number; sync_status?: number | null }>(
  kind: RecordKind<Rec>,
  opened?: Rec,
): Rec | undefined {
  const user = useActing().user?.userCode ?? '';
  const [copy, setCopy] = useState<Rec>();
  const waits = opened?.sync_status === 0;
  const key = waits ? Number(opened.rowKey) : 0;
  useEffect(() => {
    if (!key) return undefined;
    let open = true;
    visibleRow(kind, key, user)
      .then((row) => open && setCopy(readRecord(row?.serverJson ?? null) as Rec | undefined))
      .catch(console.warn);
    return () => {
      open = false;
    };
  }, [kind, key, user]);
  return waits ? copy : opened;
}

const none: readonly never[] = [];

/** The records of a kind that wait on the phone, for a list that the phone does not store. */
export function useOnTheWay(kind?: RecordKind): readonly Listed<AnyRecord>[] {
  const worker = useActing().userCode;
  const [held, setHeld] = useState<{
    kind: RecordKind;
    worker: string;
    rows: readonly Listed<AnyRecord>[];
  }>();
  useEffect(() => {
    if (!kind) return undefined;
    let open = true;
    const read = () =>
      void listRecords<AnyRecord>(kind, { sync_status: 0 }).then(
        (rows) => open && setHeld({ kind, worker, rows }),
        console.warn,
      );
    read();
    const stop = whenRecordsChange(kind, read);
    return () => {
      open = false;
      stop();
    };
  }, [kind, worker]);
  // A list that shows another kind, or another worker's records, has none of these.
  return held?.kind === kind && held?.worker === worker ? held.rows : none;
}

/**
 * The phone's records of a kind, and then those that the server has. Where `match` names one child or family, that one
 * alone is requested.
 */
export function useRecords<Rec extends object>(kind: RecordKind<Rec>, match?: AnyRecord): Records<Rec> {
  const worker = ownerOf(kind, useActing());
  const [times, setTimes] = useState(0);
  const held = useHeld(kind, match, times, FIRST_ROWS);
  const item = (kind.each && Number(match?.[kind.each.column])) || undefined;
  const wanted = JSON.stringify(match ?? {});
  const [fetched, setFetched] = useState<{
    worker: string;
    item?: number;
    times: number;
    requestedAt: number;
    failure?: ListFailure;
    /**
     * Whether the phone held none of the server's records when that gave no list. Her first one may have come since.
     */
    heldNone?: boolean;
    /** Whether the list has never come, and there is no network to bring it. */
    isUnknown?: boolean;
  }>();

  useEffect(() => {
    let open = true;
    const fetchList = async () => {
      const requestedAt = Date.now();
      const canLoad = !isPhoneKey(item) && (await isConnectedToInternet());
      const failure = canLoad ? await tryList(kind, worker, item) : undefined;
      const isUnknown = !canLoad && !(await hasCome(kind, worker, item));
      const rows = saysNone(failure?.reply) && (await listRecords(kind, JSON.parse(wanted) as AnyRecord));
      const heldNone = !!rows && !rows.some(isCopy);
      if (open) setFetched({ worker, item, times, requestedAt, failure, heldNone, isUnknown });
    };
    fetchList().catch(console.warn);
    return () => {
      open = false;
    };
  }, [kind, worker, item, times, wanted]);

  const isFetched = fetched?.worker === worker && fetched.item === item && fetched.times === times;
  const hasCopies = !!held.records?.some(isCopy);
  // Records that the server has given show that the list has come, if under another name.
  const isUnknown = fetched?.isUnknown && !hasCopies;
  // What follows a save may have brought the list since.
  const failure = hasComeSince(kind, worker, item, fetched?.requestedAt) ? undefined : fetched?.failure;
  const reply = failure?.reply;
  const isRefused = isFetched && !held.problem && !!fetched.heldNone;
  const missing = isUnknown
    ? t('This list is not on your phone yet. It comes once there is a network.')
    : isRefused && !fieldsOf(reply).message
      ? undefined
      : failure?.message;
  return {
    records: held.records ?? none,
    loading: !isFetched || !(held.records || held.problem) || !!held.isPart,
    problem: held.problem ?? (isFetched ? missing : undefined),
    isRefused,
    refresh: useCallback(() => setTimes((before) => before + 1), []),
  };
}
