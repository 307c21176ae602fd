// What waits for the server is what she sees in a list, opens and corrects.
import '../mocks';

import { runInThisContext } from 'node:vm';

import { cleanup, fireEvent, screen } from '@testing-library/react-native';
import { Linking } from 'react-native';

import type { ScreenName } from '@/base/screens';
import { claim } from '@/features/claims/claim';
import { campaignVisit } from '@/features/home-survey/kinds';
import type { Member } from '@/features/home-survey/member';
import { newChild } from '@/features/home-survey/record';
import { startOfCampaign } from '@/features/home-survey/starts';
import { kinds } from '@/features/kinds';
import {
  trainingAttendance,
  trainingBatch,
  trainingModules,
  trainingRecord,
} from '@/features/training/kinds';
import { detailsOf, pickLists, trainings } from '@/features/training/queries';
import { startOfBatch, startOfTraining } from '@/features/training/training';
import { network as phoneNetwork } from '@/platform/network';
import { acting } from '@/records/acting';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import { listRecords, refreshList } from '@/records/lists';
import { nameOf } from '@/records/rows';
import { discardRecord, saveRecord } from '@/records/save';
import * as database from '@/store/database';
import { uploadAll, waitingRecords } from '@/sync/upload';

import { forgetAlerts, named, press, read, save, tick, type, until } from '../hands';
import { answerSaves, loseSaves, mendLine } from '../line';
import { newRecord, samples } from '../samples';
import { desk, open, signIn, walkFrom } from '../screens';

import { changesIn } from './changes';

// Some records can be changed in the first half of a month only. The clock alone is set: it goes on by itself.
const clock = [
  'setTimeout',
  'clearTimeout',
  'setInterval',
  'clearInterval',
  'setImmediate',
  'clearImmediate',
] as const;
const others = ['nextTick', 'queueMicrotask', 'hrtime', 'performance', 'requestAnimationFrame'] as const;
jest.useFakeTimers({
  now: new Date(2026, 11, 10, 12),
  doNotFake: [...clock, ...others],
  advanceTimers: true,
});

// Each goes through several screens twice: where other tests keep the cores busy, that takes a while.
jest.setTimeout(120_000);

/** Sends what waits, once the server can be at work on it no longer. */
async function upload() {
  jest.setSystemTime(Date.now() + 61_000);
  return (await uploadAll(kinds, acting().user!.userCode)).left.map(({ reason }) => reason.message);
}

/** What she does in a form: types into a field, or presses something; `place` counts those of one name. */
type Act = readonly [label: string, typed?: string, place?: number] | readonly [label: string, place: number];

async function perform([label, typed, place]: Act) {
  if (typeof typed === 'string') return type(label, typed, place);
  const field = await named(label, typed);
  await tick(200);
  return fireEvent.press(field);
}

/**
 * What she presses: a text, "#" for the record's number, "@name" for a value; or one of several buttons of that name.
 */
type Step = string | readonly [button: string, place: number];

interface Case {
  user: string;
  /** Its table on the server. */
  table: string;
  /** The record that she corrects, where her rows name it. */
  record?: AnyRecord;
  list: ScreenName;
  params?: object;
  /** What leads to the form, and what does so once her first change waits, where that is something else. */
  way: readonly Step[];
  again?: readonly Step[];
  /** What each row shows, also one that waits. */
  shows?: string;
  /** Her two changes. */
  changes: readonly [readonly Act[], readonly Act[]];
  /** What shows both on the server, beside the text that she typed last in each. */
  saved?: readonly (string | RegExp)[];
  /** A new record that she has entered before, in place of the first change. */
  begun?: () => Promise<{ kind: RecordKind; values: object }>;
  /** The page of the form that has its button. */
  last?: string;
}

