/*
 * Plays an approver's decisions against a fake back office and checks three things: what is
 * posted, which dialogs open and whether `disableContent` locks the screen. `openReviewed` keeps
 * the office's record apart from the screen's data, so a change to `stored` shows only after
 * `renew`. `comeBack` triggers such a renewal, and `decide` runs the course of a tap, a wait and a
 * post through `sendCommand`. The last tests work on `useCommands` directly and on what the
 * navigation keeps for Back. Dialogs are shared by all tests, so they have to be closed in
 * between.
 */
import { messageList } from '@sandbox/replies';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { nextTick, ref, shallowRef } from 'vue';
import type { LoadState } from '@/core/office/loads';
import { NothingThere, RequestFailure } from '@/core/office/backOffice';
import { openDialogs } from '@/core/screens/dialogs';
import { goto, gotoPreviousScreen, isAt } from '@/core/screens/navigation';
import { isLoading } from '@/core/screens/overlays';
import { closePopups } from '@/core/screens/popups';
import type { MessageList } from '@/core/values/outcome';
import { comeBack, readDialog } from '../../tests/unit/screens';
import { sendCommand, useCommands } from './commands';
import type { ApprovalDecision } from './handOver';

// `vi.mock` is hoisted above the imports, so the factory has to import the replacement itself.
vi.mock('@/device/returns', async () => (await import('../../tests/unit/screens')).returning);

beforeEach(() => closePopups());

/**
 * The return type `never` lets it stand in for a reply. A failure of kind `transport` leaves open
 * whether the decision arrived.
 */
const lost = (): never => {
  throw new RequestFailure('transport');
};
const shown = () => openDialogs.map(({ content }) => content);

