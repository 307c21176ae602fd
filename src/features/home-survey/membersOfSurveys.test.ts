// A survey and its member, each corrected while the other waits, or by somebody else.
import type { AnyRecord, RecordKind } from '@/records/kinds';

import { gaveUp, isSave, reachServer } from '../../../testing/line';
import { one, own } from '../../../testing/surveys';

jest.mock('@/base/log');

test('a survey finds its member also after a sign-out has cleared her', async () => {
  await one.signIn('61000001');
  const { saveRecord, refreshList, listRecords } = one.app.road;
  await refreshList(one.kind('family'));
  const home = (await listRecords(one.kind('family'))).find(({ approvedLevelId }) => approvedLevelId === 8)!;
  await one.offline(async () => {
    const member = { id: 0, familyId: home.familyMbrId, name: 'Sita', dob: '2010-05-06' };
    await saveRecord(one.kind('familyMember'), member);
    const [{ rowKey: memberId }] = (await listRecords(one.kind('familyMember'))) as [{ rowKey: number }];
    const survey = { id: 0, memberId, familyId: home.familyMbrId, surveyDate: '2026-02-03', bnfName: 'Sita' };
    await saveRecord(one.kind('homeSurvey'), survey);
  });
  await one.goesWrong('saveHomeSurveyReg', 'refuse');
  expect(await one.upload()).toMatchObject({ sent: 1 });
  await one.app.stored.clearServerCopies(one.app.all.filter(({ list }) => list));
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  const member = (await one.onServer('familyMember')).find(({ name }) => name === 'Sita');
  expect((await one.onServer('homeSurvey')).at(-1)).toMatchObject({ memberId: member?.id, bnfName: 'Sita' });
});

/** A new member of a surveyed household, and a survey of her that waits. */
async function surveyedAnew(saveMember: (kind: RecordKind, member: object) => Promise<unknown>) {
  await one.signIn('61000001');
  const { saveRecord, refreshList, listRecords } = one.app.road;
  await refreshList(one.kind('family'));
  const home = (await listRecords(one.kind('family'))).find(({ approvedLevelId }) => approvedLevelId === 8)!;
  const familyId = home.familyMbrId;
  await saveMember(one.kind('familyMember'), { id: 0, familyId, name: 'Sita', dob: '2010-05-06' });
  const { rowKey: memberId } = (await listRecords(one.kind('familyMember'), { familyId })).find(({ name }) =>
    String(name).startsWith('Sita'),
  )!;
  const survey = { id: 0, memberId, familyId, surveyDate: '2026-02-03', bnfName: 'Sita' };
  await one.offline(() => saveRecord(one.kind('homeSurvey'), survey));
}

/** The newest survey belongs to Sita, by both of her numbers. */
async function expectHerSurvey() {
  const { id, familyMbrId } = (await one.onServer('familyMember')).find(({ name }) =>
    String(name).startsWith('Sita'),
  )!;
  expect((await one.onServer('homeSurvey')).at(-1)).toMatchObject({ memberId: id, familyMbrId });
}

test('a survey finds its member also where a sign-out came before the list that numbers her', async () => {
  const list = jest.spyOn(one.kind('familyMember'), 'list').mockResolvedValue({ message: 'Not now' });
  await surveyedAnew((kind, member) => one.offline(() => one.app.road.saveRecord(kind, member)));
  expect(await one.upload()).toMatchObject({ sent: 1 });
  await one.app.stored.clearServerCopies(one.app.all.filter(({ list }) => list));
  list.mockRestore();
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  await expectHerSurvey();
});

