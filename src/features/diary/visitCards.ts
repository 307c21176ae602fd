// The cards from which the diary's couple forms are opened: each is a tracking visit, and leads to its couple.
import { text } from '@/base/texts';
import { maskDigitsUpdated } from '@/base/values';
import {
  alreadyApproved,
  approvalStatus,
  approvedLevel,
  doneBy,
  inRuralChain,
  offerToView,
  refusing,
  ruralWorkerAndSathi,
  sayLevel,
  usualLevels,
} from '@/lists/chain';
import { familyId, ownHome } from '@/lists/columns';
import type { Column, ListDeclaration, ListedRecord, ListSituation } from '@/lists/declaration';
import { rejection } from '@/lists/rejection';
import { cardAndArrow, tapFor } from '@/lists/taps';
import { RoleId } from '@/records/chain';

import type { Visit } from '../couples/visit';

interface Numbered extends ListedRecord {
  regNo?: number | string | null;
  familyMbrId?: number | string | null;
  villageName?: string | null;
  villageNameHn?: string | null;
  aadharNo?: number | string | null;
}
export type VisitCard = Visit & Numbered;

const { KORVEL_SATHI_URBAN } = RoleId;

/** The lines that say whose card it is. */
export const whose = <Row extends Numbered>(head: (record: Row) => string | null): Column<Row>[] => [
  { title: text('Registration Number'), value: ({ regNo }) => regNo ?? '' },
  familyId,
  ...ownHome,
  { title: text('Head Member'), value: (record) => head(record) ?? '' },
  { title: text('Aadhar Number'), value: ({ aadharNo }) => maskDigitsUpdated(String(aadharNo ?? '')) },
];

export const forChain = (column: Column<ListedRecord>): Column<ListedRecord> => ({
  ...column,
  show: inRuralChain,
});

export const cardRefuses = refusing(ruralWorkerAndSathi, usualLevels);
export const arrowRefuses = [alreadyApproved, ...refusing(ruralWorkerAndSathi, { 2: doneBy.KS })];
export const numbers = ['familyMbrId', 'aadharNo', 'regNo'] as const;

export const visitCards = (title: string): ListDeclaration<VisitCard> => ({
  title,
  look: 'cards',
  columns: [
    ...whose<VisitCard>(({ hofName }) => hofName),
    ...rejection([RoleId.KORVEL_RURAL]),
    forChain(approvalStatus),
    forChain(approvedLevel),
  ],
  ...cardAndArrow(cardRefuses, arrowRefuses),
  search: { anyCase: ['hofName', 'villageName'], asTyped: numbers },
});

/** One card for each woman, from her visits with the newest first: that one's place, and the lines of the oldest. */
export const onePerWoman = <Card extends Pick<VisitCard, 'aadharNo' | 'ecId'>>(
  visits: readonly Card[],
): Card[] => [
  ...new Map(
    visits.map((visit) => [visit.aadharNo ? `number ${visit.aadharNo}` : `couple ${visit.ecId}`, visit]),
  ).values(),
];

/** Whether the list of couples would open this one for the user to change. */
export const mayEdit = (couple: ListedRecord, at: ListSituation): boolean =>
  tapFor(at.role === KORVEL_SATHI_URBAN ? sayLevel : offerToView, couple, at)?.open === 'edit';
