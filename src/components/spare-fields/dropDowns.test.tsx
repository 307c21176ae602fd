import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';

import { setLanguage } from '@/base/texts';

import { AppDropDown } from './AppDropDown';
import { AppDropDownFamilyStatusSelect } from './AppDropDownFamilyStatusSelect';
import { AppDropDownNew, type DropDownHandle } from './AppDropDownNew';

beforeEach(() => setLanguage('en'));

describe('drop-downs', () => {
  it('hand back the position in the whole list after a search, and forget the choice on reset', () => {
    const onSelect = jest.fn();
    const field = createRef<DropDownHandle>();
    const view = render(<AppDropDownNew label="Village" refs={field} onSelect={onSelect} />);
    // The items of a form often arrive after it is drawn.
    view.rerender(
      <AppDropDownNew label="Village" refs={field} onSelect={onSelect} items={['Rampur', 'Shivpuri']} />,
    );
    fireEvent.press(screen.getByLabelText('Village'));
    fireEvent.changeText(screen.getByLabelText('Search'), 'shiv');
    expect(screen.queryByLabelText('Rampur')).toBeNull();
    fireEvent.press(screen.getByLabelText('Shivpuri'));
    expect(onSelect.mock.calls).toEqual([['Shivpuri', 1]]);
    expect(screen.getByText('Shivpuri')).toBeTruthy();
    act(() => field.current?.reset());
    expect(screen.getByText('Select an option')).toBeTruthy();
  });

  it('never give the placeholder as a value', () => {
    const changeText = jest.fn();
    render(
      <AppDropDown
        label="Sex"
        placeholder="Choose"
        items={[{ label: 'Female', value: 'F' }]}
        changeText={changeText}
      />,
    );
    fireEvent.press(screen.getByLabelText('Sex'));
    expect(screen.getAllByText('Choose')).toHaveLength(1);
    fireEvent.press(screen.getByLabelText('Female'));
    expect(changeText.mock.calls).toEqual([['F']]);
  });

  it('give the ticked family statuses in the order of the ticks and in the language of the screen', async () => {
    const [labels, items, close] = [jest.fn(), jest.fn(), jest.fn()];
    const select = (list: { id: number; label: string; labelHindi: string }[]) => (
      <AppDropDownFamilyStatusSelect
        items={list}
        setServicesSelected={labels}
        setStatusSelected={items}
        setModalVisible={close}
      />
    );
    const [poor, widow, hidden] = [
      { id: 1, label: 'Poor', labelHindi: 'गरीब' },
      { id: 2, label: 'Widow', labelHindi: 'विधवा' },
      { id: 7, label: 'Hidden', labelHindi: 'छिपा' },
    ];
    render(select([])).rerender(select([poor!, widow!, hidden!]));
    fireEvent.press(screen.getByLabelText('Pick Items'));
    expect(screen.queryByLabelText('Hidden')).toBeNull();
    fireEvent.press(screen.getByLabelText('Widow'));
    await act(() => setLanguage('hi'));
    fireEvent.press(screen.getByLabelText('गरीब'));
    expect(labels).toHaveBeenLastCalledWith(['विधवा', 'गरीब']);
    expect(items).toHaveBeenLastCalledWith([widow, poor]);
    fireEvent.press(screen.getByLabelText('ठीक है'));
    expect(close).toHaveBeenCalledWith(false);
  });
});
