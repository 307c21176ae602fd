import { sameId } from '@/components/pickers/items';

export interface Group {
  id: number;
  assessmentGrp?: string;
  assessmentGrpHn?: string;
}

export interface Question {
  id: number;
  assessment?: string;
  maxScore?: number;
}

/** The groups and questions of an assessment, the same for every range of days. */
export interface Outline {
  groups: readonly Group[];
  questions: readonly Question[];
}

export interface Detail {
  /** The id of the question's group: a detail has none of its own. */
  id: number;
  achieved: number;
  masterAssessmentId: number;
  score: number;
  target: number;
}

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

/** The figures in the server's answer. Each of its blocks has a `groupId`, and beside it one entry for each type. */
const entriesOf = (projection: unknown): Detail[] =>
  Object.values(isObject(projection) ? projection : {})
    .filter(isObject)
    .flatMap(({ groupId, ...types }) =>
      Object.values(groupId === undefined ? {} : types)
        .filter(isObject)
        .map((entry) => ({
          id: Number(groupId),
          achieved: Number(entry.achieved) || 0,
          masterAssessmentId: Number(entry.masterAssessmentId),
          score: Number(entry.score) || 0,
          target: Number(entry.target) || 0,
        })),
    );

/** The server's figures of a range, in the order of the groups and of their questions. */
export function detailsOf(projection: unknown, { groups, questions }: Outline): Detail[] {
  const entries = entriesOf(projection);
  return groups.flatMap((group) =>
    questions.flatMap((question) =>
      entries.filter(
        ({ id, masterAssessmentId }) => sameId(id, group.id) && sameId(masterAssessmentId, question.id),
      ),
    ),
  );
}

/** A question's first entry is its row on the screen. Further ones are only sent. */
const isRow = (one: Detail, place: number, all: readonly Detail[]) =>
  all.findIndex(
    ({ id, masterAssessmentId }) => id === one.id && masterAssessmentId === one.masterAssessmentId,
  ) === place;

export const questionOf = ({ questions }: Outline, id: number) => questions.find((one) => sameId(one.id, id));

/** Each group with its questions and their places among the details. Saved figures of an unknown group come last. */
export function formRows(details: readonly Detail[], outline: Outline) {
  const ids = new Set([...outline.groups, ...details].map(({ id }) => Number(id)));
  return [...ids].map((id) => ({
    group: outline.groups.find((one) => sameId(one.id, id)) ?? { id },
    rows: details.flatMap((detail, place) =>
      sameId(detail.id, id) && isRow(detail, place, details)
        ? [{ place, question: questionOf(outline, detail.masterAssessmentId) }]
        : [],
    ),
  }));
}

const rounded = (score: number) => Math.round(score * 100) / 100;

/** A target met exactly scores 2, whatever the highest score is; above the target there is no limit. */
export function scoreOf(achieved: number, target: number, maxScore: number): number {
  if (!achieved || !target) return 0;
  return achieved === target ? 2 : rounded((achieved / target) * maxScore);
}

export const totalOf = (details: readonly Detail[]): number =>
  rounded(details.filter(isRow).reduce((sum, { score }) => sum + (Number(score) || 0), 0));
