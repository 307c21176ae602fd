// The app is cross-origin isolated for SQLite, so another site's page can only be embedded without credentials.
const alone = { credentialless: '' };

/** `talks`: the page may use the camera and the microphone, for a conversation. */
export const WebPage = ({ address, talks = false }: { address: string; talks?: boolean }) => (
  <iframe
    {...alone}
    src={address}
    title={address}
    allow={talks ? 'camera; microphone' : undefined}
    style={{ flex: 1, border: 0 }}
  />
);
