import { File } from 'expo-file-system';

/** A file of the phone as a part of a form. The phone's requests read its bytes when they are sent. */
export const filePart = async (uri: string, name: string, type: string): Promise<Blob> =>
  ({ name, type, bytes: () => new File(uri).bytes() }) as unknown as Blob;
