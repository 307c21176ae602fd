// What the forms of wellness activities and of other meetings both ask for.
import { text } from '@/base/texts';
import { eachOnce } from '@/base/values';
import { sameId, type PickItem } from '@/components/pickers/items';
import type { Field, Situation } from '@/forms/declaration';
import { isElsewhere, type AnyMeeting } from '@/forms/meetingParts';
import { usePickList, type PickListItem } from '@/state/pickLists';

interface AtCentre extends AnyMeeting {
  awcName: string | null;
}

export type MeetingLists = Record<'venues' | 'centres' | 'meetingTypes', readonly PickListItem[]>;

export const useMeetingLists = (): MeetingLists => ({
  venues: usePickList('venuesList'),
  centres: usePickList('anganwadisList'),
  meetingTypes: usePickList('otherMeetingTypesList'),
});

/** The venues of the diary's meetings, at the health centre and the CHC. No other meeting is held there. */
const diaryVenues = [6, 7];

export const venueField = (
  required: string,
  isOffered: (venue: PickListItem, urban: boolean) => boolean,
): Field<AnyMeeting, MeetingLists> => ({
  kind: 'choice',
  name: 'venueTypeId',
  label: text('Venue'),
  items: ({ values, given, urban }) =>
    given.venues.filter(
      (venue) =>
        sameId(venue.id, values.venueTypeId) ||
        (!diaryVenues.includes(Number(venue.id)) && isOffered(venue, urban)),
    ),
  required,
});

export const otherVenue = {
  kind: 'text',
  name: 'others',
  label: text('Other venue'),
  show: isElsewhere,
} as const;

/** The centres to choose from, by the English names that a record keeps. The opened record's own is always there. */
function centresOf({ values: { awcName }, given }: Situation<AtCentre, MeetingLists>): PickItem[] {
  const all: PickItem[] = [...(awcName ? [{ id: awcName, label: awcName }] : []), ...given.centres];
  return eachOnce(all.map(({ label, labelHindi }) => ({ id: label, label, labelHindi })));
}

export const centreField: Field<AtCentre, MeetingLists> = {
  kind: 'choice',
  name: 'awcName',
  label: text('Anganwadi Centre'),
  items: centresOf,
};

export const dateField = { kind: 'date', to: () => new Date() } as const;

export const participantsField = {
  kind: 'choices',
  label: text('Participants'),
  button: text('Select Participants'),
  items: 'participantsList',
  idKey: 'participantId',
} as const;
