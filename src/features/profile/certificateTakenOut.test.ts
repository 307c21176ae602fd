import { BEGAN } from '@/records/answers';
import { laidOver } from '@/records/corrections';
import { store } from '@/state';

import { korvelProfile, urbanProfile } from './kinds';

jest.mock('@/base/log');

test.each([
  ['rural', korvelProfile, {}],
  ['urban', urbanProfile, { ashaCertResultId: null }],
])(
  'a result that somebody has taken out stays out, where her %s form has filled in its id by itself',
  (_, kind, blank) => {
    const now = store.getState();
    const ashaCertResultTypes = [{ id: 1, certResult: 'Passed' }];
    jest
      .spyOn(store, 'getState')
      .mockReturnValue({ ...now, master: { ...now.master, ashaCertResultTypes } } as typeof now);
    const listed = { id: 1, ashaCertTrYear: '2019', ashaCertResult: 'Passed', ...blank };
    const began = { ...listed, ashaCertResultId: 1, motherName: null };
    const { body, both } = laidOver(kind, {
      opened: { ...listed, [BEGAN]: began },
      hers: { ...began, motherName: 'Phulo' },
      newest: { ...listed, ashaCertResult: null },
    });
    expect(both).toEqual([]);
    expect(body).toMatchObject({ motherName: 'Phulo', ashaCertResult: null, ashaCertResultId: null });
  },
);
