// What diary meetings, wellness activities and other meetings have in common: a time, places and one file.
import { DateHelper, toDate } from '@/base/dates';
import { serverFile, type FileValue } from '@/base/fileTypes';
import { text } from '@/base/texts';
import { withOnly } from '@/base/values';
import { acting } from '@/records/acting';
import type { AnyRecord, FileSlot } from '@/records/kinds';
import { placesOfWork } from '@/records/newRecord';
import { onBehalf } from '@/records/request';
import { dayOf } from '@/records/rows';
import { api } from '@/server/api';
import { store } from '@/state';
import { getLabelByIdAndMasters } from '@/state/labels';
import { pickList, type ReferenceName } from '@/state/pickLists';

import type { ValueField } from './declaration';

type Places = ReturnType<typeof placesOfWork> & { hierarchyTypeId: number | null };

export interface AnyMeeting extends Partial<Places> {
  id?: number | string | null;
  venueTypeId: number | null;
  /** The venue in words. */
  others: string | null;
  /** "AM" or "PM": the server keeps a time on the 12-hour clock. */
  meridianType: string | null;
  /** The time as "HH:mm", in the form alone. */
  time?: string | null;
  file?: FileValue | null;
  // Fields that the server alone sets:
  documentPath?: string | null;
  fileTypeId?: number | null;
  approvalState?: string | null;
  approvalStateHn?: string | null;
}

/** What a reference list calls an entry, for a record that has only its id. */
export const labelIn = (list: ReferenceName, id: Parameters<typeof getLabelByIdAndMasters>[1]) =>
  getLabelByIdAndMasters(pickList(list, store.getState().master[list]), id);

/** What a meeting is called among others: of one day there may be several. */
export const dayAndTopic = (date: unknown, topic: string | null | undefined): string =>
  [dayOf(date), topic].filter(Boolean).join(', ');

/** The venue that is described in words. */
const OTHER_VENUE = 5;
export const isElsewhere = ({ values }: { values: Readonly<AnyMeeting> }) =>
  Number(values.venueTypeId) === OTHER_VENUE;

/** The words that go with the venue. The form keeps them, should she choose that one again; any other has none. */
const wordsOfVenue = (meeting: AnyMeeting): Pick<AnyMeeting, 'others'> => ({
  others: isElsewhere({ values: meeting }) ? meeting.others : meeting.others && '',
});
export const withVenue = <Rec extends AnyMeeting>(meeting: Rec): Rec => ({
  ...meeting,
  ...wordsOfVenue(meeting),
});
/** The places of a record; those that it lacks are its worker's. */
export function placesOfMeeting(opened: Partial<Places> = {}): Places {
  const { user, worker } = acting();
  const hierarchyTypeId = worker?.hierarchyTypeId ?? user?.hierarchyTypeId ?? null;
  const places = Object.entries({ ...placesOfWork(), hierarchyTypeId });
  return Object.fromEntries(places.map(([key, id]) => [key, opened[key as keyof Places] || id])) as Places;
}

/** A time of the server's as the form has it: "14:05". */
function timeOf(stored: unknown, meridian: string | null | undefined): string | null {
  const [time] = String(stored ?? '').split(' ');
  return time
    ? DateHelper.formatToOnlyTimeUpload(DateHelper.getDateFromTime(time, meridian ?? '')).slice(0, 5)
    : null;
}

/** What the form shows of a stored time and a stored file. */
export const timeAndFile = (time: string | null | undefined, opened?: AnyMeeting) => ({
  time: timeOf(time, opened?.meridianType),
  file: serverFile(opened?.documentPath, opened?.fileTypeId),
});

/** What the server's list says of a meeting: its card shows that also while a correction waits. */
export const wordsOfList = <Rec extends AnyMeeting>(
  opened: Rec | undefined,
  names: readonly (keyof Rec & string)[],
) => withOnly(opened ?? {}, ['approvalState', 'approvalStateHn', ...names]);

/** The time of the form as the server keeps it: "02:05:00" under `key`, and "PM". */
function storedTime<Rec extends AnyMeeting>(key: keyof Rec & string, { time }: AnyMeeting): Partial<Rec> {
  if (!time) return {};
  const [stored, meridianType] = DateHelper.formatNewAMPM(toDate(`2000-01-01 ${time}`)).split(' ');
  return { [key]: stored, meridianType } as Partial<Rec>;
}

/**
 * What a kind says of its time: that is one answer, which the server keeps in two fields. Of these, one may read as
 * before where the answer does not.
 */
export const timeIn = <Rec extends AnyMeeting>(key: keyof Rec & string) => ({
  listed: (meeting: Rec): Partial<AnyMeeting> =>
    key in meeting ? { time: timeOf(meeting[key], meeting.meridianType) } : {},
});

/** Asks for a time, and writes it as the server keeps it. */
export const timeField = <Values extends AnyMeeting, Given>(
  key: keyof Values & string,
  label: string,
  required: string,
): ValueField<Values, Given> => ({
  kind: 'time',
  name: 'time',
  label,
  required,
  onChange: ({ values, set }) => set(storedTime<Values>(key, values)),
});

export const fileField = {
  kind: 'file',
  name: 'file',
  label: text('Photo or document'),
  button: text('Choose a photo or file'),
} as const;

/** The file of a meeting. It goes with the id of the one that the server has, and so replaces that. */
export const meetingFile = (
  modeId: number,
  serviceTypeId: number,
  fileIdKey: string,
): FileSlot<AnyMeeting> => ({
  field: 'file',
  title: fileField.label,
  send: (query, form) => api.user.saveOtherMeetingUpload(query, form),
  fields: (saved, userCode) => ({
    modeId,
    serviceTypeId,
    // The upload fills in `fileTypeId` and `mimeType` from the file. They stand here for their place in the request.
    fileTypeId: undefined,
    mimeType: undefined,
    sdowId: saved.id,
    userCode,
    id: saved[fileIdKey] || undefined,
  }),
});

/**
 * What goes to the server of a record: these keys, and the worker where somebody else has entered it for her. The
 * phone keeps more, for its cards and for the upload of the file.
 */
export function withKeys(record: object, keys: readonly string[]): AnyRecord {
  const fields = record as AnyRecord;
  return { ...Object.fromEntries(keys.map((key) => [key, fields[key] ?? null])), ...onBehalf(record) };
}
