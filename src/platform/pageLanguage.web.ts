/** Tells a screen reader in which language to read the page. */
export function setPageLanguage(language: string): void {
  document.documentElement.lang = language;
}
