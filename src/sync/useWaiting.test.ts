import { setTimeout } from 'node:timers/promises';

import { act, renderHook, waitFor } from '@testing-library/react-native';

import type { RecordKind } from '@/records/kinds';
import { tellLists } from '@/records/lists';
import { startDataSource } from '@/store';
import { keepUnsentRow } from '@/store/road';

import { takeOverOlderRows } from './olderRows';
import { useWaiting } from './useWaiting';

jest.mock('./olderRows');

const save: RecordKind['save'] = async () => ({ message: '' });
const family: RecordKind = { title: 'Family Registration', entity: 'FamilyRegistration', save };
const births: RecordKind = { title: 'Child Birth Details', entity: 'BirthRegistration', save };
const kinds = [family, births];

test('a list that comes in while the page opens does not make it say that nothing waits', async () => {
  await startDataSource();
  await keepUnsentRow(family, { values: { userCode: 'W', json: '{"name":"Kamla"}' }, enteredBy: 'W' });
  let begin = () => {};
  jest.mocked(takeOverOlderRows).mockReturnValue(new Promise<void>((resolve) => (begin = resolve)));
  const { result } = renderHook(() => useWaiting(kinds, 'W'));
  await act(async () => {
    tellLists(births);
    await setTimeout(50);
  });
  expect(result.current?.waiting).toBeUndefined();
  begin();
  await waitFor(() => expect(result.current?.waiting).toMatchObject([{ record: { name: 'Kamla' } }]));
});
