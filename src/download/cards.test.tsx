import { render, screen } from '@testing-library/react-native';

import { setLanguage } from '@/base/texts';

import { DownloadPlainPanel, DownloadStatusPanel } from './cards';

jest.mock('@/components/theme/Icon', () => ({ Icon: () => null }));

beforeAll(() => setLanguage('en'));

test.each([
  ['0', 'DataInitiated', 'Data'],
  ['YES', 'Data downloading', 'Data downloading'],
  ['NO', 'Downloaded', 'Data'],
] as const)('in state %s the panels say "%s" and "%s"', (state, status, plain) => {
  const setEligible = jest.fn();
  const at = (id: number | string) => ({ downloadingMaster: state, count: { id, name: '' }, setEligible });
  render(<DownloadPlainPanel {...at(37)} />);
  expect(screen.getByText(plain)).toBeTruthy();
  render(<DownloadStatusPanel {...at(36)} />);
  expect(screen.getByText(status)).toBeTruthy();
  expect(setEligible).not.toHaveBeenCalled();
  screen.rerender(<DownloadStatusPanel {...at('37')} />);
  expect(setEligible.mock.calls).toEqual([[true]]);
});
