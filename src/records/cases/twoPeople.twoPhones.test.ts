// Two people with a phone each, which may have heard nothing of each other for hours.
import '../../../testing/mocks';
import {
  both,
  coupleThatWaits,
  desk,
  Handset,
  later,
  there,
  worker,
  type Any,
} from '../../../testing/twoPhones';

jest.mock('@/base/log');

const startOf = (phone: Handset, sample: string) => phone.app.samples[sample]!.start as (opened?: Any) => Any;

/** Decides on a record as the approval hub hands it over. */
async function decide(phone: Handset, name: string, id: number, choice: 'approve' | 'reject') {
  const { pendingRecords, fromKind, decide: send } = phone.app;
  const of = phone.kind(name);
  const pending: Any[] = await pendingRecords(fromKind(of), of.mode!, { userCode: worker }, 5);
  const opened = pending.find((one) => one.id === id);
  return send(of, { ...opened, rowKey: id }, { choice, reason: 'Wrong tola' });
}

test('a rejected family that the Korvel Sathi has put right and approved is not taken back unasked', async () => {
  const [hers, theirs] = await both();
  await theirs.refresh('family');
  const { id } = (await theirs.list('family')).find(({ approvedLevelId }) => approvedLevelId === 1);
  expect(await decide(theirs, 'family', id, 'reject')).toMatchObject({ state: 'sent' });
  await hers.refresh('family');
  const form = await hers.open(hers.kind('family'), startOf(hers, 'family'), await hers.find('family', id));
  later(60_000);
  await theirs.refresh('family');
  const own = await theirs.open(
    theirs.kind('family'),
    startOf(theirs, 'family'),
    await theirs.find('family', id),
  );
  expect(await own.press({ tolaName: 'Upper' })).toMatchObject({ state: 'sent' });
  later(60_000);
  expect(await decide(theirs, 'family', id, 'approve')).toMatchObject({ state: 'sent' });
  const approved = (await there('family')).find((one) => one.id === id);
  later(601_000);
  expect(await form.press({ mobNo: '9876500001' })).toMatchObject({
    message: expect.stringContaining('approved meanwhile'),
  });
  expect((await there('family')).find((one) => one.id === id)).toEqual(approved);
});

test('an illness of a child that one of them has ticked is not taken back by the other’s untouched “No”', async () => {
  const [hers, theirs] = await both();
  const answerTo = (visit: Any, quesId: number) =>
    String(visit.homeVisitDetails?.find((one: Any) => Number(one.quesId) === quesId)?.answer);
  // A visit to a young child who was well.
  const visits: Any[] = await there('homeVisit');
  const visit = visits.find(({ userCode, visitDays }) => userCode === worker && visitDays === 90)!;
  const homeVisitDetails = [61, 63, 66, 71, 74].map((quesId) => ({
    id: visit.id * 100 + quesId,
    quesId,
    answer: quesId === 63 ? '4' : 'false',
    remarks: null,
  }));
  const well = { isHVMissed: false, isMotherLive: true, isChildLive: true, isPlanned: false, hvStatusId: 1 };
  Object.assign(visit, { ...well, homeVisitDetails });
  await desk().demo('records', { kind: 'homeVisit', rows: visits });
  const { id } = visit;
  for (const phone of [hers, theirs]) {
    await phone.refresh('birth', 'ChildList');
    await phone.app.refreshList(phone.app.own.homeVisit);
  }
  const open = async (phone: Handset) => {
    const { questionsOf, openedVisit, visitToSave, correctedVisit, quesForSaved } = phone.app.own;
    const visit = await phone.find('homeVisit', id);
    const answered = visit.homeVisitDetails.map((one: Any) => Number(one.quesId));
    const questions = await questionsOf(Number(visit.visitDays), Number(visit.hvStatusId), answered).load();
    const asked = { questions, quesFor: quesForSaved(visit.visitDays), isSaved: true };
    const start = openedVisit(visit, asked, { warmTypes: [], govtInstitutes: [] });
    const editor = phone.app.openEditor(undefined, start);
    return (changes: Any) =>
      phone.app.saveRecord(
        correctedVisit,
        visitToSave({ ...start, ...changes }, start, asked),
        visit,
        editor,
      );
  };
  const [save, saveOther] = [await open(hers), await open(theirs)];
  // The child was ill: she ticks diarrhoea, and the Korvel Sathi ticks the cough.
  expect(await save({ mother1_66: true, mother1_67: true })).toMatchObject({ state: 'sent' });
  later(601_000);
  expect(await saveOther({ mother1_66: true, mother1_68: true })).toMatchObject({ state: 'sent' });
  const now = (await there('homeVisit')).find((one) => one.id === id);
  expect([66, 67, 68].map((quesId) => answerTo(now, quesId))).toEqual(['true', 'true', 'true']);
});

