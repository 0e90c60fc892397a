/** Who moves a list wants to see it: the keyboard of its search makes room. */
export function leaveSearch(): void {
  if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur();
}