const worker = '61000001';
const suresh = { familyId: 6100000101069, familyMbrId: 6100000101069 };
const sampleOf = (name: string, answers: object) => async () => {
  const sample = samples[name]!;
  return { kind: sample.kind, values: await newRecord(sample, answers) };
};
const deworming: Omit<Case, 'list' | 'way'> = {
  user: worker,
  table: 'ndd',
  changes: [[["Child's Name", 'Birju']], [["Mother's Name", 'Parvati']]],
};
const report: Omit<Case, 'way'> = {
  user: worker,
  table: 'amb',
  list: 'AMBYearListFormPage',
  begun: sampleOf('anaemia report', {
    fnYearId: 6,
    monthId: 12,
    quaterId: 3,
    month6To59M: 5,
    month6To59Total: 5,
    batchNumbers: [{ id: 0, batchNum: 'IFA-7' }],
  }),
  changes: [[], [['Batch Number 2', 'IFA-8']]],
  saved: ['IFA-7'],
};
const inTown: Omit<Case, 'list' | 'way'> = {
  user: '42000001',
  table: 'users',
  changes: [[['Father Name', 'Birju']], [['Mother Name', 'Parvati']]],
};

const cases: Record<string, Case> = {
  'a claim': {
    user: worker,
    table: 'incentive',
    record: { statusId: 13, approvedLevelId: 1 },
    list: 'IncentivesModuleListPage',
    way: ['#'],
    changes: [[['Claimed Count', '1', 0]], [['Claimed Count', '1', 1]]],
    saved: [/("claimedCount":1,.*){2}/],
  },
  'a grievance': {
    user: worker,
    table: 'grievance',
    record: { statusId: 19 },
    list: 'GrievenceFormListScreen',
    way: ['GRN#'],
    changes: [[['Complaint On Behalf Of'], ['On behalf of others']], [['Description', 'Torch']]],
  },
  'a deworming day by "Edit NDD"': { ...deworming, list: 'NDDListFormPage', way: ['Edit NDD'] },
  'the follow-up of a deworming day': {
    ...deworming,
    list: 'NDDFollowUPPage',
    way: ['Follow-UP NDD'],
    // One of the two has had it: which of them stands first is the server's.
    changes: [[0, 1].map((place) => ['Deworming Medicine Given (Yes/No)', place] as const), [['Yes']]],
    saved: ['"childwithwormmed":2', '"isSurveyClosed":true'],
  },
  'a deworming day that is followed up': {
    ...deworming,
    list: 'NDDListFormPage',
    way: ['Edit NDD'],
    again: ['Follow-UP NDD'],
    changes: [[["Child's Name", 'Birju']], [['Deworming Medicine Given (Yes/No)', 1]]],
    saved: ['"isFollowUpDone":true'],
  },
  'a new anaemia report by "Add"': { ...report, way: ['Add'] },
  'a new anaemia report by "View"': { ...report, way: [['View', 3]] },
  'a risk checklist': {
    user: worker,
    table: 'cbac',
    list: 'CBACFormFamilyListScreen',
    way: ['CBAC List', ['Update CBCA', 1]],
    again: ['CBAC List', 'Update CBCA'],
    changes: [
      [['Contact Number', '9876500077']],
      [
        ['Yes', 1],
        ['Name of the scheme', 'Ayushman'],
      ],
    ],
    last: 'Counselling',
  },
  'a campaign visit': {
    user: worker,
    table: 'homeSurvey',
    record: { isDiarrhoeaCamp: true, approvedLevelId: 1 },
    list: 'ORSDiarrheaModuleListScreen',
    way: ['Pending', '@bnfName'],
    changes: [[['Child Name', 'Birju']], [['Mother Name', 'Parvati']]],
  },
  'a training': {
    user: '51000001',
    table: 'training',
    record: { userCode: '51000001' },
    list: 'TrainingScreen',
    way: ['@name'],
    changes: [[['Training Link', 'https://meet.example']], [['Training Name', 'Birju']]],
  },
  'a day of a progress report': {
    user: '51000001',
    table: 'mpr',
    list: 'MPRFormsListPage',
    way: ['November', '04-11-2026'],
    changes: [
      [
        ['Training Type'],
        ['Induction'],
        ['Activity Status'],
        ['Completed'],
        ['Task Done in Details', 'Birju'],
      ],
      [['Visited Place'], ['Other'], ['Visit details', 'Parvati']],
    ],
  },
  'a diary meeting': {
    user: worker,
    table: 'diaryMeeting',
    record: { approvedLevelId: 1 },
    list: 'KorvelDiaryMeetingScreen',
    way: ['#'],
    shows: 'CHC meeting',
    changes: [[['Agenda Of Meeting', 'Birju']], [['What was decided?', 'Parvati']]],
  },
  'a wellness activity': {
    user: worker,
    table: 'wellness',
    record: { approvedLevelId: 1 },
    list: 'WellnessActivityListPage',
    way: ['#'],
    shows: 'Yoga',
    changes: [[['Activity Agenda', 'Birju']], [['Activity Type'], ['Games']]],
    saved: ['"activityTypeId":3'],
  },
  'a new grievance': {
    user: worker,
    table: 'grievance',
    begun: sampleOf('grievance', { description: 'Torch' }),
    list: 'GrievenceFormListScreen',
    way: ['Pending', 'Torch'],
    changes: [[], [['Description', 'Lamp']]],
    saved: ['"complaintId":1'],
  },
  'a new campaign visit': {
    user: worker,
    table: 'homeSurvey',
    begun: async () => ({
      kind: campaignVisit,
      values: {
        ...startOfCampaign(undefined, { ...suresh, id: 1070, name: 'Suresh Sahu' } as Member),
        diarrheaCampaignList: [{ ...newChild(), name: 'Birju', age: 3, genderId: 1 }],
      },
    }),
    list: 'ORSDiarrheaModuleListScreen',
    way: ['Pending', 'Suresh Sahu'],
    changes: [[], [['Mother Name', 'Parvati']]],
    saved: ['Birju'],
  },
  "a person's first risk checklist": {
    user: worker,
    table: 'cbac',
    begun: sampleOf('risk checklist with questions', {
      ...suresh,
      bnfName: 'Meera Sahu',
      dob: '1992-04-12',
      genderId: 2,
      schemeName: 'Ayushman',
      isStateHltInsScheme: true,
      aadharNo: '700066000103',
    }),
    list: 'CBACHeadMemberListScreen',
    params: { formData: { familyMbrIdInt: 6100000101069 } },
    way: ['Meera Sahu'],
    changes: [[], [['Contact Number', '9876500077']]],
    saved: ['Ayushman'],
    last: 'Counselling',
  },
  "a town worker's profile": { ...inTown, list: 'UrbanKorvelListPage', way: ['62000001'] },
  "a town's Korvel Sathi": { ...inTown, list: 'UrbanKorvelSathiListPage', way: ['53000001'] },
};

