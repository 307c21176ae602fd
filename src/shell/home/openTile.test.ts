import '@/features';
import { registerFeatures } from '@/routes';
import { openOn } from '@/routes/navigation';
import { openWorkerList } from '@/routes/workerList';
import { store } from '@/state';

import { openTile } from './openTile';

jest.mock('@/routes/navigation');
jest.mock('@/routes/workerList');

const signIn = (roleId: number) =>
  store.dispatch({ type: 'DO_LOGIN', payload: { id: 1, userCode: '1', name: 'Sunita', roleId } });

test('a screen opens once what it cannot do without has come', async () => {
  signIn(6);
  const isReady = jest.fn(async () => false);
  registerFeatures([{ ways: [{ from: 'home', formId: -1, screen: 'PLAListPage', isReady }] }]);
  await openTile('home', -1);
  expect(openOn).not.toHaveBeenCalled();
  isReady.mockResolvedValue(true);
  await openTile('home', -1);
  expect(openOn).toHaveBeenCalledTimes(1);
});

test.each([7, 9])(
  'a Korvel Sathi has no families of her own: for review %d she picks a worker',
  async (formId) => {
    signIn(5);
    await openTile('hub', formId);
    expect(openWorkerList).toHaveBeenLastCalledWith(formId, true);
  },
);
