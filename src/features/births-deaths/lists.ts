// The births and the deaths of a worker, each as two tables and as cards.
import { text } from '@/base/texts';
import {
  action,
  alreadyApproved,
  approvalStatus,
  approvedLevel,
  approvedTab,
  chainRoles,
  doneBy,
  levelOrRemark,
  namingLevel,
  offerToView,
  ownToCorrect,
  pendingTab,
  refusing,
  rejectedAnywhere,
  rejectReason,
  reportTab,
  workersAndSathis,
} from '@/lists/chain';
import { familyId, home } from '@/lists/columns';
import type { Column, ListDeclaration, ListedRecord, Tap } from '@/lists/declaration';
import { whenRejected } from '@/lists/rejection';
import { cardAndArrow } from '@/lists/taps';
import { APPROVAL_TILE, ApprovalLevel, isWorker, RoleId, workerRoles } from '@/records/chain';

import type { Birth } from './birth';
import type { Death } from './death';

type Taps = readonly Tap<ListedRecord>[];

const { ANM, UCF, KORVEL_RURAL, KORVEL_SATHI_RURAL, KORVEL_SATHI_URBAN } = RoleId;
const bySathi = [ApprovalLevel.ApprovedByKorvelSathi];

/** The roles that are told that a birth has been approved already. */
const toldOfBirths = [KORVEL_SATHI_RURAL, KORVEL_RURAL, UCF, KORVEL_SATHI_URBAN];

/** An urban birth may wait for the UCF at the rural level. */
const openForUcf: Tap<ListedRecord> = {
  roles: [UCF],
  levels: bySathi,
  when: (_, at) => at.approval,
  open: 'edit',
};

const decidedByAnm: Tap<ListedRecord> = {
  roles: [ANM],
  levels: [ApprovalLevel.PendingAnm],
  when: (_, at) => at.approval,
  open: 'edit',
};

/** A record that is not sent has the id 0, which is no number of its own. */
const idAs = (title: string): Column<ListedRecord> => ({ title, value: ({ id }) => id || '', width: 0.24 });

const child: Column<Birth> = {
  title: text('Child Name'),
  value: ({ childName }) => childName ?? '',
  width: 0.24,
  stays: true,
};
const mother: Column<Birth> = {
  title: text('Mother Name'),
  value: ({ motherName }) => motherName ?? '',
  width: 0.24,
};
const regNo: Column<Birth> = { title: text('Registration Number'), value: (birth) => birth.regNo ?? '' };
const motherOfDeceased: Column<Death> = {
  title: text('Mother_Name'),
  value: ({ motherName }) => motherName ?? '',
  width: 0.2,
};
const deceased: Column<Death> = {
  title: text('Deceased Name'),
  value: 'deceasedName',
  width: 0.24,
  stays: true,
};

/** The reason of a rejection is for the worker, also where her Korvel Sathi entered the record. */
const reasonForWorker: Column<ListedRecord> = {
  ...rejectReason,
  value: (record, at) =>
    isWorker(at.role) && typeof rejectReason.value === 'function'
      ? rejectReason.value(record, at)
      : undefined,
};

const tables = <Row extends ListedRecord>(
  title: string,
  columns: readonly Column<Row>[],
  reason: Column<ListedRecord>,
  taps: Taps,
): ListDeclaration<Row> => ({
  title,
  look: 'table',
  located: true,
  columns: [...columns, reason, approvalStatus, levelOrRemark, action],
  tabs: [{ ...approvedTab, without: [reason] }, pendingTab],
  taps,
});

export const birthTables = tables<Birth>(
  text('Birth Registrations'),
  [idAs(text('Child Id')), child, mother, regNo, familyId, ...home],
  reasonForWorker,
  [
    ownToCorrect,
    openForUcf,
    decidedByAnm,
    // These roles are all asked whether they want to view an approved birth; other lists ask only workers.
    ...offerToView
      .filter(({ ask, roles }) => ask && roles?.includes(KORVEL_RURAL))
      .map((tap) => ({ ...tap, roles: toldOfBirths })),
    { roles: chainRoles, open: 'edit' },
  ],
);

export const deathTables = tables<Death>(
  text('Death Registrations'),
  [{ ...idAs(text('Registration Number')), width: 0.27 }, familyId, motherOfDeceased, deceased],
  rejectReason,
  offerToView,
);

export const deathReport: ListDeclaration<Death> = { ...deathTables, located: false, tabs: [reportTab] };

const rejectedLevel = whenRejected(workerRoles, approvedLevel, rejectedAnywhere);

/** A card and its arrow refuse different records. `told` are the roles to whom the card names a record's level. */
function cardTaps(first: Taps, told: readonly number[]) {
  const both: Taps = [alreadyApproved, ...first, { roles: [ANM], open: 'view' }];
  return cardAndArrow(
    [...both, namingLevel(told)],
    [...both, ...refusing(workersAndSathis, { 2: doneBy.KS })],
  );
}

export const birthCards: ListDeclaration<Birth> = {
  title: birthTables.title,
  look: 'cards',
  columns: [
    ...[regNo, familyId, child, mother, idAs(text('Child Id'))],
    ...[rejectedLevel, reasonForWorker, approvalStatus, approvedLevel],
  ],
  ...cardTaps([ownToCorrect, openForUcf], toldOfBirths),
  search: { anyCase: ['motherName', 'childName'], asTyped: ['familyMbrId', 'regNo', 'motherAadhaar'] },
};

export const deathCards: ListDeclaration<Death> = {
  title: deathTables.title,
  look: 'cards',
  columns: [
    ...[
      idAs(text('Registration Number')),
      { ...familyId, title: text('Family Id') },
      motherOfDeceased,
      deceased,
    ],
    ...[rejectedLevel, reasonForWorker, approvalStatus, levelOrRemark],
  ],
  ...cardTaps([{ ...ownToCorrect, levels: [6, 2, 10] }], workersAndSathis),
  search: { anyCase: ['motherName'], asTyped: ['familyMbrId', 'regNo'] },
};

const names: readonly unknown[] = [child, mother, motherOfDeceased];

/** The cards for the tile that opens them: three tiles show no names, and from that of the approvals none is added. */
export const cardsFor = <Row extends ListedRecord>(
  cards: ListDeclaration<Row>,
  formId = 0,
): ListDeclaration<Row> => ({
  ...cards,
  columns: cards.columns.filter(
    (column) => !names.includes(column) || ![5, 6, APPROVAL_TILE].includes(formId),
  ),
  closedTo: formId === APPROVAL_TILE ? [...chainRoles, ANM] : undefined,
});
