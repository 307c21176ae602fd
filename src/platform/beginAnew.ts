/** A phone's database can be opened again as it is. */
export const beginAnew = (): void => {};
