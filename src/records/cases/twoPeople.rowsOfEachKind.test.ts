// Two people correct one record at the same time: the lists inside it, kind by kind. It is opened and saved as its own
// form does it.
import { isSave, reachServer } from '../../../testing/line';
import type { Sample } from '../../../testing/samples';
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord, RecordKind } from '../kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../../testing/samples'));
  return {
    ...jest.requireActual<typeof import('@/features/cbac/checklist')>('@/features/cbac/checklist'),
    ...jest.requireActual<typeof import('@/features/cbac/variants')>('@/features/cbac/variants'),
    ...jest.requireActual<typeof import('@/features/claims/claim')>('@/features/claims/claim'),
    ...jest.requireActual<typeof import('@/features/home-survey/kinds')>('@/features/home-survey/kinds'),
    ...jest.requireActual<typeof import('@/features/home-survey/starts')>('@/features/home-survey/starts'),
    ...jest.requireActual<typeof import('@/features/ndd/kinds')>('@/features/ndd/kinds'),
    ...jest.requireActual<typeof import('@/features/ndd/record')>('@/features/ndd/record'),
  };
});
const { own } = one;

type Rows = readonly AnyRecord[];
type Change = (rows: Rows) => Rows;
type Form = Pick<Sample, 'kind' | 'start' | 'opens'>;

interface Case {
  /** Who corrects the record, and whose it is, where that is somebody else. */
  user?: string;
  owner?: string;
  form(): Form;
  table: string;
  /** The list as the form has it, and as the server does where it has another name there. */
  list: string;
  there?: string;
  which?(record: AnyRecord): boolean;
  /** What the list holds before both begin. */
  began?: Rows;
  /** What somebody else changes on the server, and what she changes in her form. */
  theirs: Change;
  hers: Change;
  /** What somebody else changes in the record beside that list. */
  meanwhile?: object;
  /** Her change, where the form holds the list in fields of its own. */
  typed?: object;
  /** They belong together: she is asked, and presses once more. */
  asks?: true;
  /** What the server has in the end. */
  both: object;
}

/** Changes the row that has this value under `key`. */
const change =
  (key: string, value: unknown, fields: object): Change =>
  (rows) =>
    rows.map((row) => (row[key] === value ? { ...row, ...fields } : row));
const both =
  (...changes: Change[]): Change =>
  (rows) =>
    changes.reduce((changed, one) => one(changed), rows);
const add =
  (...more: Rows): Change =>
  (rows) => [...rows, ...more];
const ids = (key: string, ...chosen: number[]): Rows => chosen.map((id) => ({ [key]: id }));
const rowsWith = (...rows: object[]) => rows.map((row) => expect.objectContaining(row));

const sample = (name: string) => () => samples[name]!;
const diary = { table: 'diaryMeeting', form: sample('diary meeting') };
const ofType = (type: number) => (meeting: AnyRecord) => meeting.meetingTypeId === type;
const chosen = (name: string, table: string, list: string, key: string, asks?: true): Case => ({
  asks,
  form: sample(name),
  table,
  list,
  began: ids(key, 1, 2),
  theirs: add({ [key]: 3 }),
  hers: ([first]: Rows) => [first!, { [key]: 5 }],
  both: { [list]: rowsWith(...ids(key, 1, 3, 5)) },
});

const munna = {
  name: 'Munna',
  age: 3,
  genderId: 1,
  isDiarrhoeaCamp: true,
  motherName: 'Kamla',
  isInfected: false,
};
const child = { familyMbrId: 6100000101061, motherName: 'Kamla', childSchoolAnganWadi: 'No' };

async function startOfClaim(opened: import('@/features/claims/claim').Claim) {
  const { fnYearId, monthId, incentiveDetails } = opened;
  const sheet = own.openedSheet(fnYearId!, monthId!, incentiveDetails, true);
  return { ...opened, sheet: await sheet.load() };
}

function riskChecklist(): Form {
  let checklist: import('@/features/cbac/checklist').Checklist;
  const body = (values: import('@/features/cbac/checklist').ChecklistValues) =>
    own.checklistBody(checklist, values, one.app.road.acting().user);
  return {
    kind: { ...one.kind('cbac'), body },
    async start(opened) {
      checklist = own.checklistOf(own.edit, await own.edit.questionnaire().load(), opened, opened);
      return own.startOfChecklist(checklist);
    },
  };
}

