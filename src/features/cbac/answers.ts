// How a question is answered, what its row then holds, and what it scores.
import { text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';

import { chosenIn, isYes, type AnswerRow } from './answerRows';
import type { Option, Options, Section } from './questionnaire';

export type Control =
  | { kind: 'yesNo'; points: number }
  | { kind: 'one'; options: readonly Option[]; placeholder: string; points(option: Option): number }
  | { kind: 'many'; options: readonly Option[]; placeholder: string; nameKey: string };

const RiskQuestionNo = {
  AGE: '1',
  GUTKHA: '2',
  RADIO_QUESTION_1: '3',
  WAIST_MEASUREMENT: '4',
  RADIO_QUESTION_2: '5',
  RADIO_QUESTION_3: '6',
} as const;

const oneOf = (options: readonly Option[]): Control => ({
  kind: 'one',
  options,
  placeholder: text('Please Choose Option'),
  points: ({ score }) => score ?? 0,
});

function riskControl(queNo: string, options: Options): Control | undefined {
  switch (queNo) {
    case RiskQuestionNo.AGE:
      return {
        kind: 'one',
        options: options.masterAgeGroup,
        placeholder: text('Please Choose Age'),
        points: ({ id }) => ([1, 2, 3, 4].includes(Number(id)) ? id - 1 : 4),
      };
    case RiskQuestionNo.GUTKHA:
      return oneOf(options.gutkha);
    case RiskQuestionNo.WAIST_MEASUREMENT:
      return oneOf(options.measurementOfWaist);
    case RiskQuestionNo.RADIO_QUESTION_1:
    case RiskQuestionNo.RADIO_QUESTION_2:
      return { kind: 'yesNo', points: 1 };
    case RiskQuestionNo.RADIO_QUESTION_3:
      return { kind: 'yesNo', points: 2 };
    default:
      return undefined;
  }
}

// The questions on fuel and on exposure, which the server's two lists of questions number differently.
const FUEL = ['50', '57'];
const EXPOSURE = ['51', '58'];

function copdControl(queNo: string, { cooking, occupation }: Options): Control | undefined {
  if (FUEL.includes(queNo)) {
    return { kind: 'many', options: cooking, nameKey: 'fuelName', placeholder: text('Choose the fuels') };
  }
  if (!EXPOSURE.includes(queNo)) return undefined;
  const placeholder = text('Choose the exposures');
  return { kind: 'many', options: occupation, nameKey: 'occupationalExposureName', placeholder };
}

/** The control of a question. One that the app does not know has none: it is hidden, and its row is sent as it is. */
export function controlOf(section: Section, { queNo }: AnswerRow, options: Options): Control | undefined {
  if (section === 'A') return riskControl(String(queNo), options);
  if (section === 'C') return copdControl(String(queNo), options);
  return section === 'D' ? oneOf(options.masterDepressGroup) : { kind: 'yesNo', points: 1 };
}

/** What the field of a question holds. */
export type AnswerValue = boolean | number | readonly number[] | null;

export function valueOf(section: Section, row: AnswerRow, { kind }: Control): AnswerValue {
  if (kind !== 'yesNo') return row.selectedID ?? null;
  return section === 'A' || row.answer ? isYes(row.answer) : null;
}

export function withAnswer(row: AnswerRow, control: Control, value: AnswerValue | undefined): AnswerRow {
  if (control.kind === 'yesNo') {
    return { ...row, answer: String(value === true), score: value === true ? control.points : 0 };
  }
  if (control.kind === 'one') {
    const option = control.options.find(({ id }) => sameId(id, value));
    return option
      ? { ...row, selectedID: option.id, answer: JSON.stringify(option), score: control.points(option) }
      : row;
  }
  const ids: readonly number[] = Array.isArray(value) ? value : [];
  const [name, nameHn] = [control.nameKey, `${control.nameKey}Hn`];
  const chosen = control.options
    .filter((option) => ids.some((id) => sameId(id, option.id)))
    .map((option) => ({
      [name]: option[name],
      [nameHn]: option[nameHn],
      id: option.id,
      label: option.label,
      labelHindi: option.labelHindi,
    }));
  return { ...row, selectedID: ids, answer: JSON.stringify(chosen), score: 0 };
}

const wordsOf = ({ question }: AnswerRow) => (question ?? '').replace(/\s+/g, ' ').trim().toLowerCase();
const isWordedAs = (one: AnswerRow) => (other: AnswerRow) =>
  !!wordsOf(one) && wordsOf(one) === wordsOf(other);

const isOfPart =
  ({ partId }: AnswerRow) =>
  (other: AnswerRow) =>
    !other.partId || !partId || sameId(other.partId, partId);

/**
 * The saved row of a question. The server's lists may number the same questions differently, so within its part a
 * question is known by its words. A number tells only where the words are no other question's.
 */
function savedRowOf(row: AnswerRow, savedRows: readonly AnswerRow[], asked: readonly AnswerRow[]) {
  const ofPart = savedRows.filter(isOfPart(row));
  const isNumbered = ({ questionId }: AnswerRow) => sameId(questionId, row.queNo);
  const alike = ofPart.filter(isWordedAs(row));
  if (alike.length > 0) return alike.find(isNumbered) ?? alike[0];

  const others = ofPart.filter((saved) => !asked.some(isWordedAs(saved)));
  const twins = Number(row.partId) === 3 && [FUEL, EXPOSURE].find((both) => both.includes(String(row.queNo)));
  const isTwin = ({ answerType, questionId }: AnswerRow) =>
    twins && answerType === 'multiselect' && twins.includes(String(questionId));
  return others.find(isNumbered) ?? others.find(isTwin);
}

/** Questions with the answers that a record has for them, among all that the checklist has `asked`. */
export const updateQut = (
  rows: readonly AnswerRow[],
  savedRows: readonly AnswerRow[],
  asked = rows,
): AnswerRow[] =>
  rows.map((row) => {
    const saved = savedRowOf(row, savedRows, asked);
    if (!saved || !['dropdown', 'multiselect', 'boolean'].includes(saved.answerType ?? '')) return row;
    // A row that the server has keeps its ids, also without an answer.
    const known = { ...row, id: saved.id || 0, cbacId: saved.cbacId || 0 };
    const selectedID = chosenIn(saved);
    return selectedID === undefined
      ? known
      : { ...known, selectedID, answer: String(saved.answer), score: Number(saved.score) || 0 };
  });
