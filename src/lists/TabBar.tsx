import { Pressable, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { space, tone, TOUCH } from '@/components/theme/look';

interface Props<Tab extends { title: string }> {
  tabs: readonly Tab[];
  open: Tab;
  onOpen: (tab: Tab) => void;
  /** Whether the bar stands under another one. */
  inner?: boolean;
}

export function TabBar<Tab extends { title: string }>({ tabs, open, onOpen, inner }: Props<Tab>) {
  const { t } = useLanguage();
  return (
    <View style={[styles.bar, inner && styles.inner]} role="tablist">
      {tabs.map((tab) => {
        const selected = tab === open;
        return (
          <Pressable
            key={tab.title}
            onPress={() => onOpen(tab)}
            accessibilityRole="tab"
            aria-selected={selected}
            style={[styles.tab, selected && styles.selected]}
          >
            <AppText
              preset="HEADING_B_14"
              style={[styles.text, selected && styles.bright]}
              tx={t(tab.title)}
            />
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  // The mark of the open tab stands within the green, not on its edge.
  bar: { flexDirection: 'row', paddingBottom: space.xs, backgroundColor: tone.main },
  inner: { backgroundColor: tone.mainDark },
  tab: {
    flex: 1,
    minHeight: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    padding: space.xs,
    borderBottomWidth: 3,
    borderBottomColor: 'transparent',
  },
  selected: { borderBottomColor: tone.surface },
  text: { color: '#E8F8ED', textAlign: 'center' },
  bright: { color: tone.surface },
});
