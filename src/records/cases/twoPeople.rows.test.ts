// Lists inside a record, which two people, or two forms of one phone, correct at the same time.
import { askedAboutOthers } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord } from '../kinds';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('@/features/couples/couple')>('@/features/couples/couple'),
  ...jest.requireActual<typeof import('@/features/couples/coupleForm')>('@/features/couples/coupleForm'),
  ...jest.requireActual<typeof import('@/forms/check')>('@/forms/check'),
  ...jest.requireActual<typeof import('@/features/couples/visit')>('@/features/couples/visit'),
  ...jest.requireActual<typeof import('@/features/committees/committee')>('@/features/committees/committee'),
  ...jest.requireActual<typeof import('@/features/home-survey/kinds')>('@/features/home-survey/kinds'),
  ...jest.requireActual<typeof import('@/features/home-visits/kinds')>('@/features/home-visits/kinds'),
  ...jest.requireActual<typeof import('@/features/home-survey/saveFollowUp')>(
    '@/features/home-survey/saveFollowUp',
  ),
  ...jest.requireActual<typeof import('@/features/home-survey/starts')>('@/features/home-survey/starts'),
}));
const { own } = one;

const worker = '61000001';

const isAsked = { state: 'refused', message: expect.stringContaining('has corrected the same as you') };

const listed = async (mode: Parameters<typeof one.kind>[0]) => {
  await one.signIn(worker);
  await one.app.road.refreshList(one.kind(mode));
  return one.app.road.listRecords<AnyRecord>(one.kind(mode));
};

/** A couple with two children, as her list and the "Report" tab open it. */
async function openCouple() {
  const of = one.kind('eligibleCouple');
  const { saveRecord, listRecords, openEditor } = one.app.road;
  const { id } = (await listed('eligibleCouple')).find(
    (couple) => (couple.ecChildBirthDetailModel as AnyRecord[])?.length === 2 && !couple.isPregnant,
  )!;
  const there = async () => (await one.onServer('eligibleCouple')).find((couple) => couple.id === id)!;
  const fromList = async () => (await listRecords<AnyRecord>(of)).find((couple) => couple.id === id)!;
  const fromReport = async () => ({ ...(await there()), rowKey: Number(id) }) as AnyRecord;
  const save = async (
    opened: AnyRecord,
    change: (children: AnyRecord[]) => AnyRecord[],
    more: AnyRecord = {},
    editor = openEditor(),
  ) => {
    const values = { ...own.startOfCouple(opened as never), ...more } as AnyRecord;
    const ecChildBirthDetail = change(values.ecChildBirthDetail as AnyRecord[]);
    return saveRecord(of, { ...values, ecChildBirthDetail }, opened as never, editor);
  };
  const births = async () =>
    ((await there()).ecChildBirthDetailModel as AnyRecord[]).map(({ childDob }) => childDob);
  return { there, fromList, fromReport, save, births };
}

test('another date of a visit leaves the methods as somebody else has corrected them', async () => {
  const opened = (await listed('ecTracking')).find(
    (visit) => !visit.isPregnant && (visit.ecTrackingConMethodList as AnyRecord[])?.length === 1,
  )!;
  await one.there('ecTracking', opened.id, ({ ecTrackingConMethodList }) => ({
    ecTrackingConMethodList: [
      ...(ecTrackingConMethodList as AnyRecord[]),
      { id: 900001, conMethodId: 6, conMethodDate: '2026-01-05' },
    ],
  }));
  one.later(601_000);
  const typed = { ...own.startOfVisit(opened as never), visitDate: '2026-02-02' };
  const { saveRecord, openEditor } = one.app.road;
  const press = saveRecord(one.kind('ecTracking'), typed, opened as never, openEditor());
  expect(await press).toMatchObject({ state: 'sent' });
  const there = (await one.onServer('ecTracking')).find(({ id }) => id === opened.id)!;
  expect(there).toMatchObject({ visitDate: '2026-02-02' });
  expect(there.ecTrackingConMethodList).toContainEqual(expect.objectContaining({ conMethodId: 6 }));
});

