// A home visit that she corrects before a list has come:
// the phone still has it as she sent it, with what no list tells.
import '../../../testing/mocks';
import { breakLine, isSave, mendLine, reachServer } from '../../../testing/line';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

const worker = '61000001';

test('she is not told that somebody else has corrected it, where her own answer was lost', async () => {
  const births: Any[] = await there('birth');
  const child = {
    ...births.find(({ userCode }) => userCode === worker),
    id: 990001,
    dob: '2026-12-18',
    isHighRisk: false,
    approvedLevelId: 8,
  };
  await desk().demo('records', { kind: 'birth', rows: [...births, child] });
  const planned = { id: 990100, childId: child.id, visitDays: 1, isPlanned: true, userCode: worker };
  const visit = { ...planned, statusId: 13, approvedLevelId: 1, hvStatusId: null, homeVisitDetails: [] };
  await desk().demo('records', { kind: 'homeVisit', rows: [...(await there('homeVisit')), visit] });

  const hers = await new Handset(worker).start();
  const { app } = hers;
  const { homeVisit, correctedVisit, scheduleOf, newVisit, openedVisit, questionsOf, visitToSave } = app.own;
  await hers.refresh('birth', 'ChildList');
  await app.refreshList(hers.kind('ChildListDetail'), worker, child.id);
  await app.refreshList(homeVisit, worker, child.id);
  const [detail] = await app.listRecords<Any>(hers.kind('ChildListDetail'), { childId: child.id });
  const begun = newVisit(detail, scheduleOf(detail, [])[0]);
  const asked = { questions: await questionsOf(1, 1, []).load(), quesFor: 'HBNC', isSaved: false };
  const typed = { ...begun, isChildLive: true, isMotherLive: true, mother3_20: 8 };

  // The line is gone once the visit is there: the lists do not come.
  let isThere = false;
  globalThis.fetch = async (address, options) => {
    if (isThere) throw new TypeError('Network request failed');
    isThere = isSave(address);
    return reachServer(address, options);
  };
  expect(await app.saveRecord(homeVisit, visitToSave(typed, begun, asked))).toMatchObject({ state: 'sent' });
  mendLine();

  const opened = (await app.listRecords<Any>(homeVisit, { childId: child.id })).find(
    ({ id }) => id === planned.id,
  );
  const again = { ...asked, isSaved: true };
  const start = openedVisit(opened, again, { warmTypes: [], govtInstitutes: [] });
  breakLine();
  const values = visitToSave({ ...start, mother3_20: 1 }, start, again);
  await app.saveRecord(correctedVisit, values, opened, app.openEditor(undefined, start));
  mendLine();

  // A server lists the answers, not the names that the form has for them.
  const rows = (await there('homeVisit')).map((one) =>
    one.id === planned.id
      ? Object.fromEntries(Object.entries(one).filter(([name]) => !name.startsWith('mother')))
      : one,
  );
  await desk().demo('records', { kind: 'homeVisit', rows });
  later(3_600_000);
  expect(await hers.upload()).toMatchObject({ left: [] });
});
