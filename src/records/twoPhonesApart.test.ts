// Two people with a phone each, which have heard nothing of each other for hours.
import '../../testing/mocks';
import { gaveUp, isSave, mendLine, reachServer } from '../../testing/line';
import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];
const both = async () =>
  [await new Handset(worker).start(), await new Handset(sathi, worker).start()] as const;

/** Opens a record as its list opens it. */
async function open(phone: Handset, sample: string, listed: Any) {
  const { kind, start, opens } = phone.app.samples[sample]!;
  const opened = ((await opens?.(listed))?.params as Any)?.formData ?? listed;
  const begun = await start(opened);
  return phone.open(kind, () => begun, opened);
}

/** A couple of the worker's that nobody has approved yet, and that is not pregnant. Both phones know it. */
async function coupleThatWaits(...phones: readonly Handset[]): Promise<Any> {
  const couples = await there('eligibleCouple');
  const couple = couples.find(({ userCode, isPregnant }) => userCode === worker && !isPregnant);
  Object.assign(couple, { statusId: 13, approvedLevelId: 1 });
  await desk().demo('records', { kind: 'eligibleCouple', rows: couples });
  for (const phone of phones) await phone.refresh('family', 'eligibleCouple', 'pregnantWoman');
  return couple;
}

test('a vaccination of a day without network has the day of birth as the Korvel Sathi has corrected it', async () => {
  const [hers, theirs] = await both();
  for (const phone of [hers, theirs]) await phone.refresh('birth', 'childVaccination');
  const held = await hers.list('childVaccination');
  const child = (await hers.list('birth')).find(({ id }) => !held.some(({ childId }) => childId === id));
  hers.connected(false);
  const { takenFrom, withVaccine } = hers.app.own;
  const form = await hers.open(hers.kind('childVaccination'), hers.app.own.ChildVaccinationFormInitialValues);
  const vaccinList = withVaccine([], { vaccineId: 4, vaccineName: 'OPV 1' }, '2026-12-20');
  await form.press({ childId: child.id, ...takenFrom(child), vaccinList });
  later(3_600_000);
  const correction = await open(theirs, 'birth', await theirs.find('birth', child.id));
  expect(await correction.press({ dob: '2026-10-03', childName: 'Sonu' })).toMatchObject({ state: 'sent' });
  later(3 * 3_600_000);
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
  const [given] = (await there('childVaccination')).filter(({ childId }) => childId === child.id);
  expect(given).toMatchObject({ beneficiaryName: 'Sonu', dob: expect.stringMatching('2026') });
});

test('the village of a death that she has corrected stays, where she opens it in the report before that is sent', async () => {
  const hers = await new Handset(worker).start();
  // An older record without a current address: the form fills in that of her post.
  const rows = await there('death');
  const death = rows.find(({ userCode }) => userCode === worker);
  Object.assign(death, { cdistrictId: null, cblockId: null, cclusterId: null, chscHwcId: null });
  Object.assign(death, { cvillageId: null });
  await desk().demo('records', { kind: 'death', rows });
  await hers.refresh('family', 'death');
  hers.connected(false);
  const form = await open(hers, 'death', await hers.find('death', death.id));
  expect(await form.press({ cvillageId: 602 })).toMatchObject({ state: 'kept' });
  later(3_600_000);
  hers.connected(true);
  const reported = (await there('death')).find(({ id }) => id === death.id);
  const again = await open(hers, 'death', { ...reported, rowKey: death.id });
  expect(await again.press({ familyMob: '9876511111' })).toMatchObject({ state: 'sent' });
  const now = (await there('death')).find(({ id }) => id === death.id);
  expect(now).toMatchObject({ familyMob: '9876511111', cvillageId: 602 });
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
  const correction = await open(theirs, 'vaccination', await theirs.find('childVaccination', child.id));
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
    const form = await open(theirs, 'death', await theirs.find('death', death.id));
    expect(await form.press(changes)).toMatchObject({ state: 'sent' });
    later(601_000);
  };
  hers.connected(false);
  const form = await open(hers, 'death', await hers.find('death', death.id));
  expect(await form.press({ cvillageId: 602 })).toMatchObject({ state: 'kept' });
  await move({ cblockId: 202, cclusterId: 311, chscHwcId: 411, cvillageId: 650 });
  hers.connected(true);
  expect((await hers.upload()).left).toEqual([expect.stringContaining('This answer has been changed')]);
  // She presses "Send all the same" when the network is gone again.
  hers.connected(false);
  const [{ kind, row }] = (await hers.waiting()) as Any;
  await hers.app.sendAgain(kind, row.rowKey, worker);
  await move({ cblockId: 203, cclusterId: 321, chscHwcId: 421, cvillageId: 660 });
  hers.connected(true);
  expect((await hers.upload()).left).toEqual([expect.stringContaining('This answer has been changed')]);
  const now = (await there('death')).find(({ id }) => id === death.id);
  expect(now).toMatchObject({ cblockId: 203, cvillageId: 660 });
});

