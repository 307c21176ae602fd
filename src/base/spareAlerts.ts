// The programme's names beside its alerts that nothing in this app calls. They stay for code outside it, through
// `alerts.ts`.
import { settings } from './settings';

export const APP_ENV = settings.ENVIRONMENT;

/** Whether a value counts as not given: absent, an empty text, 0 or false. */
export const isNullOrUndefined = (value: unknown): boolean =>
  value === undefined || value === null || value === '' || value === 0 || value === false;
