/*
 * Runs a movement screen's controller without its page against a sandbox office, and gives a test
 * what a user could do: enter values, pick an employee, slide to the summary and read it. The
 * office's defaults can be scripted or held back. To shape replies that the screen asks for while
 * it opens, a test has to connect the office first and pass it in, since the screen is handed over
 * only after loading.
 */
import type { Call } from '@sandbox/call';
import { requestRow } from '@sandbox/company/requestRow';
import { requestStore } from '@sandbox/company/requests';
import type { Handler } from '@sandbox/handler';
import { movementKinds } from '@sandbox/movement/kinds';
import { expect, vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import type { MovementScreenParams, MovementVisit } from '@/pages/HRM/EmployeeMovement/shared/form';
import type { Shown } from '@/pages/HRM/EmployeeMovement/shared/summary';
import type { MovementScreen } from '@/pages/HRM/EmployeeMovement/shared/useMovement';
import { acGetCode } from '@/core/values/lookupValues';
import { fieldState } from '@/requests/fields/descriptor';
import { connectOffice, type Office } from './office';
import { picked, readMessages, visit } from './screens';

export const defaultsHandler = 'HRM/HR/MovementView/MMHandler.ashx';
export const [malee, kyaw] = ['10010', '10011'];

/**
 * A missing value stays undefined; one without a code gives the value of its first property.
 */
const textIn = (value?: Shown) => value && ('code' in value ? `<${acGetCode(value.code)}>` : Object.values(value)[0]);

export async function answerQuestion(agrees: boolean): Promise<void> {
  // Only the dialog at the front counts, so a plain message there makes the wait run out.
  await vi.waitFor(() => expect(openDialogs[0]?.content.kind).toBe('alert'));
  openDialogs[0]!.settle(agrees ? 1 : 0);
}

/** Answers the defaults by type; of all other types, the reply holds nothing. */
export const proposes = (office: Office, replies: Record<string, Handler>) =>
  office.answer(defaultsHandler, call => replies[call.field('MMTYPE')]?.(call) ?? {});

/** A reply that comes when the test says so. */
export function heldReply() {
  let resolve!: (reply: object) => void;
  // The promise has to be built first: its executor sets resolve, which would still be undefined
  // if read earlier.
  return { promise: new Promise<object>(settle => (resolve = settle)), resolve };
}

/** With what a list opens the newest movement of an employee. */
export function handOver(office: Office, employeeId: string, more?: MovementScreenParams): MovementScreenParams {
  const [request] = requestStore(office).requestsOf(employeeId, 'MM');
  // The row is made with only a company and a way to pick the international text; the cast hides
  // from the type check whatever else a call has.
  const asker = { company: office.company, say: (international: string) => international } as unknown as Call;
  const item = { ...requestRow(asker, request!) };
  return { modeGet: true, item, transactionID: request!.id, HR01_EmployeeID: employeeId, ...more };
}

/** A movement screen without its page, with the hands of a user on it. */
export async function openMovement<Screen extends MovementScreen>(
  controller: (visit: MovementVisit) => Screen,
  type: string,
  { office, params }: { office?: Office; params?: MovementScreenParams } = {},
) {
  const backOffice = office ?? (await connectOffice({ signedInAs: 'manager' }));
  // What the test gives comes last, so it can replace the type or its menu code.
  const given = { MovementType: type, ESSMenuCode: movementKinds[type]?.menuCode, ...params };
  const screen = visit(() => controller({ params: given }));
  // Any state but loading ends the wait, so this alone does not prove that the load went well.
  await vi.waitFor(() => expect(screen.state.value).not.toBe('loading'));

  const fieldOf = (name: string) =>
    screen.steps.value.flatMap(({ descriptors }) => descriptors).find(field => field.name === name)!;

  function enter(name: string, value: unknown): void {
    // The former value must be read before the model is overwritten, because the screen is told
    // both. Nothing is awaited here, so a test can look at the screen while a reply is pending.
    const former = screen.model.value[name];
    screen.model.value[name] = value;
    screen.changed(name, former);
  }

  return {
    office: backOffice,
    screen,
    enter,
    fieldOf,
    record: () => screen.model.value,
    stateOf: (name: string) => fieldState(fieldOf(name), screen.model.value),
    commands: () => screen.buttons.value.map(({ command }) => command),
    asked: (type: string) => backOffice.sent(defaultsHandler).filter(call => call.field('MMTYPE') === type),

    /** Enters a value, and waits for all that it starts. */
    async change(name: string, value: unknown) {
      enter(name, value);
      await screen.settled();
    },

    async pick(employeeId: string) {
      screen.choice.value.HR01_EmployeeID = picked(employeeId);
      await vi.waitFor(() => expect(screen.employeeState.value).not.toBe('loading'));
      await screen.settled();
    },

    async toSummary() {
      // The count of steps at the start is the limit: with three steps it slides three times at
      // most, so a step that refuses to go on cannot loop forever. What it said then fails the
      // check below.
      for (let left = screen.steps.value.length; left && !screen.isSummary.value; left--) await screen.slideNext();
      expect(readMessages()).toEqual([]);
    },

    /** The summary by label: the old value, if one is shown, and the new one. A code to be named stands in "<>". */
    summary() {
      const { rows, sections } = screen.summary.value;
      const all = [...rows, ...sections.flatMap(section => section.rows)];
      // A label without an old value gives a pair like [undefined, "<A>"]; of two rows with the
      // same label, the later one wins.
      return Object.fromEntries(all.map(({ label, old, now }) => [label, [textIn(old), textIn(now)]]));
    },
  };
}
