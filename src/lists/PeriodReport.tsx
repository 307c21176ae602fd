import { useEffect, useMemo, useState, type ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { t as translate, text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { ReportFilter } from '@/components/fields/ReportFilter';
import { Loader } from '@/components/frames/Loader';
import type { PickItem } from '@/components/pickers/items';
import { space } from '@/components/theme/look';
import { acting } from '@/records/acting';
import { defineQuery, listFrom, type ServerQuery } from '@/records/queries';
import { useServerQuery } from '@/records/useServerQuery';
import { api, type ApiReply } from '@/server/api';
import { pickList, usePickList } from '@/state/pickLists';

import type { ListedRecord } from './declaration';
import { inPeriod } from './period';

export type ReportMethod = (query: object, body: object) => Promise<ApiReply>;

/** How the records of a period are found: by a method of the server, or on the phone by a date of theirs. */
export type Report<Row> = ReportMethod | { byDate: keyof Row & string };

const quarters = [
  { id: 1, label: text('Quarter 1') },
  { id: 2, label: text('Quarter 2') },
  { id: 3, label: text('Quarter 3') },
  { id: 4, label: text('Quarter 4') },
];

interface Props {
  report: Report<Record<string, unknown>>;
  /** The records among which the phone searches. */
  held: readonly object[];
  filters?: ReactNode;
  /** Draws what was found: `undefined` until a period was chosen and the server has answered. */
  children: (records: readonly object[] | undefined) => ReactNode;
}

/** Each record once: a later copy takes the place of the earlier. */
const once = (records: readonly ListedRecord[]) => [
  ...new Map(records.map((record) => [record.id || record, record])).values(),
];

const monthsOf = defineQuery(async (fnYearId: PickItem['id']) => {
  const { user, userCode } = acting();
  const reply = api.user.getMonthsByYear({ userCode }, { userId: user?.id, fnYearId, userCode });
  return pickList('monthsList', await listFrom(reply));
});

// Each press is a query of its own: the method and its filters cannot be told from outside.
let presses = 0;
const reportOf = defineQuery(async (_press: number, method: ReportMethod, body: object) => {
  const query = { userCode: acting().userCode, isPayloadReq: true, isPregnant: false, page: 0, size: 1000 };
  return once(await listFrom<ListedRecord>(method(query, body), { refusedIsEmpty: true }));
});

/** The rows of a report as the phone has them by now: with what waits, and what has come since the request. */
function asHeld(told: readonly object[], held: readonly object[], heldThen: readonly object[]) {
  const [now, then] = [held, heldThen].map(
    (all) => new Map((all as readonly ListedRecord[]).map((one) => [Number(one.id), one])),
  ) as [Map<number, ListedRecord>, Map<number, ListedRecord>];
  return (told as readonly ListedRecord[]).map((row) => {
    const [its, was] = [now, then].map((all) => all.get(Number(row.id)));
    const isNewer = its && its !== was && JSON.stringify(its) !== JSON.stringify(was);
    return its && (its.sync_status === 0 || isNewer) ? its : row;
  });
}

/**
 * The records of a chosen year, quarter or month.
 * A small screen has no room for them under the filter, which folds away when some are found.
 */
export function PeriodReport({ report, held, filters, children }: Props) {
  const { t } = useLanguage();
  const years = usePickList('financialYearsList');
  const allMonths = usePickList('monthsList');
  const [financialYearIds, setYears] = useState<PickItem['id'][]>([]);
  const [monthIds, setMonthIds] = useState<PickItem['id'][]>([]);
  const [isQuater, setIsQuarter] = useState(false);
  const [query, setQuery] = useState<ServerQuery<readonly object[]>>();
  const [isChoosing, setChoosing] = useState(false);
  const shownQuarters = useMemo(() => quarters.map(({ id, label }) => ({ id, label: t(label) })), [t]);

  const [yearId] = financialYearIds;
  const isFromServer = typeof report === 'function';
  const months = useServerQuery(isFromServer && yearId && monthsOf(yearId), { once: true });
  const { answer: told, loading, problem } = useServerQuery(query, { once: true });
  const [heldThen, setHeldThen] = useState(held);
  const answer = useMemo(() => told && asHeld(told, held, heldThen), [told, held, heldThen]);
  const [period, setPeriod] = useState<{ year?: number; months: PickItem['id'][] }>();
  const dateField = isFromServer ? undefined : report.byDate;
  const onPhone = useMemo(
    () => (dateField && period ? inPeriod(held, dateField, period.year, period.months) : undefined),
    [held, dateField, period],
  );
  const found = onPhone ?? answer;

  const isFolded = !isChoosing && !!found?.length;
  useEffect(() => (told?.length === 0 ? AppOkAlert(translate('No Records')) : undefined), [told]);
  useEffect(() => (problem ? AppOkAlert(problem) : undefined), [problem]);

  const search = () => {
    setChoosing(false);
    if (isFromServer) {
      const body = {
        approvedLevelIds: [],
        statusIds: [],
        financialYearIds,
        monthIds,
        isQuater,
        conMethodIds: [],
        isPaginationRequired: false,
      };
      setHeldThen(held);
      return setQuery(reportOf((presses += 1), report, body));
    }
    // A year is called "2025-26".
    const year = parseInt(years.find(({ id }) => id === yearId)?.label ?? '', 10) || undefined;
    setPeriod({ year, months: monthIds });
  };

  return (
    <>
      {isFolded ? (
        <AppButton
          title={t('Choose again')}
          kind="quiet"
          icon="search"
          onPress={() => setChoosing(true)}
          style={styles.again}
        />
      ) : null}
      {/* The folded filter is hidden, not taken out: so it keeps what was chosen. */}
      <ScrollView style={isFolded ? styles.folded : styles.filter}>
        <ReportFilter
          allFinancialYear={years}
          allFinancialMonths={months.answer ?? (!isFromServer || months.problem ? allMonths : [])}
          masterQuarter={shownQuarters}
          isQuater={isQuater}
          setIsQuater={setIsQuarter}
          setFinYearIds={setYears}
          setMonIds={setMonthIds}
          getMonthsByYear={() => {}}
          fetchFilteredData={search}
        >
          {filters}
        </ReportFilter>
      </ScrollView>
      {children(found)}
      <Loader loading={loading} />
    </>
  );
}

const styles = StyleSheet.create({
  again: { margin: space.s },
  filter: { flexGrow: 0 },
  folded: { display: 'none' },
});