/** Of a kind that the demo server begins without, there is no record: a new one is named by what she typed. */
const wordingOf = (step: string, record: AnyRecord) =>
  step.startsWith('@') ? String(record[step.slice(1)]) : step.replace('#', () => String(record.id));

/** Leaves the app. What the last screen still does comes to its end outside of React's own test clock. */
async function close() {
  cleanup();
  await new Promise((resolve) => setTimeout(resolve, 500));
}

/** Gives the workers of a town the certificate that their profiles ask for. */
async function addCertificate() {
  const { FormData: Form, Blob: Content } = runInThisContext('globalThis') as typeof globalThis;
  const other = desk();
  other.keep(String(acting().user!.jwt));
  const people: AnyRecord[] = await other.demo('records?kind=users');
  for (const { id } of people.filter(({ userCode }) => ['62000001', '53000001'].includes(String(userCode)))) {
    const form = new Form();
    form.append('userId', String(id));
    form.append('serviceTypeId', '4');
    form.append('file', new Content(['x'], { type: 'image/png' }), 'certificate.png');
    expect(await other.call('user.saveProfilePic', { form })).toMatchObject({ status: 'OK' });
  }
}

beforeEach(mendLine);
afterEach(async () => {
  await close();
  forgetAlerts();
  mendLine();
  const user = acting().user!.userCode;
  for (const { kind, row } of await waitingRecords(kinds, user)) await discardRecord(kind, row.rowKey, user);
});

