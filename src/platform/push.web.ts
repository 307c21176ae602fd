/** A browser has no push service here: notifications come over the socket while the app is open. */
export const push = {
  register: async (): Promise<string | undefined> => '',
  watchTaps: (_listener: () => void) => () => {},
  forget: async (): Promise<void> => {},
};
