import { effectScope } from 'vue';
import { expect, onTestFinished, vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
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