test.each([
  ['pregnancy', 'pregnantWoman', false],
  ['birth', 'birth', true],
])(
  'a new %s stands in the household to which the Korvel Sathi has moved the couple',
  async (sample, name, isListNew) => {
    const [hers, theirs] = await both();
    for (const phone of [hers, theirs]) await phone.refresh('family', 'eligibleCouple', name);
    const couple = (await hers.list('eligibleCouple')).find(({ isPregnant }) => !isPregnant);
    const another = (await hers.list('family')).find(({ familyMbrId }) => familyMbrId !== couple.familyMbrId);
    hers.connected(false);
    const { kind, start, typed } = hers.app.samples[sample]!;
    const given = { waiting: async () => couple, sent: async () => couple };
    const begun = { ...(await start()), ...(await typed(given)) };
    expect(await hers.app.saveRecord(kind, begun)).toMatchObject({ state: 'kept' });
    later(3_600_000);
    const move = await open(theirs, 'couple', await theirs.find('eligibleCouple', couple.id));
    const { familyMbrId, name: hofName } = another;
    expect(await move.press({ familyMbrId, hofName })).toMatchObject({ state: 'sent' });
    later(3_600_000);
    hers.connected(true);
    if (isListNew) await hers.refresh('family', 'eligibleCouple');
    expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
    const now = (await there(name)).filter(({ ecId }) => ecId === couple.id).at(-1);
    expect(now).toMatchObject({ familyMbrId });
  },
);

test('a new pregnancy stands in the household to which she has moved the couple, also where she is asked about that move', async () => {
  const [hers, theirs] = await both();
  const couple = await coupleThatWaits(hers, theirs);
  const another = (await hers.list('family')).find(({ familyMbrId }) => familyMbrId !== couple.familyMbrId);
  hers.connected(false);
  const move = await open(hers, 'couple', await hers.find('eligibleCouple', couple.id));
  const { familyMbrId, name: hofName } = another;
  expect(await move.press({ familyMbrId, hofName })).toMatchObject({ state: 'kept' });
  const moved = await hers.find('eligibleCouple', couple.id);
  const { kind, start, typed } = hers.app.samples.pregnancy!;
  const begun = {
    ...(await start()),
    ...(await typed({ waiting: async () => moved, sent: async () => moved })),
  };
  expect(await hers.app.saveRecord(kind, begun)).toMatchObject({ state: 'kept' });
  later(3_600_000);
  const of = theirs.kind('eligibleCouple');
  const pending: Any[] = await theirs.app.pendingRecords(
    theirs.app.fromKind(of),
    of.mode!,
    { userCode: worker },
    5,
  );
  const one = pending.find(({ id }) => id === couple.id);
  expect(
    await theirs.app.decide(of, { ...one, rowKey: one.id }, { choice: 'approve', reason: '' }),
  ).toMatchObject({
    state: 'sent',
  });
  later(3_600_000);
  hers.connected(true);
  expect((await hers.upload()).left).toEqual([expect.stringContaining('approved meanwhile')]);
  const [waiting] = (await hers.waiting()) as Any;
  await hers.app.sendAgain(waiting.kind, waiting.row.rowKey, worker);
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
  const now = (await there('eligibleCouple')).find(({ id }) => id === couple.id);
  const pregnancy = (await there('pregnantWoman')).filter(({ ecId }) => ecId === couple.id).at(-1);
  expect([now.familyMbrId, pregnancy.familyMbrId]).toEqual([familyMbrId, familyMbrId]);
});

