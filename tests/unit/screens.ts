import { effectScope } from 'vue';
import { expect, onTestFinished, vi } from 'vitest';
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

/** The name of the state on the screen. */
export const stateShown = () => current.value?.state.name;

export const untilLoaded = (load: { state: { value: string } }) =>
  vi.waitUntil(() => load.state.value !== 'loading', { timeout: 10_000, interval: 5 });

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