test.each([true, false])(
  'a survey takes over the Aadhaar number of its member, corrected before it was sent, without a network: %s',
  async (isOffline) => {
    const [wrong, right] = ['234567890124', '234567890135'];
    await one.signIn('61000001');
    const { saveRecord, refreshList, listRecords } = one.app.road;
    await refreshList(one.kind('family'));
    const homes = await listRecords(one.kind('family'));
    const { familyMbrId: familyId } = homes.find((home) => own.isApprovedFamily(home))!;
    const sita = async () =>
      (await listRecords<AnyRecord>(one.kind('familyMember'), { familyId })).find(
        ({ name }) => name === 'Sita',
      )!;
    await one.offline(async () => {
      const member = { id: 0, familyId, name: 'Sita', dob: '2010-05-06', aadharNo: wrong };
      await saveRecord(one.kind('familyMember'), member);
      const { rowKey: memberId } = await sita();
      const survey = {
        id: 0,
        memberId,
        familyId,
        surveyDate: '2026-02-03',
        bnfName: 'Sita',
        aadharNo: wrong,
      };
      await saveRecord(one.kind('homeSurvey'), survey);
    });
    const opened = await sita();
    const correct = () => saveRecord(one.kind('familyMember'), { ...opened, aadharNo: right }, opened);
    await (isOffline ? one.offline(correct) : correct());
    expect(await one.upload()).toMatchObject({ left: [] });
    expect((await one.onServer('homeSurvey')).at(-1)).toMatchObject({ bnfName: 'Sita', aadharNo: right });
  },
);

test('a member who was corrected after a lost answer keeps the numbers that her survey needs', async () => {
  await surveyedAnew(async (kind, member) => {
    const { saveRecord, refreshList, listRecords } = one.app.road;
    await one.goesWrong('saveFamilyMemberReg', 'drop');
    await one.goesWrong('getFamilyMembersById', 'cut');
    await saveRecord(kind, member);
    const [made] = await listRecords(kind);
    await one.offline(() => saveRecord(kind, { ...made, name: 'Sitabai' }, made));
    one.later();
    await refreshList(kind);
  });
  expect(await one.upload()).toMatchObject({ sent: 2, left: [] });
  await expectHerSurvey();
});

test('a survey goes though the line breaks for one member each time her household is listed', async () => {
  await surveyedAnew((kind, member) => one.offline(() => one.app.road.saveRecord(kind, member)));
  let isBroken = false;
  globalThis.fetch = async (address, options) => {
    if (String(address).includes('getFamilyMembersById')) isBroken = true;
    if (!isBroken || !String(address).includes('getMemberDetailsById')) return reachServer(address, options);
    isBroken = false;
    return gaveUp();
  };
  expect(await one.upload()).toMatchObject({ sent: 2, left: [] });
  await expectHerSurvey();
});

test('a survey stays with its member, where another household has a new one born on the same day', async () => {
  await one.signIn('61000001');
  const { saveRecord, refreshList, listRecords } = one.app.road;
  await refreshList(one.kind('family'));
  await refreshList(own.familyMember);
  const homes = (await listRecords(one.kind('family'))).filter((home) => own.isApprovedFamily(home));
  await one.offline(async () => {
    for (const [place, name] of ['Sita', 'Gauri'].entries()) {
      const { familyMbrId: familyId } = homes[place]!;
      await saveRecord(own.familyMember, { ...own.startOfMember(familyId), name, dob: '1980-01-01' });
      const member = (await listRecords(own.familyMember)).find((each) => each.name === name);
      const survey = { ...own.startOfSurvey(undefined, member), surveyDate: '2026-02-03' };
      await saveRecord(own.homeSurvey, survey);
    }
  });
  // The list of the second household comes first.
  globalThis.fetch = (address, options) =>
    String(address).includes(`getFamilyMembersById?id=${String(homes[0]!.familyMbrId)}`)
      ? gaveUp()
      : reachServer(address, options);
  expect(await one.upload()).toMatchObject({ sent: 3 });
  globalThis.fetch = reachServer;
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  const surveys = (await one.onServer('homeSurvey')).slice(-2);
  expect(surveys).toMatchObject([{ bnfName: 'Gauri' }, { bnfName: 'Sita' }]);
});

/** A member as she is listed, whose mobile number somebody else can correct. */
async function memberOfBoth() {
  await one.signIn('61000001');
  const kind = one.kind('familyMember');
  const { refreshList, listRecords } = one.app.road;
  await refreshList(one.kind('family'));
  await refreshList(kind);
  const [listed] = (await listRecords(kind)).filter(({ id }) => id);
  const there = async () => (await one.onServer('familyMember')).find(({ id }) => id === listed!.id)!;
  const correct = async (mobNo: string) =>
    one.app.api.user.saveFamilyMemberReg({ userCode: one.user }, { ...(await there()), mobNo });
  await correct('9876500001');
  return { kind, listed: listed!, there, correct };
}

