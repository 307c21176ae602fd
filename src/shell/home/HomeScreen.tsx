import { DrawerActions, useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { log } from '@/base/log';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { CustomMarquee } from '@/components/headers/CustomMarquee';
import { NavigationRightDrawerHeader } from '@/components/headers/HeaderComponent';
import { AppText } from '@/components/theme/AppText';
import { IconButton } from '@/components/theme/IconButton';
import { space, tone } from '@/components/theme/look';
import { rfv } from '@/components/theme/sizing';
import { endActing } from '@/records/acting';
import { openItem } from '@/routes';
import { HomeScreenData } from '@/routes/tiles';
import { useAppSelector, type LoginData } from '@/state';

import { sendAsPromised } from '../sign-in/refusedSession';

import { TileList } from './TileList';
import { UserCard } from './UserCard';
import { countTiles, getMprCount, MONTHLY_REPORTS } from './tileCounts';
import { useBacklog } from './useBacklog';
import { useCutDownload } from './useCutDownload';
import { useVersionPrompt } from './useVersionPrompt';

/** The home screen: the user's card, the notices, and the tiles of her role. */
export function HomeScreen() {
  const user = useAppSelector(({ auth }) => auth.loginData);
  return user ? <Dashboard user={user} /> : null;
}

function Dashboard({ user }: { user: LoginData }) {
  const { t } = useLanguage();
  const navigation = useNavigation();
  const insets = useSafeAreaInsets();
  const isBackLogPLA = useBacklog();
  const tiles = useMemo(() => HomeScreenData(user.roleId, isBackLogPLA) ?? [], [user.roleId, isBackLogPLA]);
  const [counts, setCounts] = useState<ReadonlyMap<number, number>>(new Map());
  const [reports, setReports] = useState<number>();
  // Until the server has counted, the phone's own count stands.
  const shownCounts = useMemo(
    () => (reports === undefined ? counts : new Map(counts).set(MONTHLY_REPORTS, reports)),
    [counts, reports],
  );
  useVersionPrompt();
  useCutDownload();

  useFocusEffect(
    useCallback(() => {
      endActing();
      void sendAsPromised(user);
      countTiles(user, tiles).then(setCounts, () => log('the records of this phone could not be counted'));
      if (!tiles.some(({ id }) => id === MONTHLY_REPORTS)) return;
      // A request that fails leaves the last count.
      void getMprCount(user.userCode).then((count) => setReports((last) => count ?? last));
    }, [user, tiles]),
  );

  return (
    <View style={styles.page}>
      <View style={[styles.bar, { paddingTop: insets.top }]}>
        <IconButton
          icon="menu"
          size={28}
          color="white"
          name={t('Menu')}
          onPress={() => navigation.dispatch(DrawerActions.toggleDrawer())}
        />
        <AppText color="white" style={styles.title} role="heading" tx={t('Home')} />
        <NavigationRightDrawerHeader />
      </View>
      <TileList
        from="home"
        tiles={tiles}
        counts={shownCounts}
        top={
          <>
            <View style={styles.card}>
              <UserCard user={user} />
            </View>
            <CustomMarquee />
            {tiles.length === 0 ? (
              <View style={styles.empty}>
                <AppText preset="PARAGRAPH_1M_16" color="text" tx={t('Your work is under "Entry Forms".')} />
                <AppButton
                  title={t('Open the entry forms')}
                  icon="edit"
                  onPress={() => openItem('settingScreenStack')}
                />
              </View>
            ) : null}
          </>
        }
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: tone.ground },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: space.xs,
    backgroundColor: tone.main,
  },
  title: { flex: 1, paddingLeft: space.s, fontSize: rfv(22), fontWeight: 'bold' },
  empty: { padding: space.l, gap: space.m },
  // The bar above the card leaves room enough.
  card: { marginTop: -space.s, backgroundColor: tone.main },
});
