import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { Provider } from 'react-redux';

import { shownAlert } from '@/base/alerts';
import { setLanguage } from '@/base/texts';
import { Icon } from '@/components/theme/Icon';
import { kinds } from '@/features/kinds';
import { network } from '@/platform/network';
import { store } from '@/state';

import { DataUploadContainer } from './DataUploadContainer';
import { isUploading, uploadAll, type UploadReport } from './upload';
import { useWaiting, type WaitingRecord } from './useWaiting';

jest.mock('./upload');
jest.mock('./useWaiting', () => ({ ...jest.requireActual('./useWaiting'), useWaiting: jest.fn() }));
jest.mock('./WaitingFiles', () => ({ useWaitingFiles: () => [], WaitingFiles: () => null }));

const page = () => (
  <Provider store={store}>
    <DataUploadContainer />
  </Provider>
);
const holds = (waiting: readonly WaitingRecord[]) =>
  jest.mocked(useWaiting).mockReturnValue({ user: '', counts: new Map(), waiting });

test('of a record that stayed behind the page says how it stands now: sent without an answer, then found', async () => {
  await setLanguage('en');
  jest.spyOn(network, 'state').mockResolvedValue({ connected: true });
  const row = { kind: kinds[0]!, rowKey: 5 };
  const left = [{ ...row, reason: { message: 'Waits for the family' } }];
  jest.mocked(uploadAll).mockResolvedValue({ sent: 2, left, refreshed: Promise.resolve() });
  const waiting = { ...row, owner: '', enteredAt: new Date(), standing: 'neverSent', isEdit: false } as const;
  holds([waiting]);
  render(page());
  fireEvent.press(screen.getByText('Sync Data'));
  await screen.findByText(/could not be sent/);
  expect(screen.getByText('2 records were sent.')).toBeTruthy();
  expect(screen.queryByText('Everything has been sent')).toBeNull();
  expect(screen.getByText('Waits for the family')).toBeTruthy();

  holds([{ ...waiting, standing: 'unanswered' }]);
  screen.rerender(page());
  expect(screen.queryByText('Waits for the family')).toBeNull();
  expect(screen.getByText(/did not say whether it has the record/)).toBeTruthy();

  holds([]);
  screen.rerender(page());
  expect(screen.getByText('Everything has been sent')).toBeTruthy();
  // There were three.
  expect(screen.queryByText(/records (were|could not be) sent/)).toBeNull();
});

test('what waits has the buttons of its standing; what no form opens cannot be corrected', async () => {
  await setLanguage('en');
  const kind = kinds.find(({ entity }) => entity === 'FamilyRegistration')!;
  const buttons = (standing: WaitingRecord['standing'], more: Partial<WaitingRecord> = {}) => {
    const record = { id: 0, rowKey: 5, sync_status: 0 };
    holds([{ kind, rowKey: 5, owner: '', enteredAt: new Date(), isEdit: false, record, standing, ...more }]);
    const { unmount } = render(page());
    const names = /^(Send again|Send all the same|Correct|It is in my list|Leave it|Delete)$/;
    const shown = screen.queryAllByText(names).map(({ props }) => [props.children].flat().join(''));
    unmount();
    return shown;
  };
  expect(buttons('refusedInDoubt')).toEqual(['Correct', 'It is in my list', 'Delete']);
  expect(buttons('refusedUnlisted')).toEqual(['Correct', 'Leave it']);
  expect(buttons('anyway', { isEdit: true })).toEqual(['Send all the same', 'Correct', 'Delete']);
  expect(buttons('arrived')).toEqual(['Send again', 'It is in my list']);
  expect(buttons('neverSent', { record: undefined })).toEqual(['Delete']);
  expect(buttons('unanswered', { record: undefined })).toEqual([]);
});