test.each([
  ['were not there', false],
  ['were there', true],
])('a member keeps the mobile number that another has corrected; her details %s', async (_, isWhole) => {
  const { kind, listed, there, correct } = await memberOfBoth();
  const { saveRecord, openEditor } = one.app.road;
  const { mobNo, genderId } = await there();
  const opened = { ...listed, ...(isWhole && { mobNo, genderId }) };
  await correct('9876512345');
  const form = { mobNo: null, genderId: null, ...opened, name: 'Gita' };
  await one.offline(() => saveRecord(kind, form, opened, openEditor()));
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  expect(await there()).toMatchObject({ name: 'Gita', mobNo: '9876512345', genderId });
});

test('a member keeps the mobile number that another has corrected, where the list came while her form was open', async () => {
  const { kind, listed, there, correct } = await memberOfBoth();
  const { saveRecord, openEditor, refreshList } = one.app.road;
  const { data } = (await one.app.api.user.getMemberDetailsById(Number(listed.id))) as { data: [object] };
  const opened = { ...listed, ...data[0] };
  const editor = openEditor(undefined, opened as never);
  one.later(601_000);
  await correct('9876512345');
  await refreshList(kind);
  expect(await saveRecord(kind, { ...opened, name: 'Gita' }, opened, editor)).toMatchObject({
    state: 'sent',
  });
  expect(await there()).toMatchObject({ name: 'Gita', mobNo: '9876512345' });
});

test('a member whose details the server refuses does not hold back the others of her family', async () => {
  await one.signIn('61000001');
  const kind = one.kind('familyMember');
  const { saveRecord, refreshList, listRecords } = one.app.road;
  await refreshList(one.kind('family'));
  await refreshList(kind);
  const members = (await listRecords(kind)).filter(({ id }) => id);
  const isBeside = (member: AnyRecord) => (other: AnyRecord) =>
    other.id !== member.id && other.familyId === member.familyId;
  const refused = members.find((member) => members.some(isBeside(member)))!;
  const other = members.find(isBeside(refused))!;
  await one.offline(async () => {
    await saveRecord(kind, { ...refused, name: 'Gita' }, refused);
    await saveRecord(kind, { ...other, name: 'Rupa' }, other);
  });
  const { getMemberDetailsById } = one.app.api.user;
  jest
    .spyOn(one.app.api.user, 'getMemberDetailsById')
    .mockImplementation(async (id) =>
      Number(id) === refused.id ? { status: 'EXPECTATION_FAILED', message: 'No' } : getMemberDetailsById(id),
    );
  // She is asked about the one alone, and her answer ends it.
  expect(await one.upload()).toMatchObject({ sent: 1, left: [expect.stringContaining('Gita')] });
  const { rowKey } = (await listRecords(kind)).find(({ id }) => id === refused.id)!;
  await one.app.attempts.sendAgain(kind, rowKey, one.user);
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
});

test('a campaign visit does not wait for a survey of the same person that the server refuses', async () => {
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(one.kind('family'));
  await refreshList(own.familyMember);
  const head = (await listRecords(own.familyMember)).find(({ id, isHof }) => id && isHof);
  const survey = { ...own.startOfSurvey(undefined, head), surveyDate: '2026-12-10' };
  await one.offline(() => saveRecord(own.homeSurvey, survey, undefined, openEditor()));
  globalThis.fetch = async (address, options) =>
    isSave(address) && String(options?.body).includes('2026-12-10')
      ? new Response('{"status":"EXPECTATION_FAILED"}')
      : reachServer(address, options);
  const visit = { ...own.startOfCampaign(undefined, head), diarrheaCampaignList: [own.newChild()] };
  expect(await saveRecord(own.campaignVisit, visit, undefined, openEditor())).toMatchObject({
    state: 'sent',
  });
});
