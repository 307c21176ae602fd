// What ends a pregnancy, an illness or a life reaches the server behind what began it, also where that got no answer at
// first.
import '../../../testing/mocks';
import { isSave, reachServer } from '../../../testing/line';
import { Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000003';

/** Sends what waits, while the line breaks for one kind of save. Gives what has arrived, also by later uploads. */
async function uploadWithout(hers: Handset, broken: RegExp) {
  const line = { isBroken: true, arrived: [] as string[] };
  globalThis.fetch = async (address, options) => {
    const request = `${String(address)} ${String(options?.body)}`;
    if (line.isBroken && isSave(address) && broken.test(request))
      throw new TypeError('Network request failed');
    if (isSave(address)) line.arrived.push(/save\w+/.exec(String(address))![0]);
    return reachServer(address, options);
  };
  hers.connected(true);
  await hers.upload();
  later(700_000);
  return line;
}

/** The same, and once more on a good line. */
async function uploadTwice(hers: Handset, broken: RegExp) {
  const line = await uploadWithout(hers, broken);
  line.isBroken = false;
  expect(await hers.upload()).toMatchObject({ left: [] });
  return line.arrived;
}

async function startOffline(...lists: string[]) {
  const hers = await new Handset(worker).start();
  await hers.refresh(
    'family',
    'eligibleCouple',
    'ecTracking',
    'pregnantWoman',
    'anc',
    'birth',
    'death',
    ...lists,
  );
  hers.connected(false);
  const enter = async (sample: string, typed: Any) => {
    const { kind, start } = hers.app.samples[sample]!;
    const form = await hers.open(kind, start as (one?: Any) => Any);
    expect(await form.press(typed)).toMatchObject({ state: 'kept' });
    return (await hers.list(kind.entity)).find(({ sync_status }) => sync_status === 0);
  };
  return { hers, enter };
}

test.each(['new', 'corrected'])(
  'an abortion in a %s visit does not overtake the one that found her pregnant',
  async (sort) => {
    const { hers, enter } = await startOffline();
    const {
      id,
      rowKey: ecId,
      familyMbrId,
      femaleName,
    } = (await hers.list('eligibleCouple')).find(({ isPregnant }) => !isPregnant);
    const woman = { ecId, familyMbrId, femaleName };
    await enter('visit to a couple', { ...woman, visitDate: '2026-12-01', isPregnant: true });
    const { rowKey: pwId } = await enter('pregnancy', {
      ...woman,
      visitDate: '2026-12-02',
      lmpDate: '2026-10-01',
    });
    const abortion = { isAborted: true, abortionDate: '2026-12-19' };
    if (sort === 'new') await enter('antenatal visit', { ...woman, pwId, ...abortion });
    else {
      await enter('antenatal visit', {
        ...woman,
        pwId,
        isAborted: false,
        isAncDone: false,
      });
      await uploadWithout(hers, /saveEligibleCoupleTrackingReg/);
      const visit = (await hers.list('anc')).find((one) => one.ecId === id);
      const form = await hers.openListed('antenatal visit', visit);
      hers.connected(false);
      await form.press(abortion);
    }
    await uploadTwice(hers, /saveEligibleCoupleTrackingReg/);
    const couple = (await there('eligibleCouple')).find((one) => one.id === id);
    expect(couple.isPregnant).toBe(false);
  },
);

test('an abortion does not wait for a refused correction of a visit that the server knows', async () => {
  const { hers, enter } = await startOffline();
  const women = await hers.list('pregnantWoman');
  const visit = (await hers.list('ecTracking')).find(
    ({ isPregnant, ecId }) => isPregnant && women.some((one) => one.ecId === ecId && !one.isAborted),
  );
  const { id: pwId, ecId, familyMbrId, femaleName } = women.find((one) => one.ecId === visit.ecId);
  await (await hers.openListed('visit to a couple', visit)).press({ remarks: 'Corrected' });
  const abortion = { isAborted: true, abortionDate: visit.visitDate };
  await enter('antenatal visit', { pwId, ecId, familyMbrId, femaleName, ...abortion });
  hers.connected(true);
  globalThis.fetch = async (address, options) =>
    String(address).includes('saveEligibleCoupleTrackingReg')
      ? new Response('{"status":"EXPECTATION_FAILED"}')
      : reachServer(address, options);
  expect(await hers.upload()).toMatchObject({ sent: 1 });
  expect((await there('eligibleCouple')).find(({ id }) => id === ecId).isPregnant).toBe(false);
});

test.each(['Munna', 'Chunni '])(
  'the death of %s, one of newborn twins, does not overtake the birth',
  async (name) => {
    const { hers, enter } = await startOffline();
    const { rowKey: ecId, familyMbrId, femaleName: motherName } = (await hers.list('eligibleCouple'))[0];
    const child = { familyMbrId, dob: '2026-12-01' };
    const twins = {
      childName: 'Munna',
      childName2: 'Chunni',
      birthStatusList: [{ birthStatusId: 2 }],
      twinList: [{ id: 1 }],
    };
    await enter('birth', { ...child, ...twins, ecId, motherName, brWeightGram: 2800 });
    await enter('death', { ...child, deceasedName: name, deathDate: '2026-12-03' });
    expect(await uploadTwice(hers, /saveChildBirthReg/)).toEqual(['saveChildBirthReg', 'saveChildDeathReg']);
  },
);

test.each([
  ['', []],
  [' and named a child of the campaign', [{ name: 'Munna', age: 3, genderId: 1, isDiarrhoeaCamp: true }]],
])('a survey that finds her well does not overtake the one that found her ill%s', async (_, children) => {
  const { hers, enter } = await startOffline('familyMember', 'homeSurvey');
  const [surveys, members] = [await hers.list('homeSurvey'), await hers.list('FamilyMembersData')];
  const { id: memberId, familyId } = members.find(
    ({ id }) => Number(id) > 0 && !surveys.some((one) => one.memberId === id),
  );
  const found = (surveyDate: string, isCured: boolean, diarrheaCampaignList: Any[] = []) => {
    const homeSurveyDiseaseList = [{ diseaseTypeId: 1, diseaseId: 1, isCured }];
    return enter('survey', { memberId, familyId, surveyDate, homeSurveyDiseaseList, diarrheaCampaignList });
  };
  await found('2026-12-10', false, children);
  await found('2026-12-20', true);
  await uploadTwice(hers, /2026-12-10/);
  const hersThere = (await there('homeSurvey')).filter((one) => one.memberId === memberId);
  expect(hersThere.map(({ surveyDate }) => surveyDate)).toEqual(['2026-12-10', '2026-12-20']);
});