test('a vaccination that she enters with a network has the day of birth as it was corrected hours ago', async () => {
  const [hers, theirs] = await both();
  for (const phone of [hers, theirs]) await phone.refresh('birth', 'childVaccination');
  const held = await hers.list('childVaccination');
  const child = (await hers.list('birth')).find(({ id }) => !held.some(({ childId }) => childId === id));
  const correction = await open(theirs, 'birth', await theirs.find('birth', child.id));
  expect(await correction.press({ dob: '2026-10-03', childName: 'Sonu' })).toMatchObject({ state: 'sent' });
  later(5 * 3_600_000);
  const { takenFrom, withVaccine, ChildVaccinationFormInitialValues } = hers.app.own;
  const form = await hers.open(hers.kind('childVaccination'), ChildVaccinationFormInitialValues);
  const vaccinList = withVaccine([], { vaccineId: 4, vaccineName: 'OPV 1' }, '2026-12-20');
  const press = form.press({ childId: child.id, ...takenFrom(child), vaccinList });
  expect(await press).toMatchObject({ state: 'sent' });
  const [given] = (await there('childVaccination')).filter(({ childId }) => childId === child.id);
  expect(given).toMatchObject({ beneficiaryName: 'Sonu', dob: expect.stringContaining('2026') });
});

test('a survey of a day without network names the member as the Korvel Sathi has corrected her, with all that the phone did not know', async () => {
  const [hers, theirs] = await both();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'familyMember', 'homeSurvey');
  const surveyed = (await hers.list('homeSurvey')).map(({ memberId }) => Number(memberId));
  const member = (await hers.list('familyMember')).find(
    ({ id, isHof }) => id && !isHof && !surveyed.includes(id),
  );
  hers.connected(false);
  const { kind, start, typed } = hers.app.samples.survey!;
  const begun = {
    ...(await start()),
    ...(await typed({ waiting: async () => member, sent: async () => member })),
  };
  expect(await hers.app.saveRecord(kind, begun)).toMatchObject({ state: 'kept' });
  later(3_600_000);
  const correction = await open(theirs, 'member', await theirs.find('familyMember', member.id));
  const mobNo = '9876500008';
  expect(await correction.press({ name: 'Sunita', mobNo })).toMatchObject({ state: 'sent' });
  later(3_600_000);
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
  const [survey] = (await there('homeSurvey')).filter(({ memberId }) => Number(memberId) === member.id);
  const { genderId } = (await there('familyMember')).find(({ id }) => id === member.id);
  expect(survey).toMatchObject({ bnfName: 'Sunita', genderId, mobNo });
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
    await open(hers, 'antenatal visit', await hers.find('anc', visit.id)),
    await open(theirs, 'antenatal visit', await theirs.find('anc', visit.id)),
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
  const own = await open(theirs, 'referral', await theirs.find('mtc', id));
  expect(await own.press({ addmWeight: 5100 })).toMatchObject({ state: 'kept' });
  const correction = await open(hers, 'referral', await hers.find('mtc', id));
  expect(await correction.press({ centerName: 'Belpani' })).toMatchObject({ state: 'sent' });
  later(3_600_000);
  // The child leaves the centre.
  await hers.refresh('mtc');
  const discharge = await open(hers, 'treatment of a child', await hers.find('mtc', id));
  const left = { dischargeDate: '2026-12-27', dischargeWeight: 6200 };
  expect(await discharge.press(left)).toMatchObject({ state: 'sent' });
  later(3_600_000);
  theirs.connected(true);
  expect(await theirs.upload()).toMatchObject({ sent: 1, left: [] });
  const { mtcVital } = (await there('mtc')).find((one) => one.id === id);
  expect(mtcVital).toMatchObject({ ...left, addmWeight: 5100 });
});

