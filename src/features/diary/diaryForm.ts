import { DateHelper } from '@/base/dates';
import { currentLanguage, t, text } from '@/base/texts';
import { labelOf, sameId } from '@/components/pickers/items';
import { around, rows } from '@/forms/builders';
import { alert, alertIfWrong, isEmpty } from '@/forms/check';
import type { Check, Field, FormDeclaration, Situation } from '@/forms/declaration';
import { fileField, isElsewhere, timeField } from '@/forms/meetingParts';
import { yesOrNoOptions } from '@/forms/options';
import { waitFor } from '@/forms/waiting';
import { acting } from '@/records/acting';

import { getMinMaxDates, startOfDiaryMeeting, type DiaryMeeting } from './diaryMeeting';
import { rowsOfType, venuesOfType, type DiaryLists } from './masters';
import {
  Group,
  isIn,
  isQuestion23,
  isReversed,
  isYesOrNo,
  listNameOf,
  needsReason,
  skillsConfirmed,
  wordsOf,
  type ListName,
  type Row,
} from './questions';

interface DiaryGiven extends DiaryLists {
  opened?: DiaryMeeting;
}
type At = Situation<DiaryMeeting, DiaryGiven>;
type InRow = Situation<Row, DiaryGiven>;

const question = ({ values }: InRow) => wordsOf(values);
const WORDS = 100;

const yesOrNo: Field<Row, DiaryGiven> = {
  kind: 'options',
  name: 'answer',
  label: question,
  items: yesOrNoOptions,
  show: ({ values }) => isYesOrNo(values),
  required: text('Please choose Yes or No'),
  onChange({ values, set }) {
    const isYes = values.answer === 'Yes';
    if (isIn(values, Group.Report) && (isYes || isReversed(values))) set({ reason: '' });
    if (isQuestion23(values) && !isYes) set({ reason: '' });
    if (isIn(values, Group.Chc) && !isYes) set({ remarks: '' });
  },
};

const reason: Field<Row, DiaryGiven> = {
  kind: 'text',
  name: 'reason',
  label: (at) => `${t('Reason')}: ${question(at)}`,
  maxLength: WORDS,
  show: ({ values }) => needsReason(values) || (isQuestion23(values) && values.answer === 'Yes'),
  required: ({ values }) => (needsReason(values) ? text('Please give the reason') : undefined),
};

const inWords: Field<Row, DiaryGiven> = { kind: 'text', name: 'answer', label: question };

const headerOf = ({ values, given }: InRow) => given.headers.find(({ id }) => sameId(id, values.quesGrpId));

/** The questions of one type of meeting, each group under its title. */
const questionRows = (list: ListName, fields: readonly Field<Row, DiaryGiven>[]) =>
  rows<DiaryMeeting, Row, DiaryGiven>({
    name: list,
    label: '',
    show: ({ values }) => listNameOf(values.meetingTypeId) === list,
    count: ({ values }) => values[list].length,
    fields: [
      {
        kind: 'heading',
        label: (at) => labelOf(headerOf(at)!, currentLanguage()),
        show: (at) =>
          !!headerOf(at) &&
          !sameId(around<DiaryMeeting>(at)[list][at.index - 1]?.quesGrpId, at.values.quesGrpId),
      },
      yesOrNo,
      ...fields,
    ],
  });

const daysOf = ({ values }: At) => getMinMaxDates(values.meetingTypeId);
const hasStoredType = ({ values, given }: At) => sameId(given.opened?.meetingTypeId, values.meetingTypeId);

/** The first day that the calendar offers. What she typed without a network may be sent in the next month. */
function firstDay(at: At): string {
  const { from } = daysOf(at);
  const { meetingDate } = at.values;
  return at.mode === 'new' && meetingDate && meetingDate < from ? meetingDate : from;
}

/** Refuses a day on which no such meeting is held. The calendar does not offer it, but an old draft may bring it. */
function inWindow(date: unknown, at: At): string | undefined {
  const { from, to, first, last } = getMinMaxDates(
    at.values.meetingTypeId,
    new Date(`${String(date)}T12:00`),
  );
  const isStored =
    hasStoredType(at) && date === DateHelper.formatToDateYYYYMMDD(at.given.opened?.meetingDate);
  if (isStored || (String(date) >= from && String(date) <= to)) return undefined;
  return t('This meeting is held from day {{first}} to day {{last}} of this month.', { first, last });
}

const answersOf = ({ values }: At): readonly Row[] | undefined => {
  const list = listNameOf(values.meetingTypeId);
  return list && values[list];
};

