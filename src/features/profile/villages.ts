// The villages of a rural profile, and what the server knows of each.
import { text } from '@/base/texts';
import { without, type Id } from '@/base/values';
import { sameId, type PickItem } from '@/components/pickers/items';
import { isEmpty } from '@/forms/check';
import { acting } from '@/records/acting';
import { isWorker } from '@/records/chain';
import { Hierarchy, isUrban } from '@/records/places';
import { asItems, dataFrom, defineQuery, itemsFrom, listFrom } from '@/records/queries';
import { api } from '@/server/api';
import { store } from '@/state';
import { pickList } from '@/state/pickLists';

import type { PlaceRow, Profile } from './profile';
import { primaryOf } from './requests';

/** The village of a row, or in a town the ward. */
export const placeIdOf = ({ villageId, wardId }: PlaceRow) => villageId || wardId;

/**
 * Her records and lists look for a village, or in a town for a ward, under its own name. The item of a village without an
 * anganwadi centre has only its label.
 */
function newRow(item: PickItem): PlaceRow {
  const row = { ...item, isChecked: true };
  const { id, label, labelHindi } = item;
  if (!isUrban(acting().user))
    return { ...row, villageId: id, villageName: label, villageNameHn: labelHindi };
  const ward = { wardId: id, wardName: label, wardNameHn: labelHindi };
  return { ...without(row as Profile, ['villageId', 'villageName', 'villageNameHn']), ...ward };
}

/** One row for each item. A row that the profile has already stays as it is, and exactly one is primary. */
export function rowsFor(items: readonly PickItem[], known: readonly PlaceRow[]): PlaceRow[] {
  const rows = items.map((item) => known.find((row) => sameId(placeIdOf(row), item.id)) ?? newRow(item));
  return withOnePrimary(rows);
}

export function withOnePrimary(villageList: readonly PlaceRow[]): PlaceRow[] {
  const primary = primaryOf({ villageList });
  return villageList.map((row) => ({ ...row, isPrimary: row === primary }));
}

const levels = ['cluster', 'hscHwc', 'gp'];

/** What a worker's profile says of her own village, beside the list of all of hers. */
export const placesOfHers = ['village', 'ward', ...levels].flatMap((level) => [
  `${level}Id`,
  `${level}Name`,
  `${level}NameHn`,
]);

/**
 * What a worker's profile takes of its primary village, where that is another than before: the village itself, and the
 * places around it, as far as the phone's lists or the row name them. Her records carry them.
 */
export function placesOfMoved({ villageList, ...profile }: Profile, opened?: Profile): Profile {
  const primary = primaryOf({ villageList });
  const before = opened && primaryOf(opened);
  if (!primary || !isWorker(Number(profile.roleId))) return {};
  if (before && sameId(placeIdOf(primary), placeIdOf(before))) return {};
  const { master } = store.getState();
  const { villageId } = primary;
  const listed = (['bafVillagesList', 'villagesList'] as const)
    .flatMap((name) => pickList(name, master[name]) as readonly PlaceRow[])
    .filter(({ id }) => villageId && sameId(id, villageId));
  const places = levels.flatMap((level) => {
    const known = [...listed, primary].find((one) => one[`${level}Id`]);
    const names = [`${level}Name`, `${level}NameHn`].filter((name) => name in profile);
    return known ? [`${level}Id`, ...names].map((name) => [name, known[name] ?? null]) : [];
  });
  const own = villageId ? 'village' : 'ward';
  const names = { [`${own}Name`]: primary.label, [`${own}NameHn`]: primary.labelHindi, ...primary };
  const ofHerOwn = [`${own}Id`, `${own}Name`, `${own}NameHn`].filter((name) => name in profile);
  return Object.fromEntries([...places, ...ofHerOwn.map((name) => [name, names[name] ?? null])]);
}

export const details = {
  anganwadiCode: text('Anganwadi code'),
  anganwadiCenterName: text('Anganwadi Centre Name'),
  anganwadiSevikaName: text('Anganwadi Centre Worker Name'),
  gpName: text('Gram Panchayat'),
  hscHwcName: text('HSC/HWC'),
};

