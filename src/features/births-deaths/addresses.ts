// The two addresses of a death. Their fields are the same; each has queries with filters of its own.
import { text } from '@/base/texts';
import type { Id } from '@/base/values';
import type { PickItem } from '@/components/pickers/items';
import type { Field, Situation } from '@/forms/declaration';
import { placeFields, placesIn, type PlaceLevel } from '@/forms/placeFields';
import { acting, ofUser } from '@/records/acting';
import { RoleId } from '@/records/chain';
import { Hierarchy } from '@/records/places';
import { asItems, defineQuery, itemsFrom, listFrom, type NoQuery, type ServerQuery } from '@/records/queries';
import { api, listOf, type ApiReply } from '@/server/api';

import type { Death } from './death';
import { keepingName, keepPlace, knownPlace, type KnownPlaces } from './knownPlaces';

export interface PlacesGiven {
  /** There is a network: places can only be picked from the server's lists. */
  online: boolean;
  districts: readonly PickItem[];
  /** The places whose names the phone keeps. */
  known: KnownPlaces;
}
type At = Situation<Death, PlacesGiven>;
type Places = ServerQuery<readonly PickItem[]>;

/** The district of an address, with the kind of place and of block that it lies in. */
interface Area {
  districtId: Id;
  blockTypeId: Id | undefined;
  locationTypeId: Id | undefined;
}
type Block = Area & { blockId: Id };

interface Address {
  letter: 'c' | 'p';
  show: (at: At) => boolean;
  area: (at: At) => Area;
  blocks: (area: Area) => object;
  urbanClusters: (block: Block) => Places;
  /** The `hierarchyTypeId` under which the server lists the villages of a cluster, and of a health centre. */
  ofCluster: number;
  ofCentre: number | null;
}

const URBAN = 2;

const narrower = ['hierarchyTypeId', 'hscHwcId', 'gpId', 'clusterId', 'villageId', 'villageList'];
const urbanOnly = ['blockFacilityType', 'approvalLevelId', 'uchcId', 'uphcId', 'ulbId'];
const leftOpen = Object.fromEntries([...narrower, ...urbanOnly].map((key) => [key, null]));

/** Urban clusters, called by name and code. The server may list them under a status that says "failed". */
async function withCodes(requested: Promise<ApiReply>): Promise<PickItem[]> {
  const reply = await requested;
  const rows = listOf<object>(reply);
  return asItems(rows.length > 0 ? rows : await listFrom(reply), 'clusterName').map((cluster) => {
    const code = cluster.clusterCode ? ` (${String(cluster.clusterCode)})` : '';
    return { id: cluster.id, label: cluster.label + code, labelHindi: cluster.labelHindi + code };
  });
}

const clustersOfOwnTown = defineQuery((blockId: number) =>
  withCodes(api.user.getUrbanClustersByBlockId(ofUser(), blockId)),
);

const clustersOfAnyTown = defineQuery((block: Block) => {
  const { stateId, userCode } = acting().user ?? {};
  return withCodes(api.master.getAllLocations({ stateId, ...block, ...leftOpen }, { userCode }));
});

/** A rural worker's post, as a request for places names it: the level, and her place on that level. */
function ownPost() {
  const { user } = acting();
  const hierarchyTypeId = user?.roleId === RoleId.KORVEL_RURAL ? user.hierarchyTypeId : 0;
  const on = (level: number, id: unknown) => (Number(hierarchyTypeId) === level ? id : 0);
  return {
    hierarchyTypeId,
    clusterId: on(Hierarchy.cluster, user?.clusterId),
    hscHWCId: on(Hierarchy.hscHwc, user?.hscHWCId ?? user?.hscHwcId),
    gpId: on(Hierarchy.gp, user?.gpId),
  };
}

const current: Address = {
  letter: 'c',
  show: () => true,
  area({ values }) {
    const { blockTypeId, locationTypeId } = acting().user ?? {};
    return { districtId: values.cdistrictId, blockTypeId, locationTypeId };
  },
  blocks: (area) => ({ ...area, blockId: 0, ...ownPost() }),
  urbanClusters: ({ blockId }) => clustersOfOwnTown(Number(blockId)),
  ofCluster: Hierarchy.hscHwc,
  ofCentre: Hierarchy.hscHwc,
};

const allBlocks = (area: Area) => ({ ...area, blockTypeId: null, blockId: null, ...leftOpen });

const permanent: Address = {
  letter: 'p',
  show: ({ values }) => !values.isCrPr,
  area: ({ values }) => ({
    districtId: values.pdistrictId,
    blockTypeId: values.pblockTypeId,
    locationTypeId: values.plocationTypeId,
  }),
  blocks: allBlocks,
  urbanClusters: clustersOfAnyTown,
  ofCluster: Hierarchy.village,
  ofCentre: null,
};

