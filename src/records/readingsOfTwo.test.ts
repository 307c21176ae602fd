// Two people and one record, where one of them has read it by another way, or at another time.
import { isSave, mendLine, reachServer } from '../../testing/line';
import type { Sample } from '../../testing/samples';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord, RecordKind } from './kinds';

type VaccinationRecord = import('@/features/immunisation/vaccination').VaccinationRecord;

jest.mock('@/base/log');

const [worker, sathi] = ['61000001', '51000001'];
let samples: Record<string, Sample>;
let own: typeof import('@/features/claims/claim') &
  typeof import('@/features/home-survey/kinds') &
  typeof import('@/features/home-visits/kinds') &
  typeof import('@/features/immunisation/saving') &
  typeof import('@/features/immunisation/vaccination') &
  typeof import('@/features/maa/kinds') &
  typeof import('@/features/malnutrition/kinds') &
  typeof import('@/features/profile/opening') &
  typeof import('@/features/profile/ruralForm');
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../testing/samples'));
  own = {
    ...jest.requireActual('@/features/claims/claim'),
    ...jest.requireActual('@/features/home-survey/kinds'),
    ...jest.requireActual('@/features/home-visits/kinds'),
    ...jest.requireActual('@/features/immunisation/saving'),
    ...jest.requireActual('@/features/immunisation/vaccination'),
    ...jest.requireActual('@/features/maa/kinds'),
    ...jest.requireActual('@/features/malnutrition/kinds'),
    ...jest.requireActual('@/features/profile/opening'),
    ...jest.requireActual('@/features/profile/ruralForm'),
  };
});

const rowsOf = (table: string): Promise<AnyRecord[]> => one.desk().demo(`records?kind=${table}`);
const there = async (table: string, id: unknown) => (await rowsOf(table)).find((row) => row.id === id)!;
/** Somebody else corrects a record. */
async function correct(table: string, id: unknown, changes: AnyRecord) {
  const rows = await rowsOf(table);
  Object.assign(
    rows.find((row) => row.id === id)!,
    changes,
  );
  await one.desk().demo('records', { kind: table, rows });
}
const ofWorker = async (table: string) => (await rowsOf(table)).find(({ userCode }) => userCode === worker)!;
const waits = { statusId: 13, approvedLevelId: 1 };
const approve = { choice: 'approve', reason: '' } as const;
const changedSince = 'has been changed since you opened it';

/** A worker's records as the approval hub hands them to her Korvel Sathi. */
async function inHub(of: RecordKind): Promise<AnyRecord[]> {
  await one.signIn(sathi);
  one.app.road.actFor({ userCode: worker });
  const { fromKind, pendingRecords } = one.app.pending;
  return (await pendingRecords(fromKind(of), of.mode!, { userCode: worker }, 5)) as AnyRecord[];
}

test('a case in which the worker has filled in a blank reading since is not approved unread', async () => {
  const { id, mtcVital } = await ofWorker('mtc');
  // The server leaves out what is blank.
  const { dischargeHb: _blank, ...vital } = mtcVital as AnyRecord;
  await correct('mtc', id, { ...waits, mtcVital: vital });
  const opened = (await inHub(own.mtc as RecordKind)).find((one) => one.id === id)!;
  await correct('mtc', id, { mtcVital: { ...vital, dischargeHb: 4 } });
  one.later(601_000);
  expect(await one.app.road.decide(own.mtc as RecordKind, opened, approve)).toMatchObject({
    message: expect.stringContaining(changedSince),
  });
});

test('a record whose rows the server tells in another order at each reading can be decided on', async () => {
  const { id, nddDetails } = await ofWorker('ndd');
  await correct('ndd', id, waits);
  const of = samples['deworming day']!.kind;
  const opened = (await inHub(of)).find((one) => one.id === id)!;
  await correct('ndd', id, { nddDetails: (nddDetails as AnyRecord[]).toReversed() });
  one.later(601_000);
  await one.app.road.decide(of, opened, approve);
  expect(await there('ndd', id)).toMatchObject({ approvedLevelId: 2 });
});