const states = ['unanswered', 'refused'] as const;
const table = Object.entries(cases).flatMap(([name, one]) =>
  states.map((state) => [name, state, one] as const),
);

test('every form whose save needs the network has a case', async () => {
  await signIn(worker);
  const tried = Object.values(cases).map((one) => one.table);
  const missing = Object.entries(samples).filter(
    ([, { kind, table: own = kind.mode?.key }]) =>
      kind.needsNetwork && kind.form && !tried.includes(String(own)),
  );
  expect(missing.map(([name]) => name)).toEqual([]);
});

test.each(table)('%s that is %s keeps both changes', async (_, state, one) => {
  await desk().demo('reset', {});
  await signIn(one.user);
  if (one.table === 'users') await addCertificate();
  const all: AnyRecord[] = await desk().demo(`records?kind=${one.table}`);
  const changes = await changesIn(desk, one.table);
  const record = all.find(
    (row) =>
      row.userCode === one.user &&
      Object.entries(one.record ?? {}).every(([name, value]) => row[name] === value),
  )!;
  loseSaves();
  const refuse = async () => {
    if (state === 'unanswered') return;
    answerSaves({ status: 'EXPECTATION_FAILED' });
    expect(await upload()).toHaveLength(1);
    loseSaves();
  };
  if (one.begun) {
    const { kind, values } = await one.begun();
    expect(await saveRecord(kind, values)).toMatchObject({ state: 'kept' });
    await refuse();
  }
  let rows = 0;
  for (const [time, acts] of one.changes.entries()) {
    if (acts.length === 0) continue;
    walkFrom(one.list, one.params);
    if (one.shows) {
      const count = () => screen.queryAllByText(one.shows!).length;
      rows ||= await until(count, one.shows);
      await until(() => count() === rows || undefined, `${one.shows} in each row`);
    }
    const way = (time > 0 && one.again) || one.way;
    for (const [place, step] of way.entries()) {
      if (time > 0 && state === 'unanswered' && place === way.length - 1)
        await until(() => screen.queryAllByText(/No answer from the server yet/).length, 'The mark');
      if (typeof step === 'string') await press(wordingOf(step, record));
      else await press(...step);
    }
    for (const act of acts) await perform(act);
    if (one.last) await press(one.last);
    expect(await save()).toContain('did not say whether it has');
    await close();
    if (time === 0) await refuse();
  }
  mendLine();
  expect(await upload()).toEqual([]);
  const changed = await changes();
  expect(changed).toHaveLength(1);
  const typed = one.changes
    .flatMap((acts) => acts.at(-1)?.[1] ?? [])
    .filter((text) => typeof text === 'string');
  const text = JSON.stringify(changed);
  for (const part of [...typed, ...(one.saved ?? [])]) expect(text).toMatch(part);
});

test('a training opens while her attendance waits; only marking it anew leads to what waits', async () => {
  await desk().demo('reset', {});
  await signIn(worker);
  await refreshList(trainingModules);
  const [training] = await listRecords(trainingModules);
  loseSaves();
  const attendance = { training: training!, position: { latitude: 22.1, longitude: 82.1 }, photo: null };
  expect(await saveRecord(trainingAttendance, attendance)).toMatchObject({ state: 'kept' });
  walkFrom('TrainingModuleListScreen');
  await press('Care of the newborn');
  await until(() => screen.queryByText('Get Directions'), 'The way to the venue');
  await until(() => screen.queryAllByText('No answer from the server yet').at(-1), 'The mark');
  // The screen looks where she is.
  jest.spyOn(Linking, 'openSettings').mockResolvedValue();
  expect(await read()).toContain('Location Permission');
  await press('Mark Attendance');
  expect(await read()).toContain('You find it under Sync Data.');
});

