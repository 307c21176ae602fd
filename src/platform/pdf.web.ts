/** A browser makes the PDF in its print dialog. */
export function sharePdf(html: string, name: string): Promise<void> {
  document.getElementById('printed')?.remove();
  const frame = Object.assign(document.createElement('iframe'), { id: 'printed', title: name, srcdoc: html });
  // No script in the page runs.
  frame.setAttribute('sandbox', 'allow-same-origin allow-modals');
  frame.style.cssText = 'position: fixed; width: 0; height: 0; border: 0';
  return new Promise((resolve) => {
    frame.onload = () => {
      frame.contentWindow?.print();
      resolve();
    };
    document.body.append(frame);
  });
}
