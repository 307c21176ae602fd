// A worker alone, where the server lists the children of a couple under `ecChildBirthDetailModel` alone.
import '../../../testing/mocks';

import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

process.env.KORVEL_AWKWARD = 'yes';
jest.mock('@/base/log');
const worker = '61000001';

test('the birth of a child that she has corrected stays, where she corrects the mobile number in an older form', async () => {
  const phone = await new Handset(worker).start();
  const rows = await there('eligibleCouple');
  const couple = rows.find(({ userCode, statusId }) => userCode === worker && statusId === 13)!;
  const child = { id: 91, pregnant: false, noOfChild: 1, childDob: '2022-02-01', age: 4 };
  const counted = { survivingChild: 1, girlCount: 1, boyCount: 0, isPregnant: false };
  Object.assign(couple, { ...counted, ecChildBirthDetail: [], ecChildBirthDetailModel: [child] });
  await desk().demo('records', { kind: 'eligibleCouple', rows });
  await phone.refresh('family', 'eligibleCouple');
  const listed = await phone.find('eligibleCouple', couple.id);
  const start = phone.app.samples.couple!.start as (opened?: Any) => Any;
  const open = () => phone.open(phone.kind('eligibleCouple'), start, listed);
  const [one, older] = [await open(), await open()];
  const ecChildBirthDetail = one.begun.ecChildBirthDetail.map((row: Any) => ({
    ...row,
    childDob: '2026-02-01',
  }));
  expect(await one.press({ ecChildBirthDetail })).toMatchObject({ state: 'sent' });
  later();
  expect(await older.press({ mobNo: '9876511111' })).toMatchObject({ state: 'sent' });
  expect((await there('eligibleCouple')).find(({ id }) => id === couple.id)).toMatchObject({
    mobNo: '9876511111',
    ecChildBirthDetailModel: [{ childDob: expect.stringContaining('2026-02-01') }],
  });
});