test("a person's first risk checklist that waits stands in the list of her own family alone", async () => {
  await desk().demo('reset', {});
  await signIn(worker);
  const { kind, values } = await cases["a person's first risk checklist"]!.begun!();
  loseSaves();
  expect(await saveRecord(kind, values)).toMatchObject({ state: 'kept' });
  const families: AnyRecord[] = await desk().demo(`records?kind=family&userCode=${worker}`);
  const another = families.find(({ familyMbrId }) => familyMbrId !== suresh.familyMbrId)!;
  for (const [familyMbrIdInt, marks] of [
    [suresh.familyMbrId, 1],
    [another.familyMbrId, 0],
  ]) {
    walkFrom('CBACHeadMemberListScreen', { formData: { familyMbrIdInt } });
    await until(() => screen.queryByText('CBAC Beneficiary', { exact: false }), 'The family');
    await tick(1000);
    expect(screen.queryAllByText('No answer from the server yet').length).toBe(marks);
    await close();
  }
});

test('a batch that waits stands among the batches, and beside the choice of one in a training', async () => {
  await desk().demo('reset', {});
  await signIn('51000001');
  loseSaves();
  const batch = { ...startOfBatch(), batchName: 'Amarpur 9' };
  expect(await saveRecord(trainingBatch, batch)).toMatchObject({ state: 'kept' });
  for (const [list, name] of [
    ['TrainingBatchListScreen', 'Amarpur 9'],
    ['TrainingModuleRegistrationScreen', 'Batch · Amarpur 9'],
  ] as const) {
    walkFrom(list);
    await until(() => screen.queryByText(name), name);
    expect(screen.queryByText('No answer from the server yet')).toBeTruthy();
    await close();
  }
});

test('what is entered once a month is named with its year', async () => {
  await desk().demo('reset', {});
  await signIn(worker);
  const januaries = [5, 6].map((fnYearId) => nameOf(claim, { monthId: 1, fnYearId }));
  expect(januaries).toEqual(['INCENTIVES · January 2025-26', 'INCENTIVES · January 2026-27']);
});

test('a training that waits has the names of her new choices in the list, and its file in the form', async () => {
  await desk().demo('reset', {});
  await signIn('51000001');
  const all = await trainings().load();
  const others = all.filter(({ topicId }) => Number(topicId) === 2);
  const training = all.find((one) => !others.includes(one));
  const { FormData: Form, Blob: Content } = runInThisContext('globalThis') as typeof globalThis;
  const form = new Form();
  const fields = { modeId: trainingRecord.mode!.modeId, serviceTypeId: 23, id: training!.id! };
  for (const [name, value] of Object.entries(fields)) form.append(name, String(value));
  form.append('file', new Content(['x'], { type: 'image/png' }), 'content.png');
  const other = desk();
  other.keep(String(acting().user!.jwt));
  expect(await other.call('user.postTrainingFilesUpload', { form })).toMatchObject({ status: 'OK' });
  const opened = await detailsOf(training!);
  if (typeof opened === 'string') throw new Error(opened);
  loseSaves();
  const values = { ...startOfTraining(opened), topicId: 2 };
  const marks = { rowKey: values.id, sync_status: 1 };
  const topic = (await pickLists.topics().load()).find(({ id }) => Number(id) === 2)!;
  expect(await saveRecord(trainingRecord, values, { ...opened, ...marks })).toMatchObject({
    state: 'kept',
  });
  walkFrom('TrainingScreen');
  await press(training!.name!);
  await until(() => screen.queryByLabelText('View File') ?? undefined, 'The file');
  await close();
  walkFrom('TrainingScreen');
  const isListed = () => screen.queryAllByText(topic.label).length > others.length || undefined;
  await until(isListed, 'The new topic');
});