test('a vaccination names the child as it was corrected, where her own correction of the child does not get through', async () => {
  const [hers, theirs] = await both();
  for (const phone of [hers, theirs]) await phone.refresh('birth', 'childVaccination');
  const held = await hers.list('childVaccination');
  const { id } = (await hers.list('birth')).find((one) => !held.some(({ childId }) => childId === one.id));
  hers.connected(false);
  const own = await open(hers, 'birth', await hers.find('birth', id));
  expect(await own.press({ mobNo: '9876512121' })).toMatchObject({ state: 'kept' });
  const child = await hers.find('birth', id);
  const { takenFrom, withVaccine, ChildVaccinationFormInitialValues } = hers.app.own;
  const form = await hers.open(hers.kind('childVaccination'), ChildVaccinationFormInitialValues);
  const vaccinList = withVaccine([], { vaccineId: 4, vaccineName: 'OPV 1' }, '2026-12-20');
  expect(await form.press({ childId: id, ...takenFrom(child), vaccinList })).toMatchObject({ state: 'kept' });
  later(3_600_000);
  const correction = await open(theirs, 'birth', await theirs.find('birth', id));
  expect(await correction.press({ childName: 'Sonu' })).toMatchObject({ state: 'sent' });
  later(3_600_000);
  hers.connected(true);
  // The first save is that of the child.
  let isFirst = true;
  globalThis.fetch = async (address, options) => {
    if (!isFirst || !isSave(address)) return reachServer(address, options);
    isFirst = false;
    return gaveUp();
  };
  await hers.upload();
  mendLine();
  later();
  expect(await hers.upload()).toMatchObject({ left: [] });
  const [given] = (await there('childVaccination')).filter(({ childId }) => childId === id);
  expect(given).toMatchObject({ beneficiaryName: 'Sonu', mobNo: '9876512121' });
});

test('a new pregnancy stands in the household to which she has moved the couple, also where the server refuses that at first', async () => {
  const hers = await new Handset(worker).start();
  await hers.refresh('family', 'eligibleCouple', 'pregnantWoman');
  const couple = (await hers.list('eligibleCouple')).find(({ isPregnant }) => !isPregnant);
  const another = (await hers.list('family')).find(({ familyMbrId }) => familyMbrId !== couple.familyMbrId);
  const { familyMbrId, name: hofName } = another;
  hers.connected(false);
  const move = await open(hers, 'couple', couple);
  expect(await move.press({ familyMbrId, hofName, mobNo: '1111111111' })).toMatchObject({ state: 'kept' });
  const moved = await hers.find('eligibleCouple', couple.id);
  const { kind, start, typed } = hers.app.samples.pregnancy!;
  const given = { waiting: async () => moved, sent: async () => moved };
  await hers.app.saveRecord(kind, { ...(await start()), ...(await typed(given)) });
  later(3_600_000);
  hers.connected(true);
  const refusal = { status: 'EXPECTATION_FAILED', message: 'Mobile number is wrong' };
  globalThis.fetch = async (address, options) =>
    /saveEligibleCoupleReg/i.test(String(address))
      ? new Response(JSON.stringify(refusal))
      : reachServer(address, options);
  expect((await hers.upload()).left).toEqual([expect.stringContaining('Mobile number is wrong')]);
  mendLine();
  const correction = await open(hers, 'couple', await hers.find('eligibleCouple', couple.id));
  expect(await correction.press({ mobNo: '9876511111' })).toMatchObject({ state: 'sent' });
  expect(await hers.upload()).toMatchObject({ left: [] });
  const now = (await there('eligibleCouple')).find(({ id }) => id === couple.id);
  const pregnancy = (await there('pregnantWoman')).filter(({ ecId }) => ecId === couple.id).at(-1);
  expect([now.familyMbrId, pregnancy.familyMbrId]).toEqual([familyMbrId, familyMbrId]);
});

