import { changedKeys, overNewest, withBegan } from '@/records/edits';
import type { AnyRecord } from '@/records/kinds';
import { store } from '@/state';

import { korvelProfile, urbanProfile } from './kinds';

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

test.each([
  ['rural', korvelProfile, {}],
  ['urban', urbanProfile, { ashaCertResultId: null }],
])(
  'a result that somebody has taken out stays so, where her %s form has filled in its id by itself',
  (_, kind, blank) => {
    const now = store.getState();
    const ashaCertResultTypes = [{ id: 1, certResult: 'Passed' }];
    jest
      .spyOn(store, 'getState')
      .mockReturnValue({ ...now, master: { ...now.master, ashaCertResultTypes } } as typeof now);
    const madeFrom = { id: 1, ashaCertTrYear: '2019', ashaCertResult: 'Passed', ...blank };
    const newest = { ...madeFrom, ashaCertResult: null };
    const began = { ...madeFrom, ashaCertResultId: 1, motherName: null };
    const typed = { ...began, motherName: 'Phulo' };
    const opened = withBegan(madeFrom, began);
    const changed = changedKeys(kind, typed, opened);
    expect(changed).toEqual(['motherName']);
    expect(overNewest(kind, typed, changed, { madeFrom: opened, newest })).toMatchObject({
      ashaCertResult: null,
      ashaCertResultId: null,
    });
  },
);

test('a training of which somebody has emptied the topic stays out', () => {
  const madeFrom = {
    id: 1,
    motherName: null,
    cphcTrOHList: [{ id: 1, topic: 'Malaria', trainingYear: '2022' }],
  };
  const typed = { ...madeFrom, motherName: 'Phulo' };
  const newest = { ...madeFrom, cphcTrOHList: [{ id: 1, topic: '', trainingYear: '2022' }] };
  expect(overNewest(urbanProfile, typed, ['motherName'], { madeFrom, newest })).toMatchObject({
    motherName: 'Phulo',
    cphcTrOHList: [],
  });
});