test('an anaemia report that waits after its last day is read, and goes as it stands', async () => {
  await desk().demo('reset', {});
  await signIn(worker);
  const { kind, values } = await report.begun!();
  loseSaves();
  expect(await saveRecord(kind, values)).toMatchObject({ state: 'kept' });
  jest.setSystemTime(new Date(2026, 11, 16, 12));
  walkFrom('AMBYearListFormPage');
  await press('Add');
  expect(await read()).toBe(
    'You can only Update the form between the 1st and 15th of the month.\nWhat you have entered is sent as it is.',
  );
  await press('View', 3);
  await until(() => screen.queryByText(/IFA-7/), 'Her report');
  expect(screen.queryByLabelText('Update')).toBeNull();
  mendLine();
  expect(await upload()).toEqual([]);
  jest.setSystemTime(new Date(2026, 11, 10, 12));
});

test('the answers to a test that wait stand where she has given them, and not among the completed', async () => {
  await desk().demo('reset', {});
  await signIn(worker);
  const { kind, values } = await sampleOf('answers of a test', { answers: [] })();
  loseSaves();
  expect(await saveRecord(kind, values)).toMatchObject({ state: 'kept' });
  walkFrom('AllottedAssessmentScreen');
  const marks = () => screen.queryAllByText('No answer from the server yet').length;
  await until(marks, 'The mark');
  expect(marks()).toBe(1);
  await press('Completed');
  await until(() => screen.queryByText('Marks') ?? undefined, 'The completed tests');
  await tick(200);
  expect(marks()).toBe(0);
});

describe('what she had half typed when the app ended', () => {
  const family = samples.family!.kind;
  const network = (connected: boolean) => jest.spyOn(phoneNetwork, 'state').mockResolvedValue({ connected });
  const ended = 'You had not finished this form. Do you want to go on with what you typed?';

  /** A household that waits on the phone. */
  async function enterHousehold() {
    await desk().demo('reset', {});
    await signIn(worker);
    network(false);
    const { values } = await sampleOf('family', {})();
    expect(await saveRecord(family, values)).toMatchObject({ state: 'kept' });
    return (await listRecords<AnyRecord>(family))[0]!;
  }

  async function typeIn(name: ScreenName, params: object, label: string) {
    open(name, params);
    await perform([label, 'Half typed']);
    await tick(2000);
    await close();
  }

  async function isOffered(name: ScreenName, params: object) {
    network(true);
    expect(await upload()).toEqual([]);
    const [now] = (await listRecords<AnyRecord>(family)).filter((one) => one.name === 'Ramesh');
    open(name, { ...params, ...(name === 'MemberScreen' ? { headData: now } : { formData: now }) });
    expect(await read()).toBe(ended);
    await tick(1000);
    await close();
    const left = await database.read((sql) => sql.all<{ name: string }>('SELECT name FROM drafts'));
    // Nothing lies on under a key of the phone.
    expect(left.filter((draft) => /-\d/.test(draft.name))).toEqual([]);
  }

  test('is offered once the record has its number', async () => {
    const formData = await enterHousehold();
    await typeIn('FamilyRegistrationScreen', { formData }, 'Tola Name');
    await isOffered('FamilyRegistrationScreen', {});
  });

  test('is offered once the person that it is about has a number', async () => {
    const headData = await enterHousehold();
    const params = { formType: 1 };
    await typeIn(
      'MemberScreen',
      { ...params, headData: { ...headData, familyMbrId: headData.rowKey } },
      'Beneficiary Name',
    );
    await isOffered('MemberScreen', params);
  });
});
