/** The address from which the browser loaded the app. */
export const home = window.location.origin;
