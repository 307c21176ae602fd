import { setLanguage } from '@/base/texts';
import { check } from '@/forms/check';
import { store } from '@/state';
import type { PickListItem } from '@/state/pickLists';

import { diaryForm } from './diaryForm';
import {
  diaryMeeting,
  diaryRequest,
  getMinMaxDates,
  startOfDiaryMeeting,
  type DiaryMeeting,
} from './diaryMeeting';
import { venuesOfType } from './masters';
import { listNameOf, newRows, type Row } from './questions';

const signIn = (locationTypeId: number) =>
  store.dispatch({
    type: 'DO_LOGIN',
    payload: { id: 9, userCode: '1', roleId: 6, locationTypeId, villageId: 601 },
  });
beforeEach(async () => {
  signIn(1);
  await setLanguage('en');
});

const questions = (
  [
    [1, 1, 'Radio Button'],
    [7, 1, 'Radio Button'],
    [11, 2, 'Radio Button'],
    [12, 2, 'Radio Button'],
    [13, 2, 'Textbox'],
    [23, 3, 'Textbox'],
    [32, 4, 'Number Picker'],
  ] as const
).map(([id, quesGrpId, fieldType]) => ({ id, quesGrpId, fieldType, quesName: `Q${id}` }));

function meeting(type: number, answers: Record<number, Partial<Row>> = {}): DiaryMeeting {
  const rows = newRows(type, questions).map((row) => ({ ...row, ...answers[Number(row.quesId)] }));
  return {
    ...startOfDiaryMeeting(),
    meetingTypeId: type,
    meetingDate: getMinMaxDates(type).from,
    time: '14:05',
    meetingAgenda: 'Due list',
    venueTypeId: 1,
    [listNameOf(type)!]: rows,
  };
}

const checked = (values: DiaryMeeting, opened?: DiaryMeeting) => {
  const given = { types: [], venues: [], headers: [], opened };
  return check(diaryForm, { mode: opened ? 'edit' : 'new', role: 6, urban: false, given }, values, opened);
};

test.each<[number | null, string, number, number, boolean]>([
  [1, '2025-01-28', 28, 30, false],
  [1, '2025-01-31', 28, 30, true],
  [1, '2025-02-28', 28, 28, false],
  [2, '2025-01-24', 25, 27, true],
  [3, '2024-02-20', 20, 29, false],
  [null, '2025-01-25', 20, 30, true],
])('the days of type %s on %s', (type, today, first, last, isClosed) => {
  expect(getMinMaxDates(type, new Date(`${today}T12:00`))).toMatchObject({ first, last, isClosed });
});

test.each<[string, () => DiaryMeeting, RegExp | undefined]>([
  ['nothing', () => startOfDiaryMeeting(), /^Select Meeting Type/],
  [
    'a date of another type',
    () => ({ ...meeting(2), meetingDate: getMinMaxDates(1).from }),
    /day 25 to day 27/,
  ],
  ['a blank agenda', () => ({ ...meeting(2), meetingAgenda: ' ' }), /meeting agenda/],
  ['an unnamed venue', () => ({ ...meeting(1), venueTypeId: 5 }), /other meeting Venue/],
  ['no questions', () => ({ ...meeting(1), clusterMeetingList: [] }), /could not be loaded/],
  ['No and Yes without reasons', () => meeting(1, { 1: { answer: 'No' } }), /questions: Q1, Q7$/],
  ['No to question 7', () => meeting(1, { 7: { answer: 'No' }, 11: { answer: 'No' } }), undefined],
  ['Yes to question 23', () => meeting(2), /questions: Q23$/],
  ['an untouched count', () => meeting(3), /segments : Q32$/],
  ['a count of 0', () => meeting(3, { 32: { answer: 0 } }), undefined],
])('a meeting with %s', (_, values, message) => {
  expect(checked(values()).complaint?.texts.join('\n')).toEqual(message && expect.stringMatching(message));
});

