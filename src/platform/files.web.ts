/** A browser keeps no file, and its address of a picked one ends with the page: the address holds the file itself. */
export async function keepFile(uri: string, _name: string): Promise<string> {
  const blob = await (await fetch(uri)).blob();
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}

export async function forgetFile(_uri: string): Promise<void> {}

export async function clearCache(): Promise<void> {}
