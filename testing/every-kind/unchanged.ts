// What somebody opens and saves without a change stays as it was on the server. Jest gives each test file to one core:
// the people stand in several, so that a run of all is not as long as their sum.
import '../mocks';

import { cleanup, fireEvent } from '@testing-library/react-native';

import type { ScreenName } from '@/base/screens';
import { kinds } from '@/features/kinds';
import { acting } from '@/records/acting';
import { isKorvelSathi, RoleId } from '@/records/chain';
import { formOf, type AnyRecord } from '@/records/kinds';
import { listRecords, refreshList } from '@/records/lists';
import { isAadhaarNumber } from '@/server/aadhaar';

import { forgetAlerts, read, saveButton, tick } from '../hands';
import { mendLine, reachServer } from '../line';
import { samples } from '../samples';
import { desk, open, signIn } from '../screens';

import { isThere } from './changes';

/** A form that shows a record of the server: where it lies there, and what opens it. */
interface Way {
  name: string;
  table: string;
  record: AnyRecord;
  screen: ScreenName;
  params?: object;
  /** What this form sets itself. */
  sets?: readonly string[];
}

const isStatus = (status: number) => (record: AnyRecord) => Number(record.statusId) === status;

/** The forms of all records that wait for approval or came back, up to three for each kind. */
async function waysOfKinds(): Promise<Way[]> {
  const ways: Way[] = [];
  for (const kind of kinds) {
    // A report that the server has is opened day by day.
    if (!kind.save || !kind.form || !kind.list || kind.serverOnly || kind.mode?.key === 'mpr') continue;
    await refreshList(kind);
    const records = await listRecords<AnyRecord>(kind);
    const mode = String(kind.mode?.key);
    const table = /rofile$/.test(mode) ? 'users' : mode;
    for (const [state, status] of [
      ['', 13],
      [', rejected', 5],
    ] as const) {
      for (const listed of records.filter(isStatus(status)).slice(0, 3)) {
        // Their list opens members with what it does not tell itself.
        const whole = mode === 'familyMember' ? await samples.member!.opens!(listed) : undefined;
        const { formData: record }: { formData?: AnyRecord } = { formData: listed, ...whole?.params };
        // A profile's request names her own mode only where she saves it herself.
        const sets = table === 'users' ? ['modeId', 'modeName'] : [];
        ways.push({ name: mode + state, table, record: record!, screen: formOf(kind, listed)!, sets });
      }
    }
  }
  return ways;
}

const profile = { table: 'users', params: {} };
const kindOf = (mode: string) => kinds.find((kind) => kind.mode?.key === mode)!;

/** What the supervisors of a village and of a town have in forms of their own. */
async function waysOfRole(): Promise<Way[]> {
  const own = acting().user as unknown as AnyRecord & { roleId: number };
  const users: AnyRecord[] = await desk().demo('records?kind=users');
  const person = (role: number) => users.find(({ roleId, villageList }) => roleId === role && villageList)!;
  if (own.roleId === RoleId.UCF) {
    const [worker, sathi] = [person(RoleId.KORVEL_URBAN), person(RoleId.KORVEL_SATHI_URBAN)];
    return [
      {
        ...profile,
        name: "a town's worker",
        record: worker,
        screen: 'UrbanKorvelEditPage',
        params: { item: worker.userCode },
      },
      {
        ...profile,
        name: "a town's Korvel Sathi",
        record: sathi,
        screen: 'UrbanKorvelSathiEditPage',
        params: { item: sathi.userCode },
      },
    ];
  }
  if (!isKorvelSathi(own.roleId)) return [];
  const report = (await listRecords<AnyRecord>(kindOf('mpr'))).find(isStatus(13))!;
  const works = report.mprAdditionalWorkModelList as AnyRecord[];
  // Each save has the month tell of its day: both are of the same.
  const task = (report.mprTaskModelList as AnyRecord[]).find(({ date }) => date === works[0]!.date);
  const workOfDay = works.filter(({ date }) => date === task!.date);
  return [
    {
      ...profile,
      name: 'own profile',
      record: own,
      screen: 'KorvelProfileManagementPage',
      params: { isForView: true, formData: undefined },
      sets: ['modeId', 'modeName'],
    },
    {
      ...profile,
      name: 'ANM',
      record: person(RoleId.ANM),
      screen: 'ANMProfileManagaementScreen',
      sets: ['villageId', 'motherName', 'fatherName'],
    },
    {
      name: 'reported task',
      table: 'mpr',
      record: report,
      screen: 'MPRSCreenPage',
      params: { formData: { ...task, mprAdditionalWorkModelList: workOfDay }, history: true },
      // They tell of the day that was reported last, not of the month.
      sets: ['villageId', 'wardId', 'advncWorkId'],
    },
    {
      name: 'additional work',
      table: 'mpr',
      record: report,
      screen: 'MPRSCreenAdditionalPage',
      params: { formData: [report], selectedItem: works[0], history: true },
    },
  ];
}

/** Couples are also corrected in the diary's forms. */
async function waysOfDiary(): Promise<Way[]> {
  const record = (await listRecords<AnyRecord>(kindOf('eligibleCouple'))).find(
    ({ isPregnant, approvedLevelId }) => !isPregnant && approvedLevelId !== 8,
  )!;
  return (['WeeklyReportDairyScreen', 'ClusterMeetingScreen', 'HscHwcMeetingScreen'] as const).map(
    (screen) => ({ name: `couple in ${screen}`, table: 'eligibleCouple', record, screen }),
  );
}

