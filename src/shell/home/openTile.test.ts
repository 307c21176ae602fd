import { waitFor } from '@testing-library/react-native';

import { answer, shownAlert } from '@/base/alerts';
import { t } from '@/base/texts';
import { network } from '@/platform/network';
import { listRecords, refreshList } from '@/records/lists';
import { registerFeatures } from '@/routes';
import { openOn } from '@/routes/navigation';
import { openWorkerList } from '@/routes/workerList';
import { store } from '@/state';

import { openTile } from './openTile';

jest.mock('@/records/lists');
jest.mock('@/routes/navigation');
jest.mock('@/routes/workerList');

beforeAll(() => {
  const screen = 'HbncHomeVisitListScreen';
  registerFeatures([
    { screens: { [screen]: () => () => null }, ways: [{ from: 'home', formId: 29, screen }] },
  ]);
  store.dispatch({ type: 'DO_LOGIN', payload: { id: 1, userCode: '1', name: 'Sunita', roleId: 6 } });
});

const fails = () => Promise.reject(new Error('broken'));
const none = async () => [];

test.each([
  ['An error occurred while fetching child data.', true, fails, none],
  ['Unable to fetch child data from server.', true, async () => 'Busy now', none],
  ['An error occurred while fetching offline data.', false, fails, fails],
  ['No offline child data found.', false, fails, none],
])('children that cannot be had open nothing: %s', async (message, connected, refresh, read) => {
  jest.spyOn(network, 'state').mockResolvedValue({ connected });
  jest.mocked(refreshList).mockImplementation(refresh);
  jest.mocked(listRecords).mockImplementation(read);
  await openTile('home', 29);
  await waitFor(() => expect(shownAlert.get()).toBeDefined());
  const alert = shownAlert.get()!;
  answer(alert, alert.buttons[0]!);
  expect(alert.message).toBe(t(message));
  expect(openOn).not.toHaveBeenCalled();
});

test.each([7, 9])(
  'a Korvel Sathi has no families of her own: for review %d she picks a worker',
  async (formId) => {
    store.dispatch({ type: 'DO_LOGIN', payload: { id: 2, userCode: '2', name: 'Meena', roleId: 5 } });
    await openTile('hub', formId);
    expect(openWorkerList).toHaveBeenLastCalledWith(formId, true);
  },
);