/** Names the questions that lack something. */
const namesLacking =
  (lacks: (row: Row) => boolean, request: string): Check<DiaryMeeting, DiaryGiven> =>
  (at) => {
    const names = (answersOf(at) ?? []).filter(lacks).map(wordsOf).join(', ');
    return names && alert([text('Validation Error'), t(request) + names]);
  };

export const diaryForm: FormDeclaration<DiaryMeeting, DiaryGiven> = {
  name: 'diary',
  fields: [
    {
      kind: 'choice',
      name: 'meetingTypeId',
      label: text('Meeting Type'),
      items: ({ given }) => given.types,
      fill: ({ id, label, labelHindi }) => ({
        meetingTypeId: Number(id),
        meetingName: label,
        meetingNameHn: labelHindi,
      }),
      required: text('Select Meeting Type'),
      clears: ['meetingDate', 'venueTypeId', 'file'],
      // A stored meeting that gets its own type back also gets its date back: she could not choose that day again.
      onChange(hand) {
        if (!hasStoredType(hand) || hand.values.meetingDate) return;
        const { meetingDate, file } = startOfDiaryMeeting(hand.given.opened);
        hand.set({ meetingDate, file });
      },
    },
    {
      kind: 'date',
      name: 'meetingDate',
      label(at) {
        const { isClosed, first, last } = daysOf(at);
        return isClosed && at.values.meetingTypeId && (at.mode === 'new' || at.mode === 'edit')
          ? t('Meeting Date (can be chosen from day {{first}} to day {{last}} of the month)', { first, last })
          : text('Meeting Date');
      },
      from: firstDay,
      to: (at) => daysOf(at).to,
      lock: (at) => daysOf(at).isClosed,
      required: text('Please Select the Meeting date'),
      rules: [inWindow],
    },
    timeField('meetingTime', text('Meeting Time'), text('Please select the meeting time')),
    {
      kind: 'text',
      name: 'meetingAgenda',
      label: text('Agenda Of Meeting'),
      lines: 2,
      required: text('Please enter the meeting agenda'),
    },
    {
      kind: 'choice',
      name: 'venueTypeId',
      label: text('Meeting Venue'),
      items: ({ values, given }) =>
        venuesOfType(given.venues, values.meetingTypeId, acting().user?.locationTypeId),
      required: text('Please select the meeting Venue'),
    },
    {
      kind: 'text',
      name: 'others',
      label: text('Other venue'),
      show: isElsewhere,
      required: text('Please enter other meeting Venue'),
    },
    waitFor(
      (at: At) =>
        (at.mode === 'new' || at.mode === 'edit') && !answersOf(at)?.length && at.values.meetingTypeId
          ? rowsOfType(at.values.meetingTypeId)
          : undefined,
      (unanswered, { values, set }) => set({ [listNameOf(values.meetingTypeId)!]: unanswered }),
    ),
    questionRows('clusterMeetingList', [
      reason,
      {
        kind: 'shown',
        name: 'answer',
        label: question,
        star: true,
        show: ({ values }) => isIn(values, Group.Skills, 'Textbox'),
        value: (at) => skillsConfirmed(around<DiaryMeeting>(at).clusterMeetingList),
      },
    ]),
    questionRows('hscHwcMeetingList', [reason, { ...inWords, show: ({ values }) => !isYesOrNo(values) }]),
    questionRows('chcMeetingList', [
      {
        kind: 'text',
        name: 'remarks',
        label: (at) => `${t('Remarks')}: ${question(at)}`,
        star: true,
        maxLength: WORDS,
        show: ({ values }) => isYesOrNo(values) && values.answer === 'Yes',
      },
      {
        kind: 'heading',
        label: text("Korvel's medicine / IEC material was obtained from the Community Health Center"),
        show: ({ index }) => index === 1,
      },
      {
        kind: 'count',
        name: 'answer',
        label: question,
        show: ({ values }) => values.fieldType === 'Number Picker',
        required: text('Please give the number. For 0, press minus.'),
      },
      { ...inWords, show: ({ values }) => values.fieldType === 'Textbox' },
    ]),
    { ...fileField, show: ({ values }) => !!values.meetingTypeId },
  ],
  checks: [
    alertIfWrong('meetingTypeId', 'meetingDate', 'time', 'meetingAgenda', 'venueTypeId', 'others'),
    (at) => !answersOf(at)?.length && alert(text('The questions of this meeting could not be loaded.')),
    namesLacking(
      (row) => needsReason(row) && isEmpty(row.reason),
      text('Please provide a reason for the following questions: '),
    ),
    namesLacking(
      (row) => isIn(row, Group.Chc, 'Number Picker') && isEmpty(row.answer),
      text('Please provide the numbers for respective segments : '),
    ),
  ],
};
