import { acting } from '@/records/acting';
import { checkApprovalEligibilityStatus, isSupervisor } from '@/records/chain';

import { NO_REASON, requiredPlaces, startOfReport, type Report } from './report';

/** The columns of the grid, in months. */
export const ages = [3, 6, 9, 12, 15] as const;
export type Age = (typeof ages)[number];

export const questionIds = Array.from({ length: 13 }, (_, place) => place + 1);

type CellName = `mon${Age}_${number}`;
export const cellOf = (age: Age, question: number): CellName => `mon${age}_${question}`;

/** One question's counts, as the server keeps them. */
export type Detail = { id?: number; quesId: number; total: number } & Record<`mon${Age}`, number>;

/** A month of home-based care for young children. The cells hold what was typed. */
export interface HbycReport extends Report {
  hbycDetailsList: readonly Detail[];
  [cell: CellName]: string | null;
  /** Keys that the server expects, always empty. */
  [total: `total_${number}`]: null;
  /** The totals on the screen, which are not sent. */
  [shown: `sum_${number}`]: number;
}

type Cells = Readonly<Record<CellName, string | null>>;
type Stored = Partial<Pick<HbycReport, 'hbycDetailsList'>> | undefined;

const TOTAL_COLUMN = 30;

/** The stored count of a question in the column of one age, or its total. */
export function setPlaceHolderValue(question: number, column: number, report: Stored): string {
  if (!questionIds.includes(question)) return '0';
  const detail = report?.hbycDetailsList?.find(({ quesId }) => Number(quesId) === question);
  return String(detail?.[column === TOTAL_COLUMN ? 'total' : (`mon${column as Age}` as const)] ?? 0);
}

/** The cells as they stand when a report is opened; empty for a new one. */
export const cellsOf = (opened: Stored): Cells =>
  Object.fromEntries(
    questionIds.flatMap((question) =>
      ages.map((age) => [cellOf(age, question), opened ? setPlaceHolderValue(question, age, opened) : null]),
    ),
  );

export const countIn = (cells: Cells, age: Age, question: number): number =>
  Number(cells[cellOf(age, question)]) || 0;

/** One count, with the id of its question. */
interface Entry {
  id: number;
  value: number;
}

const entriesOf = (cells: Cells, id: number): Entry[] =>
  ages.map((age) => ({ id, value: countIn(cells, age, id) }));

export const sumofArrayItems = (question: number, entries: readonly Entry[]): number =>
  entries.reduce((sum, { id, value }) => (id === question ? sum + value : sum), 0);

export const totalOf = (cells: Cells, question: number): number =>
  sumofArrayItems(question, entriesOf(cells, question));

/** The rows with one question's count of one column (0 to 4) taken from `values`, and its total worked out anew. */
export const updateInputSource = <Row extends { id: number }>(
  column: number,
  question: number,
  values: readonly number[],
  entries: readonly Entry[],
  rows: readonly Row[],
): Row[] =>
  rows.map((row) =>
    row.id === question
      ? { ...row, [`mon${ages[column]}`]: values[column], total: sumofArrayItems(question, entries) }
      : row,
  );

/** HBYC reports stand in the approval matrix as every other kind does. No caller in the app. */
export const checkApprovalHBYCStatus = checkApprovalEligibilityStatus;

export function HouseBasedChildFormInitialValues(opened?: HbycReport, isForApproval = false): HbycReport {
  const report = startOfReport(opened, [
    ...requiredPlaces,
    'clusterId',
    'hscHwcId',
    'ulbId',
    'uchcId',
    'uphcId',
  ]);
  const needsNoReason = isForApproval && isSupervisor(acting().user?.roleId);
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
  };
}

/** The report as it is saved, with an item for each question, also for one that totals 0. */
export function withDetails(values: HbycReport, questions: readonly number[]): HbycReport {
  const sent = Object.entries(values).filter(([name]) => !name.startsWith('sum_'));
  let rows = questions.map((id) => ({ id }));
  for (const question of questions) {
    const entries = entriesOf(values, question);
    const counts = entries.map(({ value }) => value);
    for (const column of ages.keys()) rows = updateInputSource(column, question, counts, entries, rows);
  }
  const hbycDetailsList = rows.map(({ id, ...counts }) => ({ quesId: id, ...counts }));
  return { ...Object.fromEntries(sent), hbycDetailsList } as unknown as HbycReport;
}
