// The lists of the diary's form: the server's newest where it answers, else those that the phone has.
import { useMemo } from 'react';

import { text } from '@/base/texts';
import { asItems, defineQuery, itemsFrom, listFrom } from '@/records/queries';
import { useServerQuery } from '@/records/useServerQuery';
import { api } from '@/server/api';
import { store } from '@/state';
import { usePickList, type PickListItem } from '@/state/pickLists';

import { MeetingType, newRows, type Question } from './questions';

const types = defineQuery(() => itemsFrom(api.master.getMeetingType({}), 'meetingName'));
const venues = defineQuery(() => itemsFrom(api.master.getMeetingVenue({}), 'venueName', 'Id'));
const headers = defineQuery(() => listFrom(api.master.getAllHeaderReportes({})));

/** The unanswered questions of a type of meeting. Without any, the meeting cannot be saved. */
export const rowsOfType = defineQuery(async (type: number) => {
  const fresh = newRows(type, await listFrom<Question>(api.master.getAllHeaderQuestions({})).catch(() => []));
  const stored = store.getState().master.diaryQuestionsList as unknown as readonly Question[];
  const rows = fresh.length > 0 ? fresh : newRows(type, stored);
  if (rows.length === 0) throw new Error(text('The questions of this meeting could not be loaded.'));
  return rows;
});

export type DiaryLists = Record<'types' | 'venues' | 'headers', readonly PickListItem[]>;

const newest = (fresh: readonly PickListItem[] | undefined, stored: readonly PickListItem[]) =>
  fresh?.length ? fresh : stored;

export function useDiaryLists(): DiaryLists {
  const once = { once: true };
  const groups = useServerQuery(headers(), once).answer;
  return {
    types: newest(useServerQuery(types(), once).answer, usePickList('diaryMeetingTypesList')),
    venues: newest(useServerQuery(venues(), once).answer, usePickList('venuesList')),
    headers: useMemo(() => asItems(groups ?? [], 'grpName'), [groups]),
  };
}

const clusterVenues: Readonly<Partial<Record<number, readonly number[]>>> = {
  1: [1, 2, 3, 4, 5],
  2: [1, 2, 4, 5],
};

/** The venues for a type of meeting, by name, with "Others" last. */
export function venuesOfType(all: readonly PickListItem[], type: number | null, locationTypeId: unknown) {
  const isOffered = ({ id, meetingId }: PickListItem) =>
    type === MeetingType.Cluster
      ? clusterVenues[Number(locationTypeId)]?.includes(Number(id))
      : (type === MeetingType.HscHwc || type === MeetingType.Chc) && Number(meetingId) === type;
  const rank = ({ label }: PickListItem) => Number(label === 'Others');
  return all
    .filter(isOffered)
    .sort((one, other) => rank(one) - rank(other) || one.label.localeCompare(other.label));
}