const isApproved = ({ approvedLevelId }: Any) => approvedLevelId === 8;

/** Enters a member of a family, and gives what the worker is told. */
async function addMember(phone: Handset, familyId: number, name: string) {
  const form = await phone.open(phone.kind('familyMember'), startOf(phone, 'member'));
  return form.press({ familyId, name, dob: '2010-05-06', genderId: 2 });
}

test('the Aadhaar number of a new member stays, where the worker corrects her without network', async () => {
  const [hers, theirs] = await both();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'familyMember');
  const { familyMbrId } = (await hers.list('family')).find(isApproved);
  expect(await addMember(hers, familyMbrId, 'Sita')).toMatchObject({ state: 'sent' });
  hers.connected(false);
  const named = (one: Any) => one.name === 'Sita';
  const added = (await hers.list('familyMember')).find(named);
  const form = await hers.open(hers.kind('familyMember'), startOf(hers, 'member'), added);
  expect(await form.press({ mobNo: '9876500001' })).toMatchObject({ state: 'kept' });

  await theirs.refresh('familyMember');
  const listed = (await theirs.list('familyMember')).find(named);
  const { formData } = (await theirs.app.samples.member!.opens!(listed)).params as Any;
  const own = await theirs.open(theirs.kind('familyMember'), startOf(theirs, 'member'), formData);
  expect(await own.press({ aadharNo: '234567890124' })).toMatchObject({ state: 'sent' });

  later(601_000);
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({ left: [] });
  expect((await there('familyMember')).filter(named)).toMatchObject([
    { mobNo: '9876500001', aadharNo: '234567890124' },
  ]);
});

test('the age and the mobile number that somebody has corrected stay, where she gives a vaccine another date', async () => {
  const [hers, theirs] = await both();
  const rows = await there('childVaccination');
  // Of an infant, whose mobile number was not known.
  const child = rows.find(({ userCode }) => userCode === worker);
  Object.assign(child, { age: 0, mobNo: 0, statusId: 13, approvedLevelId: 1 });
  await desk().demo('records', { kind: 'childVaccination', rows });
  for (const phone of [hers, theirs]) await phone.refresh('birth', 'childVaccination');
  const record = await hers.find('childVaccination', child.id);
  const correction = await theirs.openListed('vaccination', await theirs.find('childVaccination', child.id));
  expect(await correction.press({ age: 1, mobNo: '9876543210' })).toMatchObject({ state: 'sent' });
  later(15 * 60_000);
  const [vaccine] = record.vaccinList;
  // The dialog begins with the date alone.
  const editor = hers.app.openEditor(undefined, { addVaccine: 1, vaccinationDate: vaccine.vaccinationDate });
  const { redated } = hers.app.own;
  const of = { ...hers.kind('childVaccination'), needsNetwork: () => true };
  const typed = redated(record, vaccine, '2026-01-05');
  expect(await hers.app.saveRecord(of as Any, typed, record, editor)).toMatchObject({ state: 'sent' });
  const now = (await there('childVaccination')).find(({ id }) => id === child.id);
  expect(now).toMatchObject({ age: 1, mobNo: '9876543210' });
});

test('she is asked again about an answer above hers that somebody else has changed once more since her "Send all the same"', async () => {
  const [hers, theirs] = await both();
  const rows = await there('death');
  const death = rows.find(({ userCode }) => userCode === worker);
  const place = { cdistrictId: 101, cblockId: 201, cclusterId: 301, chscHwcId: 401, cvillageId: 601 };
  Object.assign(death, place, { statusId: 13, approvedLevelId: 1 });
  await desk().demo('records', { kind: 'death', rows });
  for (const phone of [hers, theirs]) await phone.refresh('family', 'death');
  const move = async (changes: Any) => {
    later(601_000);
    await theirs.refresh('death');
    const form = await theirs.openListed('death', await theirs.find('death', death.id));
    expect(await form.press(changes)).toMatchObject({ state: 'sent' });
    later(601_000);
  };
  hers.connected(false);
  const form = await hers.openListed('death', await hers.find('death', death.id));
  expect(await form.press({ cvillageId: 602 })).toMatchObject({ state: 'kept' });
  await move({ cblockId: 202, cclusterId: 311, chscHwcId: 411, cvillageId: 650 });
  hers.connected(true);
  expect((await hers.upload()).left).toEqual([expect.stringContaining('has corrected the same as you')]);
  // She presses "Send all the same" when the network is gone again.
  hers.connected(false);
  const [{ kind, row }] = (await hers.waiting()) as Any;
  await hers.app.sendAgain(kind, row.rowKey, worker);
  await move({ cblockId: 203, cclusterId: 321, chscHwcId: 421, cvillageId: 660 });
  hers.connected(true);
  expect((await hers.upload()).left).toEqual([expect.stringContaining('has corrected the same as you')]);
  const now = (await there('death')).find(({ id }) => id === death.id);
  expect(now).toMatchObject({ cblockId: 203, cvillageId: 660 });
});

