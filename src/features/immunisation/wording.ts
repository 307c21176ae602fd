import { currentLanguage, t } from '@/base/texts';
import { store } from '@/state';

import type { Vaccine } from './vaccination';

/** An entry made on the phone has its English name only: the reference list knows the other. */
export function nameOfVaccine({ vaccineId, vaccineName, vaccineNameHn }: Vaccine): string {
  if (currentLanguage() !== 'hi') return vaccineName ?? '';
  const known = () =>
    store.getState().master.vaccinationsList.find(({ id }) => Number(id) === Number(vaccineId));
  return String(vaccineNameHn || known()?.vaccineNameHn || vaccineName || '');
}

export const sureAbout = (doing: string, vaccine: Vaccine): string =>
  `${t(doing)}  ${nameOfVaccine(vaccine)} ${t('vaccine')}`;

export const isAdded = (vaccine: Vaccine): string => `${nameOfVaccine(vaccine)} ${t('is added')}`;
