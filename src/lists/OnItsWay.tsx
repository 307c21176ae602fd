import { Pressable, StyleSheet } from 'react-native';

import { AppText } from '@/components/theme/AppText';
import { space, tone } from '@/components/theme/look';
import type { RecordKind } from '@/records/kinds';
import { nameOf } from '@/records/rows';
import { useOnTheWay } from '@/records/useRecords';
import { openItem } from '@/routes';

import { RecordMarks } from './Marks';

/** Above a list that only the server keeps: the records whose answer was lost. A tap leads to what she can do about it. */
export const OnItsWay = ({ kind }: { kind: RecordKind }) =>
  useOnTheWay(kind).map((record) => (
    <Pressable
      key={record.rowKey}
      accessibilityRole="button"
      onPress={() => openItem('uploadScreenStack')}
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
