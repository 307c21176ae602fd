/** The text of an answer, read piece by piece. `heard` is called at its start and after each piece. */
export async function answerText(response: Response, heard: () => void): Promise<string> {
  heard();
  const reader = response.body?.getReader();
  if (!reader) return response.text();
  const pieces: Uint8Array[] = [];
  for (let piece = await reader.read(); !piece.done; piece = await reader.read()) {
    pieces.push(piece.value);
    heard();
  }
  // The pieces are decoded together: one may end within a letter, and the phone decodes a stream far more slowly.
  const bytes = new Uint8Array(pieces.reduce((sum, { length }) => sum + length, 0));
  let filled = 0;
  for (const piece of pieces) {
    bytes.set(piece, filled);
    filled += piece.length;
  }
  return new TextDecoder().decode(bytes);
}
