/** A browser cannot block screenshots. */
export const enableSecureMode = async (): Promise<void> => {};
