import { fileTypeOf, type PickedFile } from '@/base/fileTypes';
import { filePart } from '@/platform/filePart';

/** The fields of an upload. Pairs are sent just as they stand, where the server wants an order, or one name twice. */
export type UploadFields = Record<string, unknown> | [name: string, value: unknown][];

/**
 * The form in which files travel: the fields of its kind, what type of file it is, and the file under a
 * name that tells its purpose. A field without a value is left out.
 */
export async function uploadForm(fields: UploadFields, file: PickedFile, purpose: string): Promise<FormData> {
  const { id, ending = 'unknown' } = fileTypeOf(file.type) ?? {};
  const form = new FormData();
  const parts = Array.isArray(fields)
    ? fields
    : Object.entries({ ...fields, fileTypeId: fields.fileTypeId ?? id, mimeType: file.type });
  for (const [name, value] of parts) {
    if (value !== undefined && value !== null) form.append(name, String(value));
  }
  form.append('file', await filePart(file.uri, `${Date.now()}_${purpose}.${ending}`, file.type));
  return form;
}
