// A mothers' meeting: its values, its sums and its request.
import { financialYearOf, firstYearOf, placeInYear, toDate, type DateInput } from '@/base/dates';
import { serverFile, type FileValue } from '@/base/fileTypes';
import { t } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import type { WithState } from '@/lists/chain';
import { onBehalf } from '@/records/request';
import type { PickListItem } from '@/state/pickLists';

import { monthsOf, spanInHindi } from './span';

/** A count: digits as she typed them, or the server's number. */
type Count = string | number | null;

/** The names behind a meeting's ids, as the server lists them. */
interface Names {
  programPlace?: string | null;
  programPlaceHn?: string | null;
  subject?: string | null;
  subjectHn?: string | null;
  meetingMonth?: string | null;
  meetingMonthHn?: string | null;
  quarterName?: string | null;
  quarterNameHn?: string | null;
  duration?: string | null;
  durationHn?: string | null;
  financialYear?: string | null;
}

export interface Meeting extends WithState, Names {
  id: number;
  fnYearId: number | null;
  quarterId: number | null;
  monthId: number | null;
  programDateTime: string | null;
  meetingPlaceId: number | null;
  otherMeetingPlace: string | null;
  subjectId: number | null;
  pwCount: number;
  totalMothersAttended: Count;
  pwLactatingAtt: Count;
  pwLactatingPerc: number;
  adlocentsGirls: Count;
  others: Count;
  totalParticipants: number;
  otherParticipantAttended: string | null;
  remarks: string | null;
  isAnaemia: boolean | null;
  anaemia: unknown;
  documentPath?: string | null;
  fileTypeId?: number | null;
  photo?: FileValue | null;
  /** The months of its quarter, 1 to 12, once the server has told them. Not sent. */
  quarterMonths?: readonly number[];
}

export interface Quarter extends Pick<Names, 'duration' | 'durationHn' | 'financialYear'> {
  id: number;
  label: string;
  labelHindi: string;
  year?: number;
  fnYearId: number;
  isActive?: boolean | number | null;
}

export const quarterOf = (entry: PickListItem): Quarter => {
  const { Id, fnyearId, duration, year, isActive, financialYear, ...more } = entry as Partial<Quarter> & {
    Id?: number;
    fnyearId?: number;
  };
  const { label } = entry;
  // The server need not name a quarter in Hindi.
  const labelHindi = t(entry.labelHindi, { lng: 'hi' });
  const durationHn = more.durationHn ?? spanInHindi(duration);
  const [id, fnYearId] = [Number(Id ?? entry.id), Number(fnyearId)];
  return { id, label, labelHindi, duration, durationHn, year, fnYearId, isActive, financialYear };
};

export const isOtherPlace = ({ meetingPlaceId }: Pick<Meeting, 'meetingPlaceId'>): boolean =>
  Number(meetingPlaceId) === 5;

export const countOf = (count: unknown): number => Number.parseInt(String(count), 10) || 0;

/** The lactating mothers are counted among the women who attended, so they are not added again. */
export const participantsOf = (values: Meeting): number =>
  countOf(values.totalMothersAttended) + countOf(values.adlocentsGirls) + countOf(values.others);

export function lactatingShareOf(values: Meeting): number {
  const attended = countOf(values.totalMothersAttended);
  return attended > 0 ? (countOf(values.pwLactatingAtt) / attended) * 100 : 0;
}

/** A share as she reads it, with two decimals at most. The record keeps them all. */
export const shareShown = (share?: number | null) => share && Math.round(share * 100) / 100;

export const monthOfDate = (date: string | null): number | null =>
  (toDate(date)?.getMonth() ?? -1) + 1 || null;

/**
 * Whether a day lies in the meeting's financial year, and in its quarter as far as that is known: by the span that the
 * phone's list of quarters gives or, where that tells nothing, by the months that the server has named.
 */
export function isInQuarter(
  day: DateInput,
  { financialYear, quarterId, quarterMonths }: Pick<Meeting, 'financialYear' | 'quarterId' | 'quarterMonths'>,
  quarters: readonly Quarter[],
): boolean {
  const date = toDate(day);
  if (!date) return true;
  const year = firstYearOf(financialYear) ?? financialYearOf(date);
  const months = monthsOf(quarters.find(({ id }) => sameId(id, quarterId))?.duration) ?? quarterMonths;
  return financialYearOf(date) === year && (months?.includes(date.getMonth() + 1) ?? true);
}

/**
 * The quarter in which a new meeting of this day is entered, as the phone's lists name it. They may be older than that
 * quarter: then they do not tell yet that it takes meetings.
 */
export function quarterOfDay(day: DateInput, quarters: readonly Quarter[]): Quarter | undefined {
  const date = toDate(day);
  if (!date) return undefined;
  const placeOf = ({ financialYear, duration }: Quarter) =>
    (firstYearOf(financialYear) ?? NaN) * 12 + placeInYear(monthsOf(duration)?.[0] ?? NaN);
  const place = financialYearOf(date) * 12 + placeInYear(date.getMonth() + 1);
  const own = quarters.find((one) => placeOf(one) <= place && place < placeOf(one) + 3);
  const isOpen = ({ isActive }: Quarter) => Number(isActive) === 1;
  const isOver = !!own && quarters.some((one) => isOpen(one) && placeOf(one) > placeOf(own));
  return own && (isOpen(own) || !isOver) ? own : undefined;
}

