import { act, renderHook } from '@testing-library/react-native';

import { store } from '@/state';
import { AnmRepository, KorvelRepository, startDataSource } from '@/store';

import type { Person } from './people';
import {
  filterBYDb,
  filterBYDbAnm,
  searchOfEntryForms,
  searchOfKorvelList,
  usePeopleSearch,
} from './peopleSearch';

const lata: Person = { id: 123, userId: 123, userCode: 'K1', name: 'Lata Sahu' };
const gita: Person = { id: 456, userId: 456, userCode: 'K2', name: 'Gita' };

beforeAll(async () => {
  await startDataSource();
  store.dispatch({ type: 'DO_LOGIN', payload: { userCode: 'U' } });
  const row = (id: number, userCode: string, json: string) => ({
    id,
    name: 'LIST',
    userCode,
    json,
    sync_status: 1,
  });
  await KorvelRepository.storeRows([
    { ...row(123, 'U', JSON.stringify(lata)), korvelId: 123 },
    { ...row(456, 'somebody else', JSON.stringify(gita)), korvelId: 456 },
    row(789, 'U', '{ cut off'),
  ]);
  await AnmRepository.storeRows([row(1, 'U', JSON.stringify({ userCode: 'A', name: 'Rosy Minj' }))]);
});

test.each<[string, typeof filterBYDb, string[] | undefined]>([
  ['lata sahu', filterBYDb, ['Lata Sahu']],
  ['123', filterBYDb, ['Lata Sahu']],
  ['L_ta%', filterBYDb, ['Lata Sahu']],
  ['Lata', filterBYDb, []],
  ['Gita', filterBYDb, []],
  ["x' OR 1=1 --", filterBYDb, []],
  ['L%', filterBYDb, undefined],
  ['Rosy%', filterBYDbAnm, ['Rosy Minj']],
  ['Ros%', filterBYDbAnm, undefined],
])('the search of her stored rows for "%s"', async (text, search, names) => {
  expect((await search(text))?.map(({ name }) => name)).toEqual(names);
});

test('only the list behind the tiles finds a user id, and only some roles search the stored rows', () => {
  expect(searchOfKorvelList.filter?.([lata, gita], '45')).toEqual([]);
  expect(searchOfKorvelList.filter?.([lata, { ...lata }], 'sahu')).toEqual([lata]);
  expect(searchOfEntryForms(5, 1).filter?.([lata, gita], '45')).toEqual([gita]);
  expect(searchOfEntryForms(5, 1).stored).toBeUndefined();
  expect(searchOfEntryForms(11, 1)).toEqual({ stored: filterBYDb });
  expect(searchOfEntryForms(8, 12)).toEqual({ filter: expect.any(Function), stored: filterBYDbAnm });
});

test('a late search replaces neither a newer one nor the whole list', async () => {
  const answers: ((found: Person[]) => void)[] = [];
  const stored = () => new Promise<Person[]>((answer) => answers.push(answer));
  const { result } = renderHook(() => usePeopleSearch([lata, gita], { stored }));
  const type = (text: string) => act(() => result.current.searchFilterFunction(text));
  type('Lata%');
  type('Gita');
  await act(async () => answers[1]!([gita]));
  await act(async () => answers[0]!([lata]));
  expect(result.current.shown).toEqual([gita]);
  type('Lata%');
  type('');
  await act(async () => answers[2]!([lata]));
  expect(result.current.shown).toEqual([lata, gita]);
});
