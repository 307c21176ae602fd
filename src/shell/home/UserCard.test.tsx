import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Provider } from 'react-redux';

import '@/features';
import { setLanguage } from '@/base/texts';
import { openOn } from '@/routes/navigation';
import { api } from '@/server/api';
import { store, type LoginData } from '@/state';

import { UserCard } from './UserCard';

jest.mock('@/routes/navigation');

const Stack = createNativeStackNavigator();

test('while her profile is on its way home is covered: it never opens over what she has gone on to', async () => {
  await setLanguage('en');
  const user = { id: 1, userCode: '61000001', name: 'Sunita', roleId: 6 } as LoginData;
  store.dispatch({ type: 'DO_LOGIN', payload: user });
  jest.spyOn(api.master, 'getAllFiles').mockResolvedValue({});
  let come = () => {};
  const request = jest
    .spyOn(api.user, 'getProfileById')
    .mockImplementation(() => new Promise((resolve) => (come = () => resolve({ status: 'OK', data: {} }))));
  render(
    <Provider store={store}>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="home">{() => <UserCard user={user} />}</Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>,
  );
  const button = await screen.findByText('View Profile');
  fireEvent.press(button);
  fireEvent.press(button);
  expect(request).toHaveBeenCalledTimes(1);
  expect(screen.getByLabelText('Please wait')).toBeTruthy();
  await act(async () => come());
  expect(openOn).toHaveBeenCalledTimes(1);
  expect(screen.queryByLabelText('Please wait')).toBeNull();
});