test('a record that was entered for somebody else names her, or else shows her code', async () => {
  await setLanguage('en');
  const row = { kind: kinds[0]!, rowKey: 5, enteredAt: new Date(), isEdit: false };
  const says = (whose: Pick<WaitingRecord, 'owner' | 'ownerName'>) => {
    holds([{ ...row, standing: 'neverSent', ...whose }]);
    const { unmount } = render(page());
    const said = ['Lata Sahu', '61000003'].filter((who) => screen.queryByText(`Entered for ${who}`));
    unmount();
    return said;
  };
  expect([
    says({ owner: '61000003', ownerName: 'Lata Sahu' }),
    says({ owner: '61000003' }),
    says({ owner: '' }),
  ]).toEqual([['Lata Sahu'], ['61000003'], []]);
});

test('back from a form, she sees the upload go on that she began before, and what comes of it', async () => {
  await setLanguage('en');
  const row = { kind: kinds[0]!, rowKey: 5 };
  let end = (_report: UploadReport) => {};
  jest.mocked(isUploading).mockReturnValueOnce(true);
  jest.mocked(uploadAll).mockImplementationOnce((_kinds, _user, onProgress) => {
    onProgress?.(0.4);
    return new Promise((resolve) => (end = resolve));
  });
  holds([{ ...row, owner: '', enteredAt: new Date(), standing: 'neverSent', isEdit: false }]);
  render(page());
  await screen.findByText('Sending: 40%');
  await act(async () =>
    end({ sent: 3, left: [{ ...row, reason: { message: 'Too busy' } }], refreshed: Promise.resolve() }),
  );
  expect(screen.getByText('3 records were sent.')).toBeTruthy();
  expect(screen.getByText('Too busy')).toBeTruthy();
});

test('nothing says that all is sent before the phone has been read', async () => {
  await setLanguage('en');
  jest.mocked(useWaiting).mockReturnValue(undefined);
  render(page());
  const sign = () => screen.UNSAFE_getAllByType(Icon)[0]!.props.name;
  expect(sign()).toBe('upload-cloud');
  expect(screen.queryByText('Everything has been sent')).toBeNull();
  holds([]);
  screen.rerender(page());
  expect(sign()).toBe('check-circle');
  expect(screen.getByText('Everything has been sent')).toBeTruthy();
});

test('the cards keep their order, whenever their kinds are downloaded', async () => {
  await setLanguage('en');
  holds([]);
  render(page());
  const titles = screen.getAllByText(/^(ANC Details|Home Visit|Home Survey) Registration$/);
  expect(titles.map(({ props }) => String(props.children).split(' ')[1])).toEqual([
    'Details',
    'Visit',
    'Survey',
  ]);
});

test('what she has decided to leave neither waits nor has failed, and is not doubled without a word', async () => {
  await setLanguage('en');
  const row = { kind: kinds[0]!, rowKey: 5 };
  const left = [{ ...row, reason: { message: 'No answer' } }];
  jest.mocked(uploadAll).mockClear().mockResolvedValue({ sent: 0, left, refreshed: Promise.resolve() });
  const shared = { owner: '', enteredAt: new Date(), isEdit: false };
  const due = { kind: kinds[1]!, rowKey: 6, standing: 'neverSent', ...shared } as const;
  holds([{ ...row, ...shared, standing: 'stays' }, due]);
  render(page());
  expect(screen.getByText(/^1 record.* waiting on this phone$/)).toBeTruthy();
  await act(async () => fireEvent.press(screen.getByText('Sync Data')));
  expect(uploadAll).toHaveBeenCalledTimes(1);
  expect(screen.queryByText(/could not be sent/)).toBeNull();

  holds([{ ...row, ...shared, standing: 'stays' }]);
  screen.rerender(page());
  expect(screen.getByText('Everything has been sent')).toBeTruthy();
  fireEvent.press(screen.getByText('Send again'));
  await waitFor(() => expect(shownAlert.get()?.message).toMatch(/may be there twice/));
  expect(uploadAll).toHaveBeenCalledTimes(1);
});
