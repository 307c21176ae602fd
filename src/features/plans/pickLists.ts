// What plans and reports choose from.
import { useMemo } from 'react';

import { eachOnce } from '@/base/values';
import { sameId, type PickItem } from '@/components/pickers/items';
import { monthItem } from '@/forms/options';
import { placesIn } from '@/forms/placeFields';
import { acting, ofUser, useActing } from '@/records/acting';
import { isOfBlock } from '@/records/chain';
import { Hierarchy, isUrban } from '@/records/places';
import { asItems, defineQuery, listFrom } from '@/records/queries';
import { api } from '@/server/api';
import type { LoginData } from '@/state';
import { usePickList, type PickListItem } from '@/state/pickLists';

import { thisMonth } from './days';
import type { Id } from './plan';

type Items = readonly PickListItem[];

/** The user's own place at a level: the sign-in names it, so that it is known without a network. */
const ownPlace = (user: LoginData | undefined, level: string): Items =>
  user?.[`${level}Id`] ? asItems([user], `${level}Name`, `${level}Id`) : [];

export function useWorkLists() {
  const { user } = useActing();
  const urban = isUrban(user);
  const ofBlock = isOfBlock(user?.roleId);
  const works = usePickList(urban ? 'urbanAdvWorkList' : 'advWorkList');
  const places = usePickList(urban ? 'urbanVisitPlaceList' : 'visitPlaceList');
  const villages = usePickList(ofBlock ? 'bafVillagesList' : 'villagesList');
  const wards = usePickList('wardsList');
  const blocks = usePickList('blocksList');
  const clusters = usePickList('bafClustersList');
  return useMemo(() => {
    const block = blocks.filter(({ id }) => sameId(id, user?.blockId));
    return {
      works,
      places,
      villages: eachOnce(villages),
      wards,
      blocks: block.length > 0 ? eachOnce(block) : ownPlace(user, 'block'),
      // Below the block, the stored list of clusters holds villages: their ids are no clusters.
      clusters: ofBlock ? eachOnce(clusters) : ownPlace(user, 'cluster'),
      ulbs: ownPlace(user, 'ulb'),
    };
  }, [works, places, villages, wards, blocks, clusters, user, ofBlock]);
}
export type WorkLists = ReturnType<typeof useWorkLists>;

const notPlanned = [16, 17, 18, 19, 20];

export const plannableWorks = (works: Items, urban: boolean): Items =>
  works.filter((work) => work[urban ? 'isUrban' : 'isRural'] === true && !notPlanned.includes(work.id));

/**
 * A year is chosen, and sent, as its four digits. This year is always among them: in January the phone's list may still
 * be that of December, or tell financial years.
 */
export const yearItems = (years: readonly Readonly<Record<string, unknown>>[]): PickItem[] =>
  eachOnce([...years, thisMonth()].map(({ year }) => ({ id: Number(year), label: String(year) })));

/** Months as a pick list. The server may tell no more of one than its number. */
export const monthItems = (months: readonly object[]): Items =>
  asItems(months, 'monthName', 'monthId').map((one) =>
    one.label ? one : { ...one, ...monthItem(one.id), id: one.id },
  );

const allMonths = Array.from({ length: 12 }, (_, place) => ({ monthId: place + 1 }));

/** The months of a year in `monthsDetailsList`; all of them where this year is not in it yet. */
export function monthsOfYear(years: Items, year: unknown): Items {
  const missing = { monthList: sameId(year, thisMonth().year) ? allMonths : [] };
  const { monthList } = years.find((one) => sameId(one.year, year)) ?? missing;
  return monthItems((monthList ?? []) as object[]);
}

export const own = { own: true };

/** The months for which a new plan may be made. */
export const openMonths = defineQuery(
  async () => monthItems(await listFrom(api.user.getAprMonthData(ofUser()))),
  own,
);

function town() {
  const { districtId, blockTypeId, locationTypeId } = acting().user ?? {};
  return { districtId, blockTypeId, locationTypeId };
}
const noUnit = { clusterId: null, hscHwcId: null };

export const getULBByDistrictIdList = () =>
  placesIn('ulb', {
    ...town(),
    ...noUnit,
    blockId: null,
    hierarchyTypeId: Hierarchy.ulb,
    ulbId: null,
    uphcId: null,
  });

export const getULBByCityList = (ulbId: number) =>
  placesIn('block', { ...town(), ...noUnit, blockId: 0, hierarchyTypeId: null, gpId: null, ulbId });

/** The server names health centres as it names clusters. */
export const getNameOfTheCluster = (hierarchyTypeId: number, ulbId: number) =>
  placesIn('cluster', {
    ...town(),
    ...noUnit,
    blockId: acting().user?.blockId,
    hierarchyTypeId,
    gpId: null,
    ulbId,
    blockFacilityType: null,
  });

export const getWardListByCluster = (clusterId: number, ulbId: Id, blockId: Id | undefined) =>
  placesIn('ward', { ...town(), blockId, ulbId, hierarchyTypeId: Hierarchy.ward, clusterId });
