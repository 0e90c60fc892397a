/*
 * Runs commands through `useCommands` with small `send` functions in place of real requests, and
 * checks what is resolved, which dialogs open and whether the screen is locked. The first group
 * covers a single command: its levels, the question and its confirmed repeat, the options, and
 * failures with their repeat. The second keeps the back office's status apart from the one on the
 * screen, to follow how a lost answer, a cancellation or a decision brings the two together. The
 * last table connects a faked office to see which failures end at the login. Open dialogs are
 * shared by all tests, so they are closed before each one.
 */
import { envelope, messageList } from '@sandbox/replies';
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { ref, shallowRef } from 'vue';
import type { LoadState } from '@/core/office/loads';
import { RequestFailure } from '@/core/office/backOffice';
import { openDialogs } from '@/core/screens/dialogs';
import { goto, isAt } from '@/core/screens/navigation';
import { isLoading } from '@/core/screens/overlays';
import { closePopups } from '@/core/screens/popups';
import { outcomeOf } from '@/core/values/outcome';
import { connectOffice } from '../../tests/unit/office';
import { readDialog } from '../../tests/unit/screens';
import { sendCommand, useCommands } from './commands';
import { catchUp, doubt } from './shown';

beforeEach(() => {
  vi.restoreAllMocks();
  closePopups();
});

/**
 * `toMatchObject` also compares the length of an array, so an expected list of one entry means
 * that no second dialog is open.
 */
const shown = () => openDialogs.map(({ content }) => content);
const answerQuestion = async (button: number) => {
  await vi.waitFor(() => expect(shown()).toMatchObject([{ kind: 'alert', message: 'Sure?' }]));
  openDialogs[0]!.settle(button);
};
/**
 * The places of the buttons in the question's dialog, Cancel first, as `settle` takes them.
 */
const [cancel, ok] = [0, 1];
/**
 * A function, so that the rejection arises when the command is sent. A promise rejected beforehand
 * would count as unhandled.
 */
const lost = () => Promise.reject(new RequestFailure('transport'));

