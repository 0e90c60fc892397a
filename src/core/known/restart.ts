/** The address the app was opened with, before screens wrote theirs into it. */
const startAddress = location.href;

export function restartApplication(): void {
  // With nothing but the part behind "#" changed, the page would not load again.
  history.replaceState(null, '', startAddress);
  location.reload();
}
