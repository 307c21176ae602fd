import { shownValue } from './shownValue';

const readingTime = 3500;
let end: ReturnType<typeof setTimeout>;

export const shownToast = shownValue<string>();

/** Set while a screen is in front whose lower end must stay readable. */
export const toastAtTop = shownValue<boolean>();

/** Shows a short text at the bottom of the screen for a moment. The caller translates it. */
export function showToast(message: string): void {
  clearTimeout(end);
  shownToast.set(message);
  end = setTimeout(() => shownToast.set(undefined), readingTime);
}
