import { isPhone } from '@/device/platform';
import { overlayStatusBar, plainStatusBar } from '@/device/statusBar';
import { current, onVisit } from './navigation';

function drawOver(isOver: boolean): void {
  if (!isPhone()) return;
  document.body.classList.toggle('statusbar-overlay', isOver);
  void (isOver ? overlayStatusBar() : plainStatusBar()).catch(() => undefined);
}

/** Draws the status bar over the page on the screens made for it, or on any when forced; else above the page. */
export function setOverlayStatusBar(on: boolean, force = false): void {
  drawOver(on && (force || !!current.value?.state.underStatusBar));
}

onVisit(({ state }) => drawOver(!!state.underStatusBar));
