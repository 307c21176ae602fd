// What waits for the server is what she sees in a list, opens and corrects. Jest gives each test file to one core: the
// cases stand in several, so that a run of all is not as long as their sum.
import '../mocks';

import { runInThisContext } from 'node:vm';

import { cleanup, fireEvent, screen } from '@testing-library/react-native';

import type { ScreenName } from '@/base/screens';
import { campaignVisit } from '@/features/home-survey/kinds';
import type { Member } from '@/features/home-survey/member';
import { newChild } from '@/features/home-survey/record';
import { startOfCampaign } from '@/features/home-survey/starts';
import { kinds } from '@/features/kinds';
import { acting } from '@/records/acting';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import { discardRecord, saveRecord } from '@/records/save';
import { uploadAll, waitingRecords } from '@/sync/upload';

import { forgetAlerts, named, press, save, tick, type, until } from '../hands';
import { answerSaves, loseSaves, mendLine } from '../line';
import { newRecord, samples } from '../samples';
import { desk, signIn, walkFrom } from '../screens';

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

/** Sends what waits, once the server can be at work on it no longer. */
export async function upload() {
  jest.setSystemTime(Date.now() + 61_000);
  return (await uploadAll(kinds, acting().user!.userCode)).left.map(({ reason }) => reason.message);
}

/** What she does in a form: types into a field, or presses something; `place` counts those of one name. */
type Act = readonly [label: string, typed?: string, place?: number] | readonly [label: string, place: number];

export async function perform([label, typed, place]: Act) {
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

export const worker = '61000001';
export const suresh = { familyId: 6100000101069, familyMbrId: 6100000101069 };
export const sampleOf = (name: string, answers: object) => async () => {
  const sample = samples[name]!;
  return { kind: sample.kind, values: await newRecord(sample, answers) };
};
const deworming: Omit<Case, 'list' | 'way'> = {
  user: worker,
  table: 'ndd',
  changes: [[["Child's Name", 'Birju']], [["Mother's Name", 'Parvati']]],
};
export const report: Omit<Case, 'way'> = {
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

export const cases: Record<string, Case> = {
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
export async function close() {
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

type State = 'unanswered' | 'refused';

/** Corrects a record while its first change waits, or the new record itself. The server then has both. */
async function correctTwice(state: State, one: Case): Promise<void> {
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
}

/** Does so with all that a worker enters herself, or with what her supervisors do. */
export function keepsBothChanges(who: 'worker' | 'supervisor', state: State): void {
  const own = Object.entries(cases).filter(([, { user }]) => (user === worker) === (who === 'worker'));
  test.each(own)(`%s that is ${state} keeps both changes`, (_, one) => correctTwice(state, one));
}
