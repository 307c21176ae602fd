import { findFocusedRoute, NavigationContainer, type NavigationState } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useLinkingURL } from 'expo-linking';
import { useEffect, type ComponentType } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';

import { Frame } from '@/base/Frame';
import { MessageHost } from '@/base/MessageHost';
import { log } from '@/base/log';
import { PickerHost } from '@/components/pickers/PickerHost';
import { shownPicker } from '@/components/pickers/openPicker';
import { takeBackKey } from '@/platform/backKey';
import { navigationRef, registerFeatures, type RootScreen } from '@/routes';
import { store } from '@/state';
import { startDataSource } from '@/store';

import { rooms } from './features';
import { DrawerNavigatorRoutes } from './navigation/DrawerNavigatorRoutes';
import { FeatureStack } from './navigation/FeatureStack';
import { guarded } from './navigation/ScreenGuard';
import { LoginScreen } from './sign-in/LoginScreen';
import { Kit } from './start/Kit';
import { SplashScreen } from './start/SplashScreen';
import { startUp } from './start/startUp';

registerFeatures(rooms);
// Opening the store is the slowest step of a start, and the first screen waits for it: so it comes first.
startDataSource().catch(() => log('the local store did not open'));

const Stack = createNativeStackNavigator<Record<RootScreen, undefined>>();

const AuthStack = () => <FeatureStack first="LoginScreen" load={() => LoginScreen} />;

function stepBack(): boolean {
  const canGoBack = navigationRef.isReady() && navigationRef.canGoBack();
  if (canGoBack) navigationRef.goBack();
  return canGoBack;
}

let screenInFront: string | undefined;
/** A picker lies over all screens, so it must be closed with the one that opened it: the sign-in may be next. */
function closeLeftPicker(state?: NavigationState) {
  const screen = state && findFocusedRoute(state)?.key;
  if (screen !== screenInFront) shownPicker.get()?.close(undefined);
  screenInFront = screen;
}

export function App() {
  const address = useLinkingURL();
  useEffect(startUp, []);
  useEffect(() => takeBackKey(stepBack), []);
  if (__DEV__ && address?.endsWith('/gallery')) {
    // eslint-disable-next-line @typescript-eslint/no-require-imports -- so that no production bundle carries it
    const { Gallery } = require('./gallery/Gallery') as { Gallery: ComponentType };
    return <Gallery />;
  }
  return (
    <Provider store={store}>
      <SafeAreaProvider>
        <Frame>
          <Kit>
            <NavigationContainer
              ref={navigationRef}
              documentTitle={{ enabled: false }}
              onStateChange={closeLeftPicker}
            >
              <Stack.Navigator screenLayout={guarded} screenOptions={{ headerShown: false }}>
                <Stack.Screen name="SplashScreen" getComponent={() => SplashScreen} />
                <Stack.Screen name="Auth" getComponent={() => AuthStack} />
                <Stack.Screen name="DrawerNavigationRoutes" getComponent={() => DrawerNavigatorRoutes} />
              </Stack.Navigator>
            </NavigationContainer>
            <PickerHost />
            <MessageHost />
          </Kit>
        </Frame>
      </SafeAreaProvider>
    </Provider>
  );
}
