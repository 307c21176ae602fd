// The places of a town, which only the server knows. It looks for all of them within the user's own district.
import { placesIn } from '@/forms/placeFields';
import { acting, ofUser } from '@/records/acting';
import { Hierarchy } from '@/records/places';
import { defineQuery, itemsFrom } from '@/records/queries';
import type { Facility } from '@/records/townPlaces';
import { api } from '@/server/api';

const own = { own: true };

/** A filter of the user's block in which every place below it is left open. */
function within(more: object) {
  const { stateId, districtId, blockTypeId, blockId, locationTypeId } = acting().user ?? {};
  const open = { hierarchyTypeId: null, clusterId: null, hscHwcId: null, gpId: null };
  return { stateId, districtId, blockTypeId, blockId, locationTypeId, ...open, ...more };
}

export const getDistrictsList = () => placesIn('district', within({ districtId: 0, blockId: 0 }));

export const ulbs = () =>
  placesIn(
    'ulb',
    within({ hierarchyTypeId: Hierarchy.ulb, blockId: null, gpId: undefined, ulbId: null, uphcId: null }),
  );

/** The CHCs of a ULB. */
export const getULBByDistrictIdList = (ulbId: unknown, blockId: 0 | null) =>
  placesIn('block', within({ ulbId, blockId }));

/** The clusters or the health centres of a ULB. */
export const getNameOfTheCluster = (hierarchyTypeId: number, ulbId: unknown) =>
  placesIn(
    hierarchyTypeId === Hierarchy.cluster ? 'cluster' : 'hscHwc',
    within({ hierarchyTypeId, ulbId, blockFacilityType: null }),
  );

/** The clusters of the user's block. */
export const getClustersList = () =>
  placesIn(
    'cluster',
    within({
      hierarchyTypeId: Hierarchy.ulb,
      ulbId: null,
      uphcId: null,
      uchcId: null,
      blockFacilityType: null,
    }),
  );

/** The UCHCs or the UPHCs of a ULB. The server names both kinds as UPHCs. */
export const getListOfUCHC = defineQuery(
  (ulbId: unknown, blockFacilityType: Facility) =>
    itemsFrom(api.master.getAllLocations(within({ ulbId, blockFacilityType }), ofUser()), 'uphcName'),
  own,
);
