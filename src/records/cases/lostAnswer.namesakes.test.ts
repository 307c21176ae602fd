// A new record whose answer was lost is told from others that read alike: none is given up for another, or there twice.
import '../../../testing/mocks';
import { breakLine, loseSaves, mendLine } from '../../../testing/line';
import { both, desk, Handset, later, there, worker, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

const startOf = (phone: Handset, sample: string) => phone.app.samples[sample]!.start as (opened?: Any) => Any;

test('a vaccine that never arrived is not given up for another one of the same child', async () => {
  const [hers, theirs] = await both();
  for (const phone of [hers, theirs]) await phone.refresh('birth', 'childVaccination');
  const held = await hers.list('childVaccination');
  const child = (await hers.list('birth')).find((one) => !held.some(({ childId }) => childId === one.id));
  const give = async (phone: Handset, vaccineId: number, vaccineName: string) => {
    const { ChildVaccinationFormInitialValues, takenFrom, withVaccine } = phone.app.own;
    const form = await phone.open(phone.kind('childVaccination'), ChildVaccinationFormInitialValues);
    const vaccinList = withVaccine([], { vaccineId, vaccineName }, '2026-12-20');
    return form.press({ childId: child.id, ...takenFrom(child), vaccinList });
  };
  loseSaves();
  await give(hers, 4, 'OPV 1');
  mendLine();
  later();
  expect(await give(theirs, 5, 'Pentavalent 1')).toMatchObject({ state: 'sent' });
  later(601_000);
  expect(await hers.upload()).toMatchObject({ left: [] });
  const given = (await there('childVaccination')).filter(({ childId }) => childId === child.id);
  expect(given.some(({ vaccinList }) => vaccinList.some((one: Any) => one.vaccineId === 4))).toBe(true);
});

const isApproved = ({ approvedLevelId }: Any) => approvedLevelId === 8;

/** Enters a member of a family, and gives what the worker is told. */
async function addMember(phone: Handset, familyId: number, name: string) {
  const form = await phone.open(phone.kind('familyMember'), startOf(phone, 'member'));
  return form.press({ familyId, name, dob: '2010-05-06', genderId: 2 });
}

test('members of two families whose requests were lost go once she says “Send again”', async () => {
  const [hers, theirs] = await both();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'familyMember');
  const homes = (await hers.list('family')).filter(isApproved).slice(0, 2);
  loseSaves();
  for (const { familyMbrId } of homes) await addMember(hers, familyMbrId, 'Sita');
  mendLine();
  later();
  // The Korvel Sathi enters another girl in each of the families.
  for (const { familyMbrId } of homes) await addMember(theirs, familyMbrId, 'Gita');
  later(601_000);
  expect((await hers.upload()).left).toHaveLength(2);
  for (const { kind, row } of await hers.waiting()) await hers.app.sendAgain(kind, row.rowKey, worker);
  expect(await hers.upload()).toMatchObject({ sent: 2, left: [] });
});

test('members of two families that were made on the phone, too, go once she says “Send again”', async () => {
  const [hers, theirs] = await both();
  const known = new Set((await there('family')).map(({ id }) => id));
  hers.connected(false);
  for (const name of ['Ramesh', 'Suresh']) {
    const form = await hers.open(hers.kind('family'), startOf(hers, 'family'));
    const mobNo = name === 'Ramesh' ? '9876501234' : '9876501235';
    expect(await form.press({ name, mobNo, fcounts: 2 })).toMatchObject({ state: 'kept' });
  }
  const homes = (await hers.list('family')).filter(({ rowKey }) => rowKey < 0);
  expect(homes).toHaveLength(2);
  for (const { rowKey } of homes) await addMember(hers, rowKey, 'Sita');
  hers.connected(true);
  const reach = globalThis.fetch;
  globalThis.fetch = async (address, options) =>
    /saveFamilyMemberReg/.test(String(address))
      ? new Response(JSON.stringify({ status: 504 }), { status: 504 })
      : reach(address, options);
  expect(await hers.upload()).toMatchObject({ sent: 2 });
  mendLine();
  later();
  const now = (await there('family')).filter(({ id }) => !known.has(id));
  expect(now).toHaveLength(2);
  await theirs.refresh('family');
  // The Korvel Sathi enters another girl in each of the families.
  for (const { familyMbrId } of now)
    expect(await addMember(theirs, familyMbrId, 'Gita')).toMatchObject({ state: 'sent' });
  later(601_000);
  const asked = await hers.upload();
  expect(asked.left).toHaveLength(2);
  // However often she says so, it is asked again.
  for (let press = 0; press < 3; press += 1) {
    for (const { kind, row } of await hers.waiting()) await hers.app.sendAgain(kind, row.rowKey, worker);
    await hers.upload();
  }
  expect((await hers.waiting()).length).toBe(0);
});

