import { afterEach } from 'vitest';
import type { Load } from '@/core/office/loads';
import { openDialogs } from '@/core/screens/dialogs';
import { untilLoaded, visit } from './screens';

afterEach(() => [...openDialogs].forEach(dialog => dialog.settle()));

/** A benefit screen's controller, once its load has ended. It ends with the test. */
export async function openLoaded<Screen extends { loaded: Load<unknown> }>(controller: () => Screen) {
  const screen = visit(controller);
  await untilLoaded(screen.loaded);
  return screen;
}

/** The lines of the newest message. */
export function lastSaid(): string[] {
  const content = openDialogs.at(-1)?.content;
  return content?.kind === 'message' ? content.lines : [];
}

/** Agrees to the question that an action asks. */
export async function agreeTo(action: Promise<unknown>): Promise<void> {
  openDialogs.at(-1)!.settle(1);
  await action;
}

export const commandsOf = ({ buttons }: { buttons: { value: { command: string }[] } }) =>
  buttons.value.map(({ command }) => command);
