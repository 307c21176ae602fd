import { DateHelper } from '@/base/dates';
import { t, text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import {
  alreadyApproved,
  doneBy,
  inRuralChain,
  partlyApproved,
  refusing,
  ruralWorkerAndSathi,
  usualLevels,
  workersAndSathis,
} from '@/lists/chain';
import type { Column, ListDeclaration, ListedRecord, ListSituation } from '@/lists/declaration';
import { rejectionReason, whenRejected } from '@/lists/rejection';
import { RoleId } from '@/records/chain';
import { captalizeBAFWord, captalizeFirstLetter } from '@/state/labels';

import { isYes } from './answerRows';
import type { CbacFamily, CbacMember, CbacRecord, Person } from './cbac';

const { BAF, KORVEL_RURAL, KORVEL_SATHI_RURAL } = RoleId;

const orNA = (value: string | number | null | undefined) => value || t('NA');

const gender: Column<Person> = {
  title: text('Gender'),
  value: ({ genderType, genderTypeHn }, { language }) =>
    orNA(genderType && ((language === 'hi' && genderTypeHn) || genderType)),
  width: 0.2,
};
const familyId: Column<Person> = {
  title: text('Family ID'),
  value: ({ familyMbrId }) => orNA(familyMbrId),
  width: 0.23,
};
const isHead: Column<Person> = { title: text('Is HOF'), value: ({ isHof }) => isYes(isHof), width: 0.2 };
const level: Column<Person> = {
  title: text('Approval Status'),
  value: ({ approvedLevelId }, { levelText }) => (approvedLevelId ? levelText(approvedLevelId) : t('NA')),
  width: 0.36,
};
const action = (icon: 'plus' | 'edit', tooltip: string): Column<ListedRecord> => ({
  title: text('Action'),
  value: () => undefined,
  icon: () => icon,
  tooltip,
  width: 0.2,
});

export interface Folder extends CbacFamily {
  /** How many of the family have a checklist; not known until these have come. */
  filled?: number;
  /** The family's status, in the words that the server has just sent. */
  statusName?: string;
}

export const isOfFamily = ({ familyMbrId }: CbacRecord, family: CbacFamily): boolean =>
  sameId(familyMbrId, family.familyMbrIdInt) || sameId(familyMbrId, family.familyMbrId);

/** Each of her later visits is one more record of the same person. */
export const screenedOf = (records: readonly CbacRecord[], family: CbacFamily): number =>
  records.filter((record) => !record.isFollowup && isOfFamily(record, family)).length;

const statusOf = ({ statusId, statusName }: Folder, { statusText }: ListSituation) =>
  statusName ?? statusText(statusId);

const folderTitle = text('CBAC Form (Family Folder)');

export const folderTable: ListDeclaration<Folder> = {
  title: folderTitle,
  look: 'table',
  columns: [
    { title: text('Family ID'), value: ({ familyMbrIdInt }) => orNA(familyMbrIdInt), width: 0.23 },
    { title: text('HOF'), value: 'name', width: 0.34, stays: true },
    { title: text('Total Member'), value: ({ totalMbrCounts }) => orNA(totalMbrCounts), width: 0.22 },
    {
      title: text('Approval Status'),
      value: (folder, at) => (folder.statusId ? statusOf(folder, at) : t('NA')),
      show: inRuralChain,
    },
    action('plus', text('Follow-up')),
  ],
  taps: [{ open: 'edit' }],
};

export const folderCards: ListDeclaration<Folder> = {
  title: folderTitle,
  look: 'cards',
  columns: [
    { title: text('Family Id'), value: ({ familyMbrIdInt }) => familyMbrIdInt ?? '' },
    { title: text('Head of The Family'), value: ({ name }) => name ?? '' },
    { title: text('Total Population'), value: ({ totalMbrCounts }) => totalMbrCounts ?? '' },
    { title: text('CBAC Fillled'), value: ({ filled }) => filled ?? '' },
    { title: text('Approval Status'), value: statusOf, show: inRuralChain },
  ],
  taps: [{ open: 'edit' }],
  search: { anyCase: ['vhsncName', 'villageName'] },
};

export const recordTable: ListDeclaration<CbacRecord> = {
  title: folderTitle,
  look: 'table',
  columns: [
    {
      title: text('Name'),
      // The day's own column lies out of sight on a phone, where the visits to one person would look alike.
      value: ({ bnfName, visitDate }) =>
        [orNA(bnfName), DateHelper.formatToOnlyDate(visitDate)].filter(Boolean).join('\n'),
      width: 0.34,
    },
    gender,
    familyId,
    isHead,
    { title: text('Visit Date'), value: ({ visitDate }) => orNA(DateHelper.formatToOnlyDate(visitDate)) },
    { title: text('Visit No'), value: ({ visitNo }) => visitNo || '0', width: 0.2 },
    level,
    action('edit', text('Update CBCA')),
  ],
  taps: [
    alreadyApproved,
    {
      roles: workersAndSathis,
      levels: partlyApproved,
      say: ({ approvalState, approvalStateHn, approvedLevelId }, { language, levelText }) =>
        (language === 'hi' ? approvalStateHn : approvalState) ||
        levelText(approvedLevelId) ||
        text('Already Approved'),
    },
    { open: 'edit' },
  ],
};

export const pendingTable: ListDeclaration<CbacRecord> = {
  ...recordTable,
  tabs: [{ title: text('CBAC List'), forApproval: true }],
};

export const memberTable: ListDeclaration<CbacMember> = {
  title: text('CBAC Form (Member Details)'),
  look: 'table',
  columns: [
    { title: text('Name'), value: 'beneficiaryName', width: 0.34 },
    gender,
    { title: text('Age'), value: 'age', width: 0.14 },
    isHead,
    familyId,
    { title: text('HOF Name'), value: ({ familyHeadName }) => orNA(familyHeadName) },
    level,
    action('plus', text('Follow-up')),
  ],
  taps: [{ open: 'edit' }],
};

const levelWords = ({ approvedLevelId }: ListedRecord, { levelText }: ListSituation) =>
  captalizeBAFWord(levelText(approvedLevelId)) ?? '';

export const familyCards: ListDeclaration<CbacFamily> = {
  title: text('CBAC List'),
  look: 'cards',
  columns: [
    { title: text('Family ID'), value: ({ familyMbrId }) => familyMbrId ?? '' },
    { title: text('Head Member'), value: ({ name }) => name ?? '' },
    {
      title: text('Approval Status'),
      value: ({ statusId }, { statusText }) => captalizeFirstLetter(statusText(statusId)),
      show: inRuralChain,
    },
    whenRejected([KORVEL_RURAL], { title: text('Approved Level'), value: levelWords }),
    whenRejected([KORVEL_RURAL], rejectionReason),
    {
      title: text('Approved Level'),
      value: (family, at) =>
        levelWords(family, at) ||
        ({ [KORVEL_SATHI_RURAL]: family.ksAprRemarks, [BAF]: family.bttAprRemarks }[at.role] ?? ''),
      show: inRuralChain,
    },
  ],
  taps: [
    alreadyApproved,
    {
      roles: ruralWorkerAndSathi,
      levels: partlyApproved,
      say: (family, at) => levelWords(family, at) || text('Already Approved'),
    },
    { open: 'edit' },
  ],
  arrowTaps: [
    alreadyApproved,
    ...refusing(ruralWorkerAndSathi, { ...usualLevels, 3: doneBy.DAF, 4: doneBy.BAF, 5: doneBy.DPC }),
    { open: 'edit' },
  ],
  search: { anyCase: ['name', 'villageName'], asTyped: ['familyMbrId', 'aadharNo', 'regNo'] },
};
