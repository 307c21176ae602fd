// The answers of a checklist as a record holds them, and what they score.
import type { Id } from '@/base/values';

/** A yes or no. The server gives it as it was sent, and some were sent as texts. */
export type Flag = boolean | string | null;
export const isYes = (flag: unknown): boolean => String(flag) === 'true';

/** One question with its answer, as a record holds it. */
export interface AnswerRow {
  id?: number | null;
  cbacId?: number | null;
  queNo?: number | string;
  questionId?: number | string;
  question?: string;
  questionHn?: string | null;
  /** "true" or "false", or the JSON text of the chosen option or options. */
  answer?: string | null;
  selectedID?: number | readonly number[] | null;
  answerStatus?: boolean;
  answerType?: string | null;
  partId?: number | string;
  subPartId?: number | string | null;
  genderId?: Id;
  score?: number | null;
}

const idOf = (option: unknown) => (option as { id?: number } | null)?.id;

/** What a saved answer has chosen; nothing where it cannot be read. */
export function chosenIn({ answerType, answer }: AnswerRow): AnswerRow['selectedID'] {
  if (String(answer ?? '').trim() === '') return undefined;
  if (answerType === 'boolean') return isYes(answer) ? 1 : 0;
  try {
    const parsed: unknown = JSON.parse(answer ?? '');
    if (answerType === 'dropdown') return idOf(parsed);
    return Array.isArray(parsed) ? parsed.flatMap((option) => idOf(option) ?? []) : undefined;
  } catch {
    return undefined;
  }
}

/** The server lists a yes/no question with the points of its "Yes", and older records hold them for a "No". */
export const hasUnearnedPoints = ({ answerType, answer, score }: AnswerRow, isYesOrNo = false): boolean =>
  (answerType === 'boolean' || isYesOrNo) && !isYes(answer) && !!score;

/** A listed answer as the checklist sends it. */
export const asSent = (row: AnswerRow): AnswerRow => ({
  ...row,
  selectedID: chosenIn(row) ?? null,
  score: hasUnearnedPoints(row) ? 0 : row.score,
});

const parts = { partAScore: 1, partBScore: 2, partCScore: 3, partDScore: 4 };
export const scoreNames = Object.keys(parts) as (keyof typeof parts)[];
