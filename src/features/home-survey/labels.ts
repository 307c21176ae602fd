import type { Language } from '@/base/texts';
import type { Id } from '@/base/values';
import { genders } from '@/forms/options';
import { store } from '@/state';
import { getLabelByIdAndMasters } from '@/state/labels';
import { pickList, type ReferenceName } from '@/state/pickLists';

import type { Survey, SurveyRow } from './record';

export const labelIn = (list: ReferenceName, id: Id | undefined, language: Language) =>
  getLabelByIdAndMasters(pickList(list, store.getState().master[list]), id, language) || undefined;

export type Gendered = Partial<Pick<Survey, 'genderId' | 'genderType' | 'genderTypeHn'>>;

/** Some of the server's lists name the gender without its id. */
export const genderOf = ({ genderId, genderType, genderTypeHn }: Gendered, language: Language): string =>
  getLabelByIdAndMasters(genders, genderId, language) ||
  (language === 'hi' && genderTypeHn) ||
  genderType ||
  '';

type Named = Pick<SurveyRow, 'diseaseId' | 'diseaseName' | 'diseaseNameHn'>;

/** The name of a disease. The server's rows bring it along; for one that is not sent yet, the phone's list has it. */
export const diseaseOf = ({ diseaseId, diseaseName, diseaseNameHn }: Named, language: Language) =>
  (language === 'hi' && diseaseNameHn) || diseaseName || labelIn('diseaseTypesList', diseaseId, language);
