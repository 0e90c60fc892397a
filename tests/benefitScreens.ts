import { afterEach, onTestFinished, vi } from 'vitest';
import { effectScope } from 'vue';
import type { Load } from '@/core/office/loads';
import { openDialogs } from '@/core/screens/dialogs';

afterEach(() => [...openDialogs].forEach(dialog => dialog.settle()));

/** A benefit screen's controller, once its load has ended. It ends with the test. */
export async function openLoaded<Screen extends { loaded: Load<unknown> }>(controller: () => Screen) {
  const scope = effectScope();
  onTestFinished(() => scope.stop());
  const screen = scope.run(controller)!;
  await untilLoaded(screen);
  return screen;
}

export const untilLoaded = ({ loaded }: { loaded: Load<unknown> }) =>
  vi.waitUntil(() => loaded.state.value !== 'loading', { timeout: 10_000, interval: 5 });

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
