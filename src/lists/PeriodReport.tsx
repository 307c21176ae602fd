import { useMemo, useState, type ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { ReportFilter } from '@/components/fields/ReportFilter';
import { Loader, useLoading } from '@/components/frames/Loader';
import type { PickItem } from '@/components/pickers/items';
import { space } from '@/components/theme/look';
import { useActing } from '@/records/acting';
import { api, isOk, listOf, messageOf, statusOf, type ApiReply } from '@/server/api';
import { pickList, usePickList } from '@/state/pickLists';

import type { ListedRecord } from './declaration';

export type AskReport = (query: object, body: object) => Promise<ApiReply>;

const quarters = [
  { id: 1, label: text('Quarter 1') },
  { id: 2, label: text('Quarter 2') },
  { id: 3, label: text('Quarter 3') },
  { id: 4, label: text('Quarter 4') },
];

interface Props {
  ask: AskReport;
  filters?: ReactNode;
  /** Draws what was found; nothing is, until the server has answered. */
  children: (records: readonly object[] | undefined) => ReactNode;
}

/** Each record once: a later copy takes the place of the earlier. */
const once = (records: readonly ListedRecord[]) => [
  ...new Map(records.map((record) => [record.id || record, record])).values(),
];

/**
 * The records of a chosen year, quarter or month, which the server alone can find. On a small screen they have no
 * room under the filter: it folds away when there are some.
 */
export function PeriodReport({ ask, filters, children }: Props) {
  const { t } = useLanguage();
  const { user, userCode } = useActing();
  const years = usePickList('financialYearsList');
  const [months, setMonths] = useState<readonly PickItem[]>([]);
  const [financialYearIds, setYears] = useState<PickItem['id'][]>([]);
  const [monthIds, setMonthIds] = useState<PickItem['id'][]>([]);
  const [isQuater, setIsQuarter] = useState(false);
  const [found, setFound] = useState<readonly object[]>();
  const [isFolded, setFolded] = useState(false);
  const [loading, during] = useLoading();
  const shownQuarters = useMemo(() => quarters.map(({ id, label }) => ({ id, label: t(label) })), [t]);

  const loadMonths = async (fnYearId: PickItem['id']) => {
    const reply = await api.user.getMonthsByYear({ userCode }, { userId: user?.id, fnYearId, userCode });
    setMonths(pickList('monthsList', listOf(reply)));
  };

  const search = () =>
    during(async () => {
      const reply = await ask(
        { userCode, isPayloadReq: true, isPregnant: false, page: 0, size: 1000 },
        {
          approvedLevelIds: [],
          statusIds: [],
          financialYearIds,
          monthIds,
          isQuater,
          conMethodIds: [],
          isPaginationRequired: false,
        },
      );
      const records = isOk(reply) ? once(listOf<ListedRecord>(reply)) : [];
      setFolded(records.length > 0);
      const isAnswered = isOk(reply) || statusOf(reply) === 'EXPECTATION_FAILED';
      setFound(isAnswered ? records : undefined);
      if (records.length === 0) AppOkAlert(isAnswered ? t('No Records') : messageOf(reply));
    });

  return (
    <>
      {isFolded ? (
        <AppButton
          title={t('Choose again')}
          kind="quiet"
          icon="search"
          onPress={() => setFolded(false)}
          style={styles.again}
        />
      ) : null}
      {/* It keeps what was chosen. */}
      <ScrollView style={isFolded ? styles.folded : styles.filter}>
        <ReportFilter
          allFinancialYear={years}
          allFinancialMonths={months}
          masterQuarter={shownQuarters}
          isQuater={isQuater}
          setIsQuater={setIsQuarter}
          setFinYearIds={setYears}
          setMonIds={setMonthIds}
          getMonthsByYear={loadMonths}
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