test('a child that somebody else has entered stays, where the list was renewed while her form was open', async () => {
  await one.signIn(worker);
  const { kind: of, start } = samples['deworming day']!;
  const { noteList, saveRecord, openEditor } = one.app.road;
  const list = async () => {
    const { data } = (await of.list!({ userCode: worker }, 0)) as { data: AnyRecord[] };
    await noteList(of, data);
    return data;
  };
  const [opened] = (await list()) as [AnyRecord];
  const children = opened.nddDetails as AnyRecord[];
  const theirs = { ...children[0], id: 900001, childName: 'Theirs' };
  await correct('ndd', opened.id, { nddDetails: [...children, theirs] });
  // She comes back to the list after a quarter of an hour, and opens the record before the new list is there.
  one.later(901_000);
  const values = (await start(opened)) as AnyRecord;
  const editor = openEditor(undefined, values);
  await list();
  const marked = { ...opened, rowKey: Number(opened.id) };
  expect(await saveRecord(of, { ...values, tolaName: 'Hers' }, marked, editor)).toMatchObject({
    state: 'sent',
  });
  expect((await there('ndd', opened.id)).nddDetails).toContainEqual(
    expect.objectContaining({ childName: 'Theirs' }),
  );
});

test('a mothers’ meeting is not taken for new because the list of another quarter has come', async () => {
  await one.signIn(worker);
  const { saveRecord, openEditor, refreshList, listRecords } = one.app.road;
  await refreshList(own.maa);
  const { id, fnYearId, quarterId } = (await listRecords<AnyRecord>(own.maa as RecordKind)).find(
    ({ statusId }) => statusId === 13,
  )!;
  await correct('maa', id, { others: 7 });
  one.later(5 * 86_400_000);
  // She looks at another quarter first. The list of this one does not come.
  expect(await refreshList(own.meetingsOfQuarter(Number(fnYearId), Number(quarterId) - 1))).toBeUndefined();
  await one.goesWrong('getMaaDataByFnYearAndQuarter', 'fail');
  await refreshList(own.meetingsOfQuarter(Number(fnYearId), Number(quarterId)));
  const opened = (await listRecords<AnyRecord>(own.maa as RecordKind)).find((one) => one.id === id)!;
  const values = (await samples["mothers' meeting"]!.start(opened)) as AnyRecord;
  const typed = { ...values, adlocentsGirls: '9' };
  await saveRecord(own.maa, typed as never, opened as never, openEditor(undefined, values));
  expect(await there('maa', id)).toMatchObject({ adlocentsGirls: '9', others: 7 });
});

test('the totals of an anaemia report are those of its counts, where two people have changed them', async () => {
  await one.signIn(worker);
  const { saveRecord, openEditor } = one.app.road;
  const { id } = await ofWorker('amb');
  await correct('amb', id, { ...waits, ifa4To5MPink: 10, ifa4To5FPink: 10, ifa4To5TotalPink: 20 });
  const { data } = (await one.app.api.user.getAMBItemById(Number(id))) as { data: AnyRecord };
  const { kind: of, start } = samples['anaemia report']!;
  const values = (await start(data)) as AnyRecord;
  const editor = openEditor(undefined, values);
  await correct('amb', id, { ifa4To5FPink: 15, ifa4To5TotalPink: 25 });
  one.later(601_000);
  // The form adds the total up.
  const typed = { ...values, ifa4To5MPink: 12, ifa4To5TotalPink: 22 };
  await saveRecord(of, typed, { ...data, rowKey: Number(id) }, editor);
  expect(await there('amb', id)).toMatchObject({ ifa4To5MPink: 12, ifa4To5FPink: 15, ifa4To5TotalPink: 27 });
});

