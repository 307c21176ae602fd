import { fireEvent, render, screen } from '@testing-library/react-native';
import { Provider } from 'react-redux';

import { setLanguage } from '@/base/texts';
import { Icon } from '@/components/theme/Icon';
import { kinds } from '@/features/kinds';
import { network } from '@/platform/network';
import { store } from '@/state';

import { DataUploadContainer } from './DataUploadContainer';
import { uploadAll } from './upload';
import { useWaiting, type WaitingRecord } from './useWaiting';

jest.mock('./upload');
jest.mock('./useWaiting');
jest.mock('./WaitingFiles', () => ({ useWaitingFiles: () => [], WaitingFiles: () => null }));

const page = () => (
  <Provider store={store}>
    <DataUploadContainer />
  </Provider>
);
const holds = (waiting: readonly WaitingRecord[]) =>
  jest.mocked(useWaiting).mockReturnValue({ user: '', counts: new Map(), waiting });

test('a record that stayed behind and has been found since is no longer said to have failed', async () => {
  await setLanguage('en');
  jest.spyOn(network, 'state').mockResolvedValue({ connected: true });
  const row = { kind: kinds[0]!, rowKey: 5 };
  const left = [{ ...row, reason: { message: 'No answer' } }];
  jest.mocked(uploadAll).mockResolvedValue({ sent: 0, left, refreshed: Promise.resolve() });
  holds([{ ...row, owner: '', enteredAt: new Date(), asks: undefined, isEdit: true, mayHaveArrived: false }]);
  render(page());
  fireEvent.press(screen.getByText('Sync Data'));
  await screen.findByText(/could not be sent/);
  expect(screen.queryByText('Everything has been sent')).toBeNull();

  holds([]);
  screen.rerender(page());
  expect(screen.getByText('Everything has been sent')).toBeTruthy();
  expect(screen.queryByText(/could not be sent/)).toBeNull();
});

test('what waits can be corrected; what never went out or was refused can be deleted', async () => {
  await setLanguage('en');
  const kind = kinds.find(({ entity }) => entity === 'FamilyRegistration')!;
  const buttons = (more: Partial<WaitingRecord>, marks = {}) => {
    const record = { id: 0, rowKey: 5, sync_status: 0, ...marks };
    const row = { kind, rowKey: 5, owner: '', enteredAt: new Date(), asks: undefined, isEdit: false };
    holds([{ ...row, mayHaveArrived: false, record, ...more }]);
    const { unmount } = render(page());
    const shown = ['Correct', 'It is in my list', 'Leave it', 'Delete'].filter((name) =>
      screen.queryByText(name),
    );
    unmount();
    return shown;
  };
  expect(buttons({})).toEqual(['Correct', 'Delete']);
  expect(buttons({}, { unanswered: true })).toEqual(['Correct']);
  expect(buttons({ isEdit: true })).toEqual(['Correct']);
  expect(buttons({ isEdit: true, refusal: 'No' })).toEqual(['Correct', 'Delete']);
  expect(buttons({ refusal: 'Is it there?', asks: 'arrived' }, { unanswered: true })).toEqual([
    'It is in my list',
  ]);
  const refusedAfterLoss = { refusal: 'No', mayHaveArrived: true };
  expect(buttons(refusedAfterLoss)).toEqual(['Correct', 'It is in my list', 'Delete']);
  // Where there is no list to look in, nothing tells that it can go.
  const unlisted = kinds.find(({ entity }) => entity === 'Assessment')!;
  expect(buttons({ ...refusedAfterLoss, kind: unlisted })).toEqual(['Correct', 'Leave it']);
});

test('a record that was entered for somebody else names her, or else shows her code', async () => {
  await setLanguage('en');
  const row = { kind: kinds[0]!, rowKey: 5, enteredAt: new Date(), asks: undefined, isEdit: false };
  const says = (whose: Pick<WaitingRecord, 'owner' | 'ownerName'>) => {
    holds([{ ...row, mayHaveArrived: false, ...whose }]);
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
