import { renderHook } from '@testing-library/react-native';

import { useAsTheyStand } from './asTheyStand';
import type { RecordModeEntry } from './chain';
import { pendingRecords } from './pending';
import { noteLatest } from './shown';

const mode = { modeId: 2, key: 'family' } as RecordModeEntry;
const named = (name: string) => [{ id: 7, name, statusId: 13, approvedLevelId: 1 }];

test('what was noted of a record after a decision does not cover a list that comes later', async () => {
  noteLatest(mode, { id: 7 }, { name: 'Sita', approvedLevelId: 2 });
  let handed = named('Sita');
  const { result } = renderHook(() => useAsTheyStand(mode, handed));
  expect(result.current).toMatchObject([{ name: 'Sita', approvedLevelId: 2 }]);

  handed = (await pendingRecords(async () => named('Sita Bai'), mode, { userCode: 'W' }, 5)) as typeof handed;
  const later = renderHook(() => useAsTheyStand(mode, handed));
  expect(later.result.current).toEqual(named('Sita Bai'));
});
