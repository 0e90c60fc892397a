import type { Call } from '@sandbox/call';
import { expect, vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import { closePopups } from '@/core/screens/popups';
import type { StateParams } from '@/core/screens/states';
import { fieldsIn } from '@/pages/HRM/EmployeeProfile/editor/fields';
import type { Editor, EditorForm } from '@/pages/HRM/EmployeeProfile/editor/useEditor';
import type { OpenRecord } from '@/requests/fields/descriptor';
import type { Office } from './office';
import { visit } from './screens';

/** Lets a test bend what a path answers from now on. */
export function bendReplies<Reply>(path: string, bend: (reply: Reply) => unknown): void {
  const ask = globalThis.fetch;
  globalThis.fetch = async (address, init) => {
    const response = await ask(address, init);
    if (!String(address).includes(path)) return response;
    const reply = await response.json();
    await bend(reply);
    return Response.json(reply);
  };
}

/** What the dialog in front says; it is closed. */
export function said(): string {
  const content = openDialogs.at(-1)?.content;
  closePopups();
  return content?.kind === 'message' ? `${content.level} ${content.lines.join(' ')}` : '';
}

/** Opens a profile editor without its page, and does in it what the page would. */
export async function visitEditor<Form extends EditorForm>(
  office: Office,
  controller: (params: StateParams) => Editor<Form>,
  params = {},
) {
  const editor = visit(() => controller({ params }));
  await vi.waitFor(() => expect(editor.load.state.value).not.toBe('loading'), 5000);
  const form = () => editor.form.value!;
  const list = (key: string) => form().tabs.find(tab => tab.key === key)!.list!;

  function fieldOf(row: OpenRecord, name: string) {
    const groups = form().tabs.flatMap(({ part, list }) =>
      part?.record === row ? part.groups : list?.rows().includes(row) ? list.groups : [],
    );
    return fieldsIn(groups).find(field => field.name === name)!;
  }

  return {
    editor,
    form,
    list,
    fieldOf,
    buttons: () => editor.buttons.value.map(({ command, disabled }) => (disabled ? `(${command})` : command)).join(' '),

    /** The user's own changes, one after the other. */
    enter(row: OpenRecord, values: OpenRecord): void {
      for (const [name, value] of Object.entries(values)) {
        const former = row[name];
        row[name] = value;
        fieldOf(row, name).onChange?.(row, former);
      }
    },

    /** Runs a command, and tells what the user is told. */
    async run(command = 'SUB'): Promise<string> {
      await editor.btnCommand(command);
      await vi.waitUntil(() => openDialogs.length, 5000);
      return said();
    },

    /** The rows of the last command under a name. */
    sent: (path: string, name: string) => (office.sent(path).at(-1) as Call).body[name] as OpenRecord[],
  };
}
