import { AppOkAlert } from '@/base/alerts';
import { t } from '@/base/texts';
import { network } from '@/platform/network';
import { listRecords, tryList } from '@/records/lists';
import { ListFailure } from '@/records/recent';

import { loadChildren } from './loadChildren';

jest.mock('@/base/alerts');
jest.mock('@/records/lists', () => ({
  ...jest.requireActual('@/records/lists'),
  listRecords: jest.fn(),
  tryList: jest.fn(),
}));
beforeEach(() => jest.mocked(AppOkAlert).mockClear());

const fails = () => Promise.reject(new Error('broken'));
const busy = async () => new ListFailure('Busy now');
const hasNone = async () => new ListFailure('No Records Found', { status: 'EXPECTATION_FAILED' }, true);
const none = async () => [];
const one = async () => [{ rowKey: 1, sync_status: 1 }];

test.each([
  ['An error occurred while fetching child data.', true, fails, none, false],
  ['Unable to fetch child data from server.', true, busy, none, false],
  ['Unable to fetch child data from server.', true, busy, one, true],
  ['An error occurred while fetching offline data.', false, fails, fails, false],
  ['No offline child data found.', false, fails, none, false],
  ['', false, fails, one, true],
  ['', true, async () => undefined, none, true],
  ['', true, hasNone, none, true],
])('she reads "%s" (online: %s)', async (message, connected, refresh, read, opens) => {
  jest.spyOn(network, 'state').mockResolvedValue({ connected });
  jest.mocked(tryList).mockImplementation(refresh);
  jest.mocked(listRecords).mockImplementation(read);
  expect(await loadChildren()).toBe(opens);
  const said = jest.mocked(AppOkAlert).mock.calls.map(([text]) => text);
  expect(said).toEqual(message ? [t(message)] : []);
});
