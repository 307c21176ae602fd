import { fireEvent, render, screen } from '@testing-library/react-native';

import { setLanguage } from '@/base/texts';
import { beginAnew, goHome } from '@/routes';
import { store } from '@/state';

import { guarded } from './ScreenGuard';

jest.mock('@/base/log');
jest.mock('@/routes', () => ({ goHome: jest.fn(), beginAnew: jest.fn() }));

function Broken(): never {
  throw new Error('villageList is null');
}

test.each([
  ['en', /could not be shown/, 'Home', { userCode: 'KV101' }, goHome],
  ['hi', /खुल नहीं पाया/, /होम/, undefined, beginAnew],
] as const)(
  'a screen that fails says so in %s and has a way out',
  async (language, message, button, user, way) => {
    jest.spyOn(console, 'error').mockImplementation(() => {});
    await setLanguage(language);
    store.dispatch({ type: 'DO_LOGIN', payload: user });
    render(guarded({ children: <Broken />, route: { name: 'List' } }));
    expect(screen.getByText(message)).toBeTruthy();
    fireEvent.press(screen.getByText(button));
    expect(way).toHaveBeenCalledTimes(1);
  },
);