// On 2 February no meeting is held. On the 25th the calendar offers the days of February.
test.each(['2025-02-02', '2025-02-25'])(
  'a meeting of January, typed without a network, can be sent on %s',
  (today) => {
    jest.useFakeTimers({ now: new Date(`${today}T12:00`) });
    const values = { ...meeting(3, { 32: { answer: 0 } }), meetingDate: '2025-01-20' };
    expect(checked(values).messages).toEqual({});
    jest.useRealTimers();
  },
);

test("a request has its type's answers with the count of skills, and the places of its user", () => {
  const { values } = checked(meeting(1, { 7: { answer: 'No' }, 11: { answer: 'No' } }));
  const rural = diaryRequest(values as unknown as DiaryMeeting) as Record<string, unknown>;
  expect((rural.clusterMeetingList as Row[]).at(-1)).toMatchObject({ id: 0, quesId: 13, answer: 1 });
  expect(rural).toMatchObject({
    id: 0,
    modeId: 43,
    villageId: 601,
    tolaName: null,
    requestLogId: 1,
    updateCount: 0,
  });
  signIn(2);
  const urban = diaryRequest(meeting(3));
  const only = (one: object, other: object) =>
    Object.keys(one)
      .filter((key) => !(key in other))
      .join(' ');
  expect(only(rural, urban)).toBe('hscHwcId villageId tolaName clusterMeetingList');
  expect(only(urban, rural)).toBe('ulbId uchcId uphcId wardId mohalla chcMeetingList');
});

test('a stored meeting keeps its date, its rows and the whole reason of question 23', () => {
  const row = { id: 501, quesId: 23, quesGrpId: 3, fieldType: 'Textbox', answer: 'Yes,two, by the pond' };
  const stored = {
    ...meeting(2),
    id: 5,
    meetingDate: '2020-01-26',
    meetingTime: '12:05:09',
    meridianType: 'AM',
    villageId: 602,
    sdMeetingFileId: 8,
    hscHwcMeetingList: [row, { ...row, id: 502, quesId: 21, fieldType: 'Radio Button', answer: 'no' }],
  } as unknown as DiaryMeeting;
  const start = startOfDiaryMeeting(stored);
  expect(start).toMatchObject({
    time: '00:05',
    hscHwcMeetingList: [{ answer: 'No' }, { reason: 'two, by the pond' }],
  });
  // One that waits on the phone is kept as the form had it.
  expect(startOfDiaryMeeting(start).hscHwcMeetingList).toEqual(start.hscHwcMeetingList);
  expect(checked(start, stored).messages).toEqual({});
  expect(checked({ ...start, meetingTypeId: 1 }, stored).messages).toHaveProperty('meetingDate');
  const request = diaryRequest(start);
  expect(request).toMatchObject({
    id: 5,
    villageId: 602,
    meetingTime: '12:05:09',
    hscHwcMeetingList: [{ id: 502 }, row],
  });
  expect(request).not.toHaveProperty('sdMeetingFileId');
  expect(diaryMeeting.files![0]!.fields({ ...start }, '1', 'image/png')).toMatchObject({
    serviceTypeId: 18,
    sdowId: 5,
    id: 8,
  });
});

test.each([
  [1, 1, [4, 3, 5]],
  [1, 2, [4, 5]],
  [1, 0, []],
  [2, 1, [9]],
])('the venues of type %i for location type %i', (type, locationTypeId, ids) => {
  const all = [
    { id: 5, label: 'Others', meetingId: 1 },
    { id: 3, label: 'School', meetingId: 1 },
    { id: 4, label: 'Hall', meetingId: 1 },
    { id: 9, label: 'Centre', meetingId: '2' },
  ] as unknown as PickListItem[];
  expect(venuesOfType(all, type, locationTypeId).map(({ id }) => id)).toEqual(ids);
});