test('a survey of which the Korvel Sathi has put the illness right is not there twice', async () => {
  const [sample, name, table] = ['survey', 'homeSurvey', 'homeSurvey'];
  const [hers, theirs] = await both();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'familyMember', name);
  const known = new Set((await there(table)).map(({ id }) => id));
  const member = (await hers.list('familyMember')).find(({ id, isHof }) => Number(id) && !isHof);
  expect(member).toBeDefined();
  const form = await hers.open(hers.kind(name), () => hers.app.own.startOfSurvey(undefined, member));
  const row = { ...hers.app.own.newRow(), diseaseTypeId: 1, diseaseId: 1 };
  breakLine();
  await form.press({ homeSurveyDiseaseList: [row] });
  mendLine();
  later();
  const added = async () => (await there(table)).filter(({ id }) => !known.has(id));
  expect(await added()).toHaveLength(1);
  await theirs.refresh(name);
  const opened = await theirs.find(name, (await added())[0].id);
  const own = await theirs.open(theirs.kind(name), startOf(theirs, sample), opened);
  const said = await own.press((values: Any) => ({
    homeSurveyDiseaseList: values.homeSurveyDiseaseList.map((one: Any) => ({ ...one, diseaseId: 2 })),
  }));
  expect(said).toMatchObject({ state: 'sent' });
  later(601_000);
  await hers.upload();
  expect(await added()).toHaveLength(1);
});

test('a girl of a new family whom the Korvel Sathi has corrected is there once, where another family has a girl, too', async () => {
  const [hers, theirs] = await both();
  const known = new Set((await there('familyMember')).map(({ id }) => id));
  hers.connected(false);
  for (const [name, mobNo] of [
    ['Ramesh', '9876501234'],
    ['Suresh', '9876501235'],
  ]) {
    const form = await hers.open(hers.kind('family'), startOf(hers, 'family'));
    expect(await form.press({ name, mobNo, fcounts: 2 })).toMatchObject({ state: 'kept' });
  }
  const homes = (await hers.list('family')).filter(({ rowKey }) => rowKey < 0);
  const [one, other] = [homes[0]!.rowKey, homes[1]!.rowKey];
  await addMember(hers, one, 'Sita');
  await addMember(hers, other, 'Radha');
  await addMember(hers, one, 'Lata');
  hers.connected(true);
  // The server takes the three girls, and the line is cut before it can say so.
  const reach = globalThis.fetch;
  globalThis.fetch = async (address, options) => {
    const reply = await reach(address, options);
    return /saveFamilyMemberReg/.test(String(address))
      ? new Response(JSON.stringify({ status: 504 }), { status: 504 })
      : reply;
  };
  expect(await hers.upload()).toMatchObject({ sent: 2 });
  mendLine();
  const girls = async () => (await there('familyMember')).filter(({ id, isHof }) => !known.has(id) && !isHof);
  expect(await girls()).toHaveLength(3);
  // Next day the families are approved, and the Korvel Sathi puts the birthday of one of the girls right.
  const families = await there('family');
  for (const family of families)
    if (['9876501234', '9876501235'].includes(String(family.mobNo)))
      Object.assign(family, { approvedLevelId: 8, statusId: 14 });
  await desk().demo('records', { kind: 'family', rows: families });
  await theirs.refresh('family', 'familyMember');
  const listed = (await theirs.list('familyMember')).find((girl) => girl.name === 'Lata');
  const { formData } = (await theirs.app.samples.member!.opens!(listed)).params as Any;
  const form = await theirs.open(theirs.kind('familyMember'), startOf(theirs, 'member'), formData);
  expect(await form.press({ dob: '2011-06-07' })).toMatchObject({ state: 'sent' });
  later(86_400_000);
  await hers.upload();
  const now = (await girls()).map(({ name, dob }) => [name, dob]);
  expect(now).toHaveLength(3);
});
