import { StatusBar } from '@capacitor/status-bar';
import { isUnderStatusBar } from '../statusBar';

/** The corner of an element within the page, once no transition moves it any more. */
function cornerOf(element: HTMLElement): { x: number; y: number } {
  const { offsetLeft, offsetTop, offsetParent } = element;
  const { x, y } = offsetParent instanceof HTMLElement ? cornerOf(offsetParent) : { x: 0, y: 0 };
  return { x: x + offsetLeft, y: y + offsetTop };
}

/** Where a native window covers an element, from the corner of the screen. The page may begin below the status bar. */
export async function placeOver(element: HTMLElement) {
  const { offsetWidth: width, offsetHeight: height } = element;
  const { x, y } = cornerOf(element);
  const { height: bar } = await StatusBar.getInfo();
  // Where the page reaches up to the edge, it is the keyboard that takes from its height.
  const above = isUnderStatusBar() ? 0 : Math.min(bar, Math.max(0, screen.height - innerHeight));
  return { x: Math.round(x), y: Math.round(y + above), width, height };
}

/** Tells when an element may have got another place. Returns the function that ends it. */
export function onPlaceChange(element: HTMLElement, change: () => void): () => void {
  const observer = new ResizeObserver(change);
  observer.observe(element);
  addEventListener('resize', change);
  return () => {
    observer.disconnect();
    removeEventListener('resize', change);
  };
}
