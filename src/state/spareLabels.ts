// The programme's lists and look-ups that nothing in this app calls.
// They stay for code outside it, through `labels.ts`.
import { t } from '@/base/texts';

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