describe('an approver', () => {
  /** A request as the back office has it; what `reply` answers a decision with may change it. */
  function openReviewed(reply: () => MessageList | Promise<MessageList> = () => messageList('S', 'Approved.')) {
    const stored = { status: 'P', amount: 2480.5, failure: undefined as Error | undefined, isHeld: false };
    const data = shallowRef<object>({ status: 'P', amount: 2480.5 });
    // Waits while `isHeld`, so a test can tap in the middle of a renewal. A failure is returned,
    // not thrown, and leaves the old data in place. `SSIDTax` differs with each call, but
    // `contentOf` drops it, so the same status and amount still count as unchanged.
    const renew = vi.fn(async () => {
      await vi.waitUntil(() => !stored.isHeld);
      const SSIDTax = `key ${renew.mock.calls.length}`;
      if (!stored.failure) data.value = { status: stored.status, amount: stored.amount, SSIDTax };
      return stored.failure;
    });
    const commands = useCommands({ standing: () => (data.value as typeof stored).status });
    const state = ref<LoadState>('loading');
    commands.review({ data, state, failure: shallowRef(), renew });
    // The watcher in `review` is not immediate: it takes this change to 'ready' to run the first
    // check.
    state.value = 'ready';
    const post = vi.fn(async () => reply());
    /** Resolves with what the list learns; nothing when nothing was posted. */
    const decide = (meanwhile?: () => unknown) =>
      new Promise<boolean | undefined>(resolve =>
        commands.decide('APR', async (_, done, shown) => {
          // Runs after the tap has stored `seen` and before `sendCommand` asks `isSure`, which is
          // when an approver would write his remark.
          await meanwhile?.();
          const answer = await sendCommand(post, shown);
          resolve(answer && (await done(answer)));
        }),
      );
    /** Closes the sheet that asks for the remark. */
    const giveUp = () => commands.decide('REJ', () => undefined);
    return { ...commands, stored, renew, post, decide, giveUp };
  }
  const lines = () => shown().flatMap(content => (content.kind === 'message' ? content.lines : []));

  test('who taps while the request is asked for anew decides, unless any of it has changed', async () => {
    // With 2480.5 the renewed text equals `seen`, so one post goes out and its success locks the
    // screen: [1, true]. With 22324.5 it differs, so the command is held back: [0, false].
    for (const [amount, isPosted] of [
      [2480.5, true],
      [22_324.5, false],
    ] as const) {
      const { stored, post, decide, disableContent } = openReviewed();
      Object.assign(stored, { amount, isHeld: true });
      comeBack();
      const decision = decide();
      // Loading shows that the command is already waiting in `settle`. Releasing the renewal
      // earlier would test a tap on data that is already known.
      await vi.waitFor(() => expect(isLoading.value).toBe(true));
      stored.isHeld = false;
      if (isPosted) await decision;
      else await readDialog('may have changed meanwhile');
      expect([post.mock.calls.length, disableContent.value]).toEqual([Number(isPosted), isPosted]);
      closePopups();
    }
  });

  test('who writes a remark while the request is corrected behind it sends nothing', async () => {
    const { stored, post, decide, renew } = openReviewed();
    void decide(async () => {
      stored.amount = 22_324.5;
      comeBack();
      await vi.waitFor(() => expect(renew).toHaveBeenCalledOnce());
      // Lets the renewal finish, so that no doubt is left when the command goes on. Only the
      // `seen` of the tap then tells that the amount has changed.
      await new Promise(resolve => setTimeout(resolve));
    });
    await readDialog('may have changed meanwhile');
    expect(post).not.toHaveBeenCalled();
  });

  test('who has read that the request is gone, while he wrote a remark, sends nothing', async () => {
    const { stored, post, decide, disableContent } = openReviewed();
    await decide(async () => {
      stored.failure = new NothingThere();
      comeBack();
      await vi.waitFor(() => expect(disableContent.value).toBe(true));
    });
    // A failed renewal leaves the data as it was, so `standing` still equals `seen`, and it is
    // `isOver` that stops the command. It does so without a message, which is why there is only
    // one line.
    expect(lines()).toEqual(['This request no longer waits for your decision.']);
    expect(post).not.toHaveBeenCalled();
  });

  test('who is refused since somebody else has decided has no buttons left, and reads it once', async () => {
    const { stored, decide, disableContent } = openReviewed(() => messageList('E', 'Somebody has decided already.'));
    await decide();
    expect(disableContent.value).toBe(false);
    // The renewal after the next refusal finds 'R' where 'P' was decided on, and that locks the
    // screen.
    stored.status = 'R';
    expect(await decide()).toBe(false);
    await vi.waitFor(() => expect(disableContent.value).toBe(true));
    // A set, since each of the two refusals may have its own dialog. The line that the request no
    // longer waits must be missing: after an answer, `check` locks without saying so.
    expect(new Set(lines())).toEqual(new Set(['Somebody has decided already.']));
  });

  test.each([
    ['nothing', () => new NothingThere(), true],
    ['a page', () => new RequestFailure('reply', 200), false],
    ['an error', () => new RequestFailure('status', 500), false],
  ])('whose request is answered with %s has nothing to decide: %s', async (_, failure, isOver) => {
    const { stored, renew, disableContent } = openReviewed();
    stored.failure = failure();
    comeBack();
    await vi.waitFor(() => expect(renew).toHaveBeenCalled());
    // Gives `reload` time to act on the failure; otherwise the empty list of lines would prove
    // nothing.
    await new Promise(resolve => setTimeout(resolve));
    expect([disableContent.value, lines()]).toEqual([
      isOver,
      isOver ? ['This request no longer waits for your decision.'] : [],
    ]);
  });

  test('who opens a request that was withdrawn meanwhile reads so, and can try again', async () => {
    const [state, failure] = [ref<LoadState>('loading'), shallowRef<Error>()];
    const { review, disableContent } = useCommands({ standing: () => 'P' });
    review({ data: shallowRef(), state, failure, renew: async () => undefined });
    for (const [cause, expected] of [
      [new RequestFailure('status', 500), []],
      [new NothingThere(), ['This request no longer waits for your decision.']],
    ] as const) {
      state.value = 'loading';
      // Without this tick, 'failed' to 'loading' to 'failed' would fall into one flush, and the
      // watcher would see no change in the second round.
      await nextTick();
      failure.value = cause;
      state.value = 'failed';
      await new Promise(resolve => setTimeout(resolve));
      // Never locked, even when the request is gone: the load failed before anything was shown,
      // and another try may still bring it.
      expect([lines(), disableContent.value]).toEqual([expected, false]);
    }
  });

  test.each([
    ['that has been carried out is not disturbed', 'A', true, []],
    ['and agreed as the first of two neither', 'FA', true, []],
    ['that has not reads that it may have arrived', 'P', false, [expect.stringContaining('may have arrived')]],
  ])('who gets an empty answer to a decision %s', async (_, status, isCarriedOut, expected) => {
    const silence = { Summary: null, CriticalList: [], ErrorList: [], WarningList: [], SuccessList: [], InfoList: [] };
    // The status changes before the empty reply is returned, so the renewal that `isCarriedOut`
    // asks for can tell the cases apart. 'A' and 'FA' differ from the 'P' decided on and count as
    // success; an unchanged 'P' brings the failure message.
    const { stored, decide, disableContent } = openReviewed(() => {
      stored.status = status;
      return silence;
    });
    expect(await decide()).toBe(isCarriedOut);
    await vi.waitFor(() => expect(lines()).toEqual(expected));
    expect(disableContent.value).toBe(isCarriedOut);
  });

  test('who agreed as the first of two has no buttons left when the answer is lost', async () => {
    const { stored, decide, disableContent } = openReviewed(() => {
      stored.status = 'FA';
      return lost();
    });
    // The lost answer leads to a renewal. Since he has decided, `check` compares the status
    // itself, and 'FA' is not 'P'; by stage alone the buttons would stay.
    await decide();
    await vi.waitFor(() => expect(disableContent.value).toBe(true));
  });

  test('who comes back while his decision is under way reads its answer alone, and has no buttons left if that is lost', async () => {
    for (const [status, answer, expected] of [
      ['A', () => messageList('S', 'Approved.'), ['Approved.']],
      ['FA', lost, expect.anything()],
    ] as const) {
      const { stored, decide, disableContent } = openReviewed(async () => {
        stored.status = status;
        comeBack();
        // Leaves time for a renewal to show its message, had the return started one. While
        // loading, the return only marks the data as doubtful, so 'Approved.' stays the only line.
        await new Promise(resolve => setTimeout(resolve, 100));
        return answer();
      });
      await decide();
      expect(lines()).toEqual(expected);
      await vi.waitFor(() => expect(disableContent.value).toBe(true));
      closePopups();
    }
  });

  test('who has not decided yet keeps his buttons when somebody else agrees', async () => {
    const { stored, giveUp, renew, disableContent } = openReviewed();
    // Opening and closing the sheet sets the decision to 'given'. The return has to set it back to
    // 'none', so that stages are compared and 'FA' does not lock the screen.
    giveUp();
    stored.status = 'FA';
    comeBack();
    await renew.mock.results[0]!.value;
    await new Promise(resolve => setTimeout(resolve));
    expect(disableContent.value).toBe(false);
  });
});