test('a new pregnancy does not wait for her answer about a couple that she has moved to a new household', async () => {
  const [hers, theirs] = await both();
  const couple = await coupleThatWaits(hers, theirs);
  hers.connected(false);
  const { family, pregnancy } = hers.app.samples as Any;
  const household = { ...(await family.start()), ...(await family.typed()), name: 'Naya Ghar' };
  await hers.app.saveRecord(family.kind, household);
  const another = (await hers.list('family')).find(({ name }) => name === 'Naya Ghar');
  const move = await open(hers, 'couple', await hers.find('eligibleCouple', couple.id));
  await move.press({ familyMbrId: another.rowKey, hofName: 'Naya Ghar' });
  const moved = await hers.find('eligibleCouple', couple.id);
  const given = { waiting: async () => moved, sent: async () => moved };
  const begun = { ...(await pregnancy.start()), ...(await pregnancy.typed(given)) };
  await hers.app.saveRecord(pregnancy.kind, begun);
  later(3_600_000);
  const of = theirs.kind('eligibleCouple');
  const whose = { userCode: worker };
  const pending: Any[] = await theirs.app.pendingRecords(theirs.app.fromKind(of), of.mode!, whose, 5);
  const one = pending.find(({ id }) => id === couple.id);
  await theirs.app.decide(of, { ...one, rowKey: one.id }, { choice: 'approve', reason: '' });
  later(3_600_000);
  hers.connected(true);
  expect((await hers.upload()).left).toEqual([expect.stringContaining('approved meanwhile')]);
});

test('a couple that she moves to another household has the village and the head of that as they were corrected since', async () => {
  const [hers, theirs] = await both();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'eligibleCouple');
  const couple = (await hers.list('eligibleCouple')).find(({ isPregnant }) => !isPregnant);
  const another = (await hers.list('family')).find(({ familyMbrId }) => familyMbrId !== couple.familyMbrId);
  hers.connected(false);
  const { familyMbrId, name: hofName, villageId } = another;
  const move = await open(hers, 'couple', couple);
  expect(await move.press({ familyMbrId, hofName, villageId })).toMatchObject({ state: 'kept' });
  later(3_600_000);
  const correction = await open(theirs, 'family', await theirs.find('family', another.id));
  expect(await correction.press({ name: 'Ganga', villageId: 602 })).toMatchObject({ state: 'sent' });
  later(3_600_000);
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
  const now = (await there('eligibleCouple')).find(({ id }) => id === couple.id);
  expect(now).toMatchObject({ familyMbrId, hofName: 'Ganga', villageId: 602 });
});

test('what somebody has taken out stays out, also where the server leaves out what is blank', async () => {
  const [hers, theirs] = await both();
  const couple = await coupleThatWaits(hers, theirs);
  const form = await open(hers, 'couple', await hers.find('eligibleCouple', couple.id));
  const own = await open(theirs, 'couple', await theirs.find('eligibleCouple', couple.id));
  expect(await own.press({ marriageDate: null })).toMatchObject({ state: 'sent' });
  const rows = await there('eligibleCouple');
  delete rows.find(({ id }) => id === couple.id).marriageDate;
  await desk().demo('records', { kind: 'eligibleCouple', rows });
  later(601_000);
  expect(await form.press({ mobNo: '9876500001' })).toMatchObject({ state: 'sent' });
  const now = (await there('eligibleCouple')).find(({ id }) => id === couple.id);
  expect([now.mobNo, now.marriageDate ?? null]).toEqual(['9876500001', null]);
});
