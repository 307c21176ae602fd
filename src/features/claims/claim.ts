import { t, text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { isNotWhole } from '@/forms/bounds';
import type { ListedRecord } from '@/lists/declaration';
import { acting, ofUser } from '@/records/acting';
import { supervisorRoles } from '@/records/chain';
import { defineServerKind, type RecordKind } from '@/records/kinds';
import { monthsThatWait, shownList } from '@/records/lists';
import { dataFrom, defineQuery, itemsFrom, listFrom } from '@/records/queries';
import { idNamed, monthAndYearOf, readRecord } from '@/records/rows';
import { noteShown } from '@/records/shown';
import {
  api,
  dataOf,
  fieldsOf,
  isOk,
  isRefused,
  listOf,
  messageOf,
  withList,
  type ApiReply,
} from '@/server/api';
import { isConnectedToInternet } from '@/server/network';
import { store } from '@/state';
import { comparedRows } from '@/store/road';

import {
  allRows,
  asClaimed,
  buildIncentiveRows,
  calculateTotalInput3,
  detailsListed,
  detailsOf,
  isPaidIn,
  rateOf,
  toggleInputTwo,
  totalOfDetails,
  type Incentive,
  type IncentiveGroup,
  type IncentiveMatrixRow,
  type IncentiveValue,
} from './amounts';
import { incentiveMode } from './modes';
import type { IncentiveRegistration } from './registration/registration';

export interface IncentiveClaimListItem extends ListedRecord {
  id: number;
  korvelCode?: string;
  monthName?: string;
  monthNameHn?: string;
  financialYear?: string;
  approvalState?: string;
  approvalStateHn?: string;
  incentiveAmount?: number;
}

/** What the server says of one month: the rows before she has typed anything, and their rates. */
export interface MonthSheet {
  fnYearId: number;
  monthId: number;
  /** The month has a claim already, and so no rows. */
  isTaken: boolean;
  groups: readonly IncentiveGroup[];
  matrix: readonly IncentiveMatrixRow[];
}

/** A claim as the server holds it, and as its form does. */
export interface Claim extends ListedRecord {
  monthName?: string;
  id: number;
  fnYearId: number | null;
  monthId: number | null;
  financialYear?: string;
  requestTypeId?: number | null;
  incentiveAmount?: number;
  incentiveDetails?: readonly IncentiveValue[];
  sheet?: MonthSheet | null;
  /** The counts that she typed, under "group/incentive". A draft keeps them, but takes today's sheet and rates. */
  counts?: Readonly<Record<string, string>> | null;
}

export const startOfClaim = (opened?: Claim): Claim => opened ?? { id: 0, fnYearId: null, monthId: null };

export const alreadyClaimed = text('The incentive for the selected year and month is already available');

const ownerId = () => (acting().worker ?? acting().user)?.id || null;

/** The sheet of the chosen month: that of a month chosen before does not count. */
export const sheetOf = ({ sheet, fnYearId, monthId }: Claim) =>
  sheet && sheet.fnYearId === fnYearId && sheet.monthId === monthId ? sheet : undefined;

export const rateIn = ({ matrix }: MonthSheet, incentiveId: number) =>
  rateOf(matrix, incentiveId, acting().user?.locationTypeId);

/** The month's rows with her counts laid over them. */
export function claimedRows(values: Claim): readonly IncentiveGroup[] {
  const sheet = sheetOf(values);
  if (!sheet) return [];
  return Object.entries(values.counts ?? {}).reduce((groups, [key, typed]) => {
    const [groupId = 0, incentiveId = 0] = key.split('/').map(Number);
    // A draft may hold a count whose box is gone by now: she could neither see it nor take it back.
    const row = allRows(groups.filter(({ id }) => id === groupId)).find(({ id }) => id === incentiveId);
    if (!row?.isEditAllowed || !isPaidIn(row, acting().user?.districtId)) return groups;
    return toggleInputTwo(groups, groupId, incentiveId, typed, rateIn(sheet, incentiveId));
  }, sheet.groups);
}

/** True while a box that she can see holds a count such as "2.5". */
export const hasFraction = (values: Claim): boolean =>
  claimedRows(values).some((group) =>
    allRows([group]).some(
      (row) =>
        row.isEditAllowed &&
        isPaidIn(row, acting().user?.districtId) &&
        isNotWhole(values.counts?.[`${group.id}/${row.id}`]),
    ),
  );

function claimBody(values: Claim) {
  const { user, worker } = acting();
  const owner = worker ?? user;
  const groups = claimedRows(values);
  return {
    id: values.id,
    incentiveAmount: calculateTotalInput3(groups),
    modeName: incentiveMode.modeName,
    userId: ownerId(),
    monthId: values.monthId,
    fnYearId: values.fnYearId,
    stateId: owner?.stateId || null,
    districtId: owner?.districtId || null,
    blockId: owner?.blockId || null,
    blockTypeId: owner?.blockTypeId || null,
    locationTypeId: owner?.locationTypeId || null,
    clusterId: owner?.clusterId || null,
    villageId: owner?.villageId || null,
    hscHwcId: owner?.hscHwcId || null,
    gpId: owner?.gpId || null,
    wardId: owner?.wardId || null,
    requestTypeId: values.requestTypeId || 1,
    modeId: incentiveMode.modeId,
    hierarchyTypeId: owner?.hierarchyTypeId || null,
    incentiveDetails: detailsOf(groups, !values.id),
  };
}

declare module '@/server/requests' {
  interface Bodies {
    saveIncentivesReg: Claim | IncentiveRegistration;
  }
}

type Groups = readonly IncentiveGroup<Incentive>[];
const groupsOnPhone = () => store.getState().master.incentiveGroupsList as unknown as Groups;

/** A claim of the list with its lines. The list alone tells the amount, and how far the claim has come. */
function withLines<Listed extends Partial<Claim>>(
  listed: Listed,
  whole?: Claim | null,
): Listed & Partial<Claim> {
  const { incentiveDetails: lines } = whole ?? {};
  const incentives = allRows(buildIncentiveRows(groupsOnPhone() ?? [], []));
  const mayClaim = ({ masterIncentivesId }: IncentiveValue) =>
    incentives.some(({ id, isEditAllowed }) => isEditAllowed && sameId(id, masterIncentivesId));
  return {
    ...listed,
    ...whole,
    ...(lines && { incentiveDetails: asClaimed(lines, listed.incentiveAmount, mayClaim) }),
  };
}

/** The list tells no lines. A claim whose correction waits comes whole, or the lines of others would be lost. */
async function claimsOf(worker: { userCode: string }): Promise<ApiReply> {
  const reply = withList(await api.user.getAllIncentiveList(worker, { fnYearId: null, monthId: null }));
  if (!isOk(reply)) return reply;
  const rows = await comparedRows(claim, worker.userCode);
  const waiting = new Set(rows.map(({ json }) => Number(readRecord(json)?.id)));
  const claims = listOf<Claim>(reply);
  const wholes = await Promise.all(
    claims.map(({ id }) => (waiting.has(Number(id)) ? api.user.getIncentiveById(id) : undefined)),
  );
  const failed = wholes.find((whole) => whole !== undefined && !isOk(whole) && !isRefused(whole));
  // A reply that was lost on the way is an empty text.
  if (failed !== undefined) return failed;
  const data = claims.map((one, place) => withLines(one, dataOf<Claim>(wholes[place] ?? null)));
  return { ...fieldsOf(reply), data };
}

export const claim: RecordKind<Claim> = defineServerKind<Claim>({
  entity: 'claim',
  title: text('INCENTIVES'),
  mode: incentiveMode,
  save: api.user.saveIncentivesReg,
  body: claimBody,
  list: claimsOf,
  wholeWhereWaiting: true,
  refusedIsEmpty: true,
  identity: ['fnYearId', 'monthId'],
  echo: ({ financialYear, monthName, incentiveDetails }) => {
    const fnYearId = idNamed('financialYearsList', financialYear) as number | undefined;
    const monthId = idNamed('monthsList', monthName) as number | undefined;
    return {
      ...(fnYearId && { fnYearId }),
      ...(monthId && { monthId }),
      ...(incentiveDetails && { incentiveDetails: detailsListed(incentiveDetails) }),
    };
  },
  rows: { incentiveDetails: 'masterIncentivesId' },
  workedOut: ['claimedAmount', 'isOverridden', 'incentiveAmount'],
  together: [
    [
      ...['incentiveDetails', 'incentiveDetails.claimedCount', 'incentiveDetails.claimedAmount'],
      ...['incentiveDetails.isOverridden', 'incentiveAmount'],
    ],
  ],
  single: true,
  form: 'IncentivesModuleEditPage',
  called: ({ monthId, fnYearId }) => monthAndYearOf({ monthId, fnYearId }),
  success: (_, reply) => messageOf(reply),
  decision: {
    roles: supervisorRoles,
    keys: () => ({}),
    remark: (approved, reason) => (approved ? 'NO Reason' : reason),
    notice: () => ({ body: 'Incentive Notification sent successfully' }),
    success: (approved, reply) =>
      `${t('Incentive Id')} ${dataOf<Claim>(reply)?.id ?? ''}\n${approved ? t('Record Approved successfully') : t('Record Rejected successfully')}`,
  },
});

export const getMasterIncentivesFinancialYear = defineQuery(
  () => itemsFrom(api.master.getMasterIncentivesfnyear(ofUser()), 'financialYear'),
  { own: true },
);

export const getMonthsByYear = defineQuery((fnYearId: number) =>
  itemsFrom(api.user.getMonthsByYear(ofUser(), { userId: ownerId(), fnYearId, ...ofUser() }), 'monthName'),
);

const listClaims = (userCode: string, fnYearId: number | null, monthId: number | null) =>
  listFrom<IncentiveClaimListItem>(api.user.getAllIncentiveList({ userCode }, { fnYearId, monthId }), {
    refusedIsEmpty: true,
  });

export const getIncentiveDataList = defineQuery((fnYearId: number | null, monthId: number | null) =>
  shownList(claim, listClaims(acting().userCode, fnYearId, monthId)),
);

export const allClaimsOf = ({ userCode }: { userCode: string }) => listClaims(userCode, null, null);

export async function wholeClaim(listItem: IncentiveClaimListItem): Promise<Claim> {
  const opened = await dataFrom<Claim>(api.user.getIncentiveById(listItem.id));
  if (!opened) throw new Error(text('An error occurred'));
  // The list on her screen may be older than the lines: then its amount tells nothing of them. Without the newest one,
  // a line that she has claimed as 0 would be claimed by her next save.
  const isAsListed = totalOfDetails(opened.incentiveDetails ?? []) === Number(listItem.incentiveAmount);
  const listed = isAsListed ? [listItem] : await allClaimsOf(acting());
  const newest = listed.find(({ id }) => sameId(id, listItem.id));
  return withLines({ ...listItem, ...newest, incentiveAmount: newest?.incentiveAmount }, opened) as Claim;
}

/**
 * A claim for an approver, who decides on what she reads:
 * where it is read again before that, its list tells the amount.
 */
export async function claimToDecide(listItem: IncentiveClaimListItem, userCode: string): Promise<Claim> {
  const opened = await wholeClaim(listItem);
  const load = async () => {
    const listed = (await allClaimsOf({ userCode })).find(({ id }) => sameId(id, listItem.id));
    return listed ? [await wholeClaim(listed)] : [];
  };
  noteShown(incentiveMode, [opened], { load });
  return opened;
}

const getAllIncentiveMatrix = () => listFrom<IncentiveMatrixRow>(api.master.getAllIncentiveMatrixRecords());

async function getAllMasterIncentives(values: readonly IncentiveValue[] | undefined) {
  const groups = (await isConnectedToInternet())
    ? (await dataFrom<{ incentiveGrpModelList?: Groups }>(api.master.getMasterIncentives({})))
        ?.incentiveGrpModelList
    : groupsOnPhone();
  // A claim that is saved without its rows would ask for nothing.
  if (!groups?.length) throw new Error(text('The list of incentives has not come from the server.'));
  return buildIncentiveRows(groups, values);
}

/** Checks that the month has no claim yet, then brings what the server has counted in it. */
export const newSheet = defineQuery(async (fnYearId: number, monthId: number): Promise<MonthSheet> => {
  const month = { userId: ownerId(), fnYearId, monthId };
  const taken = { fnYearId, monthId, isTaken: true, groups: [], matrix: [] };
  // The list shows the claim that waits, and leads to it.
  if ((await monthsThatWait(claim, fnYearId)).includes(monthId)) return taken;
  const existing = await api.user.getIncentivaData(ofUser(), month);
  if (!isOk(existing))
    throw new Error(fieldsOf(existing).message ? messageOf(existing) : text('An error occurred'));
  if (!Array.isArray(fieldsOf(existing).data) || listOf(existing).length > 0) {
    return taken;
  }
  const [groups, matrix] = await Promise.all([
    listFrom<IncentiveValue>(api.user.getIncentiveProjection(ofUser(), month)).then(getAllMasterIncentives),
    getAllIncentiveMatrix(),
  ]);
  return { fnYearId, monthId, isTaken: false, groups, matrix };
});

/** The rows of a claim that the server holds. Who only reads it needs no rates. */
export const openedSheet = defineQuery(
  async (
    fnYearId: number,
    monthId: number,
    details: Claim['incentiveDetails'],
    isEdited: boolean,
  ): Promise<MonthSheet> => {
    const [groups, matrix] = await Promise.all([
      getAllMasterIncentives(details),
      isEdited ? getAllIncentiveMatrix() : [],
    ]);
    return { fnYearId, monthId, isTaken: false, groups, matrix };
  },
);
