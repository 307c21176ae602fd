const WIDTH = 412;
const HEIGHT = 892;
const WIDE = 600;

/**
 * Puts the app into a page as wide as a phone where a mouse moves over a wide window: everything that measures
 * the window or lies over it then keeps to that width. True where it did, and this page has nothing more to do.
 */
export function showInPhoneFrame(): boolean {
  const isWide = window.innerWidth > WIDE && matchMedia('(pointer: fine)').matches;
  if (!isWide || window.top !== window || window.location.pathname !== '/') return false;
  const frame = document.createElement('iframe');
  frame.src = window.location.href;
  frame.title = document.title;
  frame.style.cssText = `width: ${WIDTH}px; height: min(100%, ${HEIGHT}px); margin: auto; border: 0; box-shadow: 0 0 24px #0004`;
  document.body.style.background = '#E4EAE6';
  document.getElementById('root')?.replaceChildren(frame);
  return true;
}
