/** Only the desktop browser shows the app in a phone-sized frame. */
export const showInPhoneFrame = (): boolean => false;
