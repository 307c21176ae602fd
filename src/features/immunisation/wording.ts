import { currentLanguage, t, text } from '@/base/texts';
import { store } from '@/state';

import type { Vaccine } from './vaccination';

/** Hindi names that the server has told: a new phone gets the list of vaccines only with a later download. */
const told = new Map<number, string>();

/** The vaccine's name in the language of the screen. An entry made on the phone has only the English one. */
export function nameOfVaccine({ vaccineId, vaccineName, vaccineNameHn }: Vaccine): string {
  if (vaccineNameHn) told.set(Number(vaccineId), vaccineNameHn);
  if (currentLanguage() !== 'hi') return vaccineName ?? '';
  const known = () =>
    store.getState().master.vaccinationsList.find(({ id }) => Number(id) === Number(vaccineId));
  return String(told.get(Number(vaccineId)) || known()?.vaccineNameHn || vaccineName || '');
}

const ageWords: Readonly<Partial<Record<string, string>>> = {
  'at birth': text('At birth'),
  to: text('to'),
  weeks: text('weeks'),
  months: text('months'),
  years: text('years'),
};

/** The server names an age range in English only, as "9 to 12 months". One with other words stays as it came. */
export function nameOfRange(range?: string | null): string {
  const words = /at birth|[a-z]+/gi;
  const known = (word: string) => ageWords[word.toLowerCase()];
  if (!range || currentLanguage() !== 'hi' || !range.match(words)?.every(known)) return range ?? '';
  return range.replace(words, (word) => t(known(word)!));
}

export const sureAbout = (doing: string, vaccine: Vaccine): string =>
  `${t(doing)}  ${nameOfVaccine(vaccine)} ${t('vaccine')}`;

export const isAdded = (vaccine: Vaccine): string => `${nameOfVaccine(vaccine)} ${t('is added')}`;
