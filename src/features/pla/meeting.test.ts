import { DateHelper } from '@/base/dates';
import { setLanguage } from '@/base/texts';
import { check } from '@/forms/check';
import type { ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import { textsOf } from '@/lists/texts';
import { requestOf } from '@/records/request';
import { api } from '@/server/api';
import { store } from '@/state';

import { pla, PLAFormInitialValues as start, withTotals, type Meeting } from './meeting';
import { anmIdAmong, meetingForm } from './meetingForm';
import { asListed, heldBacklog, meetingList, prepareBacklog, type ListedMeeting } from './meetingList';

const area = { stateId: 10, districtId: 1, blockId: 2, blockTypeId: 3, locationTypeId: 1, clusterId: 4 };
beforeEach(async () => {
  await setLanguage('en');
  store.dispatch({
    type: 'DO_LOGIN',
    payload: { userCode: 'W', roleId: 6, ...area, villageId: 6, profileData: { anmName: 'Rosy' } },
  });
});

const day = (ahead: number) => DateHelper.formatToYYYYMMDD(Date.now() + ahead * 86_400_000);

const planned = {
  id: 7,
  meetingNo: 2,
  scheduledDate: '2024-03-01',
  villageId: 8,
  statusId: 3,
  approvedLevelId: 18,
};
const filled = () => ({ ...start(planned), mtypeId: 1, mtitleId: 2 });
const sent = async (values: Meeting) => {
  const send = jest.spyOn(api.user, 'savePlaReg').mockResolvedValue(null);
  await pla.save!({ userCode: 'W' }, requestOf(pla, { ...planned, ...values }, { worker: 'W', user: 'W' }));
  return send.mock.lastCall?.at(-1) as Meeting;
};

test.each<[Partial<Meeting>, string | undefined, number]>([
  [{}, undefined, 6],
  [{ spId: 3, stateId: null }, 'Please add atleast one other service provider', 6],
  [{ spId: 1 }, 'Please select anganwadi', 6],
  [{ spId: 2, anmName: null }, 'Please select ANM', 6],
  // A typed "2.5" must not turn into 25 people.
  [{ menCounts: '2.5' as never }, 'Please enter a whole number', 6],
  [{ clusterId: null, blockTypeId: null }, 'Unable to submit contact admin-cluster', 6],
  [{ villageId: null, mtypeId: null }, 'Unable to submit contact admin-villageid', 6],
  [{ villageId: null }, undefined, 4],
  [{ mtitleId: null }, 'Please Select Meeting Name', 12],
  [{}, 'Unable to submit contact admin-wardid', 12],
])('a meeting with %j: %s (role %i)', (change, message, role) => {
  const at = {
    mode: 'edit',
    role,
    urban: false,
    given: { meetingNames: [], anms: [], sevikas: [], providers: [] },
  } as const;
  expect(check(meetingForm, at, { ...filled(), ...change }).complaint?.texts[0]).toBe(message);
});

test('a planned meeting is sent under its id, from its scheduled day, with these keys and no others', async () => {
  const zeros =
    'totalWomen stCounts scCounts othersCounts adosGirl_10_19 pwomenCounts mother3yrChild menCounts totalParticipant spId';
  const nulls =
    'hashCode hscHwcId gpId wardId meetingName workingReasonOnbehalfOthers workForUserCode ulbId uchcId uphcId rejectReason awcSevikaName';
  const all = (keys: string, value: unknown) =>
    Object.fromEntries(keys.split(' ').map((key) => [key, value]));
  expect(await sent(filled())).toEqual({
    ...all(zeros, 0),
    ...all(nulls, null),
    ...area,
    modeId: 25,
    modeName: 'PLA_MEETING',
    id: 7,
    meetingNo: 2,
    meetingDate: '2024-03-01',
    scheduledDate: '2024-03-01',
    villageId: 8,
    requestTypeId: 1,
    hierarchyTypeId: 8,
    priority: 'p2',
    plaMeetingProviderList: [],
    mtypeId: 1,
    mtitleId: 2,
    entryDate: expect.stringMatching(/^\d\d-\d\d-\d{4}$/),
    anmName: 'Rosy',
    isWorkForOther: false,
    isBackLog: false,
  });
});

test.each([
  [[{ spId: 1, awcSevikaName: 'Kamla' }]],
  [[{ spId: 2, anmName: 'Mary', anmId: 12 }]],
  [
    [
      { spId: 3, spName: '', spDesig: 'Panch' },
      { spId: 3, spName: 'Ram', spDesig: '' },
    ],
  ],
])('an entered meeting keeps its own date and its providers %j', async (plaMeetingProviderList) => {
  const entered = { ...planned, approvedLevelId: 9, meetingDate: '2024-03-04', plaMeetingProviderList };
  expect(await sent(start(entered))).toMatchObject({ meetingDate: '2024-03-04', plaMeetingProviderList });
});

test('on the backlog screen a stored meeting that was entered keeps its date; an overdue one starts from its plan', () => {
  const held = { ...planned, approvedLevelId: 9, meetingDate: '2024-03-04' };
  expect(start({ ...held, sync_status: 1 }, true).meetingDate).toBe('2024-03-04');
  expect(start(held, true).meetingDate).toBe('2024-03-01');
});

const tap = (meeting: Partial<ListedMeeting>, role: number, approval = false) => {
  const at = { role, approval, levelText: () => 'With the block' } as unknown as ListSituation;
  const { say, open } = tapFor(meetingList.taps, meeting as ListedMeeting, at) ?? {};
  return (typeof say === 'function' ? say(meeting as ListedMeeting, at) : say) ?? open;
};

test.each([
  [6, false, 3, 8, 'Already Approved'],
  [6, false, 14, 8, 'Meeting already completed and approved'],
  [6, false, 13, 2, 'With the block. Meeting already completed'],
  [6, false, 3, 2, 'edit'],
  [12, false, 5, 17, 'edit'],
  [5, false, 13, 9, 'Cannot open unplanned meeting'],
  [5, false, 3, 1, 'Cannot open unplanned meeting'],
  [4, false, 3, 1, 'edit'],
  [4, true, 13, 2, 'edit'],
  [11, true, 13, 16, 'edit'],
  [8, true, 13, 6, 'edit'],
  [5, true, 13, 2, undefined],
])(
  'role %i, deciding %j, status %i at level %i: %s',
  (role, approval, statusId, approvedLevelId, outcome) => {
    expect(tap({ statusId, approvedLevelId }, role, approval)).toBe(outcome);
  },
);

test('the backlog fills in what the server leaves out, and opens its first meeting only', () => {
  const [first, second] = asListed(
    prepareBacklog([
      { id: 1, scheduledDate: '2024-01-01' },
      { ...planned, meetingNo: 9, meetingDate: '2024-03-09' },
    ] as Meeting[]),
    true,
  );
  expect(first).toMatchObject({ meetingNo: 1, meetingDay: '30-01-2024', statusId: 3, approvedLevelId: 18 });
  expect(second).toMatchObject({ meetingNo: 9, meetingDate: '2024-03-01' });
  expect([tap(first!, 6), tap(second!, 6)]).toEqual(['edit', 'Please select meeting number:1']);
  // Her supervisor may enter it for her.
  expect([tap(first!, 5), tap(first!, 4)]).toEqual(['edit', 'edit']);

  // A meeting that she has entered and not sent yet is no longer asked for.
  const third = { ...second!, id: 8, meetingNo: 10 };
  const next = asListed([{ ...first!, sync_status: 0 }, second!, third], true);
  expect(next.map((meeting) => tap(meeting, 6))).toEqual(['edit', 'edit', 'Please select meeting number:9']);
});

test('the ANM whom the profile only names gets her id where the phone knows her', () => {
  const anms = [
    { id: 12, label: 'Mary' },
    { id: 14, label: 'Rosy' },
  ];
  expect(anmIdAmong(anms, start())).toBe(14);
  expect(anmIdAmong(anms.slice(0, 1), start())).toBe(start().anmId);
  expect(anmIdAmong(anms, { ...start(), anmId: 15 })).toBe(15);
});

test('without network the oldest meeting that is due and not entered comes first, and is named', () => {
  const stored = { sync_status: 1, statusId: 3, approvedLevelId: 18 };
  const meetings = heldBacklog([
    { ...stored, id: 5, meetingNo: 5, scheduledDate: day(7) },
    { ...stored, id: 4, meetingNo: null, scheduledDate: day(-30) },
    { ...stored, id: 3, meetingNo: 3, scheduledDate: day(-60) },
    { ...stored, id: 2, meetingNo: 2, scheduledDate: day(-90), sync_status: 0 },
    { ...stored, id: 1, meetingNo: 1, scheduledDate: day(-120), statusId: 13, approvedLevelId: 9 },
  ] as Meeting[]);
  expect(meetings.map((meeting) => [meeting.id, meeting.meetingNo, tap(meeting, 6)])).toEqual([
    [3, 3, 'edit'],
    [4, 2, 'Please select meeting number:3'],
    [5, 5, 'Please select meeting number:3'],
    [2, 2, 'edit'],
    [1, 1, 'edit'],
  ]);
  // Where nothing is due, no meeting waits for another.
  expect(tap(heldBacklog([meetings[2]!, meetings[3]!] as Meeting[])[1]!, 6)).toBe('edit');
});

test('a meeting that she has filled in is no longer called "not filled", though it still waits on the phone', () => {
  const at = { language: 'en', statusText: String, levelText: String } as unknown as ListSituation;
  const texts = textsOf(meetingList.columns, at);
  const lines = [1, 0].map((sync_status) =>
    texts({ ...planned, sync_status } as unknown as ListedMeeting).slice(-2),
  );
  expect(lines).toEqual([
    ['3', '18'],
    [undefined, undefined],
  ]);
});

test.each([
  [{ spId: 4, plaMeetingProviderList: [] }, 4],
  [{ spId: 0, plaMeetingProviderList: [] }, 0],
  [{ plaMeetingProviderList: [] }, 4],
  [{ spId: null, plaMeetingProviderList: null }, 0],
  [{ plaMeetingProviderList: [{ spId: 2, anmName: 'Mary' }] }, 2],
])('an entered meeting with %j is opened and sent again with provider %i', async (listed, spId) => {
  expect(await sent(start({ ...planned, approvedLevelId: 1, ...listed }))).toMatchObject({ spId });
});

test('the counts are added up, but for a total that she has typed', () => {
  const typedIn = (opened: Partial<Meeting>, ...changes: Partial<Meeting>[]) => {
    const values = changes.reduce<Meeting>(
      (held, one) => ({ ...held, ...withTotals(held, one) }),
      start(opened),
    );
    return [values.totalWomen, values.totalParticipant];
  };
  const typed = (...changes: Partial<Meeting>[]) => typedIn(planned, ...changes);
  const women = [{ adosGirl_10_19: 3 }, { pwomenCounts: 4 }, { mother3yrChild: 5 }, { scCounts: 9 }];
  expect(typed(...women, { menCounts: 2 })).toEqual([12, 14]);
  expect(typed(...women, { totalParticipant: 20 }, { menCounts: 2 }, { pwomenCounts: 5 })).toEqual([13, 20]);
  // The groups reach what she has typed on the way.
  const reached = [{ totalParticipant: 14 }, { adosGirl_10_19: 10 }, { menCounts: 4 }, { menCounts: 6 }];
  expect(typed(...reached)).toEqual([10, 14]);
  expect(typed(...reached, { totalParticipant: 0 }, { menCounts: 7 }, { menCounts: 8 })).toEqual([10, 18]);
  // Somebody else has typed it before.
  const stored = { ...planned, adosGirl_10_19: 10, menCounts: 4, totalWomen: 10, totalParticipant: 16 };
  expect(typedIn(stored, { menCounts: 5 }, { menCounts: 6 }, { menCounts: 7 })).toEqual([10, 16]);
});
