import { filePart } from '@/platform/filePart';

export interface PickedFile {
  /** Where the picker left it. */
  uri: string;
  mimeType: string;
}

const types: Record<string, { id: number; ending: string }> = {
  'image/jpg': { id: 1, ending: 'jpg' },
  'image/jpeg': { id: 2, ending: 'jpeg' },
  'image/png': { id: 3, ending: 'png' },
};

/**
 * The form in which files travel: the fields of its kind, what type of file it is, and the file under a
 * name that tells its purpose.
 */
export async function uploadForm(
  fields: Record<string, string | number | boolean>,
  file: PickedFile,
  purpose: string,
): Promise<FormData> {
  const { id, ending } = types[file.mimeType] ?? { id: 4, ending: 'pdf' };
  const form = new FormData();
  const all = { ...fields, fileTypeId: fields.fileTypeId ?? id, mimeType: file.mimeType };
  for (const [name, value] of Object.entries(all)) {
    form.append(name, String(value));
  }
  const name = `${Date.now()}_${purpose}.${ending}`;
  form.append('file', await filePart(file.uri, name, file.mimeType));
  return form;
}
