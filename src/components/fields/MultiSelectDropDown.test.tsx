import { fireEvent, render, screen } from '@testing-library/react-native';

import { setLanguage } from '@/base/texts';

import { MultiSelectDropDown } from './MultiSelectDropDown';

jest.mock('@expo/vector-icons/Feather', () => () => null);

const wards = [1, 2].map((id) => ({ id, label: `Ward ${id}` }));
const clusters = [{ id: 30, label: 'Bazar' }];

beforeAll(() => setLanguage('en'));

test('it reports wards in the order of the list, and tags at its button but not when the list is only closed', () => {
  const told = { setServicesSelected: jest.fn(), callWardTag: jest.fn(), setModalVisible: jest.fn() };
  render(<MultiSelectDropDown items={wards} items2={clusters} {...told} />);
  const press = (role: string, name: string) => fireEvent.press(screen.getByRole(role, { name }));
  press('combobox', 'Select Cluster');
  press('radio', 'Bazar');
  press('combobox', 'Pick Items');
  press('checkbox', 'Ward 2');
  press('checkbox', 'Ward 1');
  expect(told.setServicesSelected).toHaveBeenLastCalledWith(wards);
  press('button', 'Close');
  expect(told.callWardTag).not.toHaveBeenCalled();

  press('combobox', 'Pick Items');
  press('button', 'Tag');
  expect(told.setModalVisible).toHaveBeenCalledWith(false);
  expect(told.callWardTag.mock.calls).toEqual([[[2, 1], 30]]);
});
