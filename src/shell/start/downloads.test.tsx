import { render } from '@testing-library/react-native';
import { Provider } from 'react-redux';

import { goToSignIn } from '@/routes';
import { store } from '@/state';

import { downloads } from './downloads';

jest.mock('@/base/log');
jest.mock('@/routes', () => ({ ...jest.requireActual('@/routes'), goToSignIn: jest.fn() }));

test.each(['DataDownloadContainer', 'AllMastersDownloadContainer'] as const)(
  '%s leads to the sign-in where nobody is signed in',
  (name) => {
    const Screen = downloads.screens![name]!() as () => React.ReactNode;
    render(
      <Provider store={store}>
        <Screen />
      </Provider>,
    );
    expect(goToSignIn).toHaveBeenCalledTimes(1);
    jest.mocked(goToSignIn).mockClear();
  },
);
