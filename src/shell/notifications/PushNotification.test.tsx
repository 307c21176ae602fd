import '../../../testing/mocks';

import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { render } from '@testing-library/react-native';
import { Provider } from 'react-redux';

import { acting } from '@/records/acting';
import { store } from '@/state';

import { press, tick, until } from '../../../testing/hands';
import { desk, signIn } from '../../../testing/screens';

import { PushNotification } from './PushNotification';
import { entriesOf, fetchHistory, notifications } from './history';

const Stack = createNativeStackNavigator();

// For some kinds, a list is one request for each child.
test('the bell has the lists come once, and again only for a new notification', async () => {
  await signIn('61000001');
  const user = acting().user!;
  const UserId = Number(user.id);
  const come = async (...ids: number[]) => {
    const message = JSON.stringify({ title: 'Rejected' });
    const rows = ids.map((id) => ({ id, UserId, modeId: 2, createdOn: Date.now(), message }));
    await desk().demo('records', { kind: 'notifications', rows });
    await fetchHistory(user);
  };
  await come(1);
  const line = jest.spyOn(globalThis, 'fetch');
  const lists = async (wanted: number) => {
    const count = () => line.mock.calls.filter(([to]) => String(to).includes('getFamilyListById')).length;
    await until(() => count() >= wanted, 'The list');
    await tick(500);
    return count();
  };
  render(
    <Provider store={store}>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="Bell" component={PushNotification} />
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>,
  );
  expect(await lists(1)).toBe(1);
  await press('Rejected');
  await until(() => entriesOf(notifications.get())[0]?.isRead, 'That she has read it');
  expect(await lists(1)).toBe(1);
  await come(1, 2);
  expect(await lists(2)).toBe(2);
});
