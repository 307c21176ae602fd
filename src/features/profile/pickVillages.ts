import { t } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';
import { openPicker } from '@/components/pickers/openPicker';
import { acting } from '@/records/acting';
import { isUrban } from '@/records/places';
import { api, dataOf, isOk, listOf } from '@/server/api';

/** What a village card shows of the anganwadi centre that belongs to it. */
const centreFields = [
  ...(['anganwadiCenterName', 'anganwadiContact', 'anganwadiSevikaName', 'anganwadiCode'] as const),
  ...(['gpName', 'gpId', 'hscHwcId', 'hscHwcName'] as const),
];

export type Village = PickItem & { isPrimary?: boolean; disablePrimary?: boolean } & {
  [Field in (typeof centreFields)[number]]?: string | number | null;
};

/** Asks for the centre of a village. What the server does not tell stays as the village has it. */
export async function withCentre(village: Village): Promise<Partial<Village> | undefined> {
  const reply = await api.master.getAnganwadiByVillageId(Number(village.id));
  if (!isOk(reply)) return undefined;
  const centre = listOf<Partial<Village>>(reply)[0] ?? dataOf<Partial<Village>>(reply) ?? {};
  const known = centreFields.map((field) => [field, centre[field] ?? village[field] ?? null]);
  return { ...Object.fromEntries(known), isPrimary: false, disablePrimary: false };
}

/** Lets the user pick the villages of a worker. Each one that she ticks brings its anganwadi centre along. */
export const pickVillages = (
  villages: readonly Village[],
  checked: readonly PickItem['id'][],
): Promise<Village[] | undefined> =>
  openPicker('PickerModalContainer', {
    title: isUrban(acting().user) ? t('Select Ward') : t('Select Village'),
    items: villages,
    checked,
    onTick: withCentre,
  });
