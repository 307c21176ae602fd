// A planned visit that her Korvel Sathi has entered before her,
// and corrects once more after the worker was asked about hers.
import { isSave, mendLine, reachServer } from '../../../testing/line';
import '../../../testing/mocks';
import { both, desk, later, there, worker, type Any, type Handset } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const day = '2026-12-18';

/** A child whose first visit the server has planned, and both who may enter it. */
async function childOfTwo() {
  const births: Any[] = await there('birth');
  const like = births.find(({ userCode }) => userCode === worker);
  const child = { ...like, id: 990001, childName: 'Munna', dob: day, isHighRisk: false, approvedLevelId: 8 };
  await desk().demo('records', { kind: 'birth', rows: [...births, child] });
  const planned = { id: 990100, childId: child.id, visitDays: 1, isPlanned: true, userCode: worker };
  const visit = { ...planned, statusId: 13, approvedLevelId: 1, hvStatusId: null, homeVisitDetails: [] };
  await desk().demo('records', { kind: 'homeVisit', rows: [...(await there('homeVisit')), visit] });
  const phones = await both();
  /** What the next visit begins with, and what saves it. */
  const next = async (phone: Handset) => {
    const { homeVisit, scheduleOf, canFill, newVisit, questionsOf, visitToSave } = phone.app.own;
    await phone.refresh('birth', 'ChildList');
    const details = phone.kind('ChildListDetail');
    await phone.app.refreshList(details, worker, child.id);
    await phone.app.refreshList(homeVisit, worker, child.id);
    const [detail] = await phone.app.listRecords<Any>(details, { childId: child.id });
    const visits = await phone.app.listRecords<Any>(homeVisit, { childId: child.id });
    const entry = scheduleOf(detail, visits).find(canFill);
    const begun = newVisit(detail, entry);
    const asked = {
      questions: await questionsOf(entry.visitDays, 1, []).load(),
      quesFor: 'HBNC',
      isSaved: false,
    };
    const save = (typed: object) =>
      phone.app.saveRecord(
        homeVisit,
        visitToSave({ ...begun, ...typed }, begun, asked),
        undefined,
        phone.app.openEditor(),
      );
    return { detail, entry, save };
  };
  return { child, planned, phones, next };
}

test('what the Korvel Sathi has entered since the question is not wiped out by a correction of the waiting visit', async () => {
  const { child, planned, phones, next } = await childOfTwo();
  const answers = async () => {
    const now = (await there('homeVisit')).find(({ id }) => id === planned.id);
    return Object.fromEntries(now.homeVisitDetails.map((one: Any) => [one.quesId, String(one.answer)]));
  };

  const correct = async (phone: Handset, typed: object) => {
    const { homeVisit, correctedVisit, openedVisit, questionsOf, visitToSave } = phone.app.own;
    const opened = (await phone.app.listRecords<Any>(homeVisit, { childId: child.id })).find(
      ({ id }) => id === planned.id,
    );
    const isSaved = opened.sync_status !== 0;
    const answered = isSaved ? opened.homeVisitDetails.map((one: Any) => Number(one.quesId)) : [];
    const asked = { questions: await questionsOf(1, 1, answered).load(), quesFor: 'HBNC', isSaved };
    const begun = openedVisit(opened, asked, { warmTypes: [], govtInstitutes: [] });
    const values = visitToSave({ ...begun, ...typed }, begun, asked);
    return phone.app.saveRecord(
      isSaved ? correctedVisit : homeVisit,
      values,
      opened,
      phone.app.openEditor(undefined, begun),
    );
  };
  const [{ save: hers }, { save: theirs }] = [await next(phones[0]), await next(phones[1])];
  expect(await theirs({ mother1_1: 3, mother1_3: 2 })).toMatchObject({ state: 'sent' });
  later(601_000);
  expect(await hers({ mother1_1: 4, mother1_3: 2 })).toMatchObject({
    message: expect.stringContaining('takes the place of the other one'),
  });
  later(601_000);
  expect(await correct(phones[1], { mother1_5: 6 })).toMatchObject({ state: 'sent' });
  const before = await answers();
  later(601_000);
  // She has typed a wrong figure, and puts it right.
  await correct(phones[0], { mother1_1: 5 });
  expect(await answers()).toMatchObject({ 5: before[5] });
});

test('her visit is not lost, where the Korvel Sathi has marked that day as not visited meanwhile', async () => {
  const { child, phones, next } = await childOfTwo();
  const [hers, theirs] = phones;
  expect(await (await next(hers)).save({ mother1_1: 3, mother1_3: 2 })).toMatchObject({ state: 'sent' });
  later(4 * 86_400_000);
  const visit = await next(hers);
  hers.connected(false);
  expect(await visit.save({ mother2_9: '38.2' })).toMatchObject({ state: 'kept' });

  const { detail, entry } = await next(theirs);
  const { missedVisit, missedReport } = theirs.app.own;
  const missed = missedReport(detail, entry, { hvReasonId: 1, reasonRemarks: null });
  expect(await theirs.app.saveRecord(missedVisit, missed)).toMatchObject({ state: 'sent' });

  later(3_600_000);
  hers.connected(true);
  // She puts the temperature right while the visit is on its way.
  globalThis.fetch = async (address, options) => {
    if (isSave(address)) {
      mendLine();
      hers.connected(false);
      const [waiting] = await hers.app.listRecords<Any>(hers.app.own.homeVisit, { sync_status: 0 });
      await hers.app.saveRecord(hers.app.own.homeVisit, { ...waiting, mother2_9: '36.9' }, waiting);
      hers.connected(true);
    }
    return reachServer(address, options);
  };
  expect((await hers.upload()).left).toEqual([expect.stringContaining('marked as not made')]);
  const [waiting] = await hers.waiting();
  await hers.app.sendAgain(waiting!.kind, waiting!.row.rowKey, worker);
  expect(await hers.upload()).toMatchObject({ left: [] });
  const visits = (await there('homeVisit')).filter(
    ({ childId, visitDays }) => childId === child.id && visitDays === entry.visitDays,
  );
  expect(visits).toEqual([expect.objectContaining({ isHVMissed: false, mother2_9: '36.9' })]);
});
