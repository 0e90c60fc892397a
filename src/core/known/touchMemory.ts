import { isRecent } from '../values/recent';

/** How long a touch counts as the user being there, which keeps the session alive. */
const memory = 60_000;

let lastTouch = -Infinity;

export function onDeviceTouchEnd(): void {
  lastTouch = Date.now();
}

export function lastInteract(): 0 | 1 {
  return isRecent(lastTouch, memory) ? 1 : 0;
}
