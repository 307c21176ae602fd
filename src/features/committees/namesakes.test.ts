import { breakLine, mendLine } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';

import type { Committee, Member } from './committee';

jest.mock('@/base/log');

let own: typeof import('./committee');
const one = testPhone(() => (own = jest.requireActual('./committee')));
const sathi = '51000002';

test('two women of one name are both members, where the request with one of them got lost', async () => {
  await one.signIn(sathi);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const sunita = (mbrMob: number): Member => ({
    mbrName: 'Sunita Bai',
    mbrMob,
    mbrGenderId: 2,
    currentDesignationId: 1,
  });
  const start = own.VHSNCRegistrationFormInitialValues();
  const committee: Committee = { ...start, vhsncName: 'Asha Samiti', villageId: 4 };
  await refreshList(own.vhsnc);
  expect(await saveRecord(own.vhsnc, committee)).toMatchObject({ state: 'sent' });
  await refreshList(own.vhsnc);
  const opened = (await listRecords(own.vhsnc)).find(({ vhsncName }) => vhsncName === 'Asha Samiti')!;
  const values = own.VHSNCRegistrationFormInitialValues(opened);

  // Her request never arrives, and she enters the other one with another phone.
  breakLine(false);
  const typed = { ...values, vhsncMemberList: [sunita(9876500001)] };
  expect(await saveRecord(own.vhsnc, typed, opened, openEditor(undefined, values))).toMatchObject({
    state: 'kept',
  });
  mendLine();
  const rows = await one.desk().demo('records?kind=vhsnc');
  const there = rows.find(({ id }: { id: number }) => id === opened.id);
  there.vhsncMemberList = [{ ...sunita(9876500002), id: 900_001 }];
  await one.desk().demo('records', { kind: 'vhsnc', rows });
  one.later(601_000);
  await one.upload();

  const now = (await one.onServer('vhsnc')).find(({ id }) => id === opened.id)!;
  expect((now.vhsncMemberList as Member[]).map(({ mbrMob }) => Number(mbrMob)).sort()).toEqual([
    9876500001, 9876500002,
  ]);
});
