import { act, render, screen } from '@testing-library/react-native';

import { WebPage } from './WebPage';

const mockClear = jest.fn();
jest.mock('expo', () => ({ requireNativeModule: () => ({ clear: mockClear }) }));
jest.mock('react-native-webview', () => ({ WebView: 'WebView' }));

test('a page opens only once the last one is forgotten, and is forgotten when it closes', async () => {
  let forgotten = () => {};
  mockClear.mockImplementation(() => new Promise<void>((resolve) => (forgotten = resolve)));
  render(<WebPage address="https://example.org" />);
  expect(screen.toJSON()).toBeNull();
  await act(async () => forgotten());
  expect(screen.toJSON()).toMatchObject({ props: { source: { uri: 'https://example.org' } } });
  screen.unmount();
  expect(mockClear).toHaveBeenCalledTimes(2);
});
