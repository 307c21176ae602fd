// What a record copies from a household, a couple or a child is as that has been corrected since, though her phone may
// not have heard of it.
import { DateUtils } from '@/base/dates';

import '../../../testing/mocks';
import { breakLine, mendLine, reachServer, gaveUp, isSave } from '../../../testing/line';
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

/** What a birth's form takes of the mother. */
const mother = ({ id, rowKey, femaleName, husbandName, aadharNo, encrAadharNo, regNo, mobNo }: Any) => ({
  ecId: id || rowKey,
  motherName: femaleName,
  fatherName: husbandName ?? '',
  motherAadhaar: /^\d{12}$/.test(encrAadharNo) ? encrAadharNo : aadharNo || null,
  encrAadharNo: encrAadharNo ?? null,
  motherRegNo: regNo ?? null,
  mobNo: mobNo || null,
});

async function enterBirth(phone: Handset, couple: Any, typed: Any = {}) {
  const { kind, start } = phone.app.samples.birth!;
  const child = { childName: 'Munna', dob: '2026-12-20', brWeightGram: 2800, ...typed };
  const { familyMbrId } = couple;
  // What she has typed herself is no longer what her choice of the mother has brought.
  const brought = { ...mother(couple), ...(typed.mobNo && { mobNo: undefined }) };
  const values = { ...(await start()), familyMbrId, ...mother(couple), ...child };
  await phone.app.saveRecord(kind, values, undefined, { ...phone.app.openEditor(), brought });
}

const newest = async (name: string) => (await there(name)).at(-1);

test.each(['new', 'known'])(
  "a birth has the mother's Aadhaar number as she has put it right, where the couple is %s",
  async (couple) => {
    const hers = await new Handset(worker).start();
    await hers.refresh('family', 'eligibleCouple', 'birth');
    hers.connected(false);
    if (couple === 'new') {
      const { kind, start, typed } = hers.app.samples.couple!;
      const [home] = await hers.list('family');
      const household = { rowKey: home.familyMbrId };
      const given = { waiting: async () => household, sent: async () => household };
      await hers.app.saveRecord(kind, { ...(await start()), ...(await typed(given)) });
    }
    const { rowKey } = (await hers.list('eligibleCouple')).find(({ isPregnant }) => !isPregnant);
    await enterBirth(hers, await hers.find('eligibleCouple', rowKey));
    const correction = await hers.openListed('couple', await hers.find('eligibleCouple', rowKey));
    // The form takes the older number away as she types.
    await correction.press({ encrAadharNo: '234567890146', aadharNo: null });
    hers.connected(true);
    expect(await hers.upload()).toMatchObject({ sent: 2, left: [] });
    expect(await newest('birth')).toMatchObject({ motherAadhaar: '234567890146' });
  },
);

/** A couple that she has chosen, and that somebody has moved to another household since, with more `changes`. */
async function movedSince(changes = {}) {
  const [hers, theirs] = await both();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'eligibleCouple', 'birth');
  const { rowKey } = (await hers.list('eligibleCouple')).find(({ isPregnant }) => !isPregnant);
  const chosen = await hers.find('eligibleCouple', rowKey);
  const correction = await theirs.openListed('couple', await theirs.find('eligibleCouple', rowKey));
  const { familyMbrId } = (await theirs.list('family')).find((one) => one.familyMbrId !== chosen.familyMbrId);
  await correction.press({ ...changes, familyMbrId });
  await hers.refresh('eligibleCouple');
  return { hers, chosen, familyMbrId };
}

test('a birth has the household and the mobile number that somebody has corrected while its form was open, unless she has typed one', async () => {
  const { hers, chosen, familyMbrId } = await movedSince({ mobNo: '9876522222' });
  await enterBirth(hers, chosen);
  expect(await newest('birth')).toMatchObject({ mobNo: '9876522222', familyMbrId });
  await enterBirth(hers, chosen, { childName: 'Munni', mobNo: '9876533333' });
  expect(await newest('birth')).toMatchObject({ mobNo: '9876533333' });
});

