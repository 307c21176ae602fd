import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Provider } from 'react-redux';

import { setLanguage } from '@/base/texts';
import { store } from '@/state';

import { RecordList } from './RecordList';
import { approvedTab, pendingTab, reportTab } from './chain';
import type { ListDeclaration, ListedRecord } from './declaration';

interface Family extends ListedRecord {
  name: string;
}

const families: ListDeclaration<Family> = {
  title: 'Families',
  look: 'table',
  columns: [{ title: 'Name', value: 'name' }],
  taps: [{ open: 'edit' }],
  tabs: [pendingTab, approvedTab, reportTab],
  search: { anyCase: ['name'] },
};
const records: Family[] = [
  { id: 1, name: 'Sita', approvedLevelId: 1 },
  { id: 2, name: 'Radha', approvedLevelId: 8 },
];

test('a search that finds nothing under its tab says under which tab to look', async () => {
  await setLanguage('en');
  render(
    <Provider store={store}>
      <RecordList list={families} source={{ records, loading: false, refresh() {} }} onOpen={() => {}} />
    </Provider>,
  );
  const search = screen.getByPlaceholderText('Search');
  fireEvent.changeText(search, 'radha');
  await screen.findByText('Nothing found here. Look under "Approved".');
  fireEvent.press(screen.getByText('Approved'));
  await screen.findByText('Radha');
  fireEvent.changeText(search, 'Kamla');
  await screen.findByText('No Records Found');
});

test('tabs within a tab are looked through, too, and none is named that holds nothing', async () => {
  await setLanguage('en');
  const late = { title: 'Late', keep: ({ id }: Family) => id === 3 };
  const list = {
    ...families,
    tabs: [
      { title: 'Mine', tabs: [pendingTab, approvedTab] },
      { title: 'Others', tabs: [late] },
    ],
  };
  const show = (rows: readonly Family[]) => (
    <Provider store={store}>
      <RecordList list={list} source={{ records: rows, loading: false, refresh() {} }} onOpen={() => {}} />
    </Provider>
  );
  const { rerender } = render(show(records));
  fireEvent.changeText(screen.getByPlaceholderText('Search'), 'radha');
  await screen.findByText('Nothing found here. Look under "Approved".');
  rerender(show([...records, { id: 3, name: 'Radha Bai', approvedLevelId: 8 }]));
  await screen.findByText('Nothing found here. Look under "Approved / Others".');
  fireEvent.changeText(screen.getByPlaceholderText('Search'), '');
  rerender(show(records.slice(1)));
  await screen.findByText('Nothing here yet. Look under "Approved".');
});

test('where the server refuses an empty list, its words stand in place of the rows, and nothing is to be tried again', async () => {
  await setLanguage('en');
  const source = { records: [], loading: false, refresh() {}, problem: 'None for you', isRefused: true };
  render(
    <Provider store={store}>
      <RecordList list={families} source={source} onOpen={() => {}} onAdd={() => {}} />
    </Provider>,
  );
  await screen.findByText('None for you\n\nNothing here yet. Press "Add" to begin.');
  expect(screen.queryByText('Try again')).toBeNull();
});

test('a row that is older than her last save opens only once its list has come anew', async () => {
  await setLanguage('en');
  let come = () => {};
  const renew = jest.fn(() => new Promise<void>((resolve) => (come = resolve)));
  const opened = jest.fn();
  const list = { ...families, taps: [{ open: 'edit' as const }] };
  const show = (name: string, isNew = false) => (
    <Provider store={store}>
      <RecordList
        list={list}
        source={{
          records: [{ id: 1, name, approvedLevelId: 1 }],
          loading: false,
          refresh() {},
          renew: isNew ? () => undefined : renew,
        }}
        onOpen={({ name: now }) => opened(now)}
      />
    </Provider>
  );
  const { rerender } = render(show('Sita'));
  fireEvent.press(await screen.findByText('Sita'));
  // On a slow line that may take a minute: she can give it up, and nothing opens behind her back.
  fireEvent.press(screen.getByText('Stop waiting'));
  await act(async () => come());
  fireEvent.press(screen.getByText('Sita'));
  expect(opened).not.toHaveBeenCalled();
  rerender(show('Sita Bai', true));
  await act(async () => come());
  expect(opened.mock.calls).toEqual([['Sita Bai']]);
  fireEvent.press(screen.getByText('Sita Bai'));
  expect(opened).toHaveBeenCalledTimes(2);
});

test('a button under her finger stays the same one while its table begins to scroll sideways', async () => {
  await setLanguage('en');
  const list = {
    ...families,
    columns: [{ title: 'Name', value: 'name', width: 2, press: () => {} }],
  } as const;
  render(
    <Provider store={store}>
      <RecordList
        list={list}
        source={{ records: records.slice(0, 1), loading: false, refresh() {} }}
        onOpen={() => {}}
        actions={[{ icon: 'edit', name: 'Edit', press() {} }]}
      />
    </Provider>,
  );
  const buttons = () => ['Sita', 'Edit'].map((name) => screen.getByText(name));
  await screen.findByText('Edit');
  const before = buttons();
  fireEvent.scroll(screen.getByText('Name'), {
    nativeEvent: { contentOffset: { x: 8, y: 0 }, layoutMeasurement: { width: 360, height: 640 } },
  });
  expect(buttons().map((button, place) => button === before[place])).toEqual([true, true]);
});
