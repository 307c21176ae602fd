// Places that are chosen one within the other, from the server.
import { text } from '@/base/texts';
import { acting } from '@/records/acting';
import { defineQuery, itemsFrom } from '@/records/queries';
import { api } from '@/server/api';

import type { ChoiceField, CommonOptions, Field, Situation } from './declaration';

const labels = {
  district: text('District'),
  block: text('Block'),
  ulb: text('ULB'),
  cluster: text('Cluster'),
  hscHwc: text('HSC/HWC'),
  gp: text('Gram Panchayat'),
  village: text('Village'),
  ward: text('Ward'),
};
export type PlaceLevel = keyof typeof labels;

/** The places that a filter of `getAllLocations` finds, named as those of a level. The state is the user's. */
export const placesIn = defineQuery(
  (level: PlaceLevel, filter: object) => {
    const { stateId, userCode } = acting().user ?? {};
    return itemsFrom(api.master.getAllLocations({ stateId, ...filter }, { userCode }), `${level}Name`);
  },
  { own: true },
);

type Place<Values, Given> = Omit<CommonOptions<Values, Given>, 'label'> &
  Omit<ChoiceField<Values, Given>, 'kind'> & {
    level: PlaceLevel;
    label?: CommonOptions<Values, Given>['label'];
    /** The filter of `getAllLocations`; nothing while the place above is not chosen. Or give `query` or `items`. */
    filter?: (at: Situation<Values, Given>) => object | false | null | undefined | 0 | '';
  };

/**
 * One field for each place, from the widest down. Choosing one clears all below it, unless it says what it `clears`.
 */
export const placeFields = <Values, Given = undefined>(
  places: readonly Place<Values, Given>[],
): Field<Values, Given>[] =>
  places.map(({ level, filter, ...field }, depth) => ({
    kind: 'choice',
    label: labels[level],
    clears: places.slice(depth + 1).map(({ name }) => name),
    query:
      filter &&
      ((at) => {
        const wanted = filter(at);
        return wanted && placesIn(level, wanted);
      }),
    ...field,
  }));
