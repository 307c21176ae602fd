/** A picked file as a part of a form. */
export const filePart = async (uri: string, name: string, type: string): Promise<Blob> =>
  new File([await (await fetch(uri)).blob()], name, { type });
