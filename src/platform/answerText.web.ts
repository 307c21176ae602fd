/** The text of an answer. `heard` is called at its start and after each piece. */
export async function answerText(response: Response, heard: () => void): Promise<string> {
  heard();
  // The copy's stream is read: Chromium's tools now and then report a request as aborted when its own is.
  const reader = response.clone().body?.getReader();
  const watch = async () => {
    while (reader && !(await reader.read()).done) heard();
  };
  const [text] = await Promise.all([response.text(), watch()]);
  return text;
}
