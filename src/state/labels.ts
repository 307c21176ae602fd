import { currentLanguage, type Language } from '@/base/texts';

import type { ListItem } from './lists';

export {
  coupleInstrumentTypeList,
  getIdByYear,
  getYearById,
  instrumentTypeList,
  placeholderSurveyRows,
} from './spareLabels';

type Id = number | string | null | undefined;

/** Finds an entry by its id; a number and its digits are the same id. */
const entry = (list: readonly ListItem[], id: Id): Record<string, unknown> =>
  list.find((item) => String(item.id) === String(id)) ?? {};

const label = (value: unknown): string => (typeof value === 'string' ? value : '');

/** Where a record's form stands, in words: `statusId` looked up in `formApprovalsList`. */
export function getApprovalStatusById(
  statusId: Id,
  list: readonly ListItem[],
  language: Language = currentLanguage(),
): string {
  const { formStatus, formStatusHn } = entry(list, statusId);
  return label(language === 'hi' ? (formStatusHn ?? formStatus) : formStatus);
}

/** How far the approval of a record has come, in words: `approvedLevelId` looked up in `serviceApprovalsList`. */
export function getServiceStatusById(
  approvedLevelId: Id,
  list: readonly ListItem[],
  language: Language = currentLanguage(),
): string {
  const { approvalState, approvalStateHn } = entry(list, approvedLevelId);
  return label(language === 'hi' ? approvalStateHn : approvalState);
}

interface Labelled {
  id?: Id;
  label?: string;
  labelHindi?: string | null;
}

const labelOf = (item: Labelled | undefined, language: Language) =>
  (language === 'hi' && item?.labelHindi) || item?.label;

/** What a pick list calls the entry with this id; nothing where it has none. */
export function getLabelByIdAndMasters(
  list: readonly Labelled[] | null | undefined,
  id: Id,
  language: Language = currentLanguage(),
): string | undefined {
  return labelOf(
    list?.find((one) => String(one.id) === String(id)),
    language,
  );
}

/** The name of a month in a list of months; empty where the list has none in that language. */
export function getMonthlabel(monthId: Id, months: readonly ListItem[], language: Language): string {
  return label(entry(months, monthId)[language === 'hi' ? 'labelHindi' : 'label']);
}

/**
 * A pick list's name for a value that is an entry's id, of the same type, or its English label;
 * null where none matches.
 */
export function getLabelByNameAndMasters(
  list: readonly Labelled[] | null | undefined,
  value: Id,
  language: Language = currentLanguage(),
): string | null | undefined {
  if (!Array.isArray(list)) return undefined;
  return (
    labelOf(
      list.find((one) => one.id === value || one.label === value),
      language,
    ) ?? null
  );
}

const FIRST_YEAR = 2000;

/** The calendar year of a record: an opened one keeps its own. What is below 2000 was the id of a listed year. */
export const currentYear = (kept?: unknown): number =>
  Number(kept) >= FIRST_YEAR ? Number(kept) : new Date().getFullYear();

/** "APPROVED BY BTT" as "Approved by btt". */
export function captalizeFirstLetter(text: unknown): string | undefined {
  if (typeof text !== 'string') return undefined;
  return text.charAt(0).toUpperCase() + text.slice(1).toLowerCase();
}

/** "APPROVED BY BAF" as "Approved by BAF": the block supervisor's short name stands last, in capitals. */
export function captalizeBAFWord(text: unknown): string | undefined {
  const lower = captalizeFirstLetter(text)?.toLowerCase();
  if (!lower?.includes('baf')) return captalizeFirstLetter(text);
  return `${captalizeFirstLetter(lower.replaceAll('baf', ''))}BAF`;
}