/** What a save may change of a record in which she has changed nothing. */
const mayDiffer = [
  // When it was saved, by whom and how.
  ...['modifiedOn', 'entryDate', 'year', 'requestTypeId', 'hierarchyTypeId', 'isWorkForOther', 'createdBy'],
  ...['workForUserCode', 'workingReasonOnbehalfOthers', 'providerName', 'korvelId', 'updateCount'],
  // It waits for approval again.
  ...['statusId', 'approvedLevelId', 'rejectReason'],
  // A cipher reads otherwise each time, and the profile names a result that another form had numbered.
  ...['encrAadharNo', 'ashaCertResult'],
];

/** Ages are counted anew, and the server numbers the rows that `sent` names without a number. */
function plain(value: unknown, sent: unknown): unknown {
  const isNumbered = !Array.isArray(sent) || sent.some((row: AnyRecord | null) => !!row?.id);
  const changes = isNumbered ? ['age'] : ['age', 'id'];
  // The profile of a town says "None" by this word. Hindi names are the server's own, and need not come.
  const read = (key: string, one: unknown) =>
    changes.includes(key) || key.endsWith('Hn') ? undefined : one === 'null' ? null : one;
  return JSON.parse(JSON.stringify(value ?? null, read));
}

/**
 * Opens a form, presses its button, and tells what that has changed on the server.
 * Undefined: it is not there to be saved.
 */
async function saveUnchanged({ table, record, screen: name, params, sets = [] }: Way) {
  const there = async (): Promise<AnyRecord> =>
    (await desk().demo(`records?kind=${table}`)).find(
      (one: AnyRecord) => Number(one.id) === Number(record.id),
    );
  // The form before this one may still have something to say.
  await new Promise((resolve) => setTimeout(resolve, 350));
  forgetAlerts();
  const before = await there();
  const requests: AnyRecord[] = [];
  globalThis.fetch = async (address, options) => {
    const body = typeof options?.body === 'string' ? (JSON.parse(options.body) as AnyRecord) : undefined;
    if (body && /\/(save|create)\w+\?/i.test(String(address))) requests.push(body);
    return reachServer(address, options);
  };
  // A supervisor says why she saves it.
  const formData = { ...record, workingReasonOnbehalfOthers: record.workingReasonOnbehalfOthers ?? 'Ill' };
  open(name, { formData, ...params });
  const said: string[] = [];
  let tries = 0;
  try {
    const button = await saveButton(3);
    if (!button) return undefined;
    await tick(150);
    fireEvent.press(button);
    // A refused form says so at once; a busy machine may take long over a save.
    while (!said.some((line) => /success|saved|^Please/i.test(line))) {
      const message = await read(15);
      if (message === undefined) break;
      if (message.includes('until its data has come') && tries < 20) {
        tries += 1;
        await tick(500);
        fireEvent.press(button);
      } else said.push(message);
    }
  } finally {
    cleanup();
    mendLine();
  }
  const after = await there();
  const request = requests.at(-1);
  const lost = Object.keys(before).filter(
    (key) =>
      // What the server calls its status.
      !/^(formStatus|approv)|Hn$/.test(key) &&
      ![...mayDiffer, ...sets].includes(key) &&
      !isThere(plain(before[key], request?.[key]), plain(after[key], request?.[key])),
  );
  const tells = Object.entries(request ?? {}).filter(
    ([key, value]) =>
      (key === 'statusId' && value === 5) ||
      (/AprRemarks$/.test(key) && !!value) ||
      (key === 'encrAadharNo' && isAadhaarNumber(value)),
  );
  // A server may take a list that is missing for an empty one. It makes these itself, of what comes elsewhere.
  const isMadeThere = (key: string) => ['fileDetails', 'ecChildBirthDetailModel'].includes(key);
  const leftOut = Object.entries(before).filter(
    ([key, value]) =>
      Array.isArray(value) && value.length > 0 && !(key in (request ?? {})) && !isMadeThere(key),
  );
  // The case form of malnutrition is there for the discharge.
  if (!request) return said.includes('Please Enter discharge date') ? undefined : ['not saved', ...said];
  return [
    ...lost.map((key) => `${key}: ${JSON.stringify(before[key])} -> ${JSON.stringify(after[key])}`),
    ...tells.map(([key]) => `the request says ${key}`),
    ...leftOut.map(([key]) => `the request leaves out ${key}`),
  ];
}

/** Opens all that somebody finds, of a worker's or of her own, and saves it unchanged. */
export function staysAsItWas(who: string, { user, worker }: { user: string; worker?: string }): void {
  test(`what ${who} opens and saves unchanged stays as it was`, async () => {
    await signIn(user, worker);
    const done: Record<string, readonly string[]> = {};
    for (const way of [...(await waysOfKinds()), ...(await waysOfDiary()), ...(await waysOfRole())]) {
      // Where one can only be read, another of its kind may not.
      const changes = done[way.name] ? undefined : await saveUnchanged(way);
      if (changes) done[way.name] = changes;
    }
    expect(Object.entries(done).filter(([, changes]) => changes.length > 0)).toEqual([]);
    expect(Object.keys(done).length).toBeGreaterThan(25);
  }, 600_000);
}
