/** Events between modules that do not import each other. A new topic gets its line here. */
export interface Topics {
  ONLINE_INITIATED: { onlineStatus: true };
  OFFLINE_INITIATED: { offlineStatus: true };
  FORCE_UPDATE: { forceUpdateRequested: true };
  /** The server does not know this session any more: another phone took it over, or it is too old. */
  SESSION_REFUSED: undefined;
  /** A save or a decision has changed what the server would answer. */
  SERVER_CHANGED: undefined;
  /** A record was sent, and no answer came. With an upload, others may wait for it. */
  UNANSWERED: { isUpload: boolean };
  /** What else went unanswered: called after a minute, it gives what the user is to be told. */
  LOOK_LATER: () => Promise<string | undefined>;
  /**
   * A decision that was not answered is known to stand, or somebody else's is, or the record has been changed since.
   */
  DECIDED_LATER: { modeId: number; id: unknown };
  /**
   * A request got no answer: it ended at its time limit, or broke, as with used-up data. Or a gateway has answered in the
   * server's place after a long wait.
   */
  SERVER_SILENT: { wasLong: boolean };
  ROLE_ID: { roleId: number };
  LOGIN_DATA: { loginData: object };
  SHOW_CONTACT: { showModal: true };
}

type Listener = (payload: never) => void;
const listeners = new Map<keyof Topics, Set<Listener>>();

export function publish<Topic extends keyof Topics>(topic: Topic, payload: Topics[Topic]): void {
  for (const listener of [...(listeners.get(topic) ?? [])]) listener(payload as never);
}

/** Calls the listener on every publication, until the returned function is called. */
export function subscribe<Topic extends keyof Topics>(
  topic: Topic,
  listener: (payload: Topics[Topic]) => void,
): () => void {
  const known = listeners.get(topic) ?? new Set();
  listeners.set(topic, known.add(listener));
  return () => {
    known.delete(listener);
  };
}
