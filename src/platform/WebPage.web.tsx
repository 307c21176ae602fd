// The app is cross-origin isolated for SQLite, so another site's page can only be embedded without credentials.
const alone = { credentialless: '' };

export const WebPage = ({ address }: { address: string }) => (
  <iframe {...alone} src={address} title={address} style={{ flex: 1, border: 0 }} />
);
