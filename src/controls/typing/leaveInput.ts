/**
 * Ends the typing: the keyboard goes, and an input that writes its value when it is left does so now.
 * On an iPhone a tap on a button does not take the focus from it.
 */
export function leaveInput(): void {
  const focused = document.activeElement;
  if (focused instanceof HTMLInputElement || focused instanceof HTMLTextAreaElement) focused.blur();
}

export function afterTyping<Result>(action: () => Result): Result {
  leaveInput();
  return action();
}
