import { Pressable, StyleSheet } from 'react-native';

import { AppText } from '@/components/theme/AppText';
import { space, tone } from '@/components/theme/look';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import { nameOf, type Listed } from '@/records/rows';
import { openWaiting } from '@/routes';

import { RecordMarks } from './Marks';

interface Props {
  kind: RecordKind;
  records: readonly Listed<AnyRecord>[];
}

/** Above a list: the records on their way to the server that have no row in it. */
export const WaitingAbove = ({ kind, records }: Props) =>
  records.map((record) => (
    <Pressable
      key={record.rowKey}
      accessibilityRole="button"
      onPress={() => openWaiting(kind, record)}
      style={styles.row}
    >
      <AppText preset="HEADING_B_14" color="text" style={styles.name} tx={nameOf(kind, record)} />
      <RecordMarks record={record} />
    </Pressable>
  ));

const styles = StyleSheet.create({
  row: { backgroundColor: tone.surface, borderBottomWidth: 1, borderBottomColor: tone.ground },
  name: { padding: space.s },
});