describe('her own change is not reported as somebody else’s, where the line breaks behind it', () => {
  /** The next save reaches the server. Then there is no line for a while. */
  async function withBreak<Result>(isAnswered: boolean, press: () => Promise<Result>): Promise<Result> {
    let isBroken = false;
    globalThis.fetch = async (address, options) => {
      if (isBroken) throw new TypeError('Network request failed');
      const reply = await reachServer(address, options);
      isBroken = isSave(address);
      if (isBroken && !isAnswered) throw new TypeError('Network request failed');
      return reply;
    };
    const result = await press();
    await new Promise((resolve) => setTimeout(resolve, 200));
    mendLine();
    return result;
  }

  test('a profile that she has corrected and approves', async () => {
    await correct('users', (await ofWorker('users')).id, waits);
    await one.signIn(sathi);
    const of = one.kind('profile');
    const { data } = (await one.app.api.user.getProfileById(worker)) as { data: AnyRecord };
    const opened = await own.newestProfile(of, data as never);
    const typed = { ...own.startOfProfile(opened), motherName: 'Hers' };
    const press = () => one.app.road.decide(of, opened, approve, { saveFirst: () => true }, typed as never);
    expect(await withBreak(false, press)).toMatchObject({ state: 'refused' });
    expect((await press()).message).not.toContain(changedSince);
  });

  test('a vaccine to which she has given another date in the hub, and approves', async () => {
    const of = one.kind('childVaccination');
    const { id } = await ofWorker('childVaccination');
    await correct('childVaccination', id, waits);
    const opened = (await inHub(of)).find((one) => one.id === id) as unknown as VaccinationRecord;
    const [vaccine] = opened.vaccinList;
    const save = () => own.saveDate(opened, vaccine!, '2026-02-02', one.app.road.openEditor());
    const saved = await withBreak(true, save);
    expect(saved).toMatchObject({ state: 'sent' });
    const listed = { ...own.redated(opened, vaccine!, '2026-02-02'), ...saved.record };
    expect((await one.app.road.decide(of, listed, approve)).message).not.toContain(changedSince);
  });
});

describe('what two people have chosen in one record comes together', () => {
  /** Somebody else has changed the record since she opened it. She saves hers a quarter of an hour later. */
  async function both(
    sample: string,
    table: string,
    [before, theirs]: readonly [before: AnyRecord, theirs: AnyRecord],
    hers: (values: AnyRecord) => AnyRecord,
  ): Promise<AnyRecord> {
    const { id } = await ofWorker(table);
    await correct(table, id, { ...waits, ...before });
    await one.signIn(worker);
    const { kind: of, start } = samples[sample]!;
    const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
    await refreshList(of);
    const opened = (await listRecords<AnyRecord>(of)).find((record) => record.id === id)!;
    const values = (await start(opened)) as AnyRecord;
    const editor = openEditor(undefined, values);
    await correct(table, id, theirs);
    one.later(901_000);
    const saved = saveRecord(of, { ...values, ...hers(values) }, opened, editor);
    expect(await saved).toMatchObject({ state: 'sent' });
    return there(table, id);
  }
  const isOne = (fields: object) => expect.objectContaining(fields);

  test('a twin, where she adds that the first child is ill', async () => {
    const [normal, twins, ill] = [
      { birthStatusId: 1, birthStatus: 'Normal Birth' },
      { birthStatusId: 2, birthStatus: 'Twins' },
      { birthStatusId: 5, birthStatus: 'Child with illness', illnessType: 'Cleft lip' },
    ];
    const munni = { childName: 'Munni', genderId: 2, brTime: '10:10', brWeightGram: 1900, brWeightKg: 1.9 };
    const twinList = [{ ...munni, id: 1, birthStatus: 'Normal Birth', birthStatusList: [normal, twins] }];
    const ofTwin = { childName2: 'Munni', genderId2: 2, brTime2: '10:10', brWeightGram2: 1900 };
    const none = { childName2: null, genderId2: null, brTime2: null, brWeightGram2: null, twinList: [] };
    const now = await both(
      'birth',
      'birth',
      [
        { ...none, birthStatusList: [normal] },
        { ...ofTwin, birthStatusList: [normal, twins], twinList },
      ],
      ({ birthStatusList }) => ({ birthStatusList: [...(birthStatusList as AnyRecord[]), ill] }),
    );
    expect(now).toMatchObject({ childName2: 'Munni', twinList: [isOne({ childName: 'Munni' })] });
  });

  test('the illness of a twin, where she corrects its weight', async () => {
    const [normal, twins] = [
      { birthStatusId: 1, birthStatus: 'Normal Birth' },
      { birthStatusId: 2, birthStatus: 'Twins' },
    ];
    const munni = { childName: 'Munni', genderId: 2, brTime: '10:10', brWeightGram: 1900, brWeightKg: 1.9 };
    const inList = (status: AnyRecord) => [{ ...munni, ...status, birthStatusList: [normal, twins] }];
    const ofTwin = { childName2: 'Munni', genderId2: 2, brTime2: '10:10', brWeightGram2: 1900 };
    const well = inList({ id: 1, birthStatus: 'Normal Birth' });
    const ill = inList({ id: 5, birthStatus: 'Child with illness', illnessType: 'Cleft lip' });
    const now = await both(
      'birth',
      'birth',
      [{ ...ofTwin, birthStatusList: [normal, twins], twinList: well }, { twinList: ill }],
      () => ({ brWeightGram2: 2100, brWeightKg2: 2.1 }),
    );
    expect(now.twinList).toEqual([isOne({ brWeightGram: 2100, illnessType: 'Cleft lip' })]);
  });

  test('symptoms of a malnourished child', async () => {
    const [vomiting, fever, cough] = [1, 2, 3].map((id) => ({ id, mtcSymptoms: `Symptom ${id}` }));
    const { mtcVital } = await ofWorker('mtc');
    const having = (...symptoms: unknown[]) => ({
      mtcVital: { ...(mtcVital as AnyRecord), symptoms: JSON.stringify(symptoms) },
    });
    const now = await both(
      'treatment of a child',
      'mtc',
      [having(vomiting), having(vomiting, fever)],
      ({ symptoms }) => ({ symptoms: [...(symptoms as AnyRecord[]), cough] }),
    );
    const { symptoms } = now.mtcVital as { symptoms: string };
    expect((JSON.parse(symptoms) as AnyRecord[]).map(({ id }) => id).sort()).toEqual([1, 2, 3]);
  });

  test('other trainings in a profile', async () => {
    const training = (topic: string, rowId?: number) => ({
      id: rowId,
      topic,
      trainingMode: 'Virtual',
      trainingYear: 3,
    });
    const { id } = await ofWorker('users');
    await correct('users', id, { ...waits, cphcTrOHList: [training('First', 1)] });
    await one.signIn(worker);
    const { saveRecord, openEditor } = one.app.road;
    const of = one.kind('profile');
    const opened = await own.newestProfile(of);
    const values = own.startOfProfile(opened);
    const editor = openEditor(undefined, values);
    await correct('users', id, { cphcTrOHList: [training('First', 1), training('Theirs', 2)] });
    one.later(901_000);
    const cphcTrOHList = [...(values.cphcTrOHList ?? []), training('Hers')];
    const marked = { ...opened, rowKey: Number(id) };
    await saveRecord(of, { ...values, cphcTrOHList }, marked as never, editor);
    const topics = ((await there('users', id)).cphcTrOHList as AnyRecord[]).map(({ topic }) => topic);
    expect(topics.sort()).toEqual(['First', 'Hers', 'Theirs']);
  });
});