test('a birth stays in the household to which somebody has moved its mother, where its answer was lost and it was corrected since', async () => {
  const { hers, chosen, familyMbrId } = await movedSince();
  breakLine();
  await enterBirth(hers, chosen, { childName: 'Chunnu' });
  mendLine();
  hers.connected(false);
  const waiting = (await hers.list('birth')).find(({ childName }) => childName === 'Chunnu');
  await (await hers.openListed('birth', waiting)).press({ mobNo: '9876544444' });
  later(3_600_000);
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
  expect(await newest('birth')).toMatchObject({ childName: 'Chunnu', familyMbrId, mobNo: '9876544444' });
});

test.each([500, 200])(
  'a survey is sent, though the server fails with %s each time it is asked for the member',
  async (status) => {
    const hers = await new Handset(worker).start();
    const member = await surveyAfterCorrection(hers);
    globalThis.fetch = async (address, options) =>
      /getMemberDetailsById/.test(String(address))
        ? new Response('{"status":"ERROR"}', { status })
        : reachServer(address, options);
    for (let day = 0; day < 4; day += 1) {
      later(24 * 3_600_000);
      await hers.upload();
    }
    expect(await newest('homeSurvey')).toMatchObject({ memberId: member.id });
  },
);

test("a survey keeps the member's day of birth, where only her details tell that", async () => {
  const hers = await new Handset(worker).start();
  const { id: memberId, dob } = await surveyAfterCorrection(hers);
  later(3_600_000);
  globalThis.fetch = async (address, options) => {
    const reply = await reachServer(address, options);
    if (!/getFamilyMembersById/.test(String(address))) return reply;
    const body = (await reply.json()) as Any;
    const data = body.data?.map((one: Any) => ({ ...one, dob: null }));
    return new Response(JSON.stringify({ ...body, data }));
  };
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
  expect(await newest('homeSurvey')).toMatchObject({ memberId, dob });
});

/** She corrects a member, and surveys her when the network is gone. */
async function surveyAfterCorrection(hers: Handset): Promise<Any> {
  await hers.refresh('family', 'familyMember', 'homeSurvey');
  const surveyed = (await hers.list('homeSurvey')).map(({ memberId }) => Number(memberId));
  const listed = (await hers.list('familyMember')).find(
    ({ id, isHof }) => id && !isHof && !surveyed.includes(id),
  );
  const correction = await hers.openListed('member', listed);
  expect(await correction.press({ mobNo: '9876512345' })).toMatchObject({ state: 'sent' });
  const member = await hers.find('familyMember', listed.id);
  hers.connected(false);
  const { kind, start, typed } = hers.app.samples.survey!;
  const given = { waiting: async () => member, sent: async () => member };
  await hers.app.saveRecord(kind, { ...(await start()), ...(await typed(given)) });
  hers.connected(true);
  return member;
}

test('the caste of a child that somebody has corrected stays, where she moves the birth to another household', async () => {
  const [hers, theirs] = await both();
  const [births, homes] = [await there('birth'), await there('family')];
  const born = births.find(({ userCode }) => userCode === worker);
  Object.assign(born, { casteId: 2, statusId: 13, approvedLevelId: 1 });
  for (const home of homes) home.casteId = 2;
  await desk().demo('records', { kind: 'birth', rows: births });
  await desk().demo('records', { kind: 'family', rows: homes });
  for (const phone of [hers, theirs]) await phone.refresh('family', 'eligibleCouple', 'birth');
  const other = (await hers.list('eligibleCouple')).find(
    ({ familyMbrId }) => familyMbrId !== born.familyMbrId,
  );
  hers.connected(false);
  const move = await hers.openListed('birth', await hers.find('birth', born.id));
  await move.press({ familyMbrId: other.familyMbrId, ...mother(other) });
  later(3_600_000);
  const correction = await theirs.openListed('birth', await theirs.find('birth', born.id));
  expect(await correction.press({ casteId: 3 })).toMatchObject({ state: 'sent' });
  later(3_600_000);
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
  const now = (await there('birth')).find(({ id }) => id === born.id);
  expect(now).toMatchObject({ familyMbrId: other.familyMbrId, casteId: 3 });
});