export const newMeeting = (quarter?: Quarter): Meeting => ({
  id: 0,
  fnYearId: quarter?.fnYearId ?? null,
  financialYear: quarter?.financialYear ?? null,
  quarterId: quarter?.id ?? null,
  monthId: null,
  programDateTime: null,
  meetingPlaceId: null,
  otherMeetingPlace: null,
  subjectId: null,
  pwCount: 0,
  totalMothersAttended: '',
  pwLactatingAtt: '',
  pwLactatingPerc: 0,
  adlocentsGirls: '',
  others: '',
  totalParticipants: 0,
  otherParticipantAttended: null,
  remarks: null,
  isAnaemia: null,
  anaemia: null,
  photo: null,
});

const JPEG = 2;
export const photoOf = ({ documentPath, fileTypeId }: Meeting) =>
  serverFile(documentPath, fileTypeId ?? JPEG);

export type NameLists = Record<
  'places' | 'subjects' | 'months' | 'quarters' | 'years',
  readonly PickListItem[]
>;

/** The values of a stored meeting. The server may list its topic and month by name alone, without their ids. */
export function openedMeeting(opened: Meeting, lists: NameLists): Meeting {
  const idOf = (items: readonly PickListItem[], name: unknown) =>
    Number(items.find(({ label }) => label === name)?.id) || null;
  return {
    ...newMeeting(),
    ...withNames(opened, lists),
    subjectId: opened.subjectId || idOf(lists.subjects, opened.subject),
    monthId: opened.monthId || idOf(lists.months, opened.meetingMonth) || monthOfDate(opened.programDateTime),
    photo: photoOf(opened),
  };
}

/** A meeting that the server has not listed yet has only ids: the phone's own lists name them. */
export function withNames(meeting: Meeting, lists: NameLists): Meeting {
  const find = (items: readonly PickListItem[], wanted: unknown) =>
    items.find(({ id }) => sameId(id, wanted));
  const place = find(lists.places, meeting.meetingPlaceId);
  const subject = find(lists.subjects, meeting.subjectId);
  const month = find(lists.months, meeting.monthId);
  const quarters = lists.quarters.map(quarterOf).filter(({ id }) => sameId(id, meeting.quarterId));
  const quarter = quarters.find(({ fnYearId }) => sameId(fnYearId, meeting.fnYearId)) ?? quarters.at(-1);
  return {
    ...meeting,
    programPlace: meeting.programPlace ?? place?.label,
    programPlaceHn: meeting.programPlaceHn ?? place?.labelHindi,
    subject: meeting.subject ?? subject?.label,
    subjectHn: meeting.subjectHn ?? subject?.labelHindi,
    meetingMonth: meeting.meetingMonth ?? month?.label,
    meetingMonthHn: meeting.meetingMonthHn ?? month?.labelHindi,
    quarterName: meeting.quarterName ?? quarter?.label,
    quarterNameHn: meeting.quarterNameHn ?? quarter?.labelHindi,
    duration: meeting.duration ?? quarter?.duration,
    durationHn: meeting.durationHn ?? quarter?.durationHn ?? spanInHindi(meeting.duration),
    financialYear: meeting.financialYear ?? find(lists.years, meeting.fnYearId)?.label,
  };
}

/** A day that she has picked goes out as that day at this time; a stored moment stays as it is. */
function momentOf(picked: string | null): string | null {
  const day = /^\d{4}-\d\d-\d\d$/.test(picked ?? '') && toDate(picked);
  if (!day) return picked;
  const now = new Date();
  day.setHours(now.getHours(), now.getMinutes(), now.getSeconds());
  return day.toISOString();
}

// Names are not sent: after an edit they would still be those of the old ids.
const unsent = [
  ...['programPlace', 'subject', 'meetingMonth', 'quarterName', 'duration'].flatMap((name) => [
    name,
    `${name}Hn`,
  ]),
  ...['financialYear', 'quarterMonths', 'modeId', 'modeName', 'isWorkForOther', 'workForUserCode'],
];

export const meetingBody = (values: Meeting): object => ({
  ...Object.fromEntries(Object.entries(values).filter(([key]) => !unsent.includes(key))),
  ...onBehalf(values),
  programDateTime: momentOf(values.programDateTime),
  otherMeetingPlace: isOtherPlace(values) ? values.otherMeetingPlace : null,
  totalMothersAttended: values.totalMothersAttended || 0,
  pwLactatingAtt: values.pwLactatingAtt || 0,
  adlocentsGirls: values.adlocentsGirls || 0,
  others: values.others || 0,
  anaemia: values.isAnaemia === true ? values.anaemia : null,
});
