// Tables whose rows open nothing by themselves: buttons stand under each. The server sends their records together
// with the words for their approval.
import { useNavigation } from '@react-navigation/native';
import { useEffect, useMemo } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { subscribe } from '@/base/events';
import { t, text } from '@/base/texts';
import { dataFrom } from '@/records/queries';
import type { ApiReply } from '@/server/api';

import { RecordList, type RecordListProps } from './RecordList';
import { alreadyApproved, partlyApproved, workersAndSathis, type WithState } from './chain';
import type { Column, ListDeclaration, ListedRecord, ListSituation, Tab, Tap } from './declaration';
import { useRefreshOnReturn } from './useRefreshOnReturn';

type Named = string | null | undefined;
type Language = Pick<ListSituation, 'language'>;

/** The name in the language of the screen. A missing one is "NA" in English, and stays empty in Hindi. */
export const nameOrNA = ({ language }: Language, english: Named, hindi: Named): string =>
  language === 'hi' ? (hindi ?? '') : english || 'NA';

/** How far a record has come. On a Hindi screen missing words stay empty. */
export const ownState = ({ approvalState, approvalStateHn }: WithState, { language }: Language): string =>
  (language === 'hi' ? approvalStateHn : approvalState) ?? '';

export const stateColumn: Column<WithState> = {
  title: text('Approval Status'),
  value: (record, at) => nameOrNA(at, record.approvalState, record.approvalStateHn),
  width: 0.34,
};

/** A record that somebody has approved does not open for a worker or her Korvel Sathi: its state says why. */
export const sayState: readonly Tap<WithState>[] = [
  alreadyApproved,
  {
    levels: partlyApproved,
    roles: workersAndSathis,
    say: (record, at) => ownState(record, at) || text('Already Approved'),
  },
];

const opensNothing = () => {};

/** Refreshes a list when its screen is back in front, and once a record has arrived together with its files. */
export function useFreshness(refresh: () => void): void {
  const navigation = useNavigation();
  useRefreshOnReturn(refresh);
  useEffect(
    () => subscribe('SERVER_CHANGED', () => navigation.isFocused() && refresh()),
    [navigation, refresh],
  );
}

/** Fetches the whole record behind a row. Where it does not come, she is told why. */
export async function fetchRecord<Rec>(requested: Promise<ApiReply>): Promise<Rec | undefined> {
  try {
    const record = await dataFrom<Rec>(requested);
    if (!record) AppOkAlert(t('Something went wrong'));
    return record;
  } catch (error) {
    AppOkAlert(t((error as Error).message));
    return undefined;
  }
}

type TableProps<Row extends ListedRecord> = Omit<RecordListProps<Row>, 'onOpen'>;

export const ButtonTable = <Row extends ListedRecord>(props: TableProps<Row>) => (
  <RecordList {...props} onOpen={opensNothing} />
);

/** Declares a table for `ButtonTable`. */
export const buttonTable = <Row extends ListedRecord>(
  title: string,
  columns: readonly Column<Row>[],
): ListDeclaration<Row> => ({ title, look: 'table', located: true, columns, taps: [] });

interface OfYear extends ListedRecord {
  isPreviousYear?: boolean;
}

export const yearTabs: readonly Tab<OfYear>[] = [
  { title: text('Current Financial Year'), keep: ({ isPreviousYear }) => !isPreviousYear, forApproval: true },
  { title: text('Previous Financial Year'), keep: ({ isPreviousYear }) => !!isPreviousYear },
];

/** The rows of both years as one list, for `yearTabs`. */
export const useBothYears = <Entry, Row extends object>(
  current: readonly Entry[],
  previous: readonly Entry[],
  rowsOf: (entries: readonly Entry[]) => Row[],
): (Row & OfYear)[] =>
  useMemo(
    () => [...rowsOf(current), ...rowsOf(previous).map((row) => ({ ...row, isPreviousYear: true }))],
    [current, previous, rowsOf],
  );