describe('a command', () => {
  test.each([
    ['S', true],
    ['W', true],
    ['I', true],
    ['E', false],
    ['C', false],
  ] as const)('answered at level %s is shown; the screen ends with it: %s', async (level, isDone) => {
    // The same level has to come out of each form: a message list, one whose `Summary` is empty,
    // and an envelope.
    for (const reply of [
      messageList(level, 'So it is.'),
      { ...messageList(level, 'So it is.'), Summary: '' },
      envelope(null, { type: level, text: 'So it is.' }),
    ]) {
      // A new instance for each reply, since `run` does not take back a lock that an earlier reply
      // has set.
      const { run, disableContent } = useCommands();
      expect(await run(async () => reply)).toMatchObject({ level });
      expect(disableContent.value).toBe(isDone);
      // `run` does not wait for the outcome's dialog to be closed, so it is still open here.
      expect(shown()).toMatchObject([{ kind: 'message', level, lines: ['So it is.'] }]);
      closePopups();
    }
  });

  test.each([messageList('CFM', 'Sure?'), envelope(null, { type: 'CFM', text: 'Sure?' })])(
    'is sent again, confirmed, when the user agrees to the question',
    async question => {
      const { run, disableContent } = useCommands();
      const sent: boolean[] = [];
      // Counts over both runs: the first call is asked and declined, the second is asked and
      // agreed to, and the third, the confirmed one, gets "Done."
      const send = async (isConfirmed: boolean) => (
        sent.push(isConfirmed),
        sent.length < 3 ? question : messageList('S', 'Done.')
      );

      // Not awaited yet: it resolves only after the question has been answered.
      const declined = run(send);
      await answerQuestion(cancel);
      expect(await declined).toBeUndefined();
      expect([sent, disableContent.value]).toEqual([[false], false]);

      const agreed = run(send);
      await answerQuestion(ok);
      expect(await agreed).toMatchObject({ level: 'S' });
      expect(sent).toEqual([false, false, true]);
    },
  );

  test('runs alone, its question included', async () => {
    const { run } = useCommands();
    const send = vi.fn(async () => messageList('CFM', 'Sure?'));
    const running = run(send);
    // `isRunning` is set before `run` first waits, so this call returns at once, although no
    // question is open yet. The one below meets the open question.
    await run(send);
    await vi.waitFor(() => expect(openDialogs).toHaveLength(1));
    await run(send);
    await answerQuestion(cancel);
    await running;
    expect(send).toHaveBeenCalledTimes(1);
  });

  test('of which a part was taken leaves the rest to be sent again, and tells which', async () => {
    // Level "W" would lock the screen by default. Here `Success` is false, so the claim that was
    // refused can still be corrected and sent.
    const { run, disableContent } = useCommands({ isTaken: (_, { Success }) => !!Success });
    const reply = {
      ...envelope(null, { type: 'W', text: '1 of 2 claims sent.' }),
      Success: false,
      MessageDetails: [
        { RefId: 7, Type: 'S', Description: 'Sent' },
        { RefId: 8, Type: 'E', Description: 'No receipt' },
      ],
    };
    expect(await run(async () => reply)).toMatchObject({
      details: [
        { type: 'S', ref: '7' },
        { type: 'E', ref: '8' },
      ],
    });
    expect(disableContent.value).toBe(false);
  });

  test("is judged by the screen's own reading, unless it brings one itself", async () => {
    const { run, disableContent } = useCommands<{ HasError: boolean }[]>({
      read: results => outcomeOf({ Success: !results.some(({ HasError }) => HasError) }),
    });
    const send = async () => [{ HasError: false }];
    // Options given to `run` replace the screen's. `outcomeOf` finds no success in a bare array,
    // hence "E", while the screen's own `read` makes "S" of the same reply.
    expect(await run(send, { read: outcomeOf })).toMatchObject({ level: 'E' });
    expect(await run(send, { isTaken: () => false })).toMatchObject({ level: 'S' });
    expect(disableContent.value).toBe(false);
    // The run that locks comes last, because the lock would stay and hide what the two before it
    // have left open.
    await run(send);
    expect(disableContent.value).toBe(true);
  });

  test.each([
    [envelope(null), 0],
    [envelope(null, { type: 'S', text: 'Signed.' }), 1],
    [{ Success: false }, 1],
    ['OK', 1],
  ])('whose success is silent, answered with %j, opens %i dialogs', async (reply, count) => {
    await useCommands({ silentSuccess: true }).run(async () => reply);
    // Silence needs both level "S" and no lines: a success with a text still opens its dialog, and
    // so does a failure without one.
    expect(openDialogs).toHaveLength(count);
  });

  test.each([
    [true, 'danger'],
    [false, 'main'],
  ])("asks with the screen's caption; where it takes something back (%s) the answer looks %s", async (danger, look) => {
    // The caption comes from the screen's options and `danger` from the command's. `run` merges
    // the two before the question is shown.
    const running = useCommands({ confirmText: 'Confirm' }).run(async () => messageList('CFM', 'Sure?'), { danger });
    await vi.waitFor(() =>
      expect(shown()).toMatchObject([{ buttons: [{ text: 'Cancel' }, { text: 'Confirm', look }] }]),
    );
    await answerQuestion(cancel);
    await running;
  });

  // prettier-ignore
  test.each<[string, () => Promise<unknown>, isOnline: boolean, string, mayHaveArrived: boolean]>([
    ['is never answered', lost, true, 'may have arrived', true],
    ['a gateway gives up on', () => Promise.reject(new RequestFailure('status', 504)), true, 'may have arrived', true],
    ['finds no internet', lost, false, 'check the internet connection', true],
    ['meets a foreign certificate', () => Promise.reject(new RequestFailure('certificate')), true, 'not private', false],
    ['is answered with nothing', async () => null, true, 'Something went wrong. Please try again', false],
    ['is answered with an error that says nothing', async () => ({ Summary: 'E' }), true, 'Something went wrong. Please try again', false],
  ])('that %s is said, and can be given again', async (_, send, isOnline, text, mayHaveArrived) => {
    // Two rows send the same lost request; what the browser says about the connection decides
    // which text the user reads.
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline);
    const { run, disableContent } = useCommands();
    await run(send);
    const lines = expect.arrayContaining([expect.stringContaining(text)]);
    await vi.waitFor(() => expect(shown()).toMatchObject([{ level: 'E', lines }]));
    expect([disableContent.value, isLoading.value]).toEqual([false, false]);
    closePopups();

    const again = vi.fn(async () => messageList('S'));
    // Without a `reload`, all runs of this screen share one `Shown`, kept under the key
    // `undefined`. That is how the doubt left by the first run reaches the next. Declining sends
    // nothing and leaves the doubt, so the run below asks again.
    if (mayHaveArrived) {
      await Promise.all([run(again), readDialog('It may have arrived. Send it again?', cancel)]);
      expect(again).not.toHaveBeenCalled();
    }
    const [outcome] = await Promise.all([run(again), mayHaveArrived && readDialog('Send it again?', ok)]);
    expect(outcome).toMatchObject({ level: 'S' });
    // The answer has settled the doubt, so no question comes; one would leave this run waiting.
    // The lock set by the success does not stop it either, as `run` does not look at
    // `disableContent`.
    expect(await run(again)).toMatchObject({ level: 'S' });
  });
});

