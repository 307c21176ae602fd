import { currentLanguage, t } from '@/base/texts';
import { store } from '@/state';

import type { Vaccine } from './vaccination';

/** Hindi names that the server has told: a new phone gets the list of vaccines only with a later download. */
const told = new Map<number, string>();

/** An entry made on the phone has its English name only. */
export function nameOfVaccine({ vaccineId, vaccineName, vaccineNameHn }: Vaccine): string {
  if (vaccineNameHn) told.set(Number(vaccineId), vaccineNameHn);
  if (currentLanguage() !== 'hi') return vaccineName ?? '';
  const known = () =>
    store.getState().master.vaccinationsList.find(({ id }) => Number(id) === Number(vaccineId));
  return String(told.get(Number(vaccineId)) || known()?.vaccineNameHn || vaccineName || '');
}

export const sureAbout = (doing: string, vaccine: Vaccine): string =>
  `${t(doing)}  ${nameOfVaccine(vaccine)} ${t('vaccine')}`;

export const isAdded = (vaccine: Vaccine): string => `${nameOfVaccine(vaccine)} ${t('is added')}`;
