/** The address the app was opened with, before screens wrote theirs into it. */
const startAddress = location.href;

export function restartApplication(): void {
  // With nothing but the part behind "#" changed, the page would not load again. The entry stays the app's own: another
  // one would cost a press of Back more.
  history.replaceState(history.state, '', startAddress);
  location.reload();
}