test('a survey that the approver has read as it is by now is approved at once', async () => {
  const of = one.kind('homeSurvey');
  const surveys = await rowsOf('homeSurvey');
  const { id, memberId } = surveys.find(
    ({ userCode, isDiarrhoeaCamp }) => userCode === worker && !isDiarrhoeaCamp,
  )!;
  await correct('homeSurvey', id, waits);
  expect(await inHub(of)).toContainEqual(expect.objectContaining({ id }));
  await correct('homeSurvey', id, { mobNo: '9876500077' });
  one.later(901_000);
  // She opens it from the surveys of that member, which come anew.
  const { listRecords, tryList, decide } = one.app.road;
  expect(await tryList(own.surveysByMember as never, worker, Number(memberId))).toBeUndefined();
  const read = (await listRecords<AnyRecord>(of)).find((survey) => survey.id === id)!;
  expect(read).toMatchObject({ mobNo: '9876500077' });
  expect((await decide(of, read, approve)).message).not.toContain(changedSince);
});

test('what follows from the answers of a home visit is worked out anew, where two people have given them', async () => {
  await one.signIn(worker);
  const of = own.correctedVisit as RecordKind;
  const { tryList, listRecords, saveRecord, openEditor } = one.app.road;
  const { id, childId } = (await rowsOf('homeVisit')).find(
    ({ userCode, isPlanned }) => userCode === worker && !isPlanned,
  )!;
  /** Two of the signs of an infection, and how many there are. */
  const answers = (first: boolean, second: boolean, count: number) =>
    Object.entries({ 29: first, 30: second, 36: count }).map(([quesId, answer]) => ({
      quesId: Number(quesId),
      answer: String(answer),
      quesFor: 'HBNC',
    }));
  const alive = { isMotherLive: true, isChildLive: true, hvStatusId: 1 };
  await correct('homeVisit', id, { ...waits, ...alive, homeVisitDetails: answers(false, false, 0) });
  await tryList(of, worker, Number(childId));
  const opened = (await listRecords<AnyRecord>(of)).find((visit) => visit.id === id)!;
  const editor = openEditor(undefined, opened);
  const theirs = { isChildLive: false, hvStatusId: 4, homeVisitDetails: answers(false, true, 1) };
  await correct('homeVisit', id, theirs);
  one.later(901_000);
  // So her form sends it: the mother has died, and there is one sign.
  const hers = { isMotherLive: false, hvStatusId: 3, homeVisitDetails: answers(true, false, 1) };
  expect(await saveRecord(of, { ...opened, ...hers }, opened, editor)).toMatchObject({ state: 'sent' });
  const now = await there('homeVisit', id);
  const count = (now.homeVisitDetails as AnyRecord[]).find(({ quesId }) => quesId === 36)!;
  expect([now.isMotherLive, now.isChildLive, now.hvStatusId, Number(count.answer)]).toEqual([
    false,
    false,
    5,
    2,
  ]);
});

