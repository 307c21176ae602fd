import { AppOkAlert } from '@/base/alerts';
import { setLanguage } from '@/base/texts';
import type { FormMode, Hand } from '@/forms/declaration';
import { api } from '@/server/api';

import { onVerifyAbha } from './abha';
import type { Family } from './family';

jest.mock('@/base/alerts', () => ({ AppOkAlert: jest.fn((_, afterOk?: () => void) => afterOk?.()) }));
jest.mock('@/records/lists', () => ({ listRecords: async () => [{ familyMbrId: '2000005' }] }));

test.each<[FormMode, number | null, string, boolean]>([
  ['new', 2000005, 'Verified with Family Member Id 2000005', true],
  ['new', 2000099, 'Verified with Family Member Id 2000099', false],
  ['new', null, 'Verified', false],
  ['edit', 2000005, 'Verified with Family Member Id 2000005', false],
])('a number in a form (%s) that is held by %s', async (mode, familyMbrId, message, isEmptied) => {
  await setLanguage('en');
  jest
    .spyOn(api.user, 'getVerifyAbha')
    .mockResolvedValue({ status: 'OK', message: 'Verified', data: { familyMbrId } });
  const set = jest.fn();
  await onVerifyAbha({ values: { abhaNumber: '91' }, mode, set } as unknown as Hand<Family, unknown>);
  expect(AppOkAlert).toHaveBeenLastCalledWith(message, expect.any(Function));
  expect(set.mock.calls).toEqual(isEmptied ? [[{ abhaNumber: null }]] : []);
});

test.each([
  ['Somebody has this number', /^This ABHA number is already registered/],
  ['यह नंबर दर्ज है', /^यह नंबर दर्ज है /],
])(
  'on a Hindi screen English words of the server give way to those of the app: "%s"',
  async (message, told) => {
    await setLanguage('hi');
    jest
      .spyOn(api.user, 'getVerifyAbha')
      .mockResolvedValue({ status: 'OK', message, data: { familyMbrId: 5 } });
    await onVerifyAbha({ values: { abhaNumber: '91' }, mode: 'edit' } as unknown as Hand<Family, unknown>);
    expect(AppOkAlert).toHaveBeenLastCalledWith(expect.stringMatching(told), expect.any(Function));
  },
);