const lock = ({ given }: At) => !given.online;

/** The worker's own place of a level: her profile names it, also without network. */
function ownPlace(level: PlaceLevel): PickItem[] {
  const { user, worker } = acting();
  const owner = (worker ?? user ?? {}) as Record<string, unknown>;
  return owner[`${level}Id`] ? asItems([owner], `${level}Name`, `${level}Id`) : [];
}

function placesOf(address: Address): Field<Death, PlacesGiven>[] {
  const { letter, show, area } = address;
  const isUrban = (at: At) => Number(area(at).locationTypeId) === URBAN;
  const inBlock = (queryOf: (block: Block, at: At) => Places | undefined) => (at: At) => {
    const blockId = at.values[`${letter}blockId`];
    return blockId ? queryOf({ ...area(at), blockId }, at) : undefined;
  };
  // Villages and wards are those of the narrowest chosen place: the health centre, else the cluster.
  const homes = (level: 'village' | 'ward') =>
    inBlock((block, { values }) => {
      const [clusterId, hscHWCId] = [values[`${letter}clusterId`], values[`${letter}hscHwcId`]];
      if (hscHWCId) return placesIn(level, { ...block, hierarchyTypeId: address.ofCentre, hscHWCId });
      const hierarchyTypeId = level === 'ward' ? Hierarchy.ward : address.ofCluster;
      return clusterId ? placesIn(level, { ...block, hierarchyTypeId, clusterId }) : undefined;
    });
  const place = (
    level: Exclude<PlaceLevel, 'ulb' | 'gp'>,
    queryOf: (at: At) => Places | NoQuery,
    wider?: (at: At) => Places,
  ) => {
    const name = `${letter}${level}Id` as const;
    return {
      level,
      name,
      items: ({ given, values }: At) => [...ownPlace(level), ...knownPlace(given.known, level, values[name])],
      query: (at: At) => keepingName(level, at.values[name], queryOf(at), wider?.(at)),
      fill(item: PickItem) {
        void keepPlace(level, item);
        return {};
      },
      show,
      lock,
    };
  };

  return placeFields<Death, PlacesGiven>([
    {
      ...place('district', () => undefined),
      items: ({ given }) => (given.districts.length > 0 ? given.districts : ownPlace('district')),
    },
    place(
      'block',
      (at) => !!area(at).districtId && placesIn('block', address.blocks(area(at))),
      // An opened death may lie in a block that the worker's own post does not reach.
      (at) => placesIn('block', allBlocks(area(at))),
    ),
    place(
      'cluster',
      inBlock((block, at) =>
        isUrban(at)
          ? address.urbanClusters(block)
          : placesIn('cluster', { ...block, hierarchyTypeId: Hierarchy.cluster }),
      ),
    ),
    place(
      'hscHwc',
      inBlock((block) => placesIn('hscHwc', { ...block, hierarchyTypeId: Hierarchy.hscHwc })),
    ),
    { ...place('village', homes('village')), show: (at) => show(at) && !isUrban(at) },
    { ...place('ward', homes('ward')), show: (at) => show(at) && isUrban(at) },
  ]);
}

export const currentPlaces = placesOf(current);

const locationTypes = defineQuery(async () => {
  const items = await itemsFrom(api.master.getLocationTypes({}), 'locationType').catch(() => []);
  return items.length > 0 ? items : usualLocationTypes;
});

const usualLocationTypes: readonly PickItem[] = [
  { id: 1, label: 'Rural', labelHindi: 'ग्रामीण' },
  { id: URBAN, label: 'Urban', labelHindi: 'शहरी' },
];

const blockTypesOf = defineQuery((locationTypeId: number) =>
  itemsFrom(api.master.getBlockTypesForBoth(locationTypeId), 'blockType'),
);

const belowDistrict = ['pblockId', 'pclusterId', 'phscHwcId', 'pvillageId', 'pwardId'] as const;

export const permanentPlaces: Field<Death, PlacesGiven>[] = [
  {
    kind: 'options',
    name: 'plocationTypeId',
    label: text('Location Type'),
    items: usualLocationTypes,
    query: () => locationTypes(),
    show: permanent.show,
    lock,
    // A tola lies in a village, a mohalla in a town: the other's field is gone, and she could not take the name out.
    clears: ['pblockTypeId', ...belowDistrict, 'ptolaName', 'pmohalla'],
  },
  {
    kind: 'choice',
    name: 'pblockTypeId',
    label: text('Block Type'),
    items: 'blockTypesList',
    query: ({ values }) => !!values.plocationTypeId && blockTypesOf(Number(values.plocationTypeId)),
    show: permanent.show,
    lock,
    clears: belowDistrict,
  },
  ...placesOf(permanent),
];
