import { getDocumentAsync } from 'expo-document-picker';

export interface PickedFile {
  /** Its address on this phone. The phone may remove what lies there: see keepFile. */
  uri: string;
  /** Its MIME type, as "image/jpeg". */
  type: string;
}

/** Lets the user pick one file of the given MIME types. Gives none when she turns back. */
export async function pickDocument(types: string[]): Promise<PickedFile | undefined> {
  const { assets } = await getDocumentAsync({ type: types, multiple: false, copyToCacheDirectory: true });
  const file = assets?.[0];
  return file && { uri: file.uri, type: file.mimeType ?? '' };
}
