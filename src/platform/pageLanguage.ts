/** The phone's screen reader has a language of its own. */
export const setPageLanguage = (_language: string): void => {};