test('a mobile number that she types again after she has chosen another mother stays', async () => {
  const hers = await new Handset(worker).start();
  const rows = await there('eligibleCouple');
  const [wrong, right] = rows.filter(({ userCode }) => userCode === worker);
  right.mobNo = null;
  await desk().demo('records', { kind: 'eligibleCouple', rows });
  await hers.refresh('family', 'eligibleCouple', 'birth');
  hers.connected(false);
  await enterBirth(hers, await hers.find('eligibleCouple', wrong.id));
  const correction = await hers.openListed('birth', (await hers.list('birth'))[0]);
  const { familyMbrId, ...couple } = await hers.find('eligibleCouple', right.id);
  await correction.press({ familyMbrId, ...mother(couple), mobNo: wrong.mobNo });
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
  expect(await newest('birth')).toMatchObject({ ecId: right.id, mobNo: wrong.mobNo });
});

test('a visit names the husband of a woman who is married after all', async () => {
  const [hers, theirs] = await both();
  const rows = await there('eligibleCouple');
  const one = rows.find(({ userCode, isPregnant }) => userCode === worker && !isPregnant);
  Object.assign(one, { isMarried: false, husbandName: null, isHofHusband: false, marriageDate: null });
  await desk().demo('records', { kind: 'eligibleCouple', rows });
  for (const phone of [hers, theirs]) await phone.refresh('family', 'eligibleCouple', 'ecTracking');
  const couple = await hers.find('eligibleCouple', one.id);
  hers.connected(false);
  const { kind, start, typed } = hers.app.samples['visit to a couple']!;
  const given = { waiting: async () => couple, sent: async () => couple };
  // So the form writes it of a woman who is not married.
  const taken = { isMarried: false, husbandName: 'NA' };
  await hers.app.saveRecord(kind, { ...(await start()), ...(await typed(given)), ...taken });
  later(3_600_000);
  const correction = await theirs.openListed('couple', await theirs.find('eligibleCouple', one.id));
  const marriage = { isMarried: true, husbandName: 'Ramesh', marriageDate: '2020-01-01' };
  expect(await correction.press(marriage)).toMatchObject({ state: 'sent' });
  later(3_600_000);
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
  expect(await newest('ecTracking')).toMatchObject({ isMarried: true, husbandName: 'Ramesh' });
});

test('a birth goes to the household to which somebody has moved its mother, though the list of couples was lost once', async () => {
  const [hers, theirs] = await both();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'eligibleCouple', 'birth');
  const { rowKey } = (await hers.list('eligibleCouple')).find(({ isPregnant }) => !isPregnant);
  const chosen = await hers.find('eligibleCouple', rowKey);
  hers.connected(false);
  await enterBirth(hers, chosen);
  const correction = await theirs.openListed('couple', await theirs.find('eligibleCouple', rowKey));
  const { familyMbrId } = (await theirs.list('family')).find((one) => one.familyMbrId !== chosen.familyMbrId);
  await correction.press({ familyMbrId });
  hers.connected(true);
  later(660_000);
  const lost: string[] = [];
  globalThis.fetch = async (address, options) => {
    if (lost.length > 0 || !/getEcListById/.test(String(address))) return reachServer(address, options);
    lost.push(String(address));
    return new Response('', { status: 504 });
  };
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
  mendLine();
  expect(lost).toHaveLength(1);
  expect(await newest('birth')).toMatchObject({ familyMbrId });
});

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
  const correction = await theirs.openListed('birth', await theirs.find('birth', child.id));
  expect(await correction.press({ dob: '2026-10-03', childName: 'Sonu' })).toMatchObject({ state: 'sent' });
  later(3 * 3_600_000);
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
  const [given] = (await there('childVaccination')).filter(({ childId }) => childId === child.id);
  expect(given).toMatchObject({ beneficiaryName: 'Sonu', dob: expect.stringMatching('2026') });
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
    const move = await theirs.openListed('couple', await theirs.find('eligibleCouple', couple.id));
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
  const move = await hers.openListed('couple', await hers.find('eligibleCouple', couple.id));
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
  const correction = await theirs.openListed('birth', await theirs.find('birth', child.id));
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
  const correction = await theirs.openListed('member', await theirs.find('familyMember', member.id));
  const mobNo = '9876500008';
  expect(await correction.press({ name: 'Sunita', mobNo })).toMatchObject({ state: 'sent' });
  later(3_600_000);
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
  const [survey] = (await there('homeSurvey')).filter(({ memberId }) => Number(memberId) === member.id);
  const { genderId } = (await there('familyMember')).find(({ id }) => id === member.id);
  expect(survey).toMatchObject({ bnfName: 'Sunita', genderId, mobNo });
});

