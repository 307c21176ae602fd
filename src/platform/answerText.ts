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
  // Decoded at once: a piece may end within a letter, and the phone's decoder is much slower on a stream.
  const bytes = new Uint8Array(pieces.reduce((sum, { length }) => sum + length, 0));
  let filled = 0;
  for (const piece of pieces) {
    bytes.set(piece, filled);
    filled += piece.length;
  }
  return new TextDecoder().decode(bytes);
}
