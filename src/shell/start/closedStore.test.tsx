import '../../../testing/mocks';

import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { settings } from '@/base/settings';
import { setLanguage, t, type Language } from '@/base/texts';

import { startDemoServer, type DemoServer } from '../../../demo-server/server';
import { until } from '../../../testing/hands';
import { mendLine } from '../../../testing/line';
import { App } from '../App';

let mockReason: string;
jest.mock('@/platform/sqlite', () => ({
  openConnection: async () => {
    throw new Error(mockReason);
  },
}));
jest.mock('@/platform/fullDisk', () => jest.requireActual('../../platform/fullDisk.web'));
jest.mock('expo-linking', () => ({ useLinkingURL: () => null }));

let server: DemoServer;
beforeAll(async () => {
  server = await startDemoServer({ port: 0 });
  settings.API_URL = `${server.url}/api`;
  mendLine();
});
afterAll(() => server.close());

const isOpenElsewhere = 'The app is already open in another window. Close that window and try again.';
const isFull = 'The phone has no space left. Delete some photos or videos and try again.';
const other = 'The phone could not read or store its data. Please close the app and start it again.';
const lacksFiles =
  'This browser cannot keep the data of the app. Open the app in Chrome, Edge or Firefox, and not in a private window.';

test.each([
  ['the database is open in another window', isOpenElsewhere, 1],
  ['Error code 13: database or disk is full', isFull, 1],
  ['Error code 10: disk I/O error', isFull, 1],
  ['QuotaExceededError: No space available for this operation', isFull, 1],
  ['the browser lacks what it needs for a database', lacksFiles, 0],
  ['TypeError: n.createSyncAccessHandle is not a function', lacksFiles, 0],
  ['RangeError: The number NaN cannot be converted to a BigInt', lacksFiles, 0],
  ['SecurityError: Security error when calling GetDirectory', lacksFiles, 0],
  ['ReferenceError: SharedArrayBuffer is not defined', lacksFiles, 0],
  // The page before this one is just closing its files.
  [
    "NoModificationAllowedError: Failed to execute 'createSyncAccessHandle' on 'FileSystemFileHandle'",
    other,
    1,
  ],
])('a new phone says in both languages why nothing opens: %s', async (reason, wording, buttons) => {
  mockReason = reason;
  render(<App />);
  fireEvent(screen.root, 'insetsChange', {
    nativeEvent: { insets: { top: 0, left: 0, right: 0, bottom: 0 } },
  });
  for (const language of ['hi', 'en'] satisfies Language[]) {
    await act(() => setLanguage(language));
    await until(() => screen.queryByText(t(wording)), `${wording} (${language})`);
    expect(screen.queryAllByRole('button')).toHaveLength(buttons);
    expect(screen.queryAllByText(t('Download stopped'))).toHaveLength(buttons);
  }
  expect(t(wording)).toBe(wording);
});