test('her "No" stands where somebody else has said "Yes" before, also where the server leaves out what is blank', async () => {
  const [hers, theirs] = await both();
  const rows = await there('anc');
  const visit = rows.find(({ userCode }) => userCode === worker);
  Object.assign(visit, { statusId: 13, approvedLevelId: 1 });
  delete visit.diabetic;
  await desk().demo('records', { kind: 'anc', rows });
  for (const phone of [hers, theirs]) await phone.refresh('family', 'eligibleCouple', 'pregnantWoman', 'anc');
  const [form, own] = [
    await hers.openListed('antenatal visit', await hers.find('anc', visit.id)),
    await theirs.openListed('antenatal visit', await theirs.find('anc', visit.id)),
  ];
  expect(await own.press({ diabetic: true })).toMatchObject({ state: 'sent' });
  later(601_000);
  expect(await form.press({ diabetic: false })).toMatchObject({ state: 'sent' });
  const now = (await there('anc')).find(({ id }) => id === visit.id);
  expect(now.diabetic).toBe(false);
});

test('the discharge of a child stays, where both have put a rejected referral right', async () => {
  const [hers, theirs] = await both();
  const rows = await there('mtc');
  const { id } = rows.find(({ userCode, isDischarged }) => userCode === worker && !isDischarged);
  const rejected = { statusId: 5, approvedLevelId: 9, rejectReason: 'Wrong weight' };
  Object.assign(
    rows.find((one) => one.id === id),
    rejected,
  );
  await desk().demo('records', { kind: 'mtc', rows });
  for (const phone of [hers, theirs]) await phone.refresh('birth', 'mtc');
  theirs.connected(false);
  const own = await theirs.openListed('referral', await theirs.find('mtc', id));
  expect(await own.press({ addmWeight: 5100 })).toMatchObject({ state: 'kept' });
  const correction = await hers.openListed('referral', await hers.find('mtc', id));
  expect(await correction.press({ centerName: 'Belpani' })).toMatchObject({ state: 'sent' });
  later(3_600_000);
  // The child leaves the centre.
  await hers.refresh('mtc');
  const discharge = await hers.openListed('treatment of a child', await hers.find('mtc', id));
  const left = { dischargeDate: '2026-12-27', dischargeWeight: 6200 };
  expect(await discharge.press(left)).toMatchObject({ state: 'sent' });
  later(3_600_000);
  theirs.connected(true);
  expect(await theirs.upload()).toMatchObject({ sent: 1, left: [] });
  const { mtcVital } = (await there('mtc')).find((one) => one.id === id);
  expect(mtcVital).toMatchObject({ ...left, addmWeight: 5100 });
});

test('what somebody has taken out stays out, also where the server leaves out what is blank', async () => {
  const [hers, theirs] = await both();
  const couple = await coupleThatWaits(hers, theirs);
  const form = await hers.openListed('couple', await hers.find('eligibleCouple', couple.id));
  const own = await theirs.openListed('couple', await theirs.find('eligibleCouple', couple.id));
  expect(await own.press({ marriageDate: null })).toMatchObject({ state: 'sent' });
  const rows = await there('eligibleCouple');
  delete rows.find(({ id }) => id === couple.id).marriageDate;
  await desk().demo('records', { kind: 'eligibleCouple', rows });
  later(601_000);
  expect(await form.press({ mobNo: '9876500001' })).toMatchObject({ state: 'sent' });
  const now = (await there('eligibleCouple')).find(({ id }) => id === couple.id);
  expect([now.mobNo, now.marriageDate ?? null]).toEqual(['9876500001', null]);
});
