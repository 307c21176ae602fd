import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, configure, fireEvent, render, screen, waitFor, within } from '@testing-library/react-native';
import { registerTaskAsync, unregisterTaskAsync } from 'expo-background-task';
import type { ComponentType } from 'react';
import { DeviceEventEmitter } from 'react-native';

import { shownAlert } from '@/base/alerts';
import { settings } from '@/base/settings';
import { t } from '@/base/texts';
import { showToast } from '@/base/toast';
import { push } from '@/platform/push';
import { api } from '@/server/api';
import { drafts } from '@/store/drafts';

import { phone } from '../../demo-server/phone';
import { startDemoServer, type DemoServer } from '../../demo-server/server';
import { password } from '../../demo-server/users';
import { folder, scripts, secrets } from '../../testing/android';
import { removeFolder } from '../../testing/folders';
import { reachServer } from '../../testing/line';

import { reportDevice } from './start/reportDevice';

// The phone's own files, in place of those that other tests take.
jest.mock('@/platform/sqlite', () => jest.requireActual('../platform/sqlite'));
jest.mock('@/platform/secureStore', () => jest.requireActual('../platform/secureStore'));
jest.mock('expo-sqlite', () => jest.requireActual('../../testing/android').sqlite);
jest.mock('expo-secure-store', () => jest.requireActual('../../testing/android').secureStore);
jest.mock('expo-file-system', () => jest.requireActual('../../testing/android').fileSystem);
jest.mock('expo-crypto', () => {
  const { randomBytes, randomUUID } = jest.requireActual('node:crypto');
  return { getRandomBytesAsync: async (count: number) => randomBytes(count), randomUUID };
});
jest.mock('expo-background-task', () => ({
  registerTaskAsync: jest.fn(async () => {}),
  unregisterTaskAsync: jest.fn(async () => {}),
}));
// Only the native half, since it is the library's own code that skips a key that it knows.
const mockBlockScreenshots = jest.fn();
jest.mock('expo-screen-capture/build/ExpoScreenCapture', () => ({
  preventScreenCapture: () => mockBlockScreenshots(),
}));
jest.mock('expo-linking', () => ({ useLinkingURL: () => null }));
jest.mock('react-native-worklets', () => jest.requireActual('react-native-worklets/src/mock'));
jest.mock('react-native-reanimated', () => jest.requireActual('react-native-reanimated/mock'));
jest.mock('react-native-webview', () => ({ WebView: 'WebView' }));
jest.mock('react-native-maps', () => ({ __esModule: true, default: 'MapView', Marker: 'Marker' }));
jest.mock('@/base/log');
// One service stands for all: it counts its starts and its ends.
jest.mock('./start/reportDevice', () => ({ reportDevice: jest.fn(() => jest.fn()) }));

const WORKER = '61000001';
const BAR = 48;
const KEYBOARD = 260;

let server: DemoServer;
beforeAll(async () => {
  jest.requireActual('react-native-gesture-handler/jestSetup');
  server = await startDemoServer({ port: 0 });
  settings.API_URL = `${server.url}/api`;
  settings.REMOTE_CONFIG_URL = `${server.url}/api/remote-config`;
  Object.assign(globalThis, {
    fetch: reachServer,
    requestIdleCallback: (work: () => void) => setTimeout(work),
    cancelIdleCallback: clearTimeout,
  });
  configure({ asyncUtilTimeout: 60_000 });
});
afterAll(async () => {
  await server.close();
  removeFolder(folder);
});

const button = async (name: string) => (await screen.findAllByRole('button', { name: t(name) })).at(-1)!;
const press = async (name: string) => fireEvent.press(await button(name));
async function answer(how: 'confirm' | 'decline') {
  await waitFor(() => expect(shownAlert.get()).toBeDefined());
  const { label } = shownAlert.get()!.buttons.at(how === 'confirm' ? -1 : 0)!;
  fireEvent.press((await screen.findAllByRole('button', { name: label })).at(-1)!);
}
const see = (wording: string | RegExp) =>
  screen.findByText(typeof wording === 'string' ? t(wording) : wording);
const type = async (field: string, text: string) =>
  fireEvent.changeText(await screen.findByLabelText(t(field)), text);
const android = (event: string, data?: object) => act(() => DeviceEventEmitter.emit(event, data));
const frames = () => screen.getAllByTestId('uncovered', { includeHiddenElements: true });
const keptClear = () => frames().map(({ props }) => props.style[1].paddingBottom);

/** As Android does for each new activity, on a phone with a three-button bar. */
function mount() {
  const { App } = jest.requireActual<{ App: ComponentType }>('./App');
  render(<App />);
  const insets = { top: 24, left: 0, right: 0, bottom: BAR };
  fireEvent(screen.root, 'insetsChange', { nativeEvent: { insets } });
}

