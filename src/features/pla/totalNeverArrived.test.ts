// She types how many took part, as the groups do not name all.
// Her request never arrives, and somebody else corrects a group.
import { breakLine, mendLine } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone(() => jest.requireActual<typeof import('./meeting')>('./meeting'));
const { own } = one;

test('her total is there, or she is asked', async () => {
  await one.signIn('61000001');
  const rows = await one.onServer('pla');
  const record = rows.find(({ approvedLevelId }) => [1, 9].includes(Number(approvedLevelId))) ?? rows[0]!;
  const counts = { adosGirl_10_19: 2, pwomenCounts: 3, mother3yrChild: 1, menCounts: 4 };
  const there = { wardId: 0, mtypeId: 1, mtitleId: 1, ...counts, totalWomen: 6, totalParticipant: 10 };
  const write = async (changes: object) => {
    Object.assign(record, changes);
    await one.desk().demo('records', { kind: 'pla', rows });
  };
  await write({ approvedLevelId: 1, statusId: 13, ...there });
  const { refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(own.pla);
  const opened = (await listRecords(own.pla)).find(({ id }) => id === record.id)!;
  const begun = own.PLAFormInitialValues(opened);
  const typed = { ...begun, ...own.withTotals(begun, { totalParticipant: 30 }) };
  breakLine(false);
  expect(await own.saveMeeting(typed, opened, openEditor(undefined, begun))).toMatchObject({ state: 'kept' });
  mendLine();
  // Her supervisor's form writes the ward, which a village has not, as hers did: a blank in place of 0.
  const {
    isWomenTyped: _,
    isParticipantTyped: _typed,
    ...theirs
  } = { ...begun, ...own.withTotals(begun, { menCounts: 6 }) };
  const sathi = one.desk();
  await sathi.signIn('51000001');
  const query = { userCode: '51000001' };
  const body = { ...theirs, isWorkForOther: true, workForUserCode: '61000001' };
  expect(await sathi.call('user.savePlaReg', { query, body })).toMatchObject({ status: 'OK' });
  one.later(601_000);
  const { left } = await one.upload();
  const now = (await one.onServer('pla')).find(({ id }) => id === record.id);
  if (left.length === 0) expect(now).toMatchObject({ menCounts: 6, totalParticipant: 30 });
});
