import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { setLanguage } from '@/base/texts';

import { KitProvider, type KitValues } from '../kit';

import { DateField } from './AppDateTimePicker';
import { AppTextField } from './AppTextField';
import { LiveInput } from './LiveInput';
import { ReportFilter } from './ReportFilter';

jest.mock('@/base/log');

beforeEach(() => setLanguage('en'));

const pick = (field: string, row: string) => {
  fireEvent.press(screen.getByLabelText(field));
  fireEvent.press(screen.getByLabelText(row));
};

describe('the Aadhaar field', () => {
  const setUp = (value: string, decryptAadhaar: KitValues['decryptAadhaar']) => {
    const onChange = jest.fn();
    function Form() {
      const [number, setNumber] = useState(value);
      return (
        <KitProvider
          value={{ decryptAadhaar, locationTypesList: [], blockTypesList: [], openNotifications: () => {} }}
        >
          <AppTextField
            title="Aadhaar"
            value={number}
            onChangeText={(text) => {
              onChange(text);
              setNumber(text);
            }}
            enablePassword
            secureTextEntry
            formData={{ encrAadharNo: 'cipher' }}
          />
        </KitProvider>
      );
    }
    render(<Form />);
    const field = () => screen.getByLabelText('Aadhaar').props;
    const press = (eye: string) => act(async () => fireEvent.press(screen.getByLabelText(eye)));
    return { onChange, field, press };
  };

  it('shows the clear number for as long as it is asked for, and the form keeps the encrypted one', async () => {
    const decrypt = jest.fn(async () => '234567890123');
    const { onChange, field, press } = setUp('cipher', decrypt);
    expect(field().value).not.toContain('cipher');
    await press('Show what is hidden');
    expect(decrypt).toHaveBeenCalledWith('cipher');
    expect(field().value).toBe('234567890123');
    await press('Hide');
    expect(field().value).toMatch(/^•+$/);
    expect(decrypt).toHaveBeenCalledTimes(1);
    expect(onChange).not.toHaveBeenCalled();
  });

  it.each([
    ['a reply without the number', async () => undefined],
    ['a failing request', () => Promise.reject(new Error())],
  ])('stays as it was after %s', async (_, decrypt) => {
    const { onChange, field, press } = setUp('cipher', decrypt);
    await press('Show what is hidden');
    expect(field().value).toMatch(/^•+$/);
    expect(onChange).not.toHaveBeenCalled();
  });

  it('takes what is typed over an encrypted number as a new one, and asks the server nothing about it', async () => {
    const decrypt = jest.fn();
    const { onChange, field, press } = setUp('cipher', decrypt);
    fireEvent.changeText(screen.getByLabelText('Aadhaar'), `${field().value}9`);
    expect(onChange).toHaveBeenLastCalledWith('9');
    expect(field()).toMatchObject({ value: '9', secureTextEntry: false });
    await press('Hide');
    expect(field()).toMatchObject({ value: '9', secureTextEntry: true });
    expect(decrypt).not.toHaveBeenCalled();
  });

  it('gives a shown number that she corrects no old digits back, which would move her cursor', async () => {
    let held: string | number = 'cipher';
    const text = { read: () => held as string, follow: () => () => {} };
    const lists = { locationTypesList: [], blockTypesList: [] };
    render(
      <KitProvider value={{ ...lists, decryptAadhaar: async () => '234567890123', openNotifications() {} }}>
        <AppTextField title="Aadhaar" text={text} encCode="cipher" enablePassword secureTextEntry showsEnd />
      </KitProvider>,
    );
    const written = () => screen.UNSAFE_getByType(LiveInput).props.text.read();
    expect(written()).toMatch(/^•+$/);
    await act(async () => fireEvent.press(screen.getByLabelText('Show what is hidden')));
    expect(written()).toBe('234567890123');
    // A browser writes the text before the field is drawn without its cipher.
    for (held of ['23467890123', 23467890123]) expect(written()).toBe('23467890123');
  });

  it.each([
    ['text', { value: '700012345678' }],
    ['number', { value: 700012345678 }],
  ])('can leave the last four digits of a %s readable, and all while she types', async (_, held) => {
    const change = jest.fn();
    const eye = {
      enablePassword: true,
      secureTextEntry: true,
      showsEnd: true,
      formData: { encrAadharNo: 'x' },
    };
    render(<AppTextField title="Aadhaar" onChangeText={change} {...(held as object)} {...eye} />);
    const field = screen.getByLabelText('Aadhaar');
    expect(field.props.value).toBe('••••••••5678');
    fireEvent(field, 'focus');
    expect(field.props.value).toBe('700012345678');
    fireEvent(field, 'blur');
    await act(async () => fireEvent.press(screen.getByLabelText('Show what is hidden')));
    expect(field.props.value).toBe('700012345678');
    expect(change).not.toHaveBeenCalled();
  });
});

test('a date is kept as year, month, day and read as day, month, year', () => {
  const onChange = jest.fn();
  render(<DateField title="Visit" value="2024-06-09" to="2024-06-10" onChange={onChange} />);
  expect(screen.getByText('09-06-2024')).toBeTruthy();
  fireEvent.press(screen.getByLabelText('Visit'));
  expect(screen.getByLabelText('11 June 2024')).toBeDisabled();
  fireEvent.press(screen.getByLabelText('10 June 2024'));
  expect(onChange).not.toHaveBeenCalled();
  fireEvent.press(screen.getByLabelText('OK'));
  expect(onChange.mock.calls).toEqual([['2024-06-10']]);
});

test('another year clears the months of the year before, and a failing host does not stop the filter', () => {
  const told: unknown[] = [];
  const tell = (name: string) => (value?: unknown) => told.push([name, value]);
  render(
    <ReportFilter
      allFinancialYear={[
        { id: 11, label: '2023-24' },
        { id: 12, label: '2024-25' },
      ]}
      allFinancialMonths={[{ id: 5, label: 'May' }]}
      masterQuarter={[{ id: 4, label: 'Quarter 4' }]}
      isQuater={false}
      setIsQuater={tell('isQuarter')}
      setFinYearIds={tell('years')}
      setMonIds={tell('months')}
      getMonthsByYear={() => {
        throw new Error();
      }}
      fetchFilteredData={tell('fetch')}
    />,
  );
  pick('Quarter', 'Quarter 4');
  pick('Financial Year', '2024-25');
  fireEvent.press(screen.getByLabelText('Submit'));
  expect(told).toEqual([
    ['isQuarter', true],
    ['months', [1, 2, 3]],
    ['isQuarter', false],
    ['years', [12]],
    ['months', []],
    ['fetch', undefined],
  ]);
  expect(screen.queryByText('Quarter 4')).toBeNull();
});