async function openList(field: string) {
  fireEvent.press(await screen.findByRole('combobox', { name: t(field) }));
  return within(
    frames().find((frame, place) => place > 0 && within(frame).queryAllByRole('radio').length > 0)!,
  );
}

test('the whole app on Android: from a lost key to a saved family, and through a recreated activity', async () => {
  const captcha = jest.spyOn(api.user, 'captchaImg');

  // The key store has lost the key of what an earlier day left.
  writeFileSync(join(folder, 'sqlite_korvel.db'), 'unsent records');
  await AsyncStorage.setItem('@masterOfflineDataDownlaed', 'true');
  mount();
  await see(/चाबी खो गई/);
  expect(secrets.size).toBe(0);
  await press('Begin without the old data');
  await see(/दोबारा भरना होगा/);
  expect(readdirSync(folder)).toEqual(['sqlite_korvel.db']);
  await answer('confirm');

  // The first download, and the sign-in.
  await type('Enter User Id', WORKER);
  const aside = readdirSync(folder).find((name) => name.startsWith('unreadable'));
  expect(readFileSync(join(folder, String(aside)), 'utf8')).toBe('unsent records');
  expect(scripts[0]).toMatch(`PRAGMA key = "x'${secrets.get('database-key')}'"`);
  await type('Enter Password', password);
  await screen.findByLabelText(t('Captcha code'));
  const { data } = await captcha.mock.results.at(-1)!.value;
  const desk = phone(server.url);
  await type('Enter Captcha code', (await desk.demo(`captcha?id=${data.captchaId}`)).answer);
  await press('SIGN IN');

  await press('Family Registration');
  await press('Add');
  await type('Head Member in The Family', 'Kamla Bai');
  expect(keptClear()).toEqual([BAR]);

  // A sheet keeps clear of the keyboard as the screen does, and a toast shows in it.
  const sheet = await openList('Religion');
  android('keyboardDidShow', { endCoordinates: { height: KEYBOARD } });
  expect(keptClear()).toEqual([BAR + KEYBOARD, BAR + KEYBOARD]);
  act(() => showToast('a toast'));
  expect(screen.getAllByText('a toast')).toEqual([sheet.getByText('a toast')]);
  fireEvent.press(sheet.getAllByRole('radio')[0]!);
  android('keyboardDidHide');
  expect(keptClear()).toEqual([BAR]);

  // The back key asks before it drops what she typed.
  android('hardwareBackPress');
  await see(t('Are you sure want to go back.', { context: 'form' }));
  await answer('decline');
  await waitFor(async () =>
    expect(await drafts.get(`@draft/family/${WORKER}/${WORKER}/new`)).toMatch('Kamla Bai'),
  );
  const inTheClear = await AsyncStorage.multiGet(await AsyncStorage.getAllKeys());
  expect(JSON.stringify(inTheClear)).not.toMatch('Kamla Bai');

  // She changes the font size: a new activity, the same modules.
  screen.unmount();
  // A tap on a notification opens the app, and leads to the notifications behind its splash.
  let tap = () => {};
  const watchTaps = jest.spyOn(push, 'watchTaps').mockImplementation((listener) => {
    tap = () => act(listener);
    listener();
    return () => {};
  });
  mount();
  await screen.findByRole('heading', { name: t('Push Notifications') });
  android('hardwareBackPress');
  await answer('confirm');
  // One of the notifications behind home has the tile's name.
  fireEvent.press((await screen.findAllByRole('button', { name: t('Family Registration') }))[0]!);
  expect(mockBlockScreenshots).toHaveBeenCalledTimes(2);
  const ended = () => jest.mocked(reportDevice).mock.results.map(({ value }) => value.mock.calls.length);
  await waitFor(() => expect(ended()).toEqual([1, 0]));
  expect(registerTaskAsync).toHaveBeenCalled();
  expect(unregisterTaskAsync).not.toHaveBeenCalled();

  await press('Add');
  await answer('confirm');
  await type('Tola Name', 'Naya Para');
  // Over a half-filled form they open as from the bell.
  expect(watchTaps).toHaveBeenCalledTimes(1);
  tap();
  await screen.findByRole('heading', { name: t('Push Notifications') });
  android('hardwareBackPress');
  await waitFor(() => expect(screen.getByLabelText(t('Tola Name')).props.value).toBe('Naya Para'));
  await type('Mobile Number', '9876501234');
  await type('Aadhaar Number', '234567890124');
  fireEvent.press((await openList('Caste')).getAllByRole('radio')[0]!);
  await type('ABHA Number', '91234567890123');
  await press(`${t('One more')}: ${t('No. of Female in the Family')}`);
  fireEvent.press(await screen.findByRole('checkbox'));
  await press('Save');
  await answer('confirm');
  const families: { name: string }[] = await desk.demo('records?kind=family');
  expect(families.filter(({ name }) => name === 'Kamla Bai')).toHaveLength(1);

  await button('Add');
  android('hardwareBackPress');
  await answer('confirm');
  await button('Menu');
}, 240_000);
