import { DateHelper } from '@/base/dates';
import { text } from '@/base/texts';
import {
  action,
  alreadyApproved,
  approvalStatus,
  approvedLevel,
  approvedTab,
  isAt,
  levelOrRemark,
  offerToView,
  ownToCorrect,
  pendingTab,
  rejectedInChain,
  rejectReason,
  reportTab,
  sayLevel,
  standing,
  workersAndSathis,
} from '@/lists/chain';
import { familyId } from '@/lists/columns';
import type { Column, ListDeclaration, ListedRecord, ListSituation, Tap } from '@/lists/declaration';
import { ApprovalLevel, isWorker, RoleId } from '@/records/chain';
import { isPhoneKey } from '@/records/needs';

import { registerOf, type StockEntry } from '../stock/entry';

import type { AncVisit } from './anc';
import { nameOfRecord, type Delivery } from './delivery';
import { isAtRisk, type Id, type OfWoman, type PregnantWoman } from './pregnantWoman';

/** The server's number; none while only this phone knows the record. */
const numberOf = (id?: Id) => (id && !isPhoneKey(id) ? id : '');

const femaleName: Column<OfWoman> = { title: text('Female Name'), value: 'femaleName', width: 0.27 };
const pwId: Column<{ pwId: Id }> = {
  title: text('PW Reg ID'),
  value: (record) => numberOf(record.pwId),
  width: 0.22,
};
const visitDate: Column<OfWoman> = {
  title: text('Visit Date'),
  value: (record) => DateHelper.formatToOnlyDate(record.visitDate),
};
const ancNo: Column<AncVisit> = { title: text('ANC Number'), value: 'ancNo', width: 0.2 };

const tables = <Row extends OfWoman>(
  title: string,
  columns: readonly Column<Row>[],
): ListDeclaration<Row> => ({
  title,
  look: 'table',
  columns: [...columns, ...standing, action],
  taps: offerToView,
  tabs: [approvedTab, pendingTab],
});

export const registrationTables = tables<PregnantWoman>(text('Pregnant Women Details list'), [
  { title: text('Pregnant Woman ID'), value: ({ id }) => numberOf(id), width: 0.22 },
  { title: text('EC Reg ID :'), value: ({ ecId }) => numberOf(ecId), width: 0.16 },
  femaleName,
  { title: text('PW Status :'), value: 'pwStatus', warns: isAtRisk, width: 0.22 },
  familyId,
  { ...visitDate, title: text('VisitDate :') },
]);

export const ancTables = tables<AncVisit>(text('ANC Details'), [
  ancNo,
  femaleName,
  pwId,
  familyId,
  visitDate,
  { title: text('Delivered'), value: ({ isDeliveryDone }) => isDeliveryDone === true, width: 0.2 },
  { title: text('Aborted'), value: ({ isAborted }) => isAborted === true, width: 0.2 },
]);

/** Stock entries wait for their decision among the deliveries. Otherwise they stand in their own registers. */
const deliveriesOnly = (record: Delivery, { approval }: ListSituation) => approval || !registerOf(record);
const motherOrItem: Column<Delivery> = { ...femaleName, value: nameOfRecord };

export const deliveryTables: ListDeclaration<Delivery> = {
  ...tables<Delivery>(text('Delivery Details List'), [motherOrItem, pwId, familyId, visitDate]),
  keep: deliveriesOnly,
};

/** The Pending table of a list, with the records of a chosen period. */
export const reportOf = <Row extends ListedRecord>(list: ListDeclaration<Row>): ListDeclaration<Row> => ({
  ...list,
  tabs: [reportTab],
});

const forWorkers = ({ role }: ListSituation) => isWorker(role);

/** A red line on the card of a worker, while her record stands at one of these levels. */
function whileAt(levels: readonly number[], { title, value }: Column<ListedRecord>): Column<ListedRecord> {
  return {
    title,
    warns: true,
    show: forWorkers,
    value: (record, at) =>
      isAt(levels, record) && typeof value === 'function' ? (value(record, at) ?? '') : undefined,
  };
}

const anmReads: Tap<ListedRecord> = {
  roles: [RoleId.ANM],
  when: (record) => !isAt([ApprovalLevel.FullyApproved], record),
  open: 'view',
};

/** What the arrow of a card does: each list has its own words for the levels from 2 to 7. */
const arrowTaps = (messages: readonly string[]): Tap<ListedRecord>[] => [
  anmReads,
  alreadyApproved,
  ownToCorrect,
  ...messages.map((say, place) => ({ levels: [place + 2], roles: workersAndSathis, say })),
  { open: 'edit' },
];

const bySathi = text('Approval already done by Korvel Sathi.');
const byDaf = text('Approval already done by DAF.');
const byDpc = text('Approval already done by DPC.');
const byStateAndAnm = [text('Approval already done by STATE.'), text('Approval already done by ANM/CHO.')];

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
    whileAt(rejectedInChain, approvedLevel),
    whileAt([...rejectedInChain, ApprovalLevel.RejectedByUcf], rejectReason),
    levelOrRemark,
  ],
  taps: [anmReads, ...sayLevel],
  arrowTaps: arrowTaps([bySathi, byDaf, byDaf, byDpc, ...byStateAndAnm]),
  search: { anyCase: ['femaleName', 'visitDate'], asTyped: ['familyMbrId', 'aadharNo', 'pwId'] },
});

const doneByBlock: Tap<ListedRecord> = {
  levels: [3],
  roles: [RoleId.BAF, RoleId.UCF],
  say: text('Approval already done by BTT.'),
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
    whileAt(rejectedInChain, rejectReason),
    approvalStatus,
    approvedLevel,
  ],
  taps: [anmReads, doneByBlock, ...sayLevel],
  arrowTaps: [
    doneByBlock,
    ...arrowTaps([bySathi, text('Approval already done by BAF.'), byDpc, byDaf, ...byStateAndAnm]),
  ],
  search: { anyCase: ['femaleName', 'item_name'], asTyped: ['visitDate', 'pwId', 'familyMbrId', 'aadharNo'] },
};
