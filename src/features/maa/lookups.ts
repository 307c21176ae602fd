import { useMemo } from 'react';

import { placeInYear } from '@/base/dates';
import { eachOnce } from '@/base/values';
import { ofWorker } from '@/records/acting';
import { listRecords } from '@/records/lists';
import { defineQuery, itemsFrom } from '@/records/queries';
import { api, dataOf, isOk } from '@/server/api';
import { store } from '@/state';
import { pickList, usePickList } from '@/state/pickLists';

import { pregnantWoman } from '../pregnancy/pregnantWoman';

import { quarterOf, type NameLists, type Quarter } from './meeting';
import { monthsOf as monthsIn } from './span';

/** The worker's registered pregnant women, as the server counts them or else the phone. */
export const registeredWomen = defineQuery(async () => {
  const reply = await api.user.getPregWomanCount(ofWorker());
  const count = isOk(reply) ? Number(dataOf(reply)?.count ?? NaN) : NaN;
  return Number.isNaN(count) ? (await listRecords(pregnantWoman)).length : count;
});

/**
 * The months of a quarter that have begun, as the server lists them, or else the phone, which knows its `span`. `begun`
 * counts the months of the financial year that have.
 */
export const monthsOf = defineQuery(async (quarterId: number, begun: number, span?: string | null) => {
  const listed = itemsFrom(api.user.getMonthsByQuarterId(quarterId), 'monthName', 'monthId');
  const months = await listed.catch((problem) => {
    const known = monthsIn(span);
    if (!known) throw problem;
    const all = pickList('monthsList', store.getState().master.monthsList);
    return all.filter(({ id }) => known.includes(Number(id)));
  });
  return months.filter(({ id }) => placeInYear(id) < begun);
});

export function useNameLists(): NameLists {
  const places = usePickList('meetingPlacesList');
  const subjects = usePickList('subjectsList');
  const months = usePickList('monthsList');
  const current = usePickList('currentQuartersList');
  const previous = usePickList('previousQuartersList');
  const plain = usePickList('quartersList');
  const years = usePickList('financialYearsList');
  return useMemo(
    // Only the lists of the two years tell a quarter's months and its Hindi name.
    () => ({ places, subjects, months, quarters: [...current, ...previous, ...plain], years }),
    [places, subjects, months, current, previous, plain, years],
  );
}

/** Each quarter once, as the lists of the two years name it. */
export const quartersOf = ({ quarters }: Pick<NameLists, 'quarters'>): readonly Quarter[] =>
  eachOnce([...quarters].reverse().map(quarterOf)).sort((one, other) => one.id - other.id);
