import { useEffect, useRef } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { DateUtils, monthsBegun } from '@/base/dates';
import { imageTypes } from '@/base/fileTypes';
import { mayLocate, mayUse } from '@/base/permissions';
import { t, text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { alertIf, firstWrong } from '@/forms/check';
import type { Field, FormDeclaration, Hand, Rule, Situation } from '@/forms/declaration';
import { useFormHand, useOpenForm } from '@/forms/useFormHand';
import { isPhoneKey } from '@/records/needs';
import { financialYears } from '@/records/queries';
import { useServerQuery } from '@/records/useServerQuery';
import type { PickListItem } from '@/state/pickLists';

import { monthsOf } from './lookups';
import {
  countOf,
  isInQuarter,
  isOtherPlace,
  lactatingShareOf,
  monthOfDate,
  participantsOf,
  quarterOf,
  quarterOfDay,
  shareShown,
  type Meeting,
  type Quarter,
} from './meeting';

export interface Given {
  /** How many pregnant women are registered; missing until they are counted. */
  registered?: number;
  /** She chooses the year and the quarter herself, where the form opens without either of them. */
  choosesQuarter: boolean;
  opened?: Meeting;
  months: readonly PickListItem[];
  quarters: readonly Quarter[];
  /** The quarters of this year and of the last one, each by itself. */
  ofBothYears: readonly PickListItem[];
}
type At = Situation<Meeting, Given>;

const tooManyAttended = text(
  'Number of pregnant women attended is greater than total pregnant women registered',
);
const tooManyLactating = text('Count of lactating mothers is greater than total pregnant women');

// By now fewer women may be registered than once came to a meeting. That must not stop its correction.
const exceedsRegistered = ({ values, given: { registered = Infinity, opened } }: At) =>
  countOf(values.totalMothersAttended) > registered &&
  countOf(values.totalMothersAttended) !== countOf(opened?.totalMothersAttended);

const exceedsAttended = ({ values }: At) =>
  countOf(values.pwLactatingAtt) > countOf(values.totalMothersAttended);

type Counted = 'totalMothersAttended' | 'pwLactatingAtt' | 'adlocentsGirls' | 'others';

const count = (
  name: Counted,
  label: string,
  exceeds?: (at: At) => boolean,
  refusal = '',
): Field<Meeting, Given> => ({
  kind: 'digits',
  name,
  label,
  maxLength: 4,
  onChange(hand) {
    if (!exceeds?.(hand)) return;
    const takeBack = () => hand.set({ [name]: 0 });
    takeBack();
    // She may type on until the alert is there, so the count is taken back once more when she closes it.
    AppOkAlert(t(refusal), takeBack);
  },
});

const monthsOffered = ({ values, given }: At) =>
  values.quarterId &&
  monthsOf(
    values.quarterId,
    values.id ? 12 : monthsBegun(values.financialYear),
    given.quarters.find(({ id }) => sameId(id, values.quarterId))?.duration,
  );

/**
 * Why a day that she picks cannot be that of the meeting. A stored one stands; one to come breaks the field's bound.
 */
const outsideQuarter: Rule<Meeting, Given> = (picked, { values, given }) => {
  const { opened, choosesQuarter, quarters } = given;
  const day = picked as string;
  const isLeftAlone = day === opened?.programDateTime;
  if (isLeftAlone || DateUtils.getCompareTodayDate(day) || isInQuarter(day, values, quarters))
    return undefined;
  return choosesQuarter
    ? text('This day is not in the quarter above. Choose another day, or the year and quarter of this day.')
    : text(
        'This day is not in the quarter above. Choose another day, or go back and press "Add" beside the right quarter. If it is missing there, turn on the network.',
      );
};

/** A new meeting stands in the quarter of its day. One that the server has keeps its own. */
function takeQuarterOfDay({ values, given, set }: Hand<Meeting, Given>): void {
  const { opened, choosesQuarter, ofBothYears } = given;
  if (choosesQuarter || (opened && !isPhoneKey(opened.rowKey))) return;
  const quarter = quarterOfDay(values.programDateTime, ofBothYears.map(quarterOf));
  if (!quarter || (sameId(quarter.id, values.quarterId) && sameId(quarter.fnYearId, values.fnYearId))) return;
  const { id: quarterId, fnYearId, financialYear } = quarter;
  set({ quarterId, fnYearId, financialYear, quarterMonths: undefined, monthId: null });
}

/** Sets the month to that of the picked date, unless it lies in another quarter. She can choose another month. */
function MonthOfDate() {
  const { form } = useOpenForm();
  const hand = useFormHand<Meeting, Given>();
  const { answer, problem } = useServerQuery(monthsOffered(hand), { once: true, remembered: true });
  useEffect(() => {
    const months = answer?.map(({ id }) => Number(id));
    // A server may name the months without telling which they are.
    form.set({ quarterMonths: months?.every((month) => month > 0) ? months : undefined });
  }, [form, answer]);
  const { programDateTime } = hand.values;
  const followed = useRef(programDateTime);
  useEffect(() => {
    if (programDateTime === followed.current || !(answer || problem)) return;
    followed.current = programDateTime;
    const monthId = monthOfDate(programDateTime);
    const isOffered = !answer || answer.some(({ id }) => sameId(id, monthId));
    if (monthId && isOffered) hand.set({ monthId });
  });
  return null;
}

const mayTakePhoto = async () =>
  (await mayLocate()) && mayUse('camera', text('App needs access to your camera to be accepted in Setting'));

export const meetingForm: FormDeclaration<Meeting, Given> = {
  name: 'maaMeeting',
  fields: [
    {
      kind: 'choice',
      name: 'fnYearId',
      label: text('Financial Year'),
      items: 'financialYearsList',
      query: () => financialYears(),
      fill: ({ label }) => ({ financialYear: label }),
      clears: ['monthId'],
      show: ({ given }) => given.choosesQuarter,
      required: text('Please Select Financial Year'),
    },
    {
      kind: 'shown',
      name: 'financialYear',
      label: text('Financial Year'),
      show: ({ given }) => !given.choosesQuarter,
      half: true,
    },
    {
      kind: 'choice',
      name: 'quarterId',
      label: text('Quarter'),
      items: ({ given }) => given.quarters,
      clears: ['monthId'],
      lock: ({ given }) => !given.choosesQuarter,
      required: ({ given }) => (given.choosesQuarter ? text('Please Select Quarter') : undefined),
      half: true,
    },
    {
      kind: 'date',
      name: 'programDateTime',
      label: text('Program Date'),
      to: () => new Date(),
      rules: [outsideQuarter],
      onChange: takeQuarterOfDay,
      required: text('Please Select Date'),
    },
    {
      kind: 'choice',
      name: 'meetingPlaceId',
      label: text('Meeting Place'),
      items: 'meetingPlacesList',
      required: text('Please Select Meeting Place'),
    },
    {
      kind: 'text',
      name: 'otherMeetingPlace',
      label: text('Other Meeting Place'),
      show: ({ values }) => isOtherPlace(values),
      required: text('Please Enter Other Meeting Place'),
    },
    {
      kind: 'choice',
      name: 'subjectId',
      label: text('Topic of discussion'),
      items: 'subjectsList',
      required: text('Please Select Topic of discussion'),
    },
    {
      kind: 'choice',
      name: 'monthId',
      label: text('Month'),
      query: monthsOffered,
      items: ({ values, given }) => given.months.filter(({ id }) => sameId(id, values.monthId)),
      required: text('Please Select Month'),
    },
    { kind: 'own', part: MonthOfDate },
    {
      kind: 'shown',
      name: 'pwCount',
      label: text('Total Pregnant Women Registered'),
      value: ({ given }) => given.registered ?? 0,
    },
    count('totalMothersAttended', text('Total pregnant women attended'), exceedsRegistered, tooManyAttended),
    count('pwLactatingAtt', text('Total number of lactating mothers'), exceedsAttended, tooManyLactating),
    {
      kind: 'shown',
      name: 'pwLactatingPerc',
      label: text('% of lactating mothers attended'),
      value: ({ values }) => lactatingShareOf(values),
      reads: ({ values }) => String(shareShown(lactatingShareOf(values))),
    },
    count('adlocentsGirls', text('Total number of Adolescent girls')),
    count('others', text('Total number of other participants')),
    {
      kind: 'shown',
      name: 'totalParticipants',
      label: text('Total number of participants'),
      value: ({ values }) => participantsOf(values),
    },
    { kind: 'text', name: 'otherParticipantAttended', label: text('Other Participants Attended') },
    { kind: 'text', name: 'remarks', label: text('Remarks'), lines: 3 },
    {
      kind: 'photo',
      name: 'photo',
      label: text('Group photo'),
      button: text('Take a Picture'),
      cameraOnly: true,
      chooser: { heading: text('Group photo'), offers: imageTypes, mayPick: mayTakePhoto },
      cameraFailure: text('Failed to open camera'),
    },
  ],
  checks: [
    firstWrong,
    alertIf('totalMothersAttended', exceedsRegistered, tooManyAttended),
    alertIf('pwLactatingAtt', exceedsAttended, tooManyLactating),
  ],
};
