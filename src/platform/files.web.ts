import type { PickedFile } from './documents';

const read = async (uri: string): Promise<Blob> => (await fetch(uri)).blob();

/** A browser keeps no file, and its address of a picked one ends with the page: the address holds the file itself. */
export async function keepFile(uri: string, _name: string): Promise<string> {
  const blob = await read(uri);
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}

export async function forgetFile(_uri: string): Promise<void> {}

export async function appendFile(
  form: FormData,
  field: string,
  file: PickedFile & { name: string },
): Promise<void> {
  form.append(field, new Blob([await read(file.uri)], { type: file.type }), file.name);
}

export async function clearCache(): Promise<void> {}
