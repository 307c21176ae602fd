export const CBAC_TILE = 36;

/** The number with which the screens behind the CBAC home return to it. */
export const CBAC_HOME = 21;
