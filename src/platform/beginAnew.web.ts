/**
 * The worker of a browser's database does not recover from an opening that has failed. A new page has a new one, but
 * comes only with a network.
 */
export const beginAnew = (): void => {
  if (navigator.onLine) window.location.reload();
};