const followUp: Case = {
  form: () => ({ kind: own.nddFollowUp, start: (opened) => own.startOfFollowUp(opened) }),
  table: 'ndd',
  list: 'nddDetatils',
  there: 'nddDetails',
  began: ['A', 'B'].map((childName, place) => ({
    ...child,
    id: 900001 + place,
    childName,
    dmMdGiven: null,
  })),
  theirs: change('childName', 'A', { dmMdGiven: 'Yes', nddDate: '2026-02-03' }),
  hers: change('childName', 'B', { dmMdGiven: 'Yes', nddDate: '2026-02-04' }),
  both: {
    nddDetails: rowsWith(
      { childName: 'A', dmMdGiven: 'Yes', nddDate: '2026-02-03' },
      { childName: 'B', dmMdGiven: 'Yes', nddDate: '2026-02-04' },
    ),
  },
};

const cases: [string, Case][] = [
  [
    'answers of a cluster meeting, and the count of its skills',
    {
      ...diary,
      list: 'clusterMeetingList',
      which: ofType(1),
      theirs: both(change('quesId', 1, { reason: 'Theirs' }), change('quesId', 11, { answer: 'No' })),
      hers: both(change('quesId', 2, { reason: 'Hers' }), change('quesId', 12, { answer: 'No' })),
      both: {
        clusterMeetingList: expect.arrayContaining(
          rowsWith({ quesId: 1, reason: 'Theirs' }, { quesId: 2, reason: 'Hers' }, { quesId: 13, answer: 0 }),
        ),
      },
    },
  ],
  [
    'answers of a meeting at the health centre, and what its ANM has verified',
    {
      ...diary,
      list: 'hscHwcMeetingList',
      which: ofType(2),
      theirs: change('quesId', 21, { anmVerified: true }),
      hers: change('quesId', 22, { reason: 'Hers' }),
      both: {
        hscHwcMeetingList: rowsWith(
          { quesId: 21, anmVerified: true },
          { quesId: 22, reason: 'Hers' },
          { quesId: 23, answer: expect.stringMatching(/^Yes,दो परिवार/) },
        ),
      },
    },
  ],
  [
    'answers of a meeting at the CHC',
    {
      ...diary,
      list: 'chcMeetingList',
      which: ofType(3),
      theirs: change('quesId', 31, { remarks: 'Theirs' }),
      hers: change('quesId', 32, { answer: 7 }),
      both: {
        chcMeetingList: rowsWith(
          { quesId: 31, remarks: 'Theirs' },
          { quesId: 32, answer: '7' },
          { quesId: 33 },
        ),
      },
    },
  ],
  [
    'children of a deworming day',
    {
      form: sample('deworming day'),
      table: 'ndd',
      list: 'nddDetatils',
      there: 'nddDetails',
      theirs: both(
        change('childName', 'Sonu', { ageYears: 8 }),
        add({ ...child, id: 900001, childName: 'Theirs' }),
      ),
      hers: ([first]: Rows) => [first!, { ...child, id: 0, childName: 'Hers', ageyear: 4 }],
      both: {
        nddDetails: rowsWith(
          { childName: 'Sonu', ageYears: 8 },
          { childName: 'Theirs' },
          { childName: 'Hers' },
        ),
      },
    },
  ],
  ['doses of a follow-up to a deworming day', followUp],
  [
    'a child that was taken out, where the day of the medicine was another',
    {
      form: sample('deworming day'),
      table: 'ndd',
      list: 'nddDetatils',
      there: 'nddDetails',
      theirs: (rows) => rows.slice(1),
      hers: (rows) => rows,
      typed: { nddDate: '2026-02-12' },
      both: { nddDate: '2026-02-12', nddDetails: rowsWith({ childName: 'Munni' }) },
    },
  ],
  [
    'the day of the medicine, which both have corrected',
    {
      form: sample('deworming day'),
      table: 'ndd',
      list: 'nddDetatils',
      there: 'nddDetails',
      theirs: (rows) => rows,
      hers: (rows) => rows,
      typed: { nddDate: '2026-02-12', tolaName: 'Naya Para' },
      meanwhile: { nddDate: '2026-02-11' },
      both: { nddDate: '2026-02-12', tolaName: 'Naya Para' },
    },
  ],
  [
    'children of a campaign visit',
    {
      form: () => ({ kind: own.campaignVisit, start: (opened) => own.startOfCampaign(opened) }),
      table: 'homeSurvey',
      list: 'diarrheaCampaignList',
      which: ({ isDiarrhoeaCamp }) => isDiarrhoeaCamp === true,
      began: ['A', 'B'].map((name, place) => ({ ...munna, id: 900001 + place, name })),
      theirs: both(change('name', 'A', { isInfected: true }), add({ ...munna, id: 900003, name: 'Theirs' })),
      hers: ([first]: Rows) => [first!, { ...munna, id: 0, name: 'Hers' }],
      both: {
        diarrheaCampaignList: rowsWith({ name: 'A', isInfected: true }, { name: 'Theirs' }, { name: 'Hers' }),
      },
    },
  ],
  [
    'lines of a claim, and their sum',
    {
      form: () => ({ ...samples.claim!, start: startOfClaim }),
      table: 'incentive',
      list: 'incentiveDetails',
      began: [1, 5, 6, 7].map((masterIncentivesId) => ({ masterIncentivesId, sysGenCount: 0, sysGenAmt: 0 })),
      theirs: change('masterIncentivesId', 5, { claimedCount: 1, claimedAmount: 150, isOverridden: true }),
      hers: (rows) => rows,
      typed: { counts: { '2/7': '2' } },
      asks: true,
      both: {
        incentiveDetails: expect.arrayContaining(
          rowsWith(
            { masterIncentivesId: 5, claimedCount: null },
            { masterIncentivesId: 7, claimedAmount: 30 },
          ),
        ),
      },
    },
  ],
  [
    'answers of a risk checklist, and their score',
    {
      form: riskChecklist,
      table: 'cbac',
      list: 'cbacDetailsList',
      theirs: both(
        ...[1, 2, 4].map((queNo) => change('queNo', queNo, { answer: '{"id":1}', score: 0 })),
        change('queNo', 5, { answer: 'false', score: 0 }),
        change('queNo', 6, { answer: 'true', score: 2 }),
      ),
      hers: (rows) => rows,
      typed: { A_3: true, A_2: null, answered: ['A_3'] },
      asks: true,
      both: {
        partAScore: 5,
        cbacDetailsList: expect.arrayContaining(
          rowsWith(
            { queNo: 1, answer: expect.stringContaining('"id":3') },
            { queNo: 3, answer: 'true' },
            { queNo: 6, answer: 'false' },
          ),
        ),
      },
    },
  ],
  [
    'trainers',
    {
      ...chosen('training', 'training', 'trainerList', 'trainerId'),
      user: '51000001',
    },
  ],
  [
    'participants of another meeting',
    chosen('other meeting', 'otherMeeting', 'korvelOmParticipantList', 'participantId', true),
  ],
  [
    'services of another meeting',
    chosen('other meeting', 'otherMeeting', 'korvelOmServiceList', 'serviceId'),
  ],
  [
    'participants of a wellness activity',
    chosen('wellness activity', 'wellness', 'wellnessActParticipantList', 'participantId'),
  ],
  [
    "a worker's villages",
    {
      form: sample("worker's profile"),
      user: '51000001',
      owner: '61000001',
      table: 'users',
      list: 'villageList',
      began: [
        { villageId: 601, isPrimary: true },
        { villageId: 602, isPrimary: false },
      ],
      theirs: (rows) => [...rows, { villageId: 603, isPrimary: false }],
      // Her form fills in what it knows of the village.
      hers: ([, second]: Rows) => [{ ...second, isPrimary: true, anganwadiCode: 'A802' }],
      asks: true,
      both: {
        villageList: rowsWith({ villageId: 602, isPrimary: true }, { villageId: 603, isPrimary: false }),
      },
    },
  ],
  [
    'a village that was taken out, where the hamlet was another',
    {
      form: sample("worker's profile"),
      user: '51000001',
      owner: '61000001',
      table: 'users',
      list: 'villageList',
      began: [
        { villageId: 601, isPrimary: true },
        { villageId: 602, isPrimary: false },
      ],
      theirs: ([first]) => [first!],
      hers: (rows) => rows,
      typed: { tolaName: 'Naya Para' },
      asks: true,
      both: { villageList: rowsWith({ villageId: 601 }, { villageId: 602, tolaName: 'Naya Para' }) },
    },
  ],
  [
    'methods at a visit to a couple',
    {
      ...chosen('visit to a couple', 'ecTracking', 'ecTrackingConMethodList', 'conMethodId', true),
      which: ({ isPregnant }) => !isPregnant,
    },
  ],
  ['statuses of a family', chosen('family', 'family', 'familyRegistrationStatus', 'familyStatusId', true)],
  ['symptoms of a pregnant woman', chosen('pregnancy', 'pregnantWoman', 'pwSymptomList', 'symptomId', true)],
  ['symptoms at an antenatal visit', chosen('antenatal visit', 'anc', 'ancSymptomList', 'symptomId', true)],
  [
    'services at an antenatal visit',
    chosen('antenatal visit', 'anc', 'ancServiceReceivedList', 'serviceReceivedId', true),
  ],
];

