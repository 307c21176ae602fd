// Turns the answers from the form's shape, each under its key, into the list that the server keeps, and back.
import { t, type Language } from '@/base/texts';
import { labelOf, type PickItem } from '@/components/pickers/items';
import { isAlike } from '@/records/alike';

import type { QuesFor } from './children';
import {
  decimals,
  INFECTION_COUNT,
  infectionCount,
  institutes,
  isAsked,
  isPresumedNo,
  keyOf,
  MOTHER_REFERRED,
  MOTHER_REFERRED_TO,
  OTHER_INSTITUTE,
  span,
  URINE,
  WARM_TYPES,
  type VisitQuestion,
} from './questions';
import type { AnswerEntry, Visit } from './visit';

/** The questions of one visit. */
export interface Questionnaire {
  questions: readonly VisitQuestion[];
  quesFor: QuesFor;
  /** The server has the visit already. */
  isSaved: boolean;
  /** The status of mother and child before this visit. */
  earlierStatus?: number;
}

const isAnswer = (value: unknown): boolean => !['', '.'].includes(String(value ?? '').trim());

/** The answer that a question shows, also where she has not touched it. */
function shownAnswer(question: VisitQuestion, values: Visit): unknown {
  if (question.id === INFECTION_COUNT) return infectionCount(values);
  return values[keyOf(question)] ?? (isPresumedNo(question) ? false : undefined);
}

/** True for a question that needs an answer while it shows. */
const isRequired = ({ id, quesGrpId }: VisitQuestion) =>
  quesGrpId <= 4 && id !== MOTHER_REFERRED && id !== MOTHER_REFERRED_TO;

/** A newborn that has died has no urine to count: the question may stay empty. */
export const needsNone = ({ id }: Pick<VisitQuestion, 'id'>, { isChildLive }: Visit): boolean =>
  id === URINE && isChildLive === false;

/** The first question that shows and lacks the answer it needs. */
export const firstUnanswered = (values: Visit, { questions, quesFor }: Questionnaire) =>
  questions.find(
    (one) =>
      (isRequired(one) || one.id === MOTHER_REFERRED_TO) &&
      !needsNone(one, values) &&
      isAsked(one, values, quesFor) &&
      !isAnswer(shownAnswer(one, values)),
  );

const inSection = (quesGrpId: number, ids: number[]) => ids.map((id) => ({ quesGrpId, id }));

/** Questions that are sent whenever they have an answer, shown or not. */
const lastQuestions = [
  ...inSection(4, [MOTHER_REFERRED, MOTHER_REFERRED_TO]),
  ...inSection(5, span(38, 44)),
  ...inSection(6, span(45, 49)),
  ...inSection(7, span(50, 56)),
  ...inSection(8, span(58, 60)),
];

/** The answers as the server keeps them, in `homeVisitDetails`. */
export function answerList(values: Visit, { questions, quesFor, isSaved }: Questionnaire): AnswerEntry[] {
  const entry = (question: Pick<VisitQuestion, 'id' | 'quesGrpId'>, answer: unknown): AnswerEntry[] => {
    const key = keyOf(question);
    const id = values[`update${key}`] as number | undefined;
    const hasType = question.quesGrpId <= 4 && values[`type${key}`];
    if (!isAnswer(answer)) return [];
    return [
      {
        ...(id && { id }),
        quesId: question.id,
        answer,
        ...(!!hasType && { answerDropDownType: String(hasType) }),
        remarks: null,
      },
    ];
  };
  // Where "No" is marked, an answer that she leaves alone is "No".
  const isMarkedNo = ({ id, quesGrpId }: Pick<VisitQuestion, 'id' | 'quesGrpId'>) =>
    quesGrpId === 5
      ? quesFor === 'HBNC'
      : id === MOTHER_REFERRED &&
        !isSaved &&
        questions.some((one) => one.id === id && isAsked(one, values, quesFor));
  const required = questions.filter(isRequired);
  const listed = new Set([...required, ...lastQuestions].map(({ id }) => id));
  // Saved answers to any further questions are not lost in an edit.
  const others = isSaved
    ? (values.homeVisitDetails ?? []).filter(({ quesId }) => !listed.has(Number(quesId)))
    : [];
  return [
    ...required
      .filter((one) => isAsked(one, values, quesFor))
      .flatMap((one) => entry(one, shownAnswer(one, values))),
    ...lastQuestions.flatMap((one) => entry(one, values[keyOf(one)] ?? (isMarkedNo(one) ? false : null))),
    ...others.flatMap((saved) => {
      const question = questions.find(({ id }) => id === Number(saved.quesId));
      return question ? entry(question, values[keyOf(question)]) : saved;
    }),
  ];
}

