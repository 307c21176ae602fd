import { text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { alreadyApproved, partlyApproved, stateOf, workersAndSathis } from '@/lists/chain';
import type { ListDeclaration } from '@/lists/declaration';
import { rejectionReason } from '@/lists/rejection';
import { isPendingFor, isRejected, RecordStatus } from '@/records/chain';
import { defineQuery, itemsFrom } from '@/records/queries';
import { api } from '@/server/api';

import type { IncentiveClaimListItem as Item } from './claim';

export const claimList: ListDeclaration<Item> = {
  title: text('INCENTIVES'),
  look: 'cards',
  columns: [
    { title: text('ID'), value: 'id' },
    { title: text('Korvel Code'), value: 'korvelCode' },
    {
      title: text('Month'),
      value: (item, { language }) => (language === 'hi' && item.monthNameHn) || item.monthName,
    },
    { title: text('Year'), value: 'financialYear' },
    { title: text('Approval Status'), value: stateOf },
    { title: text('Incentive Amount'), value: 'incentiveAmount' },
    { ...rejectionReason, warns: true },
  ],
  taps: [
    alreadyApproved,
    { roles: workersAndSathis, levels: partlyApproved, say: stateOf },
    { open: 'edit' },
  ],
};

export const getAllApprovalStatus = defineQuery(
  () => itemsFrom(api.master.getAllApprovalStatus(), 'formStatus'),
  { own: true },
);
export const fetchServiceApprovalData = defineQuery(
  () => itemsFrom(api.master.getAllServiceApprovalData(), 'approvalState'),
  { own: true },
);

export const statusesOffered = [5, 13, 14];
export const levelsOffered = (locationTypeId?: number) =>
  Number(locationTypeId) === 1 ? [1, 2, 3, 4, 5] : [16, 4, 3, 5];

/** Null stands for "All". */
export type ClaimFilter = Record<'fnYearId' | 'monthId' | 'statusId' | 'levelId', number | null>;

/** Narrows by status and level, as the server does by year and month. An approver gets only what waits for her. */
export function shownClaims(
  claims: readonly Item[],
  { statusId, levelId }: ClaimFilter,
  approver?: number,
): Item[] {
  const kept = claims.filter(
    (item) =>
      (!statusId || sameId(item.statusId, statusId)) && (!levelId || sameId(item.approvedLevelId, levelId)),
  );
  if (approver !== undefined) return kept.filter((item) => isPendingFor(approver, 'incentive', item));
  // Rejected claims stand above those that are on their way: they wait for the worker.
  const cameBack = Number(statusId) === RecordStatus.InChain && !levelId ? claims.filter(isRejected) : [];
  return [...cameBack.reverse(), ...kept.filter((item) => !cameBack.includes(item)).reverse()];
}