test('a new child whose year she has corrected is there once, where a form that was open before adds another', async () => {
  const { fromList, save, births } = await openCouple();
  const before = await births();
  const opened = await fromList();
  // The server's own children are younger, whatever day it is.
  await one.offline(() => save(opened, (children) => [...children, { childDob: '2017-02-01' }]));
  const [first, second] = [await fromList(), await fromList()];
  await one.offline(() =>
    save(first, (children) =>
      children.map((child) =>
        child.childDob === '2017-02-01' ? { ...child, childDob: '2018-02-01' } : child,
      ),
    ),
  );
  await one.offline(() => save(second, (children) => [...children, { childDob: '2019-02-01' }]));
  expect(await one.upload()).toMatchObject({ left: [] });
  expect((await births()).sort()).toEqual([...before, '2018-02-01', '2019-02-01'].sort());
});

test('a new child whose arrival nobody told her is there once, with the year to which she has corrected it', async () => {
  const { fromList, save, births } = await openCouple();
  const [before, opened] = [await births(), await fromList()];
  await one.goesWrong('saveEligibleCoupleReg', 'drop');
  await one.goesWrong('getEcListById', 'fail');
  const counts = { survivingChild: 3, girlCount: 2 };
  const press = save(opened, (children) => [...children, { childDob: '2023-02-01' }], counts);
  expect(await press).toMatchObject({ state: 'kept' });
  one.later();
  await one.goesWrong('saveEligibleCoupleReg', 'cut');
  await save(await fromList(), (children) => [...children.slice(0, -1), { childDob: '2024-02-01' }]);
  one.later();
  await one.upload();
  one.later();
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await births()).toEqual([...before, '2024-02-01']);
});

test('a new child is there once, where her next correction of the couple was answered by a question', async () => {
  const { there, fromList, save, births } = await openCouple();
  const { id } = await there();
  await one.there('eligibleCouple', id, () => ({ statusId: 13, approvedLevelId: 1 }));
  await listed('eligibleCouple');
  const [[, second], opened] = [await births(), await fromList()];
  await one.offline(() => save(opened, (children) => [...children, { childDob: '2026-02-01' }]));
  await one.there('eligibleCouple', id, () => ({ approvedLevelId: 2 }));
  one.later(601_000);
  const [waits, editor] = [await fromList(), one.app.road.openEditor()];
  const press = () => save(waits, ([, ...others]) => others, {}, editor);
  expect(await press()).toMatchObject({ message: expect.stringContaining('approved meanwhile') });
  expect(await press()).toMatchObject({ state: 'sent' });
  expect(await births()).toEqual([second, '2026-02-01']);
});

test('a member whom the server has just taken is there once, where the list behind that save does not come', async () => {
  await one.signIn('51000001');
  const of = one.kind('vhsnc');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(of);
  const { id } = (await listRecords<AnyRecord>(of)).find(({ statusId }) => statusId === 13)!;
  const save = async (change: (values: AnyRecord) => AnyRecord) => {
    const opened = (await listRecords<AnyRecord>(of)).find((committee) => committee.id === id)!;
    const values = own.VHSNCRegistrationFormInitialValues(opened) as object as AnyRecord;
    return saveRecord(of, { ...values, ...change(values) }, opened as never, openEditor());
  };
  await one.goesWrong('getVhsncListById', 'fail');
  const hers = { mbrName: 'Hers', mbrMob: 9876500002, mbrGenderId: 2, currentDesignationId: 2 };
  await save(({ vhsncMemberList }) => ({ vhsncMemberList: [...(vhsncMemberList as AnyRecord[]), hers] }));
  expect(await save(() => ({ presName: 'Kamla' }))).toMatchObject({ state: 'sent' });
  const there = (await one.onServer('vhsnc')).find((committee) => committee.id === id)!;
  const members = (there.vhsncMemberList as AnyRecord[]).map(({ mbrName }) => mbrName);
  expect(members.filter((name) => name === 'Hers')).toHaveLength(1);
});

