import { File } from 'expo-file-system';

/** A file of the phone as a part of a form. The phone's requests read its bytes when they are sent. */
export async function filePart(uri: string, name: string, type: string): Promise<Blob> {
  // A missing file that is only noticed while it is sent looks like a failing network.
  if (!new File(uri).exists) throw new Error('the file is gone');
  return { name, type, bytes: () => new File(uri).bytes() } as unknown as Blob;
}
