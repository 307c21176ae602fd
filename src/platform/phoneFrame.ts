/** A phone is its own frame. */
export const showInPhoneFrame = (): boolean => false;
