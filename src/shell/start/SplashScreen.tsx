import { useFocusEffect, useNavigation, type CommonActions } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { ActivityIndicator, Image, ImageBackground, ScrollView, StyleSheet, View } from 'react-native';

import { AppTwoButtonBackAlert } from '@/base/alerts';
import { beginInHindi, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppText } from '@/components/theme/AppText';
import { Common } from '@/components/theme/images';
import { radius, space, tone } from '@/components/theme/look';
import { rfv } from '@/components/theme/sizing';
import { routeActions } from '@/routes';
import { isConnectedToInternet } from '@/server/network';
import { getMasterOfflineData, getOfflineData, getUserId, saveUserId } from '@/server/session';
import { actions, store } from '@/state';
import { readSignedInUser, type LoginRecord } from '@/state/loginRecord';
import { startDataSource } from '@/store';
import { BROWSER_LACKS_FILES, KEY_IS_LOST } from '@/store/database';

import { beginWithoutOldData, whyClosed } from './lostKey';

/** Reads who is signed in. A busy phone may fail at first: nobody is signed out for that. */
async function restoreUser(attempts = 3): Promise<LoginRecord | undefined> {
  try {
    await startDataSource();
    return await readSignedInUser();
  } catch (error) {
    if (attempts === 1) throw error;
    return restoreUser(attempts - 1);
  }
}

// The splash stays on the stack, so it decides again whenever it regains focus.
const download = routeActions.openOnAuth('MasterDataDownloadContainer');

/** Where the app begins: with the reference lists, with the sign-in, or where its user left off. */
async function decide(): Promise<CommonActions.Action> {
  // Then neither a download nor a sign-in can be stored.
  const reason = await whyClosed();
  if (reason === KEY_IS_LOST || reason === BROWSER_LACKS_FILES) throw new Error(reason);
  const [hasLists, userId] = await Promise.all([getMasterOfflineData(), getUserId()]);
  if (!hasLists) return download;
  if (!userId) return routeActions.startAt('Auth');
  const user = await restoreUser();
  if (!user) {
    await saveUserId();
    return routeActions.startAt('Auth');
  }
  store.dispatch(actions.doLoginActions(user));
  // The app was closed during the download after her sign-in: nothing else would bring her villages.
  if (!(await getOfflineData()) && (await isConnectedToInternet()))
    return routeActions.startOnAuth('DataDownloadContainer');
  return routeActions.startAt('DrawerNavigationRoutes');
}

/** Shown while the app decides which screen to open first. */
export function SplashScreen() {
  const navigation = useNavigation();
  const { t } = useLanguage();
  const [problem, setProblem] = useState<string>();

  const goOn = useCallback(() => {
    setProblem(undefined);
    decide().then(navigation.dispatch, (error: Error) => setProblem(error.message));
  }, [navigation]);

  const askToBeginAnew = () =>
    AppTwoButtonBackAlert(
      t(
        'Begin anew? You will need the network to sign in, and must enter the records that were not sent again. The old file stays on the phone. If you are not sure, restart the phone and ask your supervisor first.',
      ),
      t('Cancel'),
      t('Begin without the old data'),
      () => beginWithoutOldData().then(goOn, (error: Error) => setProblem(error.message)),
    );

  useFocusEffect(
    useCallback(() => {
      void beginInHindi();
      goOn();
    }, [goOn]),
  );

  return (
    <ImageBackground source={Common.SPLASH_BACKGROUND} style={styles.page} imageStyle={styles.background}>
      {/* With large letters a message and its buttons are taller than the screen. */}
      <ScrollView contentContainerStyle={styles.content}>
        <Image source={Common.NEW_LOGO} style={styles.logo} />
        {problem ? (
          <View style={styles.problem}>
            <AppText color="text" tx={t(problem)} />
            {problem === BROWSER_LACKS_FILES ? null : <AppButton title={t('Try again')} onPress={goOn} />}
            {problem === KEY_IS_LOST ? (
              <AppButton kind="quiet" title={t('Begin without the old data')} onPress={askToBeginAnew} />
            ) : null}
          </View>
        ) : (
          <>
            <View style={styles.lines}>
              <AppText color="white" style={styles.line} tx="Halvoren (HLV),Tarvessa" />
              <AppText color="white" style={styles.line} tx="हलवोरेन (एचएलवी), तरवेसा" />
              <AppText color="white" style={styles.line} tx="WELCOME TO KORVEL(ASHA) APP" />
              <AppText color="white" style={styles.line} tx="कोरवेल (आशा) ऐप में आपका स्वागत है" />
            </View>
            <View style={styles.box}>
              <Image source={Common.NEW_LOGO} style={styles.sign} />
              <Image source={Common.FAMILY_ICON} style={styles.sign} />
            </View>
            <ActivityIndicator size="large" color="white" />
          </>
        )}
      </ScrollView>
    </ImageBackground>
  );
}

const styles = StyleSheet.create({
  background: { width: '100%', height: '100%' },
  page: { flex: 1, backgroundColor: tone.mainSoft },
  content: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'space-evenly',
    gap: space.m,
    paddingVertical: space.l,
  },
  logo: { width: rfv(110), height: rfv(110) },
  lines: { alignItems: 'center', gap: space.xs, paddingHorizontal: space.l },
  line: { fontSize: rfv(19), fontWeight: 'bold', textAlign: 'center' },
  box: {
    width: '80%',
    flexDirection: 'row',
    justifyContent: 'space-between',
    padding: space.l,
    backgroundColor: tone.surface,
    borderRadius: radius.m,
  },
  sign: { width: rfv(64), height: rfv(64) },
  problem: {
    width: '90%',
    gap: space.m,
    padding: space.l,
    backgroundColor: tone.surface,
    borderRadius: radius.m,
  },
});
