// Which questions a visit has, and which of them show. They come from the server; some are known by their ids.
import { text } from '@/base/texts';
import { defineQuery } from '@/records/queries';
import { NewMasterQuesRepository, QuesVisitMappingRepository } from '@/store';

import type { QuesFor } from './children';

export interface VisitQuestion {
  id: number;
  label: string;
  labelHindi: string;
  /** The question's section, 1 to 8. */
  quesGrpId: number;
  /** "Textbox", "Radio Button" or "Dropdown" */
  fieldType: string;
}

export const sectionTitles: Readonly<Record<number, string>> = {
  1: text('Questions to mother'),
  2: text('Mothers checkUp'),
  3: text('Childs checkUp'),
  4: text('Diagnosis of infection (Sepsis)'),
  5: text('Referral (other than infection, for which of the following reasons was the child referred)'),
  6: text('Counselling'),
  7: text('Demonstration'),
  8: text('Governmental Benefits'),
};

/** The questions of a day and status, and those that were `answered`, section by section. */
export const questionsOf = defineQuery(
  async (days: number, hvStatusId: number, answered: readonly number[]): Promise<VisitQuestion[]> => {
    const mapped = await QuesVisitMappingRepository.findRows({ days, hvStatusId });
    const ids = new Set([...mapped.map(({ quesId }) => Number(quesId)), ...answered]);
    const rows = await NewMasterQuesRepository.findRowsByIds([...ids]);
    return rows
      .map((row) => ({
        id: Number(row.id),
        label: row.ques ?? '',
        labelHindi: row.quesHn ?? '',
        quesGrpId: Number(row.quesGrpId),
        fieldType: String(row.fieldType),
      }))
      .filter(({ quesGrpId }) => quesGrpId in sectionTitles)
      .sort((one, other) => one.quesGrpId - other.quesGrpId || one.id - other.id);
  },
);

export const span = (first: number, last: number): number[] =>
  Array.from({ length: last - first + 1 }, (_, place) => first + place);

export const WARM_TYPES = 4;
export const URINE = 7;
export const WEIGHT = 20;
export const INFECTION_COUNT = 36;
export const MOTHER_REFERRED = 109;
export const MOTHER_REFERRED_TO = 110;
export const institutes = [108, MOTHER_REFERRED_TO];
/** The place of "Other" among the institutes. */
export const OTHER_INSTITUTE = 6;
export const decimals = [9, 22];

export const keyOf = ({ quesGrpId, id }: Pick<VisitQuestion, 'quesGrpId' | 'id'>) =>
  `mother${quesGrpId}_${id}`;

type Answers = Readonly<Record<string, unknown>>;

const infectionSigns = span(29, 35);
export const infectionCount = (values: Answers): number =>
  infectionSigns.filter((id) => values[`mother4_${id}`] === true).length;

const presumedNo = [
  6,
  ...span(10, 19),
  23,
  ...span(25, 35),
  ...span(37, 44),
  ...span(61, 71),
  74,
  ...span(77, 84),
  109,
];

/** Whether "No" is marked until she answers. */
export const isPresumedNo = ({ id, fieldType }: VisitQuestion): boolean =>
  fieldType === 'Radio Button' && presumedNo.includes(id);

const brought: readonly { section: number; byYesTo: number; ids: readonly number[] }[] = [
  { section: 1, byYesTo: 66, ids: span(67, 70) },
  { section: 1, byYesTo: 71, ids: [73] },
  { section: 1, byYesTo: 74, ids: [76] },
  { section: 4, byYesTo: 37, ids: [108] },
  { section: 4, byYesTo: MOTHER_REFERRED, ids: [MOTHER_REFERRED_TO] },
];

/** By the id of a question: the key of the one whose "Yes" brings it. */
const follows: Readonly<Partial<Record<number, string>>> = Object.fromEntries(
  brought.flatMap(({ section, byYesTo, ids }) =>
    ids.map((id) => [id, keyOf({ quesGrpId: section, id: byYesTo })]),
  ),
);

/** Questions that one person answers together: one brings another, and a count follows from the signs. */
export const answeredTogether: readonly (readonly string[])[] = [
  ...brought.map(({ byYesTo, ids }) => [byYesTo, ...ids]),
  [...infectionSigns, INFECTION_COUNT],
].map((ids) => ids.map((id) => `homeVisitDetails/${id}`));

export function isSectionShown(section: number, values: Answers, quesFor: QuesFor): boolean {
  if (section === 2) return values.isMotherLive === true;
  return section < 3 || section > 5 || (quesFor === 'HBNC' && values.isChildLive === true);
}

export function isAsked({ id, quesGrpId }: VisitQuestion, values: Answers, quesFor: QuesFor): boolean {
  const parent = follows[id];
  if (!isSectionShown(quesGrpId, values, quesFor) || (parent && values[parent] !== true)) return false;
  if (id <= 3 || id === MOTHER_REFERRED) return values.isMotherLive === true;
  return id > 6 || quesFor === 'HBYC' || values.isChildLive === true;
}
