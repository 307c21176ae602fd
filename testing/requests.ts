// For the tests of requests: a signed-in worker, and what every request of hers holds.
import { endActing } from '@/records/acting';
import { store } from '@/state';

export const area = { stateId: 10, blockId: 201, clusterId: 301, locationTypeId: 1, blockTypeId: 2 };

export const user = {
  id: 9,
  userCode: '61000001',
  name: 'Sunita',
  roleId: 6,
  ...area,
  districtId: 101,
  villageId: 601,
};

export const all = (value: unknown, keys: string) =>
  Object.fromEntries(keys.split(' ').map((key) => [key, value]));

export const always = {
  ...area,
  ...all(null, 'ulbId uchcId uphcId workingReasonOnbehalfOthers'),
  requestTypeId: 1,
  entryDate: expect.any(String),
};

export function signInAsWorker(): void {
  store.dispatch({ type: 'DO_LOGIN', payload: user });
  endActing();
}
