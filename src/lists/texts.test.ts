import { store } from '@/state';

import { home } from './columns';
import type { ListedRecord, ListSituation } from './declaration';
import { find, keyOf, textsOf } from './texts';

interface Family extends ListedRecord {
  name?: string | null;
  nameHn?: string;
  number?: number | string;
}

test('names are found in any case and both languages, numbers as they are typed', () => {
  const families: Family[] = [
    { name: 'SITA DEVI', number: 'Ab12' },
    { name: 'Ram', nameHn: 'राम', number: 512 },
    { name: 'Kamla (Bai', number: 7 },
    { name: null },
  ];
  const search = { anyCase: ['name'], asTyped: ['number'] } as const;
  const found = (typed: string) => find(families, search, typed).map(({ number }) => number);
  expect(found('sita')).toEqual(['Ab12']);
  expect(found('Devi ')).toEqual(['Ab12']);
  expect(found('५१')).toEqual([512]);
  expect(found('रा')).toEqual([512]);
  expect(found('12')).toEqual(['Ab12', 512]);
  expect(found('ab12')).toEqual([]);
  expect(found('LA (b')).toEqual([7]);
  expect(found('.')).toEqual([]);
  expect(found('')).toHaveLength(4);
});

test('the texts of a record are worked out once, when it is first drawn', () => {
  const value = jest.fn(({ name }: Family) => name);
  const texts = textsOf<Family>(
    [
      { title: 'Name', value },
      { title: 'Number', value: 'number' },
    ],
    {} as ListSituation,
  );
  const sita: Family = { name: 'Sita', number: 0 };
  expect(value).not.toHaveBeenCalled();
  expect(texts(sita)).toEqual(['Sita', '0']);
  texts(sita);
  expect(value).toHaveBeenCalledTimes(1);
});

test('records without a number of their own stay apart', () => {
  const keys = [{ id: 0 }, { id: 0 }, { id: 7 }, { id: 0, rowKey: 99 }].map(keyOf);
  expect(new Set(keys).size).toBe(4);
});

test('on a Hindi screen a village bears the name that the phone knows, and is found by it', () => {
  const villagesList = [{ id: 4, label: 'Amarpur', labelHindi: 'अमरपुर' }];
  store.dispatch({ type: 'MASTER_CHANGED', payload: { villagesList } });
  const [near, far] = [
    { id: 1, villageId: '4', villageName: 'Amarpur' },
    { id: 2, villageId: 9, villageName: 'Belpani' },
  ];
  const [, village] = home;
  const shown = (record: object, language: 'hi' | 'en') =>
    (village!.value as (record: object, at: object) => string)(record, { language });
  expect([shown(near, 'hi'), shown(near, 'en'), shown(far, 'hi')]).toEqual(['अमरपुर', 'Amarpur', 'Belpani']);
  expect(shown({ villageList: [near] }, 'hi')).toBe('अमरपुर');
  expect(find([near, far], { anyCase: ['villageName'] }, 'अमर')).toEqual([near]);
});
