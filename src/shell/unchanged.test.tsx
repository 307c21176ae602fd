import './mocks';

import { act, cleanup, fireEvent, screen } from '@testing-library/react-native';

import { answer, shownAlert } from '@/base/alerts';
import type { ScreenName } from '@/base/screens';
import { kinds } from '@/features/kinds';
import { acting } from '@/records/acting';
import { isAlike } from '@/records/alike';
import { isKorvelSathi, RoleId } from '@/records/chain';
import { formOf, type AnyRecord } from '@/records/kinds';
import { listRecords, refreshList } from '@/records/lists';
import { isAadhaarNumber } from '@/server/aadhaar';

import { reachServer } from '../../scripts/test-phone';

import { desk, open, signIn, tick } from './mounted';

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
    if (!kind.save || !kind.form || !kind.list || kind.serverOnly) continue;
    await refreshList(kind);
    const records = await listRecords<AnyRecord>(kind);
    const table = /rofile$/.test(kind.mode?.key ?? '') ? 'users' : String(kind.mode?.key);
    for (const [state, status] of [
      ['', 13],
      [', rejected', 5],
    ] as const) {
      for (const record of records.filter(isStatus(status)).slice(0, 3)) {
        // A profile's request names her own mode only where she saves it herself.
        const sets = table === 'users' ? ['modeId', 'modeName'] : [];
        ways.push({ name: kind.mode?.key + state, table, record, screen: formOf(kind, record)!, sets });
      }
    }
  }
  return ways;
}

/** Couples are also corrected in the diary's forms, and profiles in several. */
async function otherWays(): Promise<Way[]> {
  const couple = (
    await listRecords<AnyRecord>(kinds.find(({ mode }) => mode?.key === 'eligibleCouple')!)
  ).find(({ isPregnant, approvedLevelId }) => !isPregnant && approvedLevelId !== 8);
  const diary = ['WeeklyReportDairyScreen', 'ClusterMeetingScreen', 'HscHwcMeetingScreen'] as const;
  const users: AnyRecord[] = await desk().demo('records?kind=users');
  const person = (role: number) => users.find(({ roleId, villageList }) => roleId === role && villageList);
  const [own, anm, sathi] = [acting().user!, person(RoleId.ANM), person(RoleId.KORVEL_SATHI_URBAN)];
  const profile = { table: 'users', params: {} };
  return [
    ...diary.flatMap((screen) =>
      couple ? [{ name: `couple in ${screen}`, table: 'eligibleCouple', record: couple, screen }] : [],
    ),
    ...(isKorvelSathi(own.roleId)
      ? [
          {
            ...profile,
            name: 'own profile',
            record: own as unknown as AnyRecord,
            screen: 'KorvelProfileManagementPage' as const,
            params: { isForView: true, formData: undefined },
            sets: ['modeId', 'modeName'],
          },
        ]
      : []),
    ...(isKorvelSathi(own.roleId) && anm
      ? [
          {
            ...profile,
            name: 'ANM',
            record: anm,
            screen: 'ANMProfileManagaementScreen' as const,
            sets: ['villageId', 'motherName', 'fatherName'],
          },
        ]
      : []),
    ...(own.roleId === RoleId.UCF && sathi
      ? [
          {
            ...profile,
            name: 'Sathi',
            record: sathi,
            screen: 'UrbanKorvelSathiEditPage' as const,
            params: { item: sathi.userCode },
          },
        ]
      : []),
  ];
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
  return JSON.parse(JSON.stringify(value ?? null, (key, one) => (changes.includes(key) ? undefined : one)));
}

/** Opens a form, presses its button, and tells what that has changed on the server; nothing where it has no button. */
async function saveUnchanged({ table, record, screen: name, params, sets = [] }: Way) {
  const there = async (): Promise<AnyRecord> =>
    (await desk().demo(`records?kind=${table}`)).find(
      (one: AnyRecord) => Number(one.id) === Number(record.id),
    );
  // The form before this one may still have something to say.
  await new Promise((resolve) => setTimeout(resolve, 350));
  while (shownAlert.get()) shownAlert.set(undefined);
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
  try {
    let button;
    for (let time = 0; time < 20 && !button; time += 1) {
      await tick(100);
      button = screen.queryAllByText(/^(Update|Save|Submit|Update Profile|Save Profile)$/).at(-1);
    }
    if (!button) return undefined;
    await tick(150);
    fireEvent.press(button);
    for (let time = 0; time < 30 && !said.some((line) => /success|saved/i.test(line)); time += 1) {
      await tick(100);
      const alert = shownAlert.get();
      if (!alert) continue;
      said.push(alert.message);
      act(() => answer(alert, alert.buttons.at(-1)!));
    }
  } finally {
    cleanup();
    globalThis.fetch = reachServer;
  }
  const after = await there();
  const request = requests.at(-1);
  const lost = Object.keys(before).filter(
    (key) =>
      // What the server calls its status.
      !/^(formStatus|approv)/.test(key) &&
      ![...mayDiffer, ...sets].includes(key) &&
      !isAlike(plain(before[key], request?.[key]), plain(after[key], request?.[key])),
  );
  const tells = Object.entries(request ?? {}).filter(
    ([key, value]) =>
      (key === 'statusId' && value === 5) ||
      (/AprRemarks$/.test(key) && !!value) ||
      (key === 'encrAadharNo' && isAadhaarNumber(value)),
  );
  return {
    isSaved: !!request,
    changes: [
      ...lost.map((key) => `${key}: ${JSON.stringify(before[key])} -> ${JSON.stringify(after[key])}`),
      ...tells.map(([key]) => `the request says ${key}`),
    ],
  };
}

test.each<[who: string, user: string, worker?: string]>([
  ['a Korvel Sathi', '51000001', '61000001'],
  ['the BAF', '41000001', '61000001'],
])(
  'what %s opens and saves unchanged stays as it was',
  async (_, user, worker) => {
    await signIn(user, worker);
    const changed: Record<string, readonly string[]> = {};
    const done = new Set<string>();
    for (const way of [...(await waysOfKinds()), ...(await otherWays())]) {
      if (done.has(way.name)) continue;
      const outcome = await saveUnchanged(way);
      // It can only be read, or lacks an answer that the form demands by now: another of its kind may not.
      if (!outcome?.isSaved) continue;
      done.add(way.name);
      if (outcome.changes.length > 0) changed[way.name] = outcome.changes;
    }
    expect(changed).toEqual({});
    expect(done.size).toBeGreaterThan(12);
  },
  600_000,
);