test('a child that somebody else has taken out stays out, though the children have had birthdays since', async () => {
  const { there, fromList, save } = await openCouple();
  const { id, ecChildBirthDetailModel } = await there();
  const [first, second] = (ecChildBirthDetailModel as AnyRecord[]).map((child) => ({
    ...child,
    age: Number(child.age) - 1,
  }));
  await one.there('eligibleCouple', id, () => ({ ecChildBirthDetailModel: [first, second] }));
  await listed('eligibleCouple');
  const opened = await fromList();
  await one.there('eligibleCouple', id, () => ({ ecChildBirthDetailModel: [first] }));
  one.later(601_000);
  const press = save(opened, (children) => children, { mobNo: '9876500001' });
  expect(await press).toMatchObject({ state: 'sent' });
  expect((await there()).ecChildBirthDetailModel).toHaveLength(1);
});

// The list leaves out a member's number while it is blank.
test.each<[string, (members: AnyRecord[]) => AnyRecord, AnyRecord, AnyRecord]>([
  [
    'the number that she gives a member stays, where somebody else adds a member',
    ([member]) => ({
      vhsncMemberList: own.handleSave([member] as never, { ...member, mbrMob: '9876500001' } as never, 0),
    }),
    {},
    { mbrMob: '9876500001' },
  ],
  [
    'the number that somebody else gives a member stays, where she corrects the president',
    () => ({ presName: 'Kamla' }),
    { mbrMob: 9876500001 },
    { mbrMob: 9876500001 },
  ],
])('%s', async (_, change, theirs, expected) => {
  await one.signIn('51000001');
  const of = one.kind('vhsnc');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  const { id } = (await one.onServer('vhsnc')).find(({ statusId }) => statusId === 13)!;
  const bare = { id: 900001, mbrName: 'Dhaniram', mbrGenderId: 1 };
  const added = 'mbrMob' in theirs ? [] : [{ id: 900002, mbrName: 'Theirs', mbrGenderId: 1 }];
  await one.there('vhsnc', id, () => ({ vhsncMemberList: [bare] }));
  await refreshList(of);
  const opened = (await listRecords<AnyRecord>(of)).find((committee) => committee.id === id)!;
  await one.there('vhsnc', id, () => ({ vhsncMemberList: [{ ...bare, ...theirs }, ...added] }));
  one.later(601_000);
  const values = own.VHSNCRegistrationFormInitialValues(opened) as object as AnyRecord;
  const typed = { ...values, ...change(values.vhsncMemberList as AnyRecord[]) };
  expect(await saveRecord(of, typed, opened as never, openEditor())).toMatchObject({ state: 'sent' });
  const there = (await one.onServer('vhsnc')).find((committee) => committee.id === id)!;
  expect(there.vhsncMemberList).toMatchObject([expected, ...added]);
});

test('the number that somebody else has taken from a member is gone, where she corrects his name', async () => {
  await one.signIn('51000001');
  const of = one.kind('vhsnc');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  const { id } = (await one.onServer('vhsnc')).find(({ statusId }) => statusId === 13)!;
  const [member, other] = [
    { id: 900001, mbrName: 'Dhaniram', mbrGenderId: 1 },
    { id: 900002, mbrName: 'Theirs', mbrGenderId: 1, mbrMob: 9876500002 },
  ];
  await one.there('vhsnc', id, () => ({ vhsncMemberList: [{ ...member, mbrMob: 9876500001 }, other] }));
  await refreshList(of);
  const opened = (await listRecords<AnyRecord>(of)).find((committee) => committee.id === id)!;
  await one.there('vhsnc', id, () => ({ vhsncMemberList: [member, other] }));
  one.later(601_000);
  const values = own.VHSNCRegistrationFormInitialValues(opened) as object as AnyRecord;
  const [his] = values.vhsncMemberList as AnyRecord[];
  const vhsncMemberList = own.handleSave(
    values.vhsncMemberList as never,
    { ...his, mbrName: 'Dhani' } as never,
    0,
  );
  const typed = { ...values, vhsncMemberList };
  expect(await saveRecord(of, typed, opened as never, openEditor())).toMatchObject({ state: 'sent' });
  const there = (await one.onServer('vhsnc')).find((committee) => committee.id === id)!;
  expect(there.vhsncMemberList).toMatchObject([{ mbrName: 'Dhani', mbrMob: null }, other]);
});