/** A row with what is known of its centre: of several in the village, the one that it names. */
export function withDetails(row: PlaceRow, centres: readonly PlaceRow[]): PlaceRow {
  const ofVillage = centres.filter(({ villageId }) => sameId(villageId, row.villageId));
  const centre =
    ofVillage.find(({ anganwadiCode }) => sameId(anganwadiCode, row.anganwadiCode)) ?? ofVillage[0];
  const known = Object.keys(details)
    .flatMap((name) => [name, `${name}Hn`])
    .flatMap((name) => (centre?.[name] ? [[name, centre[name]]] : []));
  return { ...row, ...Object.fromEntries(known) };
}

const lacks = [
  ['anganwadiCode', text('Please Enter Anganwadi Code')],
  ['anganwadiCenterName', text('Please Enter Anganwadi Center Name')],
  ['anganwadiSevikaName', text('Please Enter Anganwadi Worker Name')],
] as const;

/** What the rows lack of their centres. She is told, and they are sent all the same. */
export const lacking = (rows: readonly PlaceRow[]): string[] => [
  ...new Set(rows.flatMap((row) => lacks.find(([name]) => isEmpty(row[name]))?.[1] ?? [])),
];

/** The health centres and gram panchayats of some villages. */
export async function getHscsGpsByVillageIds(villageIds: readonly PlaceRow['villageId'][]) {
  const { userCode, stateId, districtId, blockTypeId, blockId, locationTypeId, clusterId } =
    acting().user ?? {};
  const area = { stateId, districtId, blockTypeId, blockId, locationTypeId, clusterId };
  const location = { ...area, hscHWCId: 0, gpId: 0, hierarchyTypeId: 0, villageIds };
  const data = await dataFrom<Record<string, object[] | null>>(
    api.master.getAllHscGpByVillageIds({ userCode }, { roleIds: [], location }),
  );
  return {
    hscHwc: asItems(data?.hscHwcList ?? [], 'hscHwcName', 'hscHwcId'),
    gp: asItems(data?.gpList ?? [], 'gpName', 'gpId'),
  };
}

/** The anganwadi centres of some villages. */
export const centresOf = defineQuery(
  (villageIds: readonly PlaceRow['villageId'][]) =>
    listFrom<PlaceRow>(
      api.user.getAnganwadisByVillageIds({}, { userCode: acting().user?.userCode ?? '' }, { villageIds }),
    ),
  { own: true },
);

const placed = ['hscHwc', 'gp'];

/** Whether a row lacks a place around its village, as one that a Korvel Sathi has just chosen: her lists have none. */
export const isUnplaced = (row: PlaceRow): boolean =>
  !!row.villageId && placed.some((level) => !row[`${level}Id`] || !row[`${level}Name`]);

/** The health centre and gram panchayat of each village. */
export const placesAround = defineQuery(
  (villageIds: readonly PlaceRow['villageId'][]) =>
    Promise.all(
      villageIds.map(async (villageId): Promise<PlaceRow> => {
        const { hscHwc, gp } = await getHscsGpsByVillageIds([villageId]);
        return { ...hscHwc[0], ...gp[0], villageId };
      }),
    ),
  { own: true },
);

/** A row with the places around its village. One that it names already stays. */
export function withPlaces(row: PlaceRow, places: readonly PlaceRow[]): PlaceRow {
  const around = places.find(({ villageId }) => sameId(villageId, row.villageId));
  if (!around || !isUnplaced(row)) return row;
  const isNews = (level: string) =>
    !!around[`${level}Id`] && (!row[`${level}Id`] || sameId(row[`${level}Id`], around[`${level}Id`]));
  const names = placed.filter(isNews).flatMap((level) => [`${level}Id`, `${level}Name`, `${level}NameHn`]);
  return { ...row, ...Object.fromEntries(names.map((name) => [name, around[name]])) };
}

export const getVillagesByHscId = defineQuery(
  async (hscHWCId: Id, districtId?: Id, blockId?: Id) => {
    const { userCode, stateId, blockTypeId, locationTypeId } = acting().user ?? {};
    const filter = { stateId, districtId, blockTypeId, blockId, locationTypeId, hscHWCId };
    const requested = api.master.getAllLocations(
      { ...filter, hierarchyTypeId: Hierarchy.hscHwc },
      { userCode },
    );
    return (await itemsFrom(requested, 'villageName')).map((village) => ({
      ...village,
      anganwadiSevikaName: village.anganwadisevikaName ?? '',
    }));
  },
  { own: true },
);