/** A record that waits for approval, as its list opens it. */
async function open({ kind: of, opens }: Form, id: unknown): Promise<AnyRecord> {
  const { refreshList, listRecords, findLostInShown, acting } = one.app.road;
  const load = async () =>
    ((await of.list!({ userCode: acting().userCode }, 0)) as { data: AnyRecord[] }).data;
  if (of.serverOnly) await findLostInShown(of, await load());
  else await refreshList(of);
  const records = of.serverOnly ? await load() : await listRecords<AnyRecord>(of);
  const listed = records.find((record) => record.id === id)!;
  const { params } = (await opens?.(listed)) ?? {};
  return { rowKey: Number(id), ...listed, ...(params as { formData?: AnyRecord } | undefined)?.formData };
}

async function begin(given: Case) {
  const { user = '61000001', owner = user, form, table, list, there = list, which, began } = given;
  await one.signIn(user);
  const listed = (await one.onServer(table, owner)).filter(
    (record) => Array.isArray(record[there]) && (!which || which(record)),
  );
  // Best one that waits for approval, or a rejected one. A profile is always open.
  const ofStatus = (status: number) => listed.filter(({ statusId }) => statusId === status);
  const [{ id } = {}] = [...ofStatus(13), ...ofStatus(5), ...listed];
  if (began) await one.there(table, id, () => ({ [there]: began }));
  /** Gives her request, and what she is asked before it goes. With `reply` it never reaches the server. */
  const save = async (of: RecordKind, values: AnyRecord, opened: AnyRecord, reply?: object) => {
    let request: AnyRecord = {};
    globalThis.fetch = async (address, options) => {
      if (!isSave(address)) return reachServer(address, options);
      request = JSON.parse(String(options?.body));
      return reply ? new Response(JSON.stringify(reply)) : reachServer(address, options);
    };
    const { saveRecord, openEditor } = one.app.road;
    const editor = openEditor(undefined, (await form().start(opened)) as object);
    const press = () => saveRecord(of, values, opened, editor);
    const said = await press();
    if (said.state === 'refused' && !reply) expect(await press()).toMatchObject({ state: 'sent' });
    return { request, asked: said.state === 'refused' && said.message };
  };
  return { id, save, form: form(), opened: await open(form(), id) };
}

