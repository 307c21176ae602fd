import { showToast } from '@/base/toast';
import { check } from '@/forms/check';
import type { ListDeclaration, ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import { textsOf } from '@/lists/texts';
import { decide } from '@/records/decide';
import { navigationRef } from '@/routes';
import { api } from '@/server/api';
import { store } from '@/state';

import { diaryMeeting } from '../diary/diaryMeeting';

import { otherMeetingCards, wellnessCards } from './MeetingLists';
import { otherMeetingForm } from './OtherMeetingPage';
import { familyIdOf } from './ProgrammePages';
import { wellnessForm } from './WellnessActivityPage';
import { otherMeeting, startOfOtherMeeting, type OtherMeeting } from './otherMeeting';
import { startOfWellness, wellness } from './wellness';

jest.mock('@/base/toast');
beforeEach(() => {
  jest.clearAllMocks();
  store.dispatch({
    type: 'DO_LOGIN',
    payload: { id: 9, userCode: '61', roleId: 6, blockId: 201, wardId: 7 },
  });
});

const about = {
  mode: 'new',
  role: 6,
  urban: false,
  given: { venues: [], centres: [], meetingTypes: [] },
} as const;
const someone = [{ participantId: 1 }];

test.each<[object, string | undefined]>([
  [{}, undefined],
  [{ activityTypeId: null, activityAgenda: '' }, 'Please Select Wellness Activity Type'],
  [{ venueTypeId: 5, activityDate: null }, 'Please enter others details'],
  [{ wellnessActParticipantList: [] }, 'Please Enter Wellness Activity Participants'],
])('a wellness activity with %j', (typed, message) => {
  const whole = {
    activityTypeId: 1,
    activityAgenda: 'Yoga',
    venueTypeId: 3,
    activityDate: '2020-01-01',
    time: '07:00',
  };
  const values = { ...startOfWellness(), ...whole, wellnessActParticipantList: someone, ...typed };
  expect(check(wellnessForm, about, values).complaint?.texts[0]).toBe(message);
});

test.each([
  [8, someone, 'Please Select ServiceItems', 0],
  [3, someone, undefined, 0],
  [2, [], undefined, 1],
])(
  'an other meeting of type %i without services',
  (meetingTypeId, korvelOmParticipantList, message, reminders) => {
    const whole = { meetingAgenda: 'Food', venueTypeId: 5, meetingDate: '2020-01-01', time: '11:00' };
    const values = { ...startOfOtherMeeting(), ...whole, meetingTypeId, korvelOmParticipantList };
    const { complaint, messages } = check(otherMeetingForm, about, values);
    expect(complaint?.texts[0] ?? Object.values(messages)[0]).toBe(message);
    expect(showToast).toHaveBeenCalledTimes(reminders);
  },
);

test("an edit sends the meeting's own places and choices, and nothing of the server's", async () => {
  const send = jest.spyOn(api.user, 'saveOtherMeetingReg').mockResolvedValue(null);
  const stored = {
    id: 5,
    year: 2024,
    blockId: 202,
    documentPath: '/files/a.png',
    korvelOmParticipantList: [{ id: 501, participantId: 1 }],
    korvelOmServiceList: [{ id: 502, serviceId: 2 }],
  } as unknown as OtherMeeting;
  await otherMeeting.save!(
    { userCode: '61' },
    otherMeeting.body!({ ...stored, ...startOfOtherMeeting(stored) }) as OtherMeeting,
  );
  const body = send.mock.calls[0]!.at(-1) as OtherMeeting;
  expect(body).toMatchObject({ id: 5, year: 2024, blockId: 202, wardId: 7, updateCount: 1, serviceRec: '' });
  expect([body.korvelOmParticipantList, body.korvelOmServiceList]).toEqual([someone, [{ serviceId: 2 }]]);
  expect(['documentPath', 'time', 'file', 'gpId'].filter((key) => key in body)).toEqual([]);
});

test('meetings of one day are told apart', () => {
  const typed = {
    meetingDate: '2026-01-05',
    activityDate: '2026-01-05',
    meetingAgenda: 'Food',
    activityAgenda: 'Yoga',
  };
  const names = [diaryMeeting, otherMeeting, wellness].map(({ called }) => called!(typed as never));
  expect(names).toEqual(['05-01-2026, Food', '05-01-2026, Food', '05-01-2026, Yoga']);
  expect(otherMeeting.called!({ meetingDate: '2026-01-05' } as never)).toBe('05-01-2026');
});

test('the words for another venue go with that venue alone, and choices in the order in which she made them', () => {
  const typed = {
    others: 'Under the banyan',
    korvelOmParticipantList: [7, 2, 5].map((id) => ({ participantId: id })),
  };
  const bodies = (venueTypeId: number) =>
    [diaryMeeting, otherMeeting, wellness].map(
      ({ body }) => body!({ ...typed, venueTypeId } as never) as OtherMeeting,
    );
  expect(bodies(5).map(({ others }) => others)).toEqual(Array(3).fill('Under the banyan'));
  expect(bodies(3).map(({ others }) => others)).toEqual(['', '', '']);
  expect(bodies(3)[1]!.korvelOmParticipantList).toEqual(typed.korvelOmParticipantList);
});

test.each([
  [13, 'Korvel Sathi Approved', 'Korvel Sathi Approved'],
  [11, 'BTT Approved', 'UCF Approved'],
  [4, 'BTT Approved', 'BAF Approved'],
])('the remarks of role %i', (role, ...remarks) => {
  expect([wellness, otherMeeting].map(({ decision }) => decision!.remark!(true, '', role))).toEqual(remarks);
});

const lists = { wellness: wellnessCards, other: otherMeetingCards };
test.each<[keyof typeof lists, number, number, string, string]>([
  ['wellness', 6, 3, 'level', 'Approval already done by BAF.'],
  ['other', 6, 3, 'level', 'Approval already done by DAF.'],
  ['wellness', 11, 3, 'view', 'Approval already done by UCF.'],
  ['other', 11, 4, 'view', 'Approval already done by UCF.'],
  ['other', 4, 2, 'approve', 'edit'],
  ['other', 4, 8, 'Already Approved', 'Already Approved'],
  ['wellness', 6, 9, 'edit', 'edit'],
])(
  '%s, role %i, level %i: the card gives "%s", its arrow "%s"',
  (name, role, approvedLevelId, card, arrow) => {
    const { taps, arrowTaps } = lists[name] as ListDeclaration<object>;
    const at = { role, levelText: () => 'level' } as unknown as ListSituation;
    const outcomes = [taps, arrowTaps!].map((table) => {
      const { say, open } = tapFor(table, { approvedLevelId }, at)!;
      return typeof say === 'function' ? say({ approvedLevelId }, at) : (say ?? open);
    });
    expect(outcomes).toEqual([card, arrow]);
  },
);

test('a card shows no number for an activity that is still on the phone', () => {
  const numberOf = (id: number) =>
    textsOf(wellnessCards.columns.slice(0, 1), {} as ListSituation)({ ...startOfWellness(), id })[0];
  expect([0, 7].map(numberOf)).toEqual([undefined, '7']);
});

test('the name of an activity stands in her language, though the server lists it in English', () => {
  const wellnessActivitiesList = [{ id: 1, activityName: 'Yoga', activityNameHn: 'योग' }];
  store.dispatch({ type: 'MASTER_CHANGED', payload: { wellnessActivitiesList } });
  const named = (language: string, activityTypeId: number) =>
    textsOf(wellnessCards.columns.slice(1, 2), { language } as ListSituation)({
      ...startOfWellness(),
      activityTypeId,
      activityName: 'Yoga',
    })[0];
  expect([named('hi', 1), named('en', 1), named('hi', 9)]).toEqual(['योग', 'Yoga', 'Yoga']);
});

test("the survey's household number is the user's code and the count, and none for a worker", () => {
  expect([familyIdOf(), familyIdOf({ userCode: '62' })]).toEqual(['6100001', '']);
});

test.each([
  ['approve', 'EXPECTATION_FAILED', 1],
  ['approve', 'NO_INTERNET', 0],
  ['reject', 'EXPECTATION_FAILED', 0],
] as const)('to %s, answered with %s, goes back %i times', async (choice, status, times) => {
  jest.spyOn(api.user, 'sendFormApproval').mockResolvedValue({ status, message: 'It is decided already' });
  jest.spyOn(navigationRef, 'canGoBack').mockReturnValue(true);
  const goBack = jest.spyOn(navigationRef, 'goBack').mockImplementation(() => {});
  const outcome = await decide(wellness, { ...startOfWellness(), id: 4 }, { choice, reason: 'Wrong day' });
  outcome.afterRead?.();
  expect(outcome).toMatchObject({ state: 'refused', message: 'It is decided already' });
  expect(goBack).toHaveBeenCalledTimes(times);
});
