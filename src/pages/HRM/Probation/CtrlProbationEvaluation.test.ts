/*
 * Runs the screen of one employee's probation against a simulated office, mostly by losing,
 * holding or refusing a single reply. `open` signs in, lets a test arrange its disturbance,
 * creates the screen and waits until the first loads have settled. A test then gives commands by
 * their codes, answers the dialogs that come up, and checks both what the office was sent and what
 * the screen still shows. The mocks for the browser and the password question hold for the whole
 * module, so calls to `opened` are read through the last one.
 */
import { expect, test, vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import { loseAnswer } from '../../../../tests/unit/line';
import { visitList } from '../../../../tests/unit/lists';
import { connectOffice } from '../../../../tests/unit/office';
import { answerDialog, holdNext, interceptNext, loseNext, sentIn } from '../../../../tests/unit/probation';
import { CtrlProbationEvaluation } from './CtrlProbationEvaluation';

/**
 * `vi.mock` is moved above the imports, so the function its factory uses has to be hoisted as
 * well; a plain constant would not be set yet.
 */
const opened = vi.hoisted(() => vi.fn<(address: string) => Promise<boolean>>(async () => true));
vi.mock('@/device/windows', async original => ({ ...(await original<object>()), openSystemBrowser: opened }));
vi.mock('@/controls/downloadPassword', () => ({ askDownloadPassword: async () => 'chosen' }));

const commands = 'K5/SysView/SubmitProbationEvaluateHandler.ashx';

/**
 * `before` runs once the office is connected but ahead of the screen's creation, because the
 * screen sends its first requests as soon as it exists.
 */
async function open(signedInAs: string, params: object, before?: () => void) {
  const office = await connectOffice({ signedInAs });
  office.switches.untidy = true;
  before?.();
  const screen = visitList(() => CtrlProbationEvaluation({ params: { params } })).list;
  // "failed" counts as settled too, so a test of a broken load can wait with the same function.
  const settled = () => vi.waitFor(() => expect(screen.state.value).not.toBe('loading'));
  await settled();
  // "EVA" itself only sets the period; the wait covers the form load that follows from it.
  async function evaluate() {
    await screen.btnCommand('EVA');
    await settled();
    return screen.form.value!;
  }
  return { office, screen, settled, evaluate, offered: () => screen.buttons.value.map(({ command }) => command) };
}

test('a load that fails is tried again, under the code of the opener', async () => {
  const { office, screen, offered } = await open('admin', { EmployeeID: '20010', ScreenCode: 'HRM0000072' }, () =>
    loseNext('ProbationSign'),
  );
  // Only the signature was lost, but the state covers both loads of this mode, so one failure
  // fails the screen and takes away the buttons.
  expect([screen.state.value, offered()]).toEqual(['failed', []]);
  await screen.retry();
  // Matching an array also checks its length: the lost request is not among the sent ones, only
  // the repeated one is.
  expect(sentIn(office, 'ProbationSign')).toMatchObject([{ ScreenCode: 'HRM0000072', IsSummaryMode: true }]);
  expect(screen.buttons.value).toMatchObject([{ command: 'EVA' }, { command: 'SIGN', disabled: true }]);
});

test('without the detail there is no period to evaluate', async () => {
  const { screen, offered } = await open('manager', { EmployeeID: '10039' }, () =>
    interceptNext('ProbationDetail', async () => Response.json({ Success: false })),
  );
  // A reply without data is an answer, not a failure. The screen is ready, but "EVA" needs the
  // detail and is not offered.
  expect([screen.state.value, offered()]).toEqual(['ready', []]);
});

test('the form of a period that was left never lands on the next', async () => {
  const { office, screen, settled, evaluate } = await open('manager', { EmployeeID: '10039' });
  await evaluate();
  // The next form request is the one for period 1. Its answer is kept back until period 3 has been
  // loaded again, so that it arrives last.
  const release = holdNext('ProbationEvaluate');
  await screen.selectPeriod(1);
  await screen.selectPeriod(3);
  await settled();
  const form = screen.form.value;
  release();
  // Three requests: period 3 at the start, the held one for period 1, and period 3 once more.
  await vi.waitFor(() => expect(sentIn(office, 'ProbationEvaluate')).toHaveLength(3));
  await screen.btnCommand('SVD');
  await answerDialog();
  // Compares identity: neither the late answer nor the saved draft, which loads nothing again, may
  // replace the object being edited.
  expect(screen.form.value).toBe(form);
  expect(office.sent(commands)[0]!.body).toMatchObject({ Periods: 3, Role: 'EVALUATOR', Action: 'SVD' });
});

test('a refused draft stays unsaved, and a refused removal leaves the giver', async () => {
  const { office, screen, evaluate } = await open('manager', { EmployeeID: '10039' });
  office.switches.refusal = true;
  await screen.removeGiver(screen.feedbacks.value[1]!);
  expect(await answerDialog()).toBe('The company does not accept this at the moment.');
  // An entry is hidden only after the office has accepted its removal.
  expect(screen.feedbacks.value).toHaveLength(2);

  const form = await evaluate();
  form.result.PM31_Comment = 'So far so good';
  await screen.btnCommand('SVD');
  await answerDialog();
  expect(screen.errorData.value).toMatchObject([{ HasMessage: true }]);
  // The refused draft was not marked as saved, so leaving the period still asks about the edits.
  // Answer 0 keeps them, and with them period 3.
  await Promise.all([screen.selectPeriod(1), answerDialog(0)]);
  expect([screen.period.value, screen.form.value]).toEqual([3, form]);
});

test('"no feedback" sends nothing of the edits that were dropped', async () => {
  const { office, screen, evaluate, offered } = await open('manager', {
    EmployeeID: '10040',
    EvaluateType: 'FEEDBACK',
  });
  (await evaluate()).questions[0]!.score.PM32_ScoreValue = 1;
  // Answer 1 gives up the edit. The screen goes back to "INF" and the form is gone.
  await Promise.all([screen.clickBack(), answerDialog(1)]);
  expect(offered()).toEqual(['NFB', 'EVA']);
  await screen.btnCommand('NFB');
  await answerDialog();
  // With no form open, the period comes from the detail (2) and the entered part is the blank one,
  // so the score of 1 is nowhere in the body.
  expect(office.sent(commands)[0]!.body).toMatchObject({ Action: 'NFB', Periods: 2, Role: '', EvaluateScore: [] });
  expect(offered()).toEqual(['EVA']);
});

test('a withdrawal is asked about, and after a lost answer the screen shows what has arrived', async () => {
  const { office, screen, settled, evaluate, offered } = await open('manager', {
    EmployeeID: '10040',
    EvaluateType: 'FEEDBACK',
  });
  const run = (command: string) => Promise.all([screen.btnCommand(command), answerDialog()]).then(settled);
  for (const { score } of (await evaluate()).questions) score.PM32_ScoreValue = 1;
  await run('SUB');
  // The command waits for its question, so both have to be started together; awaiting the command
  // first would never end. Answer 0 declines, and the submission stays the only request sent.
  await Promise.all([screen.btnCommand('CNL'), answerDialog(0)]);
  expect([office.sent(commands).length, offered()]).toEqual([1, ['CNL']]);
  loseAnswer('SubmitProbationEvaluateHandler');
  // Two dialogs in a row: the question about withdrawing, then the message that no answer came.
  await Promise.all([screen.btnCommand('CNL'), answerDialog(1).then(() => answerDialog())]);
  await settled();
  // The withdrawal had arrived, so the form that is loaded again may be saved and submitted.
  expect(offered()).toEqual(['SVD', 'SUB']);
  await screen.clickBack();
  await run('NFB');
  expect(offered()).toEqual(['EVA']);
});

test('a cancel that is lost costs no input', async () => {
  const { screen, settled, evaluate } = await open('manager', { EmployeeID: '10040', EvaluateType: 'FEEDBACK' });
  const form = await evaluate();
  form.questions[0]!.score.PM32_Comment = 'Asks good questions';
  loseNext('SubmitProbationEvaluateHandler');
  await Promise.all([screen.btnCommand('CNL'), answerDialog(1).then(() => answerDialog())]);
  await settled();
  // This cancel never arrived. The form loaded again can still be saved and the entered one is
  // modified, so the very same object stays.
  expect(screen.form.value).toBe(form);
});

test('a giver whose removal has arrived without an answer is gone', async () => {
  const { screen, settled } = await open('manager', { EmployeeID: '10039' });
  loseAnswer('SubmitFeedbackRequest');
  // Without an answer the entry is not marked as removed; it disappears because the detail is
  // loaded again.
  await Promise.all([screen.removeGiver(screen.feedbacks.value[1]!), answerDialog()]);
  await settled();
  expect(screen.feedbacks.value).toHaveLength(1);
});

test('a form still knows its employee when a removal is lost with the whole line', async () => {
  const { screen, evaluate } = await open('manager', { EmployeeID: '10039' });
  await evaluate();
  loseNext('SubmitFeedbackRequest');
  loseNext('ProbationDetail');
  await Promise.all([screen.removeGiver(screen.feedbacks.value[1]!), answerDialog()]);
  // The failed reload leaves the former detail in place. Had it been cleared, the period would be
  // 0 and the list of givers empty.
  expect([screen.currentPeriod.value, screen.feedbacks.value.length]).toEqual([3, 2]);
});

test('a report that says "False" to a PIN is fetched at once, with its values encoded', async () => {
  const { office, screen } = await open('manager', { EmployeeID: '10039' });
  expect(screen.report.value).toBeUndefined();
  office.answer('K5/SysView/ProbationHandler.ashx', () => ({
    Data: { HshNavigator: 'a+b', ReportDatas: [{ SubType: 'S', Code: 'x&MODE=VIEW', UsePIN: 'False' }] },
  }));
  // Going into the form and back loads the detail again, which is how the answer set above reaches
  // the screen.
  await screen.btnCommand('EVA');
  await screen.clickBack();
  await Promise.all([screen.download(), answerDialog('1')]);
  expect(openDialogs).toEqual([]);
  const query = Object.fromEntries(new URL(opened.mock.lastCall![0]).searchParams);
  // Unencoded, the code would add a second MODE, and `fromEntries` would keep that last one,
  // "VIEW"; the plus would be read as a space.
  expect(query).toMatchObject({ MODE: 'DOWNLOAD', CDE: 'x&MODE=VIEW', UP: 'False', DV: 'M', HshNavigator: 'a+b' });
});

test('any other word than "False" protects a report, so that somebody else must give a password', async () => {
  const { office, screen } = await open('manager', { EmployeeID: '10039' });
  office.answer('K5/SysView/ProbationHandler.ashx', () => ({
    Data: { ReportDatas: [{ Code: '1', UsePIN: 'Y', PIN: '123456' }] },
  }));
  await screen.btnCommand('EVA');
  await screen.clickBack();
  await Promise.all([screen.download(), answerDialog('1')]);
  const query = new URL(opened.mock.lastCall![0]).searchParams;
  // `get` gives null for a parameter that is not in the address, so the PIN from the reply is not
  // passed on as PN.
  expect(['UP', 'PASSWORD', 'PN'].map(name => query.get(name))).toEqual(['Y', 'chosen', null]);
});

test('the comment on a signature stays when its answer is lost, until the signature has arrived', async () => {
  const { screen, settled } = await open('admin', { EmployeeID: '20010', ScreenCode: 'HRM0000072' });
  // Looked up at each use, because every reload puts a new section in place.
  const signature = () => screen.signSection.value!.signature;
  async function sign(): Promise<void> {
    await Promise.all([screen.btnCommand('SIGN'), answerDialog()]);
    await settled();
  }
  Object.assign(signature()!, { comment: 'Welcome aboard', isSigned: true });
  loseNext('SubmitProbationSign');
  await sign();
  expect(signature()).toMatchObject({ comment: 'Welcome aboard', isSigned: true });
  // This time the signature arrives and only its answer is lost, so the reloaded section differs
  // from the former one and replaces it.
  loseAnswer('SubmitProbationSign');
  await sign();
  expect(screen.signSection.value).toMatchObject({ canSubmit: false });
});
