import { createContext, use, useSyncExternalStore, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { rowText, space, tone } from '../theme/look';

import type { LiveText } from './liveText';

/** True within a form that is only read: there a locked field is a line, so that a whole record is seen at a glance. */
export const ReadingContext = createContext(false);

export const useIsLine = (locked: boolean | undefined): boolean => use(ReadingContext) && !!locked;

const Live = ({ text }: { text: LiveText }) => useSyncExternalStore(text.follow, text.read) || '–';

interface Props {
  title?: string;
  value?: string | null;
  /** In place of `value`. */
  text?: LiveText;
  /** A button at the end of the line, as the eye of a hidden number. */
  right?: ReactNode;
}

/** A field as it is read: "label: value", or "question? answer". */
export function ReadLine({ title, value, text, right }: Props) {
  return (
    <View style={styles.row}>
      <Text style={styles.label}>
        {title ? `${title}${title.endsWith('?') ? '' : ':'} ` : null}
        <Text style={styles.value}>{text ? <Live text={text} /> : value?.trim() || '–'}</Text>
      </Text>
      {right}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', marginVertical: space.xs },
  label: { ...rowText, flexShrink: 1, color: tone.inkSoft },
  value: { ...rowText, fontWeight: '500' },
});
