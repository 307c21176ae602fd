/** A browser's address of a picked file is lost on reload, so the file is kept as a data URL. */
export async function keepFile(uri: string, _name: string): Promise<string> {
  const blob = await (await fetch(uri)).blob();
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}

export const keptFiles = (): string[] => [];

export async function forgetFile(_uri: string): Promise<void> {}

export async function clearCache(): Promise<void> {}