test('a vaccination names the child as it was corrected, where her own correction of the child does not get through', async () => {
  const [hers, theirs] = await both();
  for (const phone of [hers, theirs]) await phone.refresh('birth', 'childVaccination');
  const held = await hers.list('childVaccination');
  const { id } = (await hers.list('birth')).find((one) => !held.some(({ childId }) => childId === one.id));
  hers.connected(false);
  const own = await hers.openListed('birth', await hers.find('birth', id));
  expect(await own.press({ mobNo: '9876512121' })).toMatchObject({ state: 'kept' });
  const child = await hers.find('birth', id);
  const { takenFrom, withVaccine, ChildVaccinationFormInitialValues } = hers.app.own;
  const form = await hers.open(hers.kind('childVaccination'), ChildVaccinationFormInitialValues);
  const vaccinList = withVaccine([], { vaccineId: 4, vaccineName: 'OPV 1' }, '2026-12-20');
  expect(await form.press({ childId: id, ...takenFrom(child), vaccinList })).toMatchObject({ state: 'kept' });
  later(3_600_000);
  const correction = await theirs.openListed('birth', await theirs.find('birth', id));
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
  const move = await hers.openListed('couple', couple);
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
  const correction = await hers.openListed('couple', await hers.find('eligibleCouple', couple.id));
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
  const move = await hers.openListed('couple', await hers.find('eligibleCouple', couple.id));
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
  const move = await hers.openListed('couple', couple);
  expect(await move.press({ familyMbrId, hofName, villageId })).toMatchObject({ state: 'kept' });
  later(3_600_000);
  const correction = await theirs.openListed('family', await theirs.find('family', another.id));
  expect(await correction.press({ name: 'Ganga', villageId: 602 })).toMatchObject({ state: 'sent' });
  later(3_600_000);
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
  const now = (await there('eligibleCouple')).find(({ id }) => id === couple.id);
  expect(now).toMatchObject({ familyMbrId, hofName: 'Ganga', villageId: 602 });
});

test('a new visit has the day on which the child is due, after she has corrected the last period and that still waits', async () => {
  const hers = await new Handset(worker).start();
  await hers.refresh('family', 'eligibleCouple', 'pregnantWoman', 'anc');
  const [{ id }] = (await hers.list('pregnantWoman')).filter(({ statusId }) => statusId === 13);
  hers.connected(false);
  const correction = await hers.openListed('pregnancy', await hers.find('pregnantWoman', id));
  const dates = { lmpDate: '2026-07-01', eddDate: '2027-04-07' };
  expect(await correction.press(dates)).toMatchObject({ state: 'kept' });
  const { kind, start, typed } = hers.app.samples['antenatal visit']!;
  const woman = await hers.find('pregnantWoman', id);
  const given = { waiting: async () => woman, sent: async () => woman };
  const { lmpDate, eddDate } = woman;
  const visit = { ...(await start()), ...(await typed(given)), lmpDate, eddDate };
  hers.connected(true);
  expect(await hers.app.saveRecord(kind, visit)).toMatchObject({ state: 'sent' });
  const sent = await newest('anc');
  expect([sent.lmpDate, sent.eddDate].map((day) => String(day).slice(0, 10))).toEqual(Object.values(dates));
});