export interface WarmType {
  id: PickItem['id'];
  answer?: string;
}

/** The ways of keeping warm that an answer names. */
export function warmTypesIn(answer: unknown): WarmType[] {
  try {
    const chosen: unknown = JSON.parse(String(answer));
    return Array.isArray(chosen) ? chosen.filter((one) => one?.id !== undefined) : [];
  } catch {
    return [];
  }
}

export const dropDownTypeOf = (chosen: readonly WarmType[]) => (chosen.length > 1 ? 'multiple' : 'single');

/** A drop-down keeps the label in the language in which it was chosen. */
export const isCalled = (item: PickItem, label: unknown): boolean =>
  !!label && (item.label === label || item.labelHindi === label);

const yesOrNo = (answer: unknown) => ({ true: true, false: false })[String(answer)];

function valueOf({ id, fieldType }: VisitQuestion, answer: unknown): unknown {
  if (!isAnswer(answer)) return null;
  if (id === WARM_TYPES || fieldType === 'Dropdown') return String(answer);
  if (fieldType === 'Radio Button') return yesOrNo(answer) ?? null;
  if (Number.isNaN(Number(answer))) return null;
  return decimals.includes(id) ? String(answer) : Number(answer);
}

/** The answers of a visit that the server has, under their keys. */
export function savedAnswers(
  entries: readonly AnswerEntry[],
  questions: readonly VisitQuestion[],
  govtInstitutes: readonly PickItem[],
): Record<string, unknown> {
  const values: Record<string, unknown> = {};
  for (const { id, quesId, answer, answerDropDownType } of entries) {
    const question = questions.find((one) => one.id === Number(quesId));
    if (!question) continue;
    const key = keyOf(question);
    values[key] = valueOf(question, answer);
    values[`update${key}`] = id ?? null;
    if (!isAnswer(answer)) continue;
    if (question.id === WARM_TYPES || question.fieldType === 'Dropdown') {
      const chosen = question.id === WARM_TYPES ? warmTypesIn(answer) : [];
      values[`type${key}`] = answerDropDownType ?? dropDownTypeOf(chosen);
    }
    if (institutes.includes(question.id)) {
      const place = govtInstitutes.findIndex((one) => isCalled(one, answer));
      values[`index${key}`] = place < 0 ? OTHER_INSTITUTE : place;
    }
  }
  return values;
}

/** Each answer also goes under a key of its own. Of two people's visit, that is to tell no older one than the list. */
export function withAnswersUnderKeys(visit: Visit): Visit {
  const answers = new Map(
    (visit.homeVisitDetails ?? []).map(({ quesId, answer }) => [Number(quesId), answer]),
  );
  const given = Object.entries(visit).flatMap(([key, own]) => {
    const id = Number(/^mother\d+_(\d+)$/.exec(key)?.[1]);
    const answer = answers.get(id);
    if (!answers.has(id) || isAlike(answer, own)) return [];
    const isText = decimals.includes(id) || Number.isNaN(Number(answer));
    return [[key, yesOrNo(answer) ?? (isText ? answer : Number(answer))]];
  });
  return { ...visit, ...(Object.fromEntries(given) as Partial<Visit>) };
}

/** An answer as a supervisor reads it. */
export function answerText(
  quesId: number,
  answer: unknown,
  warmTypes: readonly PickItem[],
  language: Language,
): string {
  if (quesId === WARM_TYPES) {
    const nameOf = (chosen: WarmType) => {
      const item = warmTypes.find(({ id }) => String(id) === String(chosen.id));
      return item ? labelOf(item, language) : chosen.answer;
    };
    return warmTypesIn(answer).map(nameOf).join(', ');
  }
  if (answer === null || answer === undefined) return t('No Answer');
  const isYes = yesOrNo(answer);
  if (isYes === undefined) return String(answer);
  return isYes ? t('Yes') : t('No');
}
