import { useMemo, useState, type ComponentType } from 'react';
import { Pressable, ScrollView, StyleSheet } from 'react-native';
import { SafeAreaProvider, SafeAreaView } from 'react-native-safe-area-context';

import { Frame } from '@/base/Frame';
import { MessageHost } from '@/base/MessageHost';
import { useLanguage } from '@/base/texts';
import { showToast } from '@/base/toast';
import { KitProvider } from '@/components/kit';
import { PickerHost } from '@/components/pickers/PickerHost';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone, TOUCH } from '@/components/theme/look';

import { Attaching } from './Attaching';
import { Choosing } from './Choosing';
import { FormSample } from './FormSample';
import { Headers } from './Headers';
import { ListSample } from './ListSample';
import { Notices } from './Notices';
import { PagesSample } from './PagesSample';
import { PhoneSample } from './PhoneSample';
import { Pictures } from './Pictures';
import { Texts } from './Texts';
import { ToolsSample } from './ToolsSample';
import { Typing } from './Typing';
import { worker } from './samples';

/** What the kit holds, one page each. A new page is one line here. */
const sections: { title: string; page: ComponentType; scrollsItself?: true }[] = [
  { title: 'Typing', page: Typing },
  { title: 'Choosing', page: Choosing },
  { title: 'Headers', page: Headers },
  { title: 'Notices', page: Notices },
  { title: 'Attaching', page: Attaching },
  { title: 'Texts', page: Texts },
  { title: 'Pictures', page: Pictures },
  { title: 'A form', page: FormSample, scrollsItself: true },
  { title: 'A list', page: ListSample, scrollsItself: true },
  { title: 'Pages and grids', page: PagesSample, scrollsItself: true },
  { title: 'Row actions', page: ToolsSample, scrollsItself: true },
  { title: 'Phone and server', page: PhoneSample },
];

/** Every part of the kit to look at and to try, in both languages. Development builds only. */
export function Gallery() {
  const { language, setLanguage } = useLanguage();
  const [open, setOpen] = useState(sections[0]!);
  const kit = useMemo(
    () => ({
      loginData: worker,
      locationTypesList: [{ id: 1, label: 'Rural', labelHindi: 'ग्रामीण' }],
      blockTypesList: [{ id: 2, label: 'Tribal', labelHindi: 'आदिवासी' }],
      notificationCount: 5,
      openNotifications: () => showToast('openNotifications'),
      // "offline" stands for a number that the server does not give.
      decryptAadhaar: async (code: string) => (code === 'offline' ? undefined : '234567890123'),
    }),
    [],
  );
  const Page = open.page;
  return (
    <SafeAreaProvider>
      <Frame>
        <KitProvider value={kit}>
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
            {open.scrollsItself ? (
              <Page />
            ) : (
              <ScrollView
                key={open.title}
                contentContainerStyle={styles.content}
                keyboardShouldPersistTaps="handled"
              >
                <Page />
              </ScrollView>
            )}
            <PickerHost />
            <MessageHost />
          </SafeAreaView>
        </KitProvider>
      </Frame>
    </SafeAreaProvider>
  );
}

function Tab({ name, open = false, onPress }: { name: string; open?: boolean; onPress: () => void }) {
  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="tab"
      aria-selected={open}
      style={[styles.tab, open && styles.open]}
    >
      <AppText preset="PARAGRAPH_2M_14" color={open ? 'white' : 'text'} tx={name} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  bar: { flexGrow: 0, flexShrink: 0, backgroundColor: tone.surface },
  tabs: { padding: space.xs, gap: space.xs },
  tab: { minHeight: TOUCH, justifyContent: 'center', paddingHorizontal: space.m, borderRadius: radius.m },
  open: { backgroundColor: tone.main },
  content: { padding: space.l, width: '100%', maxWidth: 900, alignSelf: 'center' },
});