test('a disease that somebody else has taken out of a survey stays out, where she corrects its date', async () => {
  await one.signIn(worker);
  const of = one.kind('homeSurvey');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(of);
  const { id } = (await listRecords<AnyRecord>(of)).find(
    (survey) => (survey.homeSurveyDiseaseList as AnyRecord[])?.length === 1,
  )!;
  await one.there('homeSurvey', id, ({ homeSurveyDiseaseList }) => {
    const [first] = homeSurveyDiseaseList as AnyRecord[];
    return { homeSurveyDiseaseList: [first, { ...first, id: 900001, diseaseId: 2 }] };
  });
  await refreshList(of);
  const opened = (await listRecords<AnyRecord>(of)).find((survey) => survey.id === id)!;
  await one.there('homeSurvey', id, ({ homeSurveyDiseaseList }) => ({
    homeSurveyDiseaseList: (homeSurveyDiseaseList as AnyRecord[]).slice(0, 1),
  }));
  one.later(601_000);
  const typed = { ...own.startOfSurvey(opened as never), surveyDate: '2026-10-12' };
  expect(await saveRecord(of, typed, opened as never, openEditor())).toMatchObject({ state: 'sent' });
  const there = (await one.onServer('homeSurvey')).find((survey) => survey.id === id)!;
  expect(there.homeSurveyDiseaseList).toHaveLength(1);
});

// Two methods without a date read alike but for what they are.
test('a method that she adds to a visit stays where her request has failed, and somebody else has added one', async () => {
  const opened = (await listed('ecTracking')).find(
    (visit) => !visit.isPregnant && (visit.ecTrackingConMethodList as AnyRecord[])?.length === 1,
  )!;
  const method = (conMethodId: number, id = 0) => ({ id, conMethodId, conMethodDate: null });
  const withMethod = (visit: AnyRecord, added: object) => ({
    ecTrackingConMethodList: [...(visit.ecTrackingConMethodList as AnyRecord[]), added],
  });
  const typed = own.startOfVisit(opened as never) as object as AnyRecord;
  await one.goesWrong('saveEligibleCoupleTrackingReg', 'cut');
  const { saveRecord, openEditor } = one.app.road;
  const hers = { ...typed, ...withMethod(typed, method(3)) };
  expect(await saveRecord(one.kind('ecTracking'), hers, opened as never, openEditor())).toMatchObject({
    state: 'kept',
  });
  await one.there('ecTracking', opened.id, (visit) => withMethod(visit, method(4, 900001)));
  one.later();
  expect((await one.upload()).left).toEqual([expect.stringMatching(askedAboutOthers)]);
  await one.app.attempts.sendAgain(one.kind('ecTracking'), opened.rowKey as number, worker);
  expect(await one.upload()).toMatchObject({ left: [] });
  const there = (await one.onServer('ecTracking')).find(({ id }) => id === opened.id)!;
  const methods = (there.ecTrackingConMethodList as AnyRecord[]).map(({ conMethodId }) => conMethodId);
  expect(methods).toEqual(expect.arrayContaining([3, 4]));
});

test('the year of a child that somebody else has added stays as she corrects it, though her first request failed', async () => {
  const { fromList, fromReport, save, births, there } = await openCouple();
  const [before, opened] = [await births(), await fromList()];
  await one.offline(() => save(opened, (children) => children, { mobNo: '9876500001' }));
  await one.there('eligibleCouple', opened.id, ({ ecChildBirthDetailModel }) => ({
    ecChildBirthDetailModel: [
      ...(ecChildBirthDetailModel as AnyRecord[]),
      { id: 900001, noOfChild: 3, childDob: '2018-02-01', age: 8, pregnant: false },
    ],
  }));
  const seen = await fromReport();
  await one.goesWrong('saveEligibleCoupleReg', 'cut');
  const corrected = (children: AnyRecord[]) =>
    children.map((child) => (child.id === 900001 ? { ...child, childDob: '2017-02-01' } : child));
  expect(await save(seen, corrected)).toMatchObject({ state: 'kept' });
  one.later();
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toMatchObject({ mobNo: '9876500001' });
  expect(await births()).toEqual([...before, '2017-02-01']);
});