test('what somebody else fills in stays, where her form was blank there and the phone still had an older value', async () => {
  await one.signIn(worker);
  const { kind: of, start } = samples['deworming day']!;
  const { noteList, saveRecord, openEditor } = one.app.road;
  const { id } = await ofWorker('ndd');
  await correct('ndd', id, waits);
  const correctIt = async (change: AnyRecord, meanwhile = async () => {}) => {
    const { data } = (await of.list!({ userCode: worker }, 0)) as { data: AnyRecord[] };
    await noteList(of, data);
    const listed = data.find((record) => record.id === id)!;
    const values = (await start(listed)) as AnyRecord;
    const editor = openEditor(undefined, values);
    await meanwhile();
    const saved = saveRecord(of, { ...values, ...change }, { ...listed, rowKey: Number(id) }, editor);
    expect(await saved).toMatchObject({ state: 'sent' });
  };
  await correctIt({ fatherName: 'Hers' });
  // The server leaves out what is blank.
  await correct('ndd', id, { fatherName: undefined });
  one.later(901_000);
  await correctIt({ tolaName: 'Hers' }, async () => {
    await correct('ndd', id, { fatherName: 'Theirs' });
    one.later(901_000);
  });
  expect(await there('ndd', id)).toMatchObject({ tolaName: 'Hers', fatherName: 'Theirs' });
});

test('a line of a claim that somebody else has entered stays, where the list of claims comes while her form is open', async () => {
  const { id } = await ofWorker('incentive');
  const lines = [1, 5, 6, 7].map((masterIncentivesId) => ({
    masterIncentivesId,
    sysGenCount: 0,
    sysGenAmt: 0,
  }));
  await correct('incentive', id, { ...waits, incentiveDetails: lines });
  await one.signIn(worker);
  const of = own.claim as RecordKind;
  const { refreshList, saveRecord, openEditor } = one.app.road;
  const listed = (await own.allClaimsOf({ userCode: worker })).find((claim) => claim.id === id)!;
  const opened = { rowKey: Number(id), ...(await own.wholeClaim(listed)) };
  const { fnYearId, monthId, incentiveDetails } = opened;
  const sheet = await own.openedSheet(fnYearId!, monthId!, incentiveDetails, true).ask();
  const editor = openEditor(undefined, { ...opened, sheet });
  const theirs = { masterIncentivesId: 5, claimedCount: 1, claimedAmount: 150 };
  await correct('incentive', id, {
    incentiveDetails: lines.map((line) => (line.masterIncentivesId === 5 ? { ...line, ...theirs } : line)),
  });
  one.later(901_000);
  // The app looks whether another claim has arrived, whose answer was lost.
  await refreshList(of);
  const typed = { ...opened, sheet, counts: { '2/7': '2' } };
  expect(await saveRecord(of, typed, opened as never, editor)).toMatchObject({ state: 'sent' });
  expect((await there('incentive', id)).incentiveDetails).toContainEqual(expect.objectContaining(theirs));
});
