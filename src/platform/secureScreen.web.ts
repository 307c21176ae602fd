/** A browser lets nobody forbid it. */
export const enableSecureMode = async (): Promise<void> => {};
