export const CBAC_TILE = 36;

/** The number with which the screens behind the CBAC home return to it. */
export const CBAC_HOME = 21;

/** Opened under this number, the list of the plain checklists asks for no families and stays empty. */
export const CBAC_EMPTY = 4201;
