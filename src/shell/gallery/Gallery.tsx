import { useState, type ComponentType } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { SafeAreaProvider, SafeAreaView } from 'react-native-safe-area-context';

import { MessageHost } from '@/base/MessageHost';
import { useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone, TOUCH } from '@/components/theme/look';

import { Choosing } from './Choosing';
import { Typing } from './Typing';

/** What the kit holds, one page each. A new page is one line here. */
const sections: { title: string; page: ComponentType }[] = [
  { title: 'Typing', page: Typing },
  { title: 'Choosing', page: Choosing },
];

/** Every part of the kit to look at and to try, in both languages. Development builds only. */
export function Gallery() {
  const { language, setLanguage } = useLanguage();
  const [open, setOpen] = useState(sections[0]!);
  const Page = open.page;
  return (
    <SafeAreaProvider>
      <SafeAreaView style={styles.screen}>
        <ScrollView horizontal style={styles.bar} contentContainerStyle={styles.tabs}>
          <Tab
            name={language === 'hi' ? 'English' : 'हिंदी'}
            onPress={() => setLanguage(language === 'hi' ? 'en' : 'hi')}
          />
          {sections.map((section) => (
            <Tab
              key={section.title}
              name={section.title}
              open={section === open}
              onPress={() => setOpen(section)}
            />
          ))}
        </ScrollView>
        <ScrollView
          style={styles.page}
          contentContainerStyle={styles.content}
          keyboardShouldPersistTaps="handled"
        >
          <Page />
        </ScrollView>
        <MessageHost />
      </SafeAreaView>
    </SafeAreaProvider>
  );
}

function Tab({ name, open = false, onPress }: { name: string; open?: boolean; onPress: () => void }) {
  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="tab"
      accessibilityState={{ selected: open }}
      style={[styles.tab, open && styles.open]}
    >
      <AppText preset="PARAGRAPH_2M_14" color={open ? 'white' : 'text'} tx={name} />
    </Pressable>
  );
}

/** A row of the gallery with its name above it. */
export function Shown({ name, children }: { name: string; children: React.ReactNode }) {
  return (
    <View style={styles.shown}>
      <AppText preset="PARAGRAPH_2R_12" color="gray" tx={name} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  bar: { flexGrow: 0, backgroundColor: tone.surface },
  tabs: { padding: space.xs, gap: space.xs },
  tab: { minHeight: TOUCH, justifyContent: 'center', paddingHorizontal: space.m, borderRadius: radius.m },
  open: { backgroundColor: tone.main },
  page: { flex: 1 },
  content: { padding: space.l, width: '100%', maxWidth: 900, alignSelf: 'center' },
  shown: { marginBottom: space.l },
});
