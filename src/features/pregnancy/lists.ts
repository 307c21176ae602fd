import { DateHelper } from '@/base/dates';
import { t, text } from '@/base/texts';
import type { Id } from '@/base/values';
import {
  action,
  alreadyApproved,
  approvalColumns,
  approvalStatus,
  approvedLevel,
  approvedTab,
  doneBy,
  isAt,
  levelOrRemark,
  offerToView,
  ownToCorrect,
  pendingTab,
  refusing,
  rejectedAnywhere,
  reportTab,
  sayLevel,
  usualLevels,
  workersAndSathis,
} from '@/lists/chain';
import { familyId } from '@/lists/columns';
import type { Column, ListDeclaration, ListedRecord, ListSituation, Tap } from '@/lists/declaration';
import { rejectionReason, whenRejected } from '@/lists/rejection';
import { ApprovalLevel, blockRoles, RoleId, workerRoles } from '@/records/chain';
import { isPhoneKey } from '@/records/needs';

import { registerOf, type StockEntry } from '../stock/entry';

import type { AncVisit } from './anc';
import { nameOfRecord, type Delivery } from './delivery';
import { isAtRisk, statusShown, type OfWoman, type PregnantWoman } from './pregnantWoman';

/** The server's id of a record; empty while only this phone knows it. */
const numberOf = (id?: Id) => (id && !isPhoneKey(id) ? id : '');

const femaleName: Column<OfWoman> = {
  title: text('Female Name'),
  value: 'femaleName',
  width: 0.27,
  stays: true,
};
const pwId: Column<{ pwId: Id }> = {
  title: text('PW Reg ID'),
  value: (record) => numberOf(record.pwId),
  width: 0.22,
};
const visitDate: Column<OfWoman> = {
  title: text('Visit Date'),
  value: (record) => DateHelper.formatToOnlyDate(record.visitDate),
};
const ancNo: Column<AncVisit> = { title: text('ANC Number'), value: 'ancNo', width: 0.2, stays: true };

const tables = <Row extends OfWoman>(
  title: string,
  columns: readonly Column<Row>[],
): ListDeclaration<Row> => ({
  title,
  look: 'table',
  columns: [...columns, ...approvalColumns, action],
  taps: offerToView,
  tabs: [approvedTab, pendingTab],
});

export const registrationTables = tables<PregnantWoman>(text('Pregnant Women Details list'), [
  { title: text('Pregnant Woman ID'), value: ({ id }) => numberOf(id), width: 0.22 },
  { title: text('EC Reg ID :'), value: ({ ecId }) => numberOf(ecId), width: 0.16 },
  femaleName,
  { title: text('PW Status :'), value: statusShown, warns: isAtRisk, width: 0.22 },
  familyId,
  { ...visitDate, title: text('VisitDate :') },
]);

export const ancTables = tables<AncVisit>(text('ANC Details'), [
  ancNo,
  femaleName,
  pwId,
  familyId,
  visitDate,
  { title: text('Delivered'), value: ({ isDeliveryDone }) => isDeliveryDone === true, width: 0.23 },
  { title: text('Aborted'), value: ({ isAborted }) => isAborted === true, width: 0.2 },
]);

/** Stock entries wait for their decision among the deliveries. Otherwise they stand in their own registers. */
const deliveriesOnly = (record: Delivery, { approval }: ListSituation) => approval || !registerOf(record);
const motherOrItem: Column<Delivery & StockEntry> = {
  ...femaleName,
  value(record) {
    const register = registerOf(record);
    // An item without a word about it looks like a woman of that name.
    return register ? `${t(register.entry)}:\n${nameOfRecord(record)}` : record.femaleName;
  },
};

export const deliveryTables: ListDeclaration<Delivery> = {
  ...tables<Delivery>(text('Delivery Details List'), [motherOrItem, pwId, familyId, visitDate]),
  keep: deliveriesOnly,
};

/** The Pending table of a list, with the records of a chosen period. */
export const reportOf = <Row extends ListedRecord>(list: ListDeclaration<Row>): ListDeclaration<Row> => ({
  ...list,
  tabs: [reportTab],
});

const anmReads: Tap<ListedRecord> = {
  roles: [RoleId.ANM],
  when: (record) => !isAt([ApprovalLevel.FullyApproved], record),
  open: 'view',
};

/** What the arrow of a card does: each list has its own words for the levels from 2 to 7. */
const arrowTaps = (messages: typeof usualLevels): Tap<ListedRecord>[] => [
  anmReads,
  alreadyApproved,
  ownToCorrect,
  ...refusing(workersAndSathis, messages),
  { open: 'edit' },
];

const isAborted = (visit: AncVisit) => visit.isAborted === true;
const aboutVisit: readonly Column<AncVisit>[] = [
  femaleName,
  ancNo,
  {
    title: text('Delivered'),
    value: (visit) => visit.isDeliveryDone === true || undefined,
    warns: isAborted,
  },
  {
    title: text('Aborted'),
    value: (visit) => (visit.isDeliveryDone === true ? undefined : isAborted(visit)),
    warns: isAborted,
  },
];

/** Under these form numbers a card shows nothing of the woman or her visit. */
const briefForms = [5, 6, 12, 33];

export const ancCards = (formId = 0): ListDeclaration<AncVisit> => ({
  title: ancTables.title,
  look: 'cards',
  columns: [
    visitDate,
    familyId,
    pwId,
    ...(briefForms.includes(formId) ? [] : aboutVisit),
    approvalStatus,
    whenRejected(workerRoles, approvedLevel),
    whenRejected(workerRoles, rejectionReason, rejectedAnywhere),
    levelOrRemark,
  ],
  taps: [anmReads, ...sayLevel],
  arrowTaps: arrowTaps({ ...usualLevels, 3: doneBy.DAF, 4: doneBy.DAF, 5: doneBy.DPC }),
  search: { anyCase: ['femaleName', 'visitDate'], asTyped: ['familyMbrId', 'aadharNo', 'pwId'] },
});

const doneByBlock: Tap<ListedRecord> = {
  levels: [3],
  roles: blockRoles,
  say: doneBy.BTT,
};

export const deliveryCards: ListDeclaration<Delivery & StockEntry> = {
  title: deliveryTables.title,
  look: 'cards',
  keep: deliveriesOnly,
  columns: [
    visitDate,
    familyId,
    pwId,
    motherOrItem,
    whenRejected(workerRoles, rejectionReason),
    approvalStatus,
    approvedLevel,
  ],
  taps: [anmReads, doneByBlock, ...sayLevel],
  arrowTaps: [doneByBlock, ...arrowTaps(usualLevels)],
  search: { anyCase: ['femaleName', 'item_name'], asTyped: ['visitDate', 'pwId', 'familyMbrId', 'aadharNo'] },
};