describe('what the screen shows', () => {
  /** An existing request, as the back office has it and as the screen last heard. */
  function openRequest() {
    const stored = { status: 'QC', failure: undefined as Error | undefined };
    let shownStatus = 'QC';
    // Hands back the failure instead of throwing it, and leaves the status on the screen as it
    // was. `undefined` means that the load succeeded.
    const reload = vi.fn(async () => {
      if (!stored.failure) shownStatus = stored.status;
      return stored.failure;
    });
    const commands = useCommands({ reload, standing: () => shownStatus });
    return { ...commands, stored, reload };
  }
  const send = vi.fn(async () => messageList('S'));
  // `void` matters: Vitest takes a function returned from `beforeEach` for a cleanup and would
  // call the mock after the test.
  beforeEach(() => void send.mockClear());

  test('is asked for after a lost answer until one comes; a command given meanwhile waits for that', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout'] });
    onTestFinished(() => void vi.useRealTimers());
    const { run, stored, reload } = openRequest();
    stored.failure = new RequestFailure('transport');
    await run(lost);
    await vi.advanceTimersByTimeAsync(8000);
    expect(reload).toHaveBeenCalledTimes(3);
    closePopups();

    // The request still cannot be loaded, so the command ends with a dialog before `send` is
    // reached.
    await Promise.all([run(send), readDialog('went wrong')]);
    expect(send).not.toHaveBeenCalled();

    stored.failure = undefined;
    await vi.advanceTimersByTimeAsync(20_000);
    // The asking ends with a load that succeeds. These 20 seconds would have had room for more, as
    // 8 were enough for three.
    expect(reload).toHaveBeenCalledTimes(5);
    await run(send);
    // Still five loads: with the doubt gone, an ordinary command goes out without another one.
    expect([reload.mock.calls.length, send.mock.calls.length]).toEqual([5, 1]);
  });

  test('comes back with the line also when the check before a cancellation has failed', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout'] });
    onTestFinished(() => void vi.useRealTimers());
    const { run, stored, reload } = openRequest();
    stored.failure = new RequestFailure('transport');
    // A `danger` command raises the doubt itself before it is sent, so a failed load stops it
    // although no answer was lost.
    await Promise.all([run(send, { danger: true }), readDialog('went wrong')]);
    stored.failure = undefined;
    await vi.advanceTimersByTimeAsync(4000);
    expect(await reload.mock.results.at(-1)!.value).toBeUndefined();
    // The later load brings only the status up to date. The command that was held back is not sent
    // along with it.
    expect(send).not.toHaveBeenCalled();
  });

  test('stays in doubt when the answer was asked for before the last doubt arose', async () => {
    const answers: ((failure?: Error) => void)[] = [];
    const shown = { reload: vi.fn(() => new Promise<Error | undefined>(answer => answers.push(answer))) };
    // Asks for the first load at once, before the new doubt below. Its answer may be older than
    // that doubt, so a second load must follow before the doubt is cleared.
    const catchingUp = catchUp(shown);
    doubt(shown);
    answers[0]!();
    await vi.waitFor(() => expect(answers).toHaveLength(2));
    expect(shown).toHaveProperty('doubt', expect.anything());
    answers[1]!();
    await catchingUp;
    expect(shown).toHaveProperty('doubt', undefined);
  });

  test('is not asked for again once the back office has refused it', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout'] });
    onTestFinished(() => void vi.useRealTimers());
    const { run, stored, reload } = openRequest();
    // A refusal is an answer too, unlike the "transport" failure above, so repeating the load is
    // given up after one call.
    stored.failure = new RequestFailure('reply', 200);
    await run(lost);
    await vi.advanceTimersByTimeAsync(20_000);
    expect(reload).toHaveBeenCalledTimes(1);
  });

  test('is made sure of before something is taken back: the back office goes by where it stands there', async () => {
    const { run, stored, reload } = openRequest();
    await run(send);
    // An ordinary command needs no load first; the same one with `danger` costs one, and goes out
    // because the status is still "QC".
    expect([reload, send].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
    await run(send, { danger: true });
    expect([reload, send].map(({ mock }) => mock.calls.length)).toEqual([1, 2]);
    closePopups();

    // The screen still shows "QC". The load finds "QR", so the command is held back; now the
    // screen shows "QR" as well, the next load finds no difference, and the third send goes out.
    stored.status = 'QR';
    await Promise.all([run(send, { danger: true }), readDialog('This may have changed meanwhile')]);
    expect(send).toHaveBeenCalledTimes(2);
    await run(send, { danger: true });
    expect(send).toHaveBeenCalledTimes(3);
  });

  test('is nothing to decide on once it stands elsewhere, as after a decision whose answer was lost', async () => {
    const { review, decide, disableContent, stored, reload } = openRequest();
    review({ data: shallowRef(), state: ref<LoadState>('ready'), failure: shallowRef(), renew: reload });
    const post = (isCarriedOut: boolean) =>
      new Promise(resolve =>
        decide('APR', (_, _done, shown) => {
          // The decision takes effect before its answer is lost. In the first round the status
          // stays "QC", so the approver can decide again; in the second the load finds "C" and the
          // screen locks.
          if (isCarriedOut) stored.status = 'C';
          resolve(sendCommand(lost, shown));
        }),
      );
    await post(false);
    await vi.waitFor(() => expect(shown()).toMatchObject([{ level: 'E' }]));
    expect(disableContent.value).toBe(false);
    closePopups();
    await post(true);
    await vi.waitFor(() => expect(JSON.stringify(shown())).toContain('no longer waits for your decision'));
    expect(disableContent.value).toBe(true);
  });
});

test.each([
  [new RequestFailure('status', 401), true, 'alert'],
  [new RequestFailure('status', 403), true, 'alert'],
  [new RequestFailure('reply', 200), true, 'alert'],
  [new RequestFailure('status', 403), false, 'message'],
  [new RequestFailure('status', 500), true, 'message'],
])('after %s, with the session over: %s, one %s says why', async (failure, IsExpired, kind) => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer('Handler/ValidateSession.ashx', () => ({ IsExpired }));
  // Starts away from the login, so that being there at the end shows that the failure led to it.
  await goto('goTabMenu.goHome');
  await useCommands().run(() => Promise.reject(failure));
  await vi.waitFor(() => expect(shown()).toMatchObject([{ kind }]));
  // An alert goes with the login, a message with staying. Status 403 depends on whether the
  // session is over, while 500 stays a message even when it is.
  expect([isAt('goLogin'), isLoading.value]).toEqual([kind === 'alert', false]);
});
