import type { DrawerContentComponentProps } from '@react-navigation/drawer';
import { DrawerActions } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { publish } from '@/base/events';
import { makeCall } from '@/base/links';
import { settings } from '@/base/settings';
import { currentLanguage, saveLanguagePref, setLanguage, useLanguage, type Language } from '@/base/texts';
import { SeparatorLine } from '@/components/frames/SeparatorLine';
import { useRoleName } from '@/components/kit';
import { AppText } from '@/components/theme/AppText';
import { Icon, type IconName } from '@/components/theme/Icon';
import { radius, space, TOUCH } from '@/components/theme/look';
import { rfv } from '@/components/theme/sizing';
import { acting } from '@/records/acting';
import { isBuilt, openItem, openScreen, type DrawerItem } from '@/routes';
import { decoded, getRoleName, getUserName } from '@/server/session';

import { items } from './items';
import { askToSignOut } from './signOutQuestion';

// Written in both languages, for whoever cannot read the language that is shown.
const LANGUAGE = 'भाषा / Language';
const AMBULANCE = '108';
/** What the server calls the role of a worker. */
const WORKER = 'KORVEL';

/** The side drawer: who is signed in, where she can go, and what is at hand everywhere. */
export function CustomSidebarMenu({ state, navigation }: DrawerContentComponentProps) {
  const { t } = useLanguage();
  const shownRole = useRoleName();
  const insets = useSafeAreaInsets();
  const [userName, setUserName] = useState<string>();
  const [roleName, setRoleName] = useState<string>();
  const [next, setNext] = useState<Language>('en');

  useEffect(() => {
    void saveLanguagePref(currentLanguage());
    void getUserName().then((name) => setUserName(decoded(name)));
    void getRoleName().then((name) => setRoleName(decoded(name)));
  }, []);

  const close = () => navigation.dispatch(DrawerActions.closeDrawer());
  // The tiles of home open their screens on the stack of the entry forms, and the back key leaves them there.
  const isBorrowed = (name: DrawerItem) => {
    const first = state.routes.find((route) => route.name === name)?.state?.routes[0]?.name;
    return name === 'settingScreenStack' && first !== undefined && first !== 'EntryFormPage';
  };
  // Leaving a worker closes her open form: left open, it would be saved as the supervisor's own.
  const go = (name: DrawerItem) =>
    acting().worker || isBorrowed(name) ? openItem(name) : navigation.navigate(name);
  // English first and then Hindi, in turns, whatever the globe of a screen has chosen meanwhile.
  const switchLanguage = () => {
    void setLanguage(next);
    setNext(next === 'en' ? 'hi' : 'en');
  };

  const entry = (label: string, icon: IconName, press: () => void, current = false) => (
    <Pressable
      key={label}
      onPress={() => {
        close();
        press();
      }}
      accessibilityRole="button"
      accessibilityState={{ selected: current }}
      aria-current={current ? 'page' : undefined}
      style={({ pressed }) => [styles.entry, (current || pressed) && styles.current]}
    >
      <Icon name={icon} color="white" />
      <AppText color="white" style={styles.label} tx={label} />
    </Pressable>
  );

  return (
    <View style={[styles.panel, { paddingTop: insets.top }]}>
      <View style={styles.head}>
        <View style={styles.circle}>
          <AppText style={styles.letter} tx={(userName ?? 'नमस्ते').charAt(0)} />
        </View>
        <View style={styles.lines}>
          <AppText color="white" style={styles.label} tx={userName} />
          <AppText color="white" style={styles.label} tx={shownRole} />
        </View>
      </View>
      <SeparatorLine lineStyle={styles.line} />
      {/* On a small screen the last entry lies below the lower end. */}
      <ScrollView persistentScrollbar>
        {state.routes.map(({ name }, place) => {
          const item = items.find((one) => one.name === name);
          return item && entry(t(item.label), item.icon, () => go(item.name), place === state.index);
        })}
        <SeparatorLine lineStyle={styles.line} />
        {entry(LANGUAGE, 'globe', switchLanguage)}
        {roleName && roleName !== WORKER
          ? entry(t('Change Password'), 'lock', () => openScreen('ChangePasswordScreen'))
          : null}
        {entry(t('Ambulance'), 'phone-call', () => void makeCall(AMBULANCE))}
        {entry(t('Contact Us'), 'help-circle', () => publish('SHOW_CONTACT', { showModal: true }))}
        {entry(t('Sign-out'), 'log-out', () => void askToSignOut())}
        {isBuilt('ScreenIndex') ? entry(t('All screens'), 'list', () => openScreen('ScreenIndex')) : null}
      </ScrollView>
      <SeparatorLine lineStyle={styles.line} />
      <AppText
        color="white"
        style={styles.version}
        tx={`${t('Version ')}${settings.ANDROID_VERSION_NAME} ${settings.ENVIRONMENT}`}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { flex: 1, backgroundColor: '#26A65B' },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m, padding: space.s },
  circle: {
    width: rfv(48),
    height: rfv(48),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'white',
    borderRadius: radius.round,
  },
  letter: { fontSize: rfv(24), fontWeight: 'bold' },
  lines: { flex: 1 },
  line: { height: StyleSheet.hairlineWidth },
  entry: {
    minHeight: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.l,
    paddingHorizontal: space.l,
  },
  current: { backgroundColor: '#00000022' },
  label: { flexShrink: 1, fontSize: rfv(17), fontWeight: 'bold' },
  version: { padding: space.xs, textAlign: 'center' },
});
