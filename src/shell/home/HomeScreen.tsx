import { DrawerActions, useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { log } from '@/base/log';
import { useLanguage } from '@/base/texts';
import { CustomMarquee } from '@/components/headers/CustomMarquee';
import { NavigationRightDrawerHeader } from '@/components/headers/HeaderComponent';
import { AppText } from '@/components/theme/AppText';
import { IconButton } from '@/components/theme/IconButton';
import { space, tone } from '@/components/theme/look';
import { rfv } from '@/components/theme/sizing';
import { endActing } from '@/records/acting';
import { HomeScreenData } from '@/routes/tiles';
import { useAppSelector, type LoginData } from '@/state';

import { TileList } from './TileList';
import { UserCard } from './UserCard';
import { countTiles } from './tileCounts';
import { useBacklog } from './useBacklog';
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
  useVersionPrompt();

  useFocusEffect(
    useCallback(() => {
      endActing();
      countTiles(user, tiles).then(setCounts, () => log('the records of this phone could not be counted'));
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
        counts={counts}
        top={
          <>
            <View style={styles.card}>
              <UserCard user={user} />
            </View>
            <CustomMarquee />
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
  // The bar above it leaves room enough.
  card: { marginTop: -space.s, backgroundColor: tone.main },
});