test('a new pregnancy has the age of that day, and the caste of the household, though its couple was entered years ago', async () => {
  const phone = await new Handset(worker).start();
  const { id, familyMbrId } = await coupleThatWaits();
  const [couples, families] = [await there('eligibleCouple'), await there('family')];
  const [couple, home] = [
    couples.find((one) => one.id === id),
    families.find((one) => one.familyMbrId === familyMbrId),
  ];
  Object.assign(couple, { dob: '1999-06-01', age: 24, casteId: 2 });
  Object.assign(home, { casteId: 3 });
  await desk().demo('records', { kind: 'eligibleCouple', rows: couples });
  await desk().demo('records', { kind: 'family', rows: families });
  await phone.refresh('family', 'eligibleCouple', 'pregnantWoman');
  const listed = await phone.find('eligibleCouple', id);
  const { kind, start, typed } = phone.app.samples.pregnancy!;
  const brought = { age: 27, casteId: 3 };
  const values = {
    ...(await start()),
    ...(await typed({ waiting: async () => listed, sent: async () => listed })),
    ...brought,
  };
  expect(
    await phone.app.saveRecord(kind, values, undefined, { ...phone.app.openEditor(), brought }),
  ).toMatchObject({ state: 'sent' });
  expect(await newest('pregnantWoman')).toMatchObject({ ecId: id, ...brought });
});

test('a pregnancy that waits over her birthday keeps the age that she has read', async () => {
  const phone = await new Handset(worker).start();
  const { id } = await coupleThatWaits(phone);
  const listed = await phone.find('eligibleCouple', id);
  const { kind, start, typed } = phone.app.samples.pregnancy!;
  const given = { waiting: async () => listed, sent: async () => listed };
  const brought = { dob: listed.dob, age: DateUtils.getAge(listed.dob) };
  const values = { ...(await start()), ...(await typed(given)), ...brought };
  phone.connected(false);
  await phone.app.saveRecord(kind, values, undefined, { ...phone.app.openEditor(), brought });
  const others = ['nextTick', 'queueMicrotask', 'setImmediate', 'setInterval', 'setTimeout'] as const;
  jest.useFakeTimers({ now: Date.now() + 366 * 24 * 3_600_000, doNotFake: [...others] });
  phone.connected(true);
  const report = await phone.upload();
  jest.useRealTimers();
  expect(report).toMatchObject({ sent: 1, left: [] });
  expect(await newest('pregnantWoman')).toMatchObject({ ecId: id, ...brought });
});

test('a vaccination that is entered from the list of those due keeps its age, where the child is named since', async () => {
  const hers = await new Handset(worker).start();
  await hers.refresh('birth', 'childVaccination');
  const held = await hers.list('childVaccination');
  const child = (await hers.list('birth')).find(({ id }) => !held.some(({ childId }) => childId === id));
  hers.connected(false);
  const { takenFrom, withVaccine, ChildVaccinationFormInitialValues } = hers.app.own;
  const form = await hers.open(hers.kind('childVaccination'), ChildVaccinationFormInitialValues);
  const vaccinList = withVaccine([], { vaccineId: 4, vaccineName: 'OPV 1' }, '2026-12-20');
  // That list tells her age, and no day of birth.
  const { dob: _, ...listed } = takenFrom(child);
  expect(
    await form.press({ childId: child.id, ...listed, dob: undefined, age: 1, vaccinList }),
  ).toMatchObject({ state: 'kept' });
  const birth = await hers.openListed('birth', await hers.find('birth', child.id));
  await birth.press({ childName: 'Sonu' });
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({ sent: 2, left: [] });
  expect(await newest('childVaccination')).toMatchObject({ beneficiaryName: 'Sonu', age: 1 });
});
