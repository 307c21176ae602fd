import { settings } from './settings';
import { shownValue } from './shownValue';

export { APP_ENV, isNullOrUndefined } from './spareAlerts';

export const APP_NAME = settings.APP_NAME;

type Action = (() => void) | null;

interface AlertButton {
  label: string;
  onPress?: Action;
}

interface AppAlert {
  title: string;
  message: string;
  /** The declining one first, the confirming one last. */
  buttons: readonly AlertButton[];
  /** Concerns the app itself, whatever screen is open. */
  isOfApp?: true;
}

// Time for a closing screen, or for the alert before, to be gone: a second tap on a button must not
// answer a question that nobody has read.
const pause = 300;
let waiting: AppAlert[] = [];
/** What is on its way to the screen. */
const coming = new Set<AppAlert>();
/** How often all screens were closed. */
let closings = 0;

export const shownAlert = shownValue<AppAlert>();

function showNext(): void {
  if (!shownAlert.get()) shownAlert.set(waiting.shift());
}

/** Whether the second tap of two has asked what the first did. Left out, a question counts as cancelled. */
const asksTheSame = (one: AppAlert | undefined, { title, message, buttons }: AppAlert): boolean =>
  buttons.length > 1 &&
  !buttons[0]?.onPress &&
  one?.message === message &&
  one.title === title &&
  one.buttons.length > 1;

/** Shows an alert with buttons of its own; everything in it is translated by the caller. */
export function showAlert(alert: AppAlert): void {
  const begun = closings;
  // The last press counts: the question may be about another record.
  for (const one of coming) if (asksTheSame(alert, one)) coming.delete(one);
  coming.add(alert);
  setTimeout(() => {
    if (!coming.delete(alert)) return;
    if ([shownAlert.get(), ...waiting].some((one) => asksTheSame(one, alert))) return;
    waiting.push(...(begun === closings ? [alert] : [alert].flatMap(withoutScreen)));
    showNext();
  }, pause);
}

/** Whether there is something to read that no press may overtake: on a slow phone it comes well after her next one. */
export const isAlertDue = (): boolean => coming.size + waiting.length > 0 || !!shownAlert.get();

/** What is left of an alert whose screen has closed: its news. A question has lost its sense. */
const withoutScreen = (alert: AppAlert): AppAlert[] => {
  if (alert.isOfApp) return [alert];
  return alert.buttons.length > 1
    ? []
    : [{ ...alert, buttons: alert.buttons.map(({ label }) => ({ label })) }];
};

/** All screens have closed, as for a new sign-in: what alerts would lead to from them is not to be reached any more. */
export function leaveScreens(): void {
  closings += 1;
  waiting = waiting.flatMap(withoutScreen);
}

/** Closes the alert and runs the button's action. */
export function answer(alert: AppAlert, button: AlertButton): void {
  if (shownAlert.get() !== alert) return;
  shownAlert.set(undefined);
  setTimeout(showNext, pause);
  button.onPress?.();
}

/** An alert with two buttons of fixed wording. */
export const question =
  (decline: string, confirm: string) =>
  (message: string, onConfirm?: Action, onDecline?: Action, title = APP_NAME): void =>
    showAlert({
      title,
      message,
      buttons: [
        { label: decline, onPress: onDecline },
        { label: confirm, onPress: onConfirm },
      ],
    });

// Every message is translated by the caller; the labels of the buttons stay English.

export const AppOkAlert = (message: string | number, onOk?: Action, label = 'OK', title = APP_NAME): void =>
  showAlert({ title, message: String(message), buttons: [{ label, onPress: onOk }] });

export const AppForceUpdateAlert = (
  message: string | number,
  onUpdate?: Action,
  label = 'Update',
  title = 'New version available',
): void =>
  showAlert({ title, message: String(message), buttons: [{ label, onPress: onUpdate }], isOfApp: true });

export const AppOkCancelAlert = question('Cancel', 'OK');
export const AppContinueCancelAlert = question('Cancel', 'Continue');
export const AppYesNoAlert = question('NO', 'YES');

export const AppTwoButtonBackAlert = (
  message: string,
  decline: string,
  confirm: string,
  onConfirm?: Action,
  title?: string,
): void => question(decline, confirm)(message, onConfirm, undefined, title);

// These three have no caller in the app, and stay for code outside it.

export const AppAlertLoginError = (message: string, title?: string): void =>
  AppOkAlert(message, undefined, undefined, title);

export const AppYesCallAlert = question('CANCEL', 'OK');

export const AppBackAlert = (message: string, navigation: { goBack(): void }, title?: string): void =>
  AppOkCancelAlert(message, () => navigation.goBack(), undefined, title);