test.each(cases)('%s: what each has changed stays, or she is asked', async (_, given) => {
  const { list, there = list, table, theirs, hers, both: result } = given;
  const { id, save, form, opened } = await begin(given);
  await one.there(table, id, (record) => ({
    [there]: theirs(record[there] as Rows),
    ...given.meanwhile,
  }));
  one.later(601_000);
  const values = { ...(await form.start(opened)) } as AnyRecord;
  const change = given.typed ?? { [list]: hers(values[list] as Rows) };
  const typed = { ...values, ...change };
  const { request, asked } = await save(form.kind, typed, opened);
  expect(asked).toEqual(given.asks ? expect.stringContaining('has corrected the same as you') : false);
  expect(await one.there(table, id)).toMatchObject(result);
  // What has come from the server goes back under the keys of the form's own rows.
  const keysOf = (rows: unknown) =>
    (rows as Rows).flatMap(({ isDeleted: _taken, ...row }) => Object.keys(row));
  const alone = (form.kind.body?.(typed) ?? typed) as AnyRecord;
  expect(keysOf(request[list]).filter((key) => !keysOf(alone[list]).includes(key))).toEqual([]);
});

test.each(cases)('%s: saved unchanged, they go as her form alone makes them', async (_, given) => {
  const { save, form, opened } = await begin(given);
  const values = (await form.start(opened)) as AnyRecord;
  const { rows: _rows, echo: _echo, overNewest: _over, together: _together, ...alone } = form.kind;
  const refusal = { status: 'EXPECTATION_FAILED', message: 'No' };
  const before = await save(alone as RecordKind, values, opened, refusal);
  one.later(601_000);
  const after = await save(form.kind, values, opened);
  expect(after.request[given.list]).toEqual(before.request[given.list]);
  expect(after.asked).toBe(false);
});

// It is then sent as any other record of a deworming day.
test('a dose that somebody else has given stays, where the request of her follow-up fails at first', async () => {
  const { table, list, there = list, theirs, hers, both: result } = followUp;
  const { id, form, opened } = await begin(followUp);
  await one.there(table, id, (record) => ({ [there]: theirs(record[there] as Rows) }));
  const values = { ...(await form.start(opened)) } as AnyRecord;
  await one.goesWrong('saveNDDForms', 'fail');
  const { saveRecord, openEditor } = one.app.road;
  const typed = { ...values, [list]: hers(values[list] as Rows) };
  const editor = openEditor(undefined, values);
  expect(await saveRecord(form.kind, typed, opened, editor)).toMatchObject({ state: 'kept' });
  one.later();
  expect((await one.upload()).left).toEqual([
    expect.stringContaining('Somebody else may have corrected it since'),
  ]);
  await one.app.attempts.sendAgain(form.kind, Number(id), one.user);
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await one.there(table, id)).toMatchObject(result);
});
