import { Directory, File, Paths } from 'expo-file-system';

const kept = () => new Directory(Paths.document, 'attachments');

/**
 * Puts a picked file where the phone does not clear it away, for a record that is sent later. The name is
 * the caller's, as "1719999999999_meeting.jpg". Gives the new address.
 */
export async function keepFile(uri: string, name: string): Promise<string> {
  const folder = kept();
  folder.create({ intermediates: true, idempotent: true });
  const target = new File(folder, name);
  await new File(uri).copy(target);
  return target.uri;
}

/** The addresses of all kept files. */
export function keptFiles(): string[] {
  const folder = kept();
  return folder.exists ? folder.list().map(({ uri }) => uri) : [];
}

/** Removes a kept file once the server has it. */
export async function forgetFile(uri: string): Promise<void> {
  const file = new File(uri);
  if (uri.startsWith(kept().uri) && file.exists) file.delete();
}

/** Empties the cache folder. */
export async function clearCache(): Promise<void> {
  for (const entry of Paths.cache.list()) {
    // The app's fonts are copied into the cache when they are first drawn, which may be at this moment.
    if (!entry.name.startsWith('ExponentAsset-')) entry.delete();
  }
}
