import { File, Paths } from 'expo-file-system';
import { printToFileAsync } from 'expo-print';
import { shareAsync } from 'expo-sharing';

/** Makes a PDF of a page and offers it to be opened, kept or sent. Texts in the page go through `escapeHtml`. */
export async function sharePdf(html: string, name: string): Promise<void> {
  const { uri } = await printToFileAsync({ html });
  const named = new File(Paths.cache, `${name.replace(/[^\w\u0900-\u097F-]+/g, '_')}.pdf`);
  if (named.exists) named.delete();
  await new File(uri).copy(named);
  await shareAsync(named.uri, { mimeType: 'application/pdf', dialogTitle: name });
}
