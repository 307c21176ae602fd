import { DateHelper } from '@/base/dates';
import { inLanguage, t, text } from '@/base/texts';
import { genderNames } from '@/forms/options';
import { alreadyApproved, partlyApproved, stateOf, workersAndSathis } from '@/lists/chain';
import { withMother } from '@/lists/columns';
import type { Column, ListDeclaration, Tab } from '@/lists/declaration';

import { ageInMonths, hasLeftCentre, isComplete, isEligible, type Case } from './treatment';

/** A row of the register: a case, or on the first tab a child's birth. */
export type Row = Partial<Case> & { isBirth?: true };

/** The children who can be referred, and the cases. A child can be referred until a case of hers is complete. */
export function rowsOf(births: readonly Row[], cases: readonly Case[]): Row[] {
  const cured = new Set(cases.filter(isComplete).map(({ childId }) => String(childId)));
  const children = births.filter(({ id, dob }) => isEligible(dob) && !cured.has(String(id)));
  return [...children.map((child): Row => ({ ...child, childId: child.id, isBirth: true })), ...cases];
}

export function genderOf({ genderId }: Row): string {
  const name = genderNames[Number(genderId) - 1];
  return name ? t(name) : '';
}

const shown = DateHelper.formatToOnlyDate;

const childId: Column<Row> = { title: text('Child Id'), value: 'childId', width: 0.18 };
const childName: Column<Row> = {
  title: text('Child Name'),
  value: (one) => withMother(one.childName, one.motherName),
  width: 0.24,
  stays: true,
};
const caseNo: Column<Row> = { title: text('Case No'), value: 'caseNo', width: 0.16, stays: true };
const admitDate: Column<Row> = {
  title: text('Admit Date'),
  value: ({ mtcVital }) => shown(mtcVital?.addmDate) || undefined,
};
const dischargeDate: Column<Row> = {
  title: text('Discharge Date'),
  value: ({ mtcVital }) => shown(mtcVital?.dischargeDate) || undefined,
};
const status: Column<Row> = {
  title: text('Approval Status'),
  // Every save sends the case through the approval again: the level that it had reached is gone while it waits.
  value: (one, at) =>
    one.sync_status === 0 ? '' : inLanguage(at.language, one.approvalLevel, one.approvalLevelHn),
  width: 0.45,
};
const discharged: Column<Row> = { title: text('Is Discharged'), value: ({ isDischarged }) => !!isDischarged };
const followedUp: Column<Row> = { title: text('Is Follow Up Done'), value: () => false };
const completed: Column<Row> = { ...discharged, title: text('Is Completed') };

const ofBirth: Column<Row>[] = [
  { title: text('Age(In months)'), value: ({ dob }) => ageInMonths(dob), width: 0.22 },
  { title: text('Gender'), value: genderOf, width: 0.22 },
  { title: text('Is MTC Eligible'), value: () => true },
  { title: text('Family Id'), value: 'familyMbrId', width: 0.22 },
];
const ofCase = [caseNo, admitDate, dischargeDate, discharged, followedUp, completed, status];

const caseTab = (title: string, answer: Column<Row>, keep: Tab<Row>['keep']): Tab<Row> => ({
  title,
  keep,
  without: [...ofBirth, ...[discharged, followedUp, completed].filter((one) => one !== answer)],
  closed: true,
});

export const childrenTab: Tab<Row> = {
  title: text('MTC child List'),
  keep: ({ isBirth }) => !!isBirth,
  without: ofCase,
};
export const referredTab = caseTab(text('MTC referred child List'), discharged, (one) => !!one.isAdmitted);
export const followUpTab = caseTab(
  text('Follow up List'),
  followedUp,
  (one) => hasLeftCentre(one) && !isComplete(one),
);
const completedTab = caseTab(text('completed'), completed, (one) => hasLeftCentre(one) && isComplete(one));

const table = { title: text('MTC List'), look: 'table', located: true, taps: [] } as const;

export const register: ListDeclaration<Row> = {
  ...table,
  columns: [childId, childName, ...ofBirth, ...ofCase],
  tabs: [childrenTab, referredTab, followUpTab, completedTab],
};

export const waitingCases: ListDeclaration<Case> = {
  ...table,
  columns: [
    childId,
    childName,
    caseNo,
    admitDate,
    { ...dischargeDate, value: ({ mtcVital }) => shown(mtcVital?.dischargeDate) || t('NA') },
    completed,
    status,
  ],
};

export const caseCards: ListDeclaration<Case> = {
  title: table.title,
  look: 'cards',
  located: true,
  columns: [
    childId,
    caseNo,
    { title: text('Mother Name'), value: ({ motherName }) => motherName ?? '' },
    admitDate,
    dischargeDate,
    status,
  ],
  taps: [
    alreadyApproved,
    {
      roles: workersAndSathis,
      levels: partlyApproved,
      say: (one, at) => stateOf(one, at) || at.levelText(one.approvedLevelId),
    },
    { open: 'edit' },
  ],
};
