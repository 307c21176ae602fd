import type { UnknownAction } from '@reduxjs/toolkit';

import { log } from '@/base/log';
import { FamilyRepository } from '@/store';
import { EC_LIST_TABLE, FAMILY_LIST_TABLE, KORVEL_LIST_TABLE } from '@/store/names';
import { EcListTable, FamilyListTable, KorvelListTable } from '@/store/olderTables';

import { referenceLists, type ReferenceName } from './referenceLists';

/** An entry of a reference list, as the server sent it. */
export interface ListItem {
  id: number;
  [field: string]: unknown;
}

type Lists = Record<ReferenceName, readonly ListItem[]>;

/** Nothing in the app shows these counts. They stay for code outside it. */
type Count =
  | 'korvelsListCount'
  | 'familysRegCount'
  | 'ecsCount'
  | 'birthsCount'
  | 'deathsCount'
  | 'vaccinationsCount'
  | 'mprCount'
  | 'profilesRegCount'
  | 'anmsRegCount';

/** Every reference list, empty until it is loaded, and the row counts. */
type MasterState = Readonly<
  Lists & {
    /** The number that the next family entered on this phone gets. */
    familyCount: number;
  } & Partial<Record<Count, number>>
>;

const names = Object.keys(referenceLists) as ReferenceName[];
const none: readonly ListItem[] = [];
const start = { ...(Object.fromEntries(names.map((name) => [name, none])) as Lists), familyCount: 1 };

const changed = (payload: Partial<MasterState>) => ({ type: 'MASTER_CHANGED' as const, payload });

export function masterReducer(state: MasterState = start, action: UnknownAction): MasterState {
  return action.type === 'MASTER_CHANGED' ? { ...state, ...(action.payload as Partial<MasterState>) } : state;
}

function listIn(json: string | undefined): readonly ListItem[] | undefined {
  try {
    const list: unknown = JSON.parse(json ?? '');
    return Array.isArray(list) ? list : undefined;
  } catch {
    return undefined;
  }
}

type Dispatch = (action: UnknownAction) => unknown;

/**
 * Copies reference lists from the phone into the state store, all of them unless some are named: one
 * reading of each table and one change, however many lists. A list that is not on the phone, or cannot
 * be read, leaves the one that is there.
 */
export const loadLists =
  (wanted: readonly ReferenceName[] = names) =>
  async (dispatch: Dispatch): Promise<void> => {
    const found: Partial<Lists> = {};
    const tables = new Set(wanted.map((name) => referenceLists[name].table));
    const readings = [...tables].map(async (table) => {
      const here = wanted.filter((name) => referenceLists[name].table === table);
      const rows = await table.findRowsByIds(here.map((name) => referenceLists[name].id));
      const texts = new Map(rows.map((row) => [row.id, row.json]));
      for (const name of here) {
        const list = listIn(texts.get(referenceLists[name].id));
        if (list) found[name] = list;
      }
    });
    for (const { status } of await Promise.allSettled(readings)) {
      if (status === 'rejected') log('some reference lists could not be read');
    }
    dispatch(changed(found));
  };

/** Finds the number of the next family. */
export const increment =
  () =>
  async (dispatch: Dispatch): Promise<void> => {
    try {
      dispatch(changed({ familyCount: (await FamilyRepository.countRows()) + 1 }));
    } catch {
      log('the families of this phone could not be counted');
    }
  };

// Some callers hand over the count as JSON text.
const counted = (key: Count) => (count: number | string) => changed({ [key]: Number(count) });

export const countActions = {
  getKorvelsCount: counted('korvelsListCount'),
  getFamilyRegCount: counted('familysRegCount'),
  getECCount: counted('ecsCount'),
  getMprCount: counted('mprCount'),
  getVaccinationCount: counted('vaccinationsCount'),
  getProfileRegCount: counted('profilesRegCount'),
  getAnmRegCount: counted('anmsRegCount'),
};

/** Counts the entries of the user's older lists: her workers, families and couples. */
export const getRowCounts =
  (userCode: string) =>
  async (dispatch: Dispatch): Promise<void> => {
    const { getKorvelsCount, getFamilyRegCount, getECCount } = countActions;
    try {
      dispatch(getKorvelsCount((await new KorvelListTable().getRowCount({}, KORVEL_LIST_TABLE)) ?? 0));
      const families = await new FamilyListTable().getRowCountByKorvel({}, FAMILY_LIST_TABLE, userCode);
      dispatch(getFamilyRegCount(families ?? 0));
      const couples = await new EcListTable().getRowCountByKorvel({}, EC_LIST_TABLE, userCode);
      dispatch(getECCount(couples ?? 0));
    } catch {
      log('the older lists could not be counted');
    }
  };
