import { StatusBar } from '@capacitor/status-bar';
import { platform } from '../platform';

/** The corner of an element within the page, once no transition moves it any more. */
function cornerOf(element: HTMLElement): { x: number; y: number } {
  const { offsetLeft, offsetTop, offsetParent } = element;
  const { x, y } = offsetParent instanceof HTMLElement ? cornerOf(offsetParent) : { x: 0, y: 0 };
  return { x: x + offsetLeft, y: y + offsetTop };
}

/**
 * Where a native window covers an element. The page may begin below the status bar; and while an iPhone counts from
 * the corner of its screen, an Android counts from the middle.
 */
export async function placeOver(element: HTMLElement) {
  const { offsetWidth: width, offsetHeight: height } = element;
  const { x, y } = cornerOf(element);
  const { height: bar } = await StatusBar.getInfo();
  const top = y + Math.min(bar, Math.max(0, screen.height - innerHeight));
  const [toMiddle, downToMiddle] =
    platform() === 'android' ? [(screen.width - width) / 2, (screen.height - height) / 2] : [0, 0];
  return { x: Math.round(x - toMiddle), y: Math.round(top - downToMiddle), width, height };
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
