// The frame of every list of months: plans and reports, her own and those that she decides on.
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { Loader } from '@/components/frames/Loader';
import { space } from '@/components/theme/look';
import { RecordList, type RecordListProps } from '@/lists/RecordList';
import type { RowAction } from '@/lists/RowTools';
import type { ListedRecord } from '@/lists/declaration';
import { useRefreshOnReturn } from '@/lists/useRefreshOnReturn';
import type { RecordKind } from '@/records/kinds';
import { useReportLink } from '@/records/openReport';
import { useRecords } from '@/records/useRecords';
import { useBackQuestion } from '@/routes/useBackQuestion';
import type { ApiReply } from '@/server/api';

/** The months that the phone holds, fetched again whenever the screen comes back to the front. */
export function useMonths<Rec extends object>(kind: RecordKind<Rec>) {
  const source = useRecords(kind);
  useRefreshOnReturn(source.refresh);
  return source;
}

export interface Download<Row> {
  isReady: (record: Row) => boolean;
  link: (id: number) => Promise<ApiReply>;
}

interface Props<Row extends ListedRecord> extends Omit<RecordListProps<Row>, 'footer'> {
  download?: Download<Row>;
  /** Adds a button that fetches the list again. */
  refreshes?: boolean;
  /** Another button, beside that of `refreshes`. */
  button?: ReactNode;
}

export function MonthList<Row extends ListedRecord>(props: Props<Row>) {
  const { download, refreshes, button, actions = [], ...list } = props;
  const { t } = useLanguage();
  const { busy, openReport } = useReportLink();
  useBackQuestion();
  const downloads: RowAction<Row>[] = download
    ? [
        {
          icon: 'download',
          name: text('Download'),
          show: download.isReady,
          press: ({ id }) => void openReport(() => download.link(Number(id))),
        },
      ]
    : [];
  const footer = refreshes ? (
    <View style={styles.buttons}>
      <View style={styles.button}>
        <AppButton title={t('Refresh')} kind="quiet" icon="refresh-cw" onPress={list.source.refresh} />
      </View>
      {button ? <View style={styles.button}>{button}</View> : null}
    </View>
  ) : null;
  return (
    <>
      <RecordList {...list} actions={[...actions, ...downloads]} footer={footer} />
      <Loader loading={busy} />
    </>
  );
}

/** Filters that share one line above a list. */
export const SideBySide = ({ left, right }: { left: ReactNode; right: ReactNode }) => (
  <View style={styles.filters}>
    <View style={styles.button}>{left}</View>
    <View style={styles.button}>{right}</View>
  </View>
);

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: space.s, margin: space.xs },
  filters: { flexDirection: 'row', alignItems: 'flex-end', gap: space.s, marginHorizontal: space.s },
  button: { flex: 1 },
});
