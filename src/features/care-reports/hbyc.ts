import { acting } from '@/records/acting';
import { supervisorRoles } from '@/records/chain';

import { NO_REASON, requiredPlaces, startOfReport, type Report } from './report';

/** The columns of the grid, in months. */
export const ages = [3, 6, 9, 12, 15] as const;
export type Age = (typeof ages)[number];

export const questionIds = Array.from({ length: 13 }, (_, place) => place + 1);

export type CellName = `mon${Age}_${number}`;
export const cellOf = (age: Age, question: number): CellName => `mon${age}_${question}`;

/** One question's counts, as the server keeps them. */
export type Detail = { id?: number; quesId: number; total: number } & Record<`mon${Age}`, number>;

/** A month of home-based care for young children. The cells hold what was typed. */
export interface HbycReport extends Report {
  hbycDetailsList: readonly Detail[];
  [cell: CellName]: string | null;
  /** The server expects them, empty. */
  [total: `total_${number}`]: null;
  /** The totals on the screen, which are not sent. */
  [shown: `sum_${number}`]: number;
}

type Cells = Readonly<Record<CellName, string | null>>;
type Stored = Partial<Pick<HbycReport, 'hbycDetailsList'>> | undefined;

/** The stored count of a question in one column. */
export const setPlaceHolderValue = (question: number, age: Age, report: Stored): string =>
  String(report?.hbycDetailsList?.find(({ quesId }) => Number(quesId) === question)?.[`mon${age}`] ?? 0);

/** The cells as they stand when a report is opened; empty for a new one. */
export const cellsOf = (opened: Stored): Cells =>
  Object.fromEntries(
    questionIds.flatMap((question) =>
      ages.map((age) => [cellOf(age, question), opened ? setPlaceHolderValue(question, age, opened) : null]),
    ),
  );

export const countIn = (cells: Cells, age: Age, question: number): number =>
  Number(cells[cellOf(age, question)]) || 0;

export const totalOf = (cells: Cells, question: number): number =>
  ages.reduce((sum, age) => sum + countIn(cells, age, question), 0);

export function HouseBasedChildFormInitialValues(opened?: HbycReport, isForApproval = false): HbycReport {
  const report = startOfReport(opened, [
    ...requiredPlaces,
    'clusterId',
    'hscHwcId',
    'ulbId',
    'uchcId',
    'uphcId',
  ]);
  const needsNoReason = isForApproval && supervisorRoles.some((role) => role === acting().user?.roleId);
  return {
    wardId: null,
    ...report,
    ulbId: report.ulbId || null,
    uchcId: report.uchcId || null,
    uphcId: report.uphcId || null,
    workingReasonOnbehalfOthers: report.workingReasonOnbehalfOthers || (needsNoReason ? NO_REASON : null),
    hbycDetailsList: opened?.hbycDetailsList ?? [],
    ...cellsOf(opened),
    ...Object.fromEntries(questionIds.slice(2).map((question) => [`total_${question}`, null])),
  } as HbycReport;
}

/** What is saved of the grid: an item for each question, also for one that totals 0. */
export function withDetails(values: HbycReport, questions: readonly number[]): HbycReport {
  const sent = Object.entries(values).filter(([name]) => !name.startsWith('sum_'));
  const hbycDetailsList = questions.map((quesId) => ({
    quesId,
    ...Object.fromEntries(ages.map((age) => [`mon${age}`, countIn(values, age, quesId)])),
    total: totalOf(values, quesId),
  }));
  return { ...Object.fromEntries(sent), hbycDetailsList } as unknown as HbycReport;
}
