import { effectScope } from 'vue';
import { expect, onTestFinished, vi } from 'vitest';
import type { Load } from '@/core/office/loads';
import { openDialogs } from '@/core/screens/dialogs';
import { current } from '@/core/screens/navigation';
import { closePopups } from '@/core/screens/popups';

/** Runs a controller as its page would, until the test ends or `leave` is called. */
export function visit<Screen extends object>(controller: () => Screen) {
  const scope = effectScope();
  const leave = () => scope.stop();
  onTestFinished(() => void (leave(), closePopups()));
  return Object.assign(scope.run(controller)!, { leave });
}

/** Waits for a dialog that holds a text, and ends it: by the button at that position, or as Back does. */
export async function readDialog(text: string, button?: number) {
  await vi.waitFor(() => expect(JSON.stringify(openDialogs[0]?.content ?? null)).toContain(text));
  const { content, settle } = openDialogs[0]!;
  settle(button);
  return content;
}

/** The user leaves the app for a while, and comes back to it. For tests that mock `@/device/returns` with `returning`. */
export const comeBack = () => returns.forEach(run => run());
const returns = new Set<() => void>();
export const returning = { onReturn: (run: () => void) => (returns.add(run), () => void returns.delete(run)) };

export const stateShown = () => current.value?.state.name;

export const untilLoaded = (load: { state: { value: string } }) =>
  vi.waitUntil(() => load.state.value !== 'loading', { timeout: 10_000, interval: 5 });

/** A screen's controller, once its load has ended. */
export async function openLoaded<Screen extends { loaded: Load<unknown> }>(controller: () => Screen) {
  const screen = visit(controller);
  await untilLoaded(screen.loaded);
  return screen;
}

export const commandsOf = ({ buttons }: { buttons: { value: { command: string }[] } }) =>
  buttons.value.map(({ command }) => command);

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

/** What each open dialog says; of one without a text, its kind. */
export const said = () =>
  openDialogs.map(({ content }) =>
    'lines' in content ? content.lines.join() : 'message' in content ? content.message : content.kind,
  );

/** What the open dialogs say; they are closed. */
export function readMessages(): string[] {
  const texts = said();
  closePopups();
  return texts;
}

/** A lookup's value. */
export const picked = (Code: string, more = {}) => JSON.stringify([{ Code, Desc: Code, ...more }]);
