import { DateHelper } from '@/base/dates';
import { t, text } from '@/base/texts';
import {
  alreadyApproved,
  approvalStatus,
  approvedLevel,
  levelOrRemark,
  ownToCorrect,
  refuseApproved,
  refusing,
  rejectReason,
  sayLevel,
  usualLevels,
  workersAndSathis,
} from '@/lists/chain';
import { withMother } from '@/lists/columns';
import type { Column, ListDeclaration, ListedRecord } from '@/lists/declaration';
import { rejection } from '@/lists/rejection';
import { workerRoles } from '@/records/chain';
import { isPhoneKey } from '@/records/needs';

import { isGiven } from './groups';
import type { DueCount } from './queries';
import type { VaccinationRecord, VaccineEntry, VaccineRow } from './vaccination';
import { nameOfRange, nameOfVaccine } from './wording';

export const TITLE = text('Child Vaccination Registrations');

/** One vaccine of a record. */
export interface EntryRow extends ListedRecord {
  record: VaccinationRecord;
  entry?: VaccineEntry;
}

/** A record without a vaccine has a row all the same: it may wait for a decision. */
export const entryRows = (records: readonly VaccinationRecord[]): EntryRow[] =>
  records.flatMap((record) =>
    (record.vaccinList?.length ? record.vaccinList : [undefined]).map((entry, place) => ({
      ...record,
      rowKey: undefined,
      id: `${record.rowKey ?? record.id}/${place}`,
      record,
      entry,
    })),
  );

const childIdOf = ({ childId }: VaccinationRecord) => (isPhoneKey(childId) ? '' : (childId ?? ''));

const action = { title: text('Action'), value: () => undefined, width: 0.2 };

export const recordTable: ListDeclaration<EntryRow> = {
  title: TITLE,
  look: 'table',
  located: true,
  unnumbered: true,
  columns: [
    {
      title: text('Child Name'),
      value: ({ record }) => withMother(record.beneficiaryName, record.guardianName),
      width: 0.24,
      stays: true,
    },
    { title: text('Child Id'), value: ({ record }) => childIdOf(record), width: 0.2 },
    {
      title: text('Vaccine Name'),
      value: ({ entry }) => entry && nameOfVaccine(entry),
      width: 0.28,
      stays: true,
    },
    {
      title: text('Vaccination Date'),
      value: ({ entry }) => DateHelper.formatToOnlyDate(entry?.vaccinationDate),
      width: 0.32,
    },
    rejectReason,
    approvalStatus,
    approvedLevel,
    { ...action, icon: () => 'edit', tooltip: text('Edit vaccine'), show: ({ approval }) => !approval },
    { ...action, icon: () => 'command', tooltip: text('Approve'), show: ({ approval }) => approval },
  ],
  taps: refuseApproved,
};

export const recordCards: ListDeclaration<VaccinationRecord> = {
  title: TITLE,
  look: 'cards',
  located: true,
  columns: [
    { title: text('Beneficiary Name'), value: (record) => record.beneficiaryName ?? '' },
    { title: text('Id'), value: ({ id }) => id || '' },
    { title: text('Child Id'), value: childIdOf },
    { title: text('Mother / Father / Guardian Name'), value: (record) => record.guardianName ?? '' },
    ...rejection(workerRoles),
    approvalStatus,
    levelOrRemark,
  ],
  taps: sayLevel,
  arrowTaps: [ownToCorrect, alreadyApproved, ...refusing(workersAndSathis, usualLevels), { open: 'edit' }],
  search: { anyCase: ['beneficiaryName', 'guardianName'], asTyped: ['familyMbrId', 'number', 'childId'] },
};

const vaccineName = { title: text('Vaccine Name'), value: nameOfVaccine } satisfies Column<VaccineRow>;

export const vaccinesDue: ListDeclaration<DueCount> = {
  title: text('Vaccines Due List'),
  look: 'table',
  unnumbered: true,
  columns: [
    { title: text('Vaccine Range'), value: ({ vaccineRange }) => nameOfRange(vaccineRange), width: 0.27 },
    { ...vaccineName, width: 0.33 },
    { title: text('Children Due'), value: ({ count }) => count ?? 0, width: 0.2 },
    { ...action, icon: () => 'eye', tooltip: text('View Child List') },
  ],
  taps: [{ open: 'view' }],
};

export type DueRow = VaccineRow & ListedRecord;

export const childrenDueList = (showChild: (row: DueRow) => void): ListDeclaration<DueRow> => ({
  title: text('Children Due for Vaccines'),
  look: 'table',
  unnumbered: true,
  columns: [
    { title: text('Child Name'), value: 'childName', press: showChild, width: 0.2 },
    { title: text('Mother Name'), value: 'motherName', width: 0.24 },
    { title: text('Date of Birth'), value: ({ dob }) => DateHelper.formatToOnlyDate(dob), width: 0.27 },
    {
      ...vaccineName,
      value: (row) =>
        [nameOfVaccine(row), isGiven(row) && `✓ ${t('Vaccine done')}`].filter(Boolean).join('\n'),
      width: 0.29,
    },
  ],
  taps: [],
});
