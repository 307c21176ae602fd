/** A browser would fall back to a serif font, so the fonts of the phone follow the name. */
export const fontFamily = (name: string): string =>
  `"${name}", Roboto, 'Noto Sans', 'Noto Sans Devanagari', system-ui, sans-serif`;
