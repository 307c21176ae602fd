/** The worker of a browser's database does not recover from an opening that has failed. A new page has a new one. */
export const beginAnew = (): void => window.location.reload();
