const listeners: (() => boolean)[] = [];

export function onBackKey(listener: () => boolean): () => void {
  listeners.unshift(listener);
  return () => void listeners.splice(listeners.indexOf(listener), 1);
}

const INSIDE = 'inside the app';

/** What lies over the screen hears the phone's key as the browser's Escape. */
function closeModal(): boolean {
  if (!document.querySelector('[aria-modal=true]')) return false;
  document.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape' }));
  return true;
}

/** The browser's back key stands in for the phone's: the app keeps one entry of the history for it to leave. */
export function takeBackKey(stepBack: () => boolean): () => void {
  // Browsers skip entries that a page has made before anybody touched it.
  const enter = () => history.state !== INSIDE && history.pushState(INSIDE, '');
  const pressed = () => {
    if (history.state === INSIDE) return;
    const isTaken = closeModal() || [...listeners].some((listener) => listener()) || stepBack();
    history.go(isTaken ? 1 : -1);
  };
  window.addEventListener('click', enter, true);
  window.addEventListener('popstate', pressed);
  return () => {
    window.removeEventListener('click', enter, true);
    window.removeEventListener('popstate', pressed);
  };
}
