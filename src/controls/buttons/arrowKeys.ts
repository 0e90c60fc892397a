const steps: Record<string, number> = { ArrowUp: -1, ArrowLeft: -1, ArrowDown: 1, ArrowRight: 1 };

/** Leads the arrow keys through the buttons of a list, a row of tabs or a choice, however its parts are nested. */
export function moveFocus(event: KeyboardEvent): void {
  const step = steps[event.key];
  const button = event.target as HTMLElement;
  const group = button.closest('[role=listbox], [role=tablist], [role=radiogroup]');
  if (!step || !group) return;
  event.preventDefault();
  const buttons = [...group.querySelectorAll<HTMLElement>('button:not(:disabled)')];
  buttons[buttons.indexOf(button) + step]?.focus();
}
