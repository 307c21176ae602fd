// An ANM with several villages, which the server lists in an order of its own.
import type { AnyRecord } from '@/records/kinds';

import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./anmForm')>('./anmForm'),
  ...jest.requireActual<typeof import('./kinds')>('./kinds'),
}));
const { own } = one;

/** The server lists her villages by their numbers. */
const listInOrder = (id: unknown, more: (place: number) => object = () => ({})) =>
  one.there('users', id, ({ villageList }) => ({
    villageList: [...(villageList as AnyRecord[])]
      .sort((first, second) => Number(first.villageId) - Number(second.villageId))
      .map((row, place) => ({ ...row, ...more(place) })),
  }));

async function openAnm() {
  const { listRecords, saveRecord, openEditor } = one.app.road;
  const [opened] = await listRecords(own.anmProfile);
  const begun = own.startOfAnm(opened);
  const editor = openEditor(undefined, begun);
  return {
    id: opened!.id,
    press: (changes: object) =>
      saveRecord(own.anmProfile, { ...begun, ...changes }, { ...opened } as never, editor),
  };
}

test.each([
  ['was saved', { mobile: '9876512345' }, false],
  ['was sent, and its answer lost', { gramPanchayatId: 2 }, true],
])('nobody is asked about her own villages after a change that %s', async (_, changes, isLost) => {
  await one.signIn('51000001');
  const { refreshList } = one.app.road;
  await refreshList(own.anmProfile);
  const { id } = await openAnm();
  await listInOrder(id, (place) => ({ isPrimary: place === 1 }));
  await refreshList(own.anmProfile);

  const first = await openAnm();
  if (isLost) await one.goesWrong('createkorvelprofile', 'drop');
  await first.press(changes);
  await listInOrder(id);
  const second = await openAnm();
  one.later(601_000);
  expect(await second.press({ gramPanchayatId: 3 })).toMatchObject({ state: 'sent' });
});
