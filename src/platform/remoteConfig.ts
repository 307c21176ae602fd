/** The settings that the programme changes for all installed apps at once. */
interface RemoteFlags {
  is_force_update_required: boolean;
  /** The number of the newest build, as text. */
  version_code: string;
}

/** Reads the flags that are published at an address. Fails where they cannot be had. */
export async function fetchRemoteFlags(address: string): Promise<Partial<RemoteFlags>> {
  const response = await fetch(address, { headers: { 'Cache-Control': 'no-cache' } });
  if (!response.ok) throw new Error(`The flags cannot be read: ${response.status}`);
  const flags = await response.json();
  // Whoever publishes the flags may write each as a text.
  const isRequired = !/^(false|0)?$/i.test(String(flags.is_force_update_required ?? ''));
  return { ...flags, is_force_update_required: isRequired };
}
