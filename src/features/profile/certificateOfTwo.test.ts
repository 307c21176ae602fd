import { changedKeys, overNewest } from '@/records/edits';
import type { AnyRecord } from '@/records/kinds';

import { urbanProfile } from './kinds';

jest.mock('@/base/log');

test('the enrolment number that somebody else has entered stays, where she corrects the year of the certificate', () => {
  const madeFrom: AnyRecord = {
    id: 1,
    ashaCertTrYear: '2019',
    ashaCertResultId: 1,
    ashaCertResult: 'Pass',
    ashaEnrNo: null,
  };
  const newest = { ...madeFrom, ashaEnrNo: 'CG-1204' };
  const typed = { ...madeFrom, ashaCertTrYear: '2020' };
  const changed = changedKeys(urbanProfile, typed, madeFrom);
  expect(changed).toEqual(['ashaCertTrYear']);
  expect(overNewest(urbanProfile, typed, changed, { madeFrom, newest })).toMatchObject({
    ashaCertTrYear: '2020',
    ashaEnrNo: 'CG-1204',
  });
});