// Each of them has counted three children, and has entered the third.
test('of two people who have each added a girl to a couple, both girls stay, also in its next correction', async () => {
  const { fromList, save, births } = await openCouple();
  const [before, opened] = [await births(), await fromList()];
  const counts = { survivingChild: 3, girlCount: 2 };
  await one.there('eligibleCouple', opened.id, ({ ecChildBirthDetailModel }) => ({
    ...counts,
    ecChildBirthDetailModel: [
      ...(ecChildBirthDetailModel as AnyRecord[]),
      { id: 900001, noOfChild: 3, childDob: '2018-02-01', age: 8, pregnant: false },
    ],
  }));
  one.later(601_000);
  const editor = one.app.road.openEditor();
  const press = () => save(opened, (children) => [...children, { childDob: '2017-02-01' }], counts, editor);
  expect(await press()).toMatchObject(isAsked);
  expect(await press()).toMatchObject({ state: 'sent' });
  expect(await births()).toEqual([...before, '2018-02-01', '2017-02-01']);
  await listed('eligibleCouple');
  const again = await fromList();
  const start = own.startOfCouple(again as never);
  const about = { mode: 'edit', role: 5, urban: false, given: { families: [], methods: [] } } as const;
  const typed = { ...start, mobNo: '9876500001' } as object as AnyRecord;
  const { values } = own.checkForm(own.coupleForm as never, about, typed, start as never);
  await save(again, () => values.ecChildBirthDetail as AnyRecord[], { mobNo: '9876500001' });
  expect(await births()).toEqual([...before, '2018-02-01', '2017-02-01']);
});

test('her correction of a new disease reaches that one, where it was sent while her form was open, and another was taken out', async () => {
  await one.signIn(worker);
  const of = one.kind('homeSurvey');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(of);
  const isHers = ({ homeSurveyDiseaseList }: AnyRecord) => (homeSurveyDiseaseList as AnyRecord[])?.length > 0;
  const { id } = (await listRecords<AnyRecord>(of)).find(isHers)!;
  const held = async () => (await listRecords<AnyRecord>(of)).find((survey) => survey.id === id)!;
  const rowsOf = (record: AnyRecord) => record.homeSurveyDiseaseList as AnyRecord[];
  const row = { id: 0, diseaseTypeId: 3, remarks: null, facName: null };
  const save = async (opened: AnyRecord, change: (rows: AnyRecord[]) => AnyRecord[]) => {
    const values = own.startOfSurvey(opened as never) as object as AnyRecord;
    const typed = { ...values, homeSurveyDiseaseList: change(rowsOf(values)) };
    return saveRecord(of, typed, opened as never, openEditor());
  };
  const opened = await held();
  const added = [1, 2, 3].map((diseaseId) => ({ ...row, diseaseId }));
  await one.offline(() => save(opened, (rows) => [...rows, ...added]));
  const waits = await held();
  expect(await one.upload()).toMatchObject({ left: [] });
  // Somebody else takes out the first, and corrects the second.
  await one.there('homeSurvey', id, (survey) => ({
    homeSurveyDiseaseList: rowsOf(survey)
      .filter(({ diseaseId }) => diseaseId !== 1)
      .map((one) => (one.diseaseId === 2 ? { ...one, remarks: 'Theirs' } : one)),
  }));
  one.later(601_000);
  const correct = (one: AnyRecord) => (one.diseaseId === 2 ? { ...one, facName: 'Hers' } : one);
  expect(await save(waits, (rows) => rows.map(correct))).toMatchObject({ state: 'sent' });
  const there = rowsOf((await one.onServer('homeSurvey')).find((survey) => survey.id === id)!);
  expect(there.filter(({ facName }) => facName === 'Hers')).toMatchObject([
    { diseaseId: 2, remarks: 'Theirs' },
  ]);
});

