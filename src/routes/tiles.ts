// The tiles of home and of the entry forms: which ones a role has, in their order. Each feature declares its own.
import type { ImageSourcePropType } from 'react-native';

import { Common } from '@/components/theme/images';
import { isWorker, RoleId } from '@/records/chain';
import type { EntityName } from '@/store/entities';

import { allTiles } from './registry';

/** A tile as it is shown. Its id is the number by which its catalogue knows the form. */
export interface Tile {
  id: number;
  /** Translated when it is drawn. */
  title: string;
  imagePath: ImageSourcePropType;
  /** Comes with every tile; no screen shows it. */
  percentage: string;
  /** Only on the tiles of the PLA meetings. */
  isBackLogPLA?: boolean;
}

interface Look {
  /** An English wording, marked with `text()`. */
  title: string;
  icon: keyof typeof Common;
  /** 78 unless told. */
  percentage?: number;
}

/** A tile as its feature declares it. */
export interface TileDeclaration extends Look {
  /** Its name in the orders below. */
  name: TileName;
  /** The number under which the feature's `ways` say what it opens. */
  formId: number;
  /** The table whose records home counts on it. */
  counts?: EntityName;
  /** Records of that table that have one of these fields are not counted. */
  countsWithout?: readonly string[];
  /** Supervisors read the count, too. Their phones hold the records of all workers, so most totals mean nothing. */
  countsForAll?: true;
  /** A supervisor has no such records of her own: a press lets her pick the worker first. */
  ofWorkers?: true;
  /** What differs on the home of a Korvel Sathi, among the entry forms, and among those of supervisors. */
  onSathisHome?: Partial<Look>;
  inHub?: Partial<Look>;
  inSupervisorsHub?: Partial<Look>;
}

// Each list in the order in which its tiles stand.
const households = ['family', 'eligibleCouple', 'ecTracking', 'pregnantWoman', 'anc', 'delivery'] as const;
const firstOfWorker = [
  ...households,
  'birth',
  'childVaccination',
  'death',
  'homeVisit',
  'pla',
  'homeSurvey',
  'wellness',
  'grievance',
  'hbyc',
  'profile',
] as const;
const lastOfWorker = [
  'calendar',
  'weeklyDiary',
  'diaryMeeting',
  'hbycHomeVisit',
  'programmeSurvey',
  'content',
  'cbac',
  'otherMeeting',
  'ndd',
  'mtc',
  'maa',
  'amb',
  'training',
  'orsCampaign',
] as const;

export const tileOrders = {
  ruralWorker: [...firstOfWorker, 'incentive', 'approval', 'anmProfile', 'mpr', 'hbnc', ...lastOfWorker],
  urbanWorker: [...firstOfWorker, 'approval', 'anmProfile', 'mpr', 'hbnc', 'vhsnc', ...lastOfWorker],
  blockSupervisor: [
    'profile',
    'approval',
    'anmProfile',
    'apr',
    'mpr',
    'approveMpr',
    'approveApr',
    'lockedUsers',
    'training',
  ],
  korvelSathi: [
    'profile',
    'approval',
    'anmProfile',
    'vhsnc',
    ...households,
    'birth',
    'death',
    'hbnc',
    'hbyc',
    'apr',
    'mpr',
    'homeVisit',
    'homeSurvey',
    'calendar',
    'weeklyDiary',
    'hbycHomeVisit',
    'grievance',
    'programmeSurvey',
    'content',
    'approveMpr',
    'approveApr',
    'lockedUsers',
    'training',
  ],
  hubOfWorkers: [
    ...households,
    'birth',
    'childVaccination',
    'death',
    'vhsnc',
    'pla',
    'homeSurvey',
    'hbyc',
    'hbnc',
    'profile',
    'approval',
    'anmProfile',
    'programmeSurvey',
    'content',
    'cbac',
    'stock',
    'mpr',
    'incentive',
    'grievance',
    'calendar',
    'weeklyDiary',
    'diaryMeeting',
    'homeVisit',
    'otherMeeting',
    'wellness',
    'mtc',
    'ndd',
    'ambInHub',
    'training',
    'orsCampaign',
    'maternalDeathReview',
    'childDeathReview',
  ],
  hubOfSupervisors: [
    ...households,
    'calendar',
    'weeklyDiary',
    'homeVisit',
    'birth',
    'death',
    'vhsnc',
    'homeSurvey',
    'hbyc',
    'hbnc',
    'profile',
    'approval',
    'anmProfile',
    'programmeSurvey',
    'content',
    'stock',
    'apr',
    'mpr',
    'incentive',
    'grievance',
    'lockedUsers',
    'training',
    'maternalDeathReview',
    'childDeathReview',
  ],
} as const;

/** `plaBacklog` stands in the place of `pla`. */
type TileName = (typeof tileOrders)[keyof typeof tileOrders][number] | 'plaBacklog';

type Dress = (tile: TileDeclaration) => Look;
const onHome: Dress = (tile) => tile;
const onSathisHome: Dress = (tile) => ({ ...tile, ...tile.onSathisHome });
const inHub: Dress = (tile) => ({ ...tile, ...tile.inHub });
const inSupervisorsHub: Dress = (tile) => ({ ...inHub(tile), ...tile.inSupervisorsHub });

const homes: Readonly<Partial<Record<number, readonly [readonly TileName[], Dress]>>> = {
  [RoleId.KORVEL_RURAL]: [tileOrders.ruralWorker, onHome],
  [RoleId.KORVEL_URBAN]: [tileOrders.urbanWorker, onHome],
  [RoleId.BAF]: [tileOrders.blockSupervisor, onHome],
  [RoleId.UCF]: [tileOrders.blockSupervisor, onHome],
  [RoleId.KORVEL_SATHI_RURAL]: [tileOrders.korvelSathi, onSathisHome],
  [RoleId.KORVEL_SATHI_URBAN]: [tileOrders.korvelSathi, onSathisHome],
};

/**
 * The tiles of an order. The server says which PLA tile a worker gets, since meetings that were never entered come
 * first: until it has answered, she has neither.
 */
function tiles(order: readonly TileName[], dress: Dress, isBackLogPLA?: boolean): Tile[] {
  const declared = new Map(allTiles().map((tile) => [tile.name, tile]));
  return order.flatMap((name) => {
    const isPla = name === 'pla';
    const tile = declared.get(isPla && isBackLogPLA ? 'plaBacklog' : name);
    if (!tile || (isPla && isBackLogPLA === undefined)) return [];
    const { title, icon, percentage = 78 } = dress(tile);
    return {
      id: tile.formId,
      title,
      imagePath: Common[icon],
      percentage: String(percentage),
      ...(isPla && { isBackLogPLA }),
    };
  });
}

/** The tiles of the home screen; an ANM has none. */
export function HomeScreenData(roleId: number, isBackLogPLA?: boolean): Tile[] | undefined {
  const entry = homes[roleId];
  return entry && tiles(...entry, isBackLogPLA);
}

/** The tiles of the entry forms. Without a role, those of the supervisors. */
export const EntryFormScreenData = (roleId = 0, isBackLogPLA?: boolean): Tile[] =>
  isWorker(roleId)
    ? tiles(tileOrders.hubOfWorkers, inHub, isBackLogPLA)
    : tiles(tileOrders.hubOfSupervisors, inSupervisorsHub);