test('a decision goes back to the list; what the list answers is shown and ends the screen, and details stay in reach', async () => {
  const { decide, disableContent, errorData } = useCommands();
  const decisions: ApprovalDecision[] = [];
  const ErrorDetail = [
    { MessageTypeText: 'E', ErrorListDetail: [{ EffectiveDate: '2024-01-15', ErrorDetailMessage: 'Closed' }] },
  ];
  // `done` is async but shows the outcome before its first await, so the results can be checked
  // right after `decide`. Without `review` there is no `reload`, hence no renewal after a refusal.
  decide('REJ', (decision, done) => (decisions.push(decision), done({ ...messageList('E', 'Not yet.'), ErrorDetail })));
  expect(errorData.value).toMatchObject([{ HasMessage: true, MessageListType: ErrorDetail }]);
  expect(disableContent.value).toBe(false);
  closePopups();
  // A reply that asks something is not taken as a decision, whatever the options say, so the
  // screen stays open.
  decide('REV', (_, done) => done({ Summary: 'CFM', ConfirmMessage: 'All the same?', WarningList: [] }));
  expect(shown()).toMatchObject([{ kind: 'message', lines: ['All the same?'] }]);
  expect(disableContent.value).toBe(false);
  closePopups();
  // As in the list, what is wrong counts for more than a good summary, and an error is no information.
  for (const reply of [
    { Summary: 'S', ErrorList: [{ Description: 'Not yet.' }] },
    { Summary: 'I', ErrorDetail },
  ]) {
    decide('APR', (_, done) => done(reply));
    expect([shown(), disableContent.value]).toMatchObject([[{ kind: 'message', level: 'E' }], false]);
    closePopups();
  }
  decide('APR', (decision, done) => (decisions.push(decision), done(messageList('S', 'Approved.'))));
  expect([errorData.value, disableContent.value]).toEqual([[], true]);
  decide('REV', decision => decisions.push(decision));
  // Just three of the callbacks push their decision. `isRevise` is there only for 'REV'.
  expect(decisions).toEqual([
    { isApprove: false, isReject: true, approverRemark: '' },
    { isApprove: true, isReject: false, approverRemark: '' },
    { isApprove: false, isReject: false, isRevise: true, approverRemark: '' },
  ]);
});

test('a request that was decided on in the list meanwhile is not offered again on the way back to its screen', async () => {
  // Each call builds the screen anew, while the status first found stays with its place in the
  // history. 'FA' is therefore compared with the kept 'WA' and passes as the same stage; 'A' does
  // not.
  function open(status: string) {
    const state = ref<LoadState>('loading');
    const { review, disableContent } = useCommands({ standing: () => status });
    review({ data: shallowRef(), state, failure: shallowRef(), renew: async () => undefined });
    state.value = 'ready';
    return disableContent;
  }
  await goto('goTabMenu.documentRequest');
  open('WA');
  await goto('goTabMenu.listnotification');
  await gotoPreviousScreen();
  // Another approver has agreed, too.
  const isLocked = open('FA');
  await goto('goTabMenu.listnotification');
  expect(isLocked.value).toBe(false);
  await gotoPreviousScreen();
  // `open` comes first in the array, so the check is already due when `readDialog` starts to look
  // for its message.
  await Promise.all([open('A'), readDialog('no longer waits for your decision')]);
});

test('a request that was decided offers no decision when Back leads to it, but the next one does', async () => {
  // Builds the commands afresh each time, so a lock can only come from what was kept for Back.
  // Going forward to 'NEXT' starts with a new record.
  const isLocked = () => useCommands().disableContent.value;
  await goto('goTabMenu.documentRequest');
  useCommands().decide('APR', (_, done) => done(messageList('S', 'Approved.')));
  await goto('goTabMenu.listnotification');
  await gotoPreviousScreen();
  expect([isAt('goTabMenu.documentRequest'), isLocked()]).toEqual([true, true]);
  await goto('goTabMenu.documentRequest', { params: { transactionID: 'NEXT' } });
  expect(isLocked()).toBe(false);
});