// Nothing goes wrong on the line, and nobody else is there.
test('a disease that waits stays, where she enters a follow-up of another disease of that survey', async () => {
  await one.signIn(worker);
  const of = one.kind('homeSurvey');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(of);
  const survey = (await own.surveysOnServer({ userCode: worker })).find(
    ({ homeSurveyDiseaseList, isDiarrhoeaCamp }) => homeSurveyDiseaseList?.length === 1 && !isDiarrhoeaCamp,
  )!;
  const opened = (await listRecords<AnyRecord>(of)).find(({ id }) => id === survey.id)!;
  const typed = own.startOfSurvey(opened as never);
  const homeSurveyDiseaseList = [...typed.homeSurveyDiseaseList!, { id: 0, diseaseTypeId: 3, diseaseId: 3 }];
  await one.offline(() => saveRecord(of, { ...typed, homeSurveyDiseaseList }, opened as never, openEditor()));
  const starts = jest.requireActual<typeof import('@/features/home-survey/starts')>(
    '@/features/home-survey/starts',
  );
  const followUp = starts.startOfFollowUp(survey);
  expect(await own.saveFollowUp(followUp, survey, openEditor())).toMatchObject({ state: 'sent' });
  const there = (await one.onServer('homeSurvey')).find(({ id }) => id === survey.id)!;
  expect(there.homeSurveyDiseaseList).toHaveLength(2);
});

test('a child that has arrived without an answer is there once, where somebody else has taken out an older one', async () => {
  const { fromList, save, births } = await openCouple();
  // A couple that was saved this year.
  await save(await fromList(), (children) => children);
  await listed('eligibleCouple');
  const [[, second], opened] = [await births(), await fromList()];
  await one.goesWrong('saveEligibleCoupleReg', 'drop');
  await one.goesWrong('getEcListById', 'fail');
  const press = save(opened, (children) => [...children, { childDob: '2017-02-01' }]);
  expect(await press).toMatchObject({ state: 'kept' });
  // The other phone counts the children anew.
  await one.there('eligibleCouple', opened.id, ({ ecChildBirthDetailModel }) => ({
    ecChildBirthDetailModel: (ecChildBirthDetailModel as AnyRecord[])
      .slice(1)
      .map((child, place) => ({ ...child, noOfChild: place + 1 })),
  }));
  one.later(601_000);
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await births()).toEqual([second, '2017-02-01']);
});

test('her answer in a home visit stays where her request has failed, and somebody else has answered another question alike', async () => {
  await one.signIn(worker);
  const of = one.kind('homeVisit');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  const answersOf = (visit: AnyRecord) => visit.homeVisitDetails as AnyRecord[];
  const visits = await one.onServer('homeVisit');
  const { id } = visits.find((visit) => answersOf(visit)?.length > 5 && visit.statusId === 13)!;
  await one.there('homeVisit', id, (visit) => ({ homeVisitDetails: answersOf(visit).slice(2) }));
  await refreshList(own.visitsOfAll);
  const opened = (await listRecords<AnyRecord>(of)).find((visit) => visit.id === id)!;
  const withAnswer = (visit: AnyRecord, answer: AnyRecord) => ({
    homeVisitDetails: [...answersOf(visit), { answer: 'true', remarks: null, ...answer }],
  });
  await one.goesWrong('saveHomeVisit', 'cut');
  const typed = { ...opened, ...withAnswer(opened, { quesId: 1 }) };
  const press = saveRecord({ ...of, needsNetwork: () => true }, typed, opened as never, openEditor());
  expect(await press).toMatchObject({ state: 'kept' });
  await one.there('homeVisit', id, (visit) => withAnswer(visit, { id: 900001, quesId: 2 }));
  one.later(601_000);
  expect((await one.upload()).left).toEqual([expect.stringMatching(askedAboutOthers)]);
  await one.app.attempts.sendAgain(of, opened.rowKey as number, worker);
  expect(await one.upload()).toMatchObject({ left: [] });
  const there = answersOf((await one.onServer('homeVisit')).find((visit) => visit.id === id)!);
  expect(there.map(({ quesId }) => quesId)).toEqual(expect.arrayContaining([1, 2]));
});
