// Columns that lists of more than one kind have.
import { text } from '@/base/texts';
import { isPhoneKey } from '@/records/needs';

import type { Column } from './declaration';

/** The number of the household; none while only this phone knows it. */
export const familyId: Column<{ familyMbrId?: number | string | null }> = {
  title: text('Family ID'),
  value: ({ familyMbrId }) => (isPhoneKey(familyMbrId) ? '' : familyMbrId),
  width: 0.25,
};

interface Placed {
  wardName?: string | null;
  wardNameHn?: string | null;
  villageName?: string | null;
  villageNameHn?: string | null;
}

const place = (level: 'village' | 'ward', title: string): Column<Placed> => ({
  title,
  value: (record, { language }) =>
    (language === 'hi' && record[`${level}NameHn`]) || (record[`${level}Name`] ?? ''),
  show: ({ urban }) => urban === (level === 'ward'),
  width: 0.25,
});

/** The ward or the village, as the user works in the one or the other. */
export const home: readonly Column<Placed>[] = [
  place('ward', text('Ward')),
  place('village', text('Village Name')),
];
