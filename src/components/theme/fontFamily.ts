/** The phone falls back to its own font by itself where no font bears the name. */
export const fontFamily = (name: string): string => name;
