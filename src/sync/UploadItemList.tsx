import { memo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { Icon } from '@/components/theme/Icon';
import { radius, space, tone } from '@/components/theme/look';
import type { RecordKind } from '@/records/kinds';

import type { KindCounts } from './useWaiting';

const none: KindCounts = { syncCount: 0, notSyncCount: 0, totalCount: 0 };

interface ListProps {
  kinds: readonly RecordKind[];
  counts?: ReadonlyMap<RecordKind, KindCounts>;
  roleId: number;
}

/** How many records of each kind the server has, and how many wait. */
export function UploadItemList({ kinds, counts, roleId }: ListProps) {
  const isShown = (kind: RecordKind) =>
    !!kind.save &&
    (!kind.countedFor || kind.countedFor.includes(roleId) || !!counts?.get(kind)?.notSyncCount);
  return (
    <View style={styles.list}>
      {kinds.filter(isShown).map((kind) => (
        <UploadItem
          key={kind.entity}
          title={kind.title}
          downloading={counts ? 'NO' : 'YES'}
          counts={counts?.get(kind)}
        />
      ))}
    </View>
  );
}

interface ItemProps {
  title: string;
  /** "YES" while the records of the kind are being counted. */
  downloading?: 'YES' | 'NO';
  counts?: KindCounts;
}

const UploadItem = memo(function UploadItem({ title, downloading, counts = none }: ItemProps) {
  const { t } = useLanguage();
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <AppText preset="HEADING_B_14" color="black" style={styles.title} tx={t(title)} />
        {downloading === 'YES' ? (
          <ActivityIndicator size="small" color={tone.main} />
        ) : (
          <Icon name="upload-cloud" size={18} color={tone.main} />
        )}
      </View>
      <View style={styles.counts}>
        <AppText preset="PARAGRAPH_2M_12" style={styles.synced} tx={t('Synced: ') + counts.syncCount} />
        <AppText
          preset="PARAGRAPH_2M_12"
          style={styles.waiting}
          tx={t('Not Synced: ') + counts.notSyncCount}
        />
        <AppText preset="PARAGRAPH_2M_12" style={styles.total} tx={t('Total :') + counts.totalCount} />
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  list: { gap: space.s },
  card: { padding: space.m, gap: space.xs, borderRadius: radius.m, backgroundColor: tone.surface },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  title: { flex: 1 },
  counts: { flexDirection: 'row' },
  synced: { flex: 1, color: tone.mainDark },
  waiting: { flex: 1, color: tone.wrong },
  total: { flex: 1, color: tone.ink },
});
