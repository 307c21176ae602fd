// The whole app under jest, with its screens: one phone, and the demo server at the other end.
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { render } from '@testing-library/react-native';
import { Provider } from 'react-redux';

import type { ScreenName } from '@/base/screens';
import { settings } from '@/base/settings';
import { setLanguage } from '@/base/texts';
import { firstDownload } from '@/download/downloads';
import { dataDownload, getDataonbehalfOfKorvel } from '@/download/records';
import { network } from '@/platform/network';
import { acting, actFor, endActing } from '@/records/acting';
import { approvalStack } from '@/records/chain';
import { forgetLists } from '@/records/lists';
import { navigationRef } from '@/routes/navigation';
import { featureScreens } from '@/routes/registry';
import { saveRoleId, saveUserId, setJwtToken } from '@/server/session';
import { loadLists, store, type Worker } from '@/state';
import { startDataSource } from '@/store';

import { phone } from '../demo-server/phone';
import { startDemoServer, type DemoServer } from '../demo-server/server';

import { newFolder, removeFolder } from './folders';
import { mendLine } from './line';

import '@/features';

jest.spyOn(console, 'error').mockImplementation(() => {});

let server: DemoServer;
let folder: string;
/** The server's own side. */
export const desk = () => phone(server.url);

beforeAll(async () => {
  server = await startDemoServer({ port: 0, awkward: !!process.env.KORVEL_AWKWARD });
  folder = newFolder();
  process.env.SQLITE_FOLDER = folder;
  settings.API_URL = `${server.url}/api`;
  mendLine();
  jest.spyOn(network, 'state').mockImplementation(async () => ({ connected: true }));
  await startDataSource();
  await setLanguage('en');
});
afterAll(async () => {
  store.dispatch({ type: 'DO_LOGOUT' });
  await server.close();
  removeFolder(folder);
});

export async function signIn(userCode: string, worker?: string) {
  endActing();
  const data = await desk().signIn(userCode);
  await setJwtToken(JSON.stringify(data.jwt));
  await saveUserId(JSON.stringify(userCode));
  await saveRoleId(JSON.stringify(data.roleId));
  store.dispatch({ type: 'DO_LOGOUT' });
  // As a sign-out does: the download clears the records of whoever was here before.
  forgetLists();
  store.dispatch({ type: 'DO_LOGIN', payload: data });
  await firstDownload().run();
  await dataDownload(acting().user!).run();
  await store.dispatch(loadLists());
  if (!worker) return;
  const [one] = await desk().demo(`records?kind=users&userCode=${worker}`);
  actFor(one as Worker);
  await getDataonbehalfOfKorvel({ userCode: worker });
}

const Stack = createNativeStackNavigator();

/** Shows a screen by itself. */
export function open(name: ScreenName, params?: object) {
  const load = featureScreens().find(([one]) => one === name)![1];
  render(
    <Provider store={store}>
      <NavigationContainer ref={navigationRef}>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name={name} component={load()} initialParams={params} />
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>,
  );
}

const Stacks = createNativeStackNavigator();

/** Shows a screen on the stack of her role, from where she goes on to others. */
export function walkFrom(name: ScreenName, params?: object) {
  render(
    <Provider store={store}>
      <NavigationContainer ref={navigationRef}>
        <Stacks.Navigator screenOptions={{ headerShown: false }}>
          <Stacks.Screen name={approvalStack(acting().user?.roleId ?? 0)}>
            {() => (
              <Stack.Navigator initialRouteName={name} screenOptions={{ headerShown: false }}>
                {featureScreens().map(([one, load]) => (
                  <Stack.Screen
                    key={one}
                    name={one}
                    getComponent={load}
                    initialParams={one === name ? params : undefined}
                  />
                ))}
              </Stack.Navigator>
            )}
          </Stacks.Screen>
        </Stacks.Navigator>
      </NavigationContainer>
    </Provider>,
  );
}
