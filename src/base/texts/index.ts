import i18next from 'i18next';
import { initReactI18next, useTranslation } from 'react-i18next';

import { keyValue } from '@/platform/keyValue';

import english from './en.json';
import { hindi } from './hi';

export type Language = 'hi' | 'en';

type Values = Record<string, string | number>;

// The English wording is the key: a screen reads as it will be seen, and a wording without
// Hindi text is shown in English instead of as a code. A few keys are misspelt: English corrects them.
// A wording that means different things in two places has a Hindi text for each: `t('Submit', { context: 'report' })`
// reads "Submit_report".
i18next.use(initReactI18next).init({
  lng: 'hi',
  fallbackLng: 'en',
  resources: { hi: { translation: hindi }, en: { translation: english } },
  keySeparator: false,
  nsSeparator: false,
  interpolation: { escapeValue: false },
  react: { useSuspense: false },
  initAsync: false,
});

/** The text of a wording in the current language. */
export const t = (wording: string, values?: Values): string => i18next.t(wording, values ?? {});

/** Marks a wording that is translated later, when it is drawn: the check for Hindi texts finds it. */
export const text = (wording: string): string => wording;

export const currentLanguage = (): Language => (i18next.language === 'hi' ? 'hi' : 'en');

const preference = '@language_pref';

/** Every start and every sign-in begins in Hindi; what the user chose for herself stays kept. */
export const beginInHindi = () => i18next.changeLanguage('hi');

/** Switches every text on the screen. The choice is kept beside, for work that runs without a screen. */
export const setLanguage = async (language: Language): Promise<void> => {
  await i18next.changeLanguage(language);
  await saveLanguagePref(language);
};

export const saveLanguagePref = (language: Language): Promise<void> => keyValue.set(preference, language);

export const getLanguagePref = async (): Promise<Language> =>
  (await keyValue.get(preference)) === 'hi' ? 'hi' : 'en';

/** The current language for a component, which is drawn again when it changes. */
export function useLanguage() {
  const { t: translate } = useTranslation();
  return { language: currentLanguage(), t: translate as typeof t, setLanguage };
}
