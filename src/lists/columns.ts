// Columns that lists of more than one kind have.
import { text } from '@/base/texts';
import { isPhoneKey } from '@/records/needs';
import { placeName } from '@/records/places';

import type { Column, ListSituation } from './declaration';

/** The number of the household; none while only this phone knows it. */
export const familyId: Column<{ familyMbrId?: number | string | null }> = {
  title: text('Family ID'),
  value: ({ familyMbrId }) => (isPhoneKey(familyMbrId) ? '' : familyMbrId),
  width: 0.21,
};

/** The number of a record; none until the server has given it one. */
export const ownNumber: Column<{ id?: number | string | null }> = {
  title: text('ID'),
  value: ({ id }) => id || undefined,
};

/** A child with her mother under her: many newborns are called "Baby". */
export const withMother = (child?: string | null, mother?: string | null): string =>
  [child, mother].filter(Boolean).join('\n');

interface Placed {
  locationTypeId?: number | string | null;
  wardName?: string | null;
  wardNameHn?: string | null;
  villageName?: string | null;
  villageNameHn?: string | null;
}

const levels = [
  { level: 'ward', title: text('Ward'), isUrban: true },
  { level: 'village', title: text('Village Name'), isUrban: false },
] as const;

const nameOf = (level: 'village' | 'ward', record: Placed, { language }: ListSituation) =>
  placeName(record, level, language);

/** The ward for a user who works in a town, the village for others. */
export const home = levels.map(({ level, title, isUrban }): Column<Placed> => ({
  title,
  value: (record, at) => nameOf(level, record, at),
  show: ({ urban }) => urban === isUrban,
  width: 0.22,
}));

/** The ward of a record from a town, the village of others, on a card. */
export const ownHome = levels.map(({ level, title, isUrban }): Column<Placed> => ({
  title,
  value: (record, at) =>
    (Number(record.locationTypeId) === 2) === isUrban ? nameOf(level, record, at) : undefined,
}));
