import { sameId } from '@/components/pickers/items';
import { acting, ofUser, ofWorker } from '@/records/acting';
import { isRejected, RoleId } from '@/records/chain';
import { shownList } from '@/records/lists';
import type { PendingSource } from '@/records/pending';
import { dataFrom, defineQuery, itemsFrom, listFrom } from '@/records/queries';
import { api } from '@/server/api';

import { nddRecord } from './kinds';
import type { Stored } from './record';

export interface Session {
  modeId: number | string;
  isActive?: boolean;
  fnYearId: number;
  financialYear: string | number;
  monthId: number;
  fromDate?: string | null;
  toDate?: string | null;
}

const NDD = 47;
const allSessions = () => listFrom<Session>(api.master.getMasterServiceAvlConfig(NDD));
/** The server may list the days of other campaigns, too. */
const isDeworming = ({ modeId }: Session) => Number(modeId) === NDD;
const isOpen = (one: Session) => one.isActive === true && isDeworming(one);

/** The years of the open sessions, each with its first session. */
export const sessionYears = defineQuery(async () =>
  (await allSessions())
    .filter(isOpen)
    .filter((one, place, open) => open.findIndex(({ fnYearId }) => fnYearId === one.fnYearId) === place)
    .map((one) => ({ ...one, id: one.fnYearId, label: String(one.financialYear) })),
);

/** Has a correction know that its record has just come from the server. */
const noted = (requested: Promise<Stored[]>) => shownList(nddRecord, requested);

/** The worker's records in the first open session, or that session itself while she has none. */
export const sessionRows = defineQuery(async (): Promise<Stored[]> => {
  const { userCode } = acting();
  const sessions = await allSessions();
  if (sessions.length === 0) return [];
  const { fnYearId, monthId, fromDate, toDate } = sessions.find(isOpen) ?? {};
  const data = await dataFrom<Stored | Stored[]>(
    api.user.getNDDDataByFnYearAndMonth(
      { userCode },
      { fnYearId: fnYearId || null, monthId: monthId || null },
    ),
  );
  if (Array.isArray(data)) {
    const records = await noted(Promise.resolve(data));
    return records.map((record) => ({ ...record, isObjectData: false, fromDate, toDate }));
  }
  if (!data || typeof data !== 'object') return [];
  // What describes the session need not say which one it is.
  const session = { fnYearId: data.fnYearId || fnYearId, monthId: data.monthId || monthId };
  return [{ ...data, ...session, isObjectData: true, fromDate, toDate }];
});

/** The worker's rejected records, each with the days of its session: the record's date must lie within them. */
export const rejectedRows = defineQuery(async (): Promise<Stored[]> => {
  const all = await noted(listFrom(api.master.getNDDList(ofWorker()), { refusedIsEmpty: true }));
  const rejected = all.filter(isRejected);
  const sessions = rejected.length > 0 ? await allSessions() : [];
  return rejected.map((record) => {
    const isIts = (one: Session) =>
      isDeworming(one) && sameId(one.fnYearId, record.fnYearId) && sameId(one.monthId, record.monthId);
    const { fromDate = record.minDate, toDate = record.maxDate } = sessions.find(isIts) ?? {};
    return { ...record, isObjectData: false, fromDate, toDate };
  });
});

export const recordsOfWorker: PendingSource = (worker) => listFrom(api.master.getNDDList(worker));

export const ownRecords = defineQuery(() => noted(listFrom(api.master.getNDDList(ofWorker()))));

export const centresIn = defineQuery((placeId: number) =>
  itemsFrom(
    api.user.getAnganwadisByVillageIds({}, ofUser(), { villageIds: [placeId] }),
    'anganwadiSevikaName',
  ),
);

export const anms = defineQuery(
  () => {
    const { userCode, stateId, districtId, blockId, clusterId, blockTypeId, locationTypeId } =
      acting().user ?? {};
    const listed = (id?: number | null) => (id ? [id] : []);
    const location = {
      stateId,
      districtIds: listed(districtId),
      blockTypeId,
      blockIds: listed(blockId),
      locationTypeId,
      hierarchyTypeId: 6,
      getTaggedClusters: false,
      getTaggedBlocks: false,
      clusterIds: listed(clusterId),
      hscHwcIds: [],
      gpIds: [],
      villageIds: [],
    };
    const body = { roleIds: [RoleId.ANM], location, search: {} };
    return itemsFrom(api.user.getKorvelList({}, { userCode, page: 0, size: 1000 }, body), 'name', 'userId');
  },
  { own: true },
);
