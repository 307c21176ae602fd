import type { PickedFile } from './documents';

/** A browser opens no "data:" address in a tab, but it does open the same content as a blob. */
export async function showFile({ uri, type }: PickedFile): Promise<void> {
  const content = await (await fetch(uri)).arrayBuffer();
  // The tab has the app's origin, and XML can hold scripts.
  const blob = new Blob([content], { type: type === 'text/xml' ? 'text/plain' : type });
  if (!window.open(URL.createObjectURL(blob))) throw new Error('the browser opened no tab');
}
