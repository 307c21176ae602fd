import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { shownAlert } from '@/base/alerts';
import { setLanguage } from '@/base/texts';

import { PickerHost } from './PickerHost';
import { openPicker, type DatedItem, type PickerName, type PickerOptions } from './openPicker';

const methods: DatedItem[] = [
  { id: 1, label: 'Male Sterilization', labelHindi: 'पुरुष नसबंदी' },
  { id: 5, label: 'Condom', labelHindi: 'कंडोम' },
  { id: 6, label: 'Antara', labelHindi: 'अंतरा' },
];

beforeEach(async () => {
  jest.useFakeTimers({ now: new Date(2024, 5, 20, 12) });
  await setLanguage('en');
  render(<PickerHost />);
});

const picked = jest.fn();
const open = (options: Partial<PickerOptions<DatedItem>> = {}, name: PickerName = 'PickerModalContainer') => {
  picked.mockClear();
  act(() => {
    void openPicker(name, { title: 'Methods', items: methods, ...options }).then(picked);
  });
};
const press = (name: string) => fireEvent.press(screen.getByLabelText(name));
const submit = async () => {
  press('Submit');
  await act(async () => {});
  return picked.mock.calls[0]?.[0] as DatedItem[] | undefined;
};
const ids = (items?: DatedItem[]) => items?.map(({ id }) => id);

test('searching keeps the ticks made before, and finds Hindi names by their English ones', async () => {
  open({ checked: ['5'] });
  press('Antara');
  await act(() => setLanguage('hi'));
  fireEvent.changeText(screen.getByPlaceholderText('खोजें'), 'MALE st');
  expect(screen.queryByLabelText('कंडोम')).toBeNull();
  press('पुरुष नसबंदी');
  await act(() => setLanguage('en'));
  expect(ids(await submit())).toEqual([1, 5, 6]);
});

test('leaving without confirming changes nothing, and nothing ticked is an answer', async () => {
  open({ checked: [5] });
  press('Back');
  await act(async () => {});
  expect(picked).toHaveBeenCalledWith(undefined);

  open({ checked: [5], asTicked: true });
  press('Male Sterilization');
  press('Back');
  await act(() => jest.advanceTimersByTimeAsync(300));
  expect(picked).not.toHaveBeenCalled();
  const [leave, keep] = shownAlert.get()!.buttons;
  act(() => keep!.onPress!());
  await act(async () => {});
  expect(ids(picked.mock.calls[0][0])).toEqual([5, 1]);
  expect(leave!.label).toBe('Leave without it');
  shownAlert.set(undefined);
  expect(screen.queryByLabelText('Antara')).toBeNull();

  open({ checked: [5] });
  press('Condom');
  expect(await submit()).toEqual([]);
});

test('a method that needs a date asks for it, and the date belongs to that method', async () => {
  open({ showDate: true }, 'PickerModalSymptomsContainerEcTrack');
  press('Condom');
  expect(screen.queryByText('Select Date: Condom')).toBeNull();
  press('Male Sterilization');
  expect(screen.getByText('Select Date: Male Sterilization')).toBeTruthy();
  fireEvent.press(screen.getByText('18'));
  press('OK');
  press('Antara');
  press('Cancel');
  expect(await submit()).toEqual([{ ...methods[0], conMethodDate: '2024-06-18' }, methods[1], methods[2]]);
});

test('more is learnt about an item when it is ticked, not when it is unticked', async () => {
  const onTick = jest.fn(async () => ({ label: 'Condom, free' }));
  open({ onTick });
  press('Condom');
  await act(async () => {});
  press('Condom, free');
  expect(onTick).toHaveBeenCalledTimes(1);
  press('Condom, free');
  expect((await submit())?.[0]).toMatchObject({ id: 5, label: 'Condom, free' });
});

test('a single choice closes with its tap, and trainers of one name are told apart by their codes', async () => {
  const trainers = [
    { id: 1, label: 'Sunita', userCode: 'KS1' },
    { id: 2, label: 'Sunita', trainerCode: 'KS2' },
  ];
  open({ items: trainers, isCheckable: false }, 'PickerModalTrainers');
  press('Sunita - (KS2)');
  await act(async () => {});
  expect(picked).toHaveBeenCalledWith([trainers[1]]);
});
