/** The text of an answer. `heard` is called at its start and after each piece. */
export async function answerText(response: Response, heard: () => void): Promise<string> {
  heard();
  // A copy is watched: Chromium's tools report a request as aborted, now and then, when its own stream is read.
  const reader = response.clone().body?.getReader();
  const watch = async () => {
    while (reader && !(await reader.read()).done) heard();
  };
  const [text] = await Promise.all([response.text(), watch()]);
  return text;
}
