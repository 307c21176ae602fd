// Without cookies and storage of its own, a page may stand inside one that shares memory with its workers.
const alone = { credentialless: '' };

export const WebPage = ({ address }: { address: string }) => (
  <iframe {...alone} src={address} title={address} style={{ flex: 1, border: 0 }} />
);
