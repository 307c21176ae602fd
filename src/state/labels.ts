import { currentLanguage, t, type Language } from '@/base/texts';

import type { ListItem } from './lists';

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

/** A pick list's name for a value that is an entry's id, of the same type, or its English label; null where none matches. */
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

/** The `year` that a record is sent with: the calendar year, where the server has a financial year for it. */
export function currentYear(financialYears: readonly ListItem[]): number | null {
  const now = new Date().getFullYear();
  return financialYears.some(({ year }) => Number(year) === now) ? now : null;
}

/** The id of a year in a list of years; 4, the default id, where the list lacks it. */
export const getIdByYear = (
  year: number | string,
  years: readonly { id?: number | null; label?: unknown }[],
): number => years.find(({ label }) => String(label) === String(year))?.id ?? 4;

const firstYears: Readonly<Partial<Record<number, number>>> = { 1: 2021, 2: 2022, 3: 2023, 4: 2024 };

/** The year behind one of the server's first four year ids. */
export const getYearById = (id: number): number | undefined => firstYears[id];

const instruments = (labels: readonly string[]) =>
  labels.map((name, place) => ({ id: place + 1, label: name, value: name }));

/** The contraceptive methods that do not depend on the server's list. */
export const instrumentTypeList = instruments([
  'Male Sterilization',
  'Female Sterilization',
  'Copper-T',
  'Contraceptive Pill',
]);

/** The contraceptive methods of the couples' forms, which offer two more. */
export const coupleInstrumentTypeList = instruments([
  ...instrumentTypeList.map(({ value }) => value),
  'Condom',
  'Antara',
]);

/** Eight placeholder rows for a survey list. */
export const placeholderSurveyRows = () =>
  Array.from({ length: 8 }, (_, place) => ({
    id: place + 1,
    Housenum: String(place + 1),
    title: t('Head Member'),
    Tc: '0',
    Adhar: '********0000',
  }));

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
