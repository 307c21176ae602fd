/** The address from which the browser loaded the app. */
export const ownServer = window.location.origin;
