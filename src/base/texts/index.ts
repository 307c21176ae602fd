import i18next from 'i18next';

import { keyValue } from '@/platform/keyValue';
import { setPageLanguage } from '@/platform/pageLanguage';

import { shownValue } from '../shownValue';

import english from './en.json';
import { hindi } from './hi';

export type Language = 'hi' | 'en';

type Values = Record<string, string | number>;

// The English wording is the key: a screen reads as it will be seen, and a wording without
// Hindi text is shown in English instead of as a code. A few keys are misspelt: English corrects them.
// A wording that means different things in two places has a Hindi text for each: `t('Submit', { context: 'report' })`
// reads "Submit_report".
i18next.init({
  lng: 'hi',
  fallbackLng: 'en',
  resources: { hi: { translation: hindi }, en: { translation: english } },
  keySeparator: false,
  nsSeparator: false,
  interpolation: { escapeValue: false },
  initAsync: false,
});

// Screens ask for the same texts at each drawing.
const known = new Map<string, string>();

/** The text of a wording in the current language. */
export function t(wording: string, values?: Values): string {
  if (values) return i18next.t(wording, values);
  const found = known.get(wording) ?? i18next.t(wording);
  known.set(wording, found);
  return found;
}

/** Adds the Hindi texts of features. */
export function addHindi(texts: Readonly<Record<string, string>>): void {
  i18next.addResourceBundle('hi', 'translation', texts, false, true);
  known.clear();
}

/** Marks a wording that is translated later, when it is drawn: the check for Hindi texts finds it. */
export const text = (wording: string): string => wording;

export const currentLanguage = (): Language => (i18next.language === 'hi' ? 'hi' : 'en');

const preference = '@language_pref';

/** Every start and every sign-in begins in Hindi; the saved preference is left as it is. */
export const beginInHindi = () => i18next.changeLanguage('hi');

/** Switches every text on the screen, and saves the choice for background work. */
export const setLanguage = async (language: Language): Promise<void> => {
  await i18next.changeLanguage(language);
  await saveLanguagePref(language);
};

export const saveLanguagePref = (language: Language): Promise<void> => keyValue.set(preference, language);

/** No caller in the app: take `currentLanguage`. */
export const getLanguagePref = async (): Promise<Language> =>
  (await keyValue.get(preference)) === 'hi' ? 'hi' : 'en';

// A new `t` for each language, so that memoised values that depend on it are computed again.
const speak = () => ({
  language: currentLanguage(),
  t: ((wording, values) => t(wording, values)) as typeof t,
  setLanguage,
});
const spoken = shownValue<ReturnType<typeof speak>>();
const beginToSpeak = () => {
  known.clear();
  setPageLanguage(currentLanguage());
  spoken.set(speak());
};
beginToSpeak();
i18next.on('languageChanged', beginToSpeak);

/** The current language for a component, which is drawn again when it changes. Every text on a screen asks for it. */
export const useLanguage = () => spoken.use()!;

type Named = string | null | undefined;

/** What the server names in both languages: in Hindi on a Hindi screen, where it has that. */
export const inLanguage = (language: string, english: Named, hindi: Named): string =>
  (language === 'hi' && hindi) || (english ?? '');
