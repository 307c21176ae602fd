import { breakLine, mendLine } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';

import type { Committee, Member } from './committee';

jest.mock('@/base/log');

const one = testPhone(() => jest.requireActual<typeof import('./committee')>('./committee'));
const { own } = one;
const sathi = '51000002';

test.each([
  ['a mobile number of her own', { mbrMob: 9876500002, currentDesignationId: 1 }],
  // The list leaves that out.
  ['no mobile number', {}],
])('two women of one name are both members, where one is lost and the other has %s', async (_, other) => {
  await one.signIn(sathi);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const sunita: Member = {
    mbrName: 'Sunita Bai',
    mbrMob: 9876500001,
    mbrGenderId: 2,
    currentDesignationId: 1,
  };
  const start = own.VHSNCRegistrationFormInitialValues();
  const committee: Committee = { ...start, vhsncName: 'Asha Samiti', villageId: 4 };
  await refreshList(own.vhsnc);
  expect(await saveRecord(own.vhsnc, committee)).toMatchObject({ state: 'sent' });
  await refreshList(own.vhsnc);
  const opened = (await listRecords(own.vhsnc)).find(({ vhsncName }) => vhsncName === 'Asha Samiti')!;
  const values = own.VHSNCRegistrationFormInitialValues(opened);

  // Her request never arrives, and she enters the other one with another phone.
  breakLine(false);
  const typed = { ...values, vhsncMemberList: [sunita] };
  expect(await saveRecord(own.vhsnc, typed, opened, openEditor(undefined, values))).toMatchObject({
    state: 'kept',
  });
  mendLine();
  const rows = await one.desk().demo('records?kind=vhsnc');
  const there = rows.find(({ id }: { id: number }) => id === opened.id);
  there.vhsncMemberList = [{ id: 900_001, mbrName: 'Sunita Bai', mbrGenderId: 2, ...other }];
  await one.desk().demo('records', { kind: 'vhsnc', rows });
  one.later(601_000);
  // One who differs in the number alone may be hers, corrected since: so she is asked.
  if ((await one.upload()).left.length > 0) {
    await one.app.attempts.sendAgain(own.vhsnc, opened.rowKey, sathi);
    expect(await one.upload()).toMatchObject({ left: [] });
  }

  const now = (await one.onServer('vhsnc')).find(({ id }) => id === opened.id)!;
  const members = now.vhsncMemberList as Member[];
  expect(members).toHaveLength(2);
  expect(members.map(({ mbrMob }) => Number(mbrMob))).toContain(9876500001);
});
