/*
 * Runs the administrator's list with two employees selected, and the mass actions on them, against
 * a simulated office. `open` makes the selection, `act` picks an action by its code, and
 * `submitMassive` sends the form that some actions open. The tests check the order of requests
 * after success, and what stays of list, form and selection when an answer is missing, empty or
 * refused.
 */
import { expect, test, vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import { visitList } from '../../../../tests/unit/lists';
import { connectOffice } from '../../../../tests/unit/office';
import { answerDialog, interceptNext, loseNext, sentIn } from '../../../../tests/unit/probation';
import { breakLine, loseAnswer } from '../../../../tests/unit/line';
import { CtrlProbationViewAdmin } from './CtrlProbationViewAdmin';
import { listItem } from './list/landing';

async function open() {
  const office = await connectOffice({ signedInAs: 'admin' });
  office.switches.untidy = true;
  const screen = visitList(() => CtrlProbationViewAdmin({})).list;
  const { list } = screen;
  await vi.waitFor(() => expect(list.structure.state.value).toBe('ready'));
  list.turnOnMulti();
  list.toggleCheckbox(list.entries.value.slice(0, 2));
  // The action waits for the choice in its dialog, so both are started together.
  return { office, ...screen, act: (code: string) => Promise.all([screen.chooseAction(), answerDialog(code)]) };
}

test('after a mass sign the structure comes first, then the tab as it was', async () => {
  const { office, list, act } = await open();
  list.txtSearch.value = 'a';
  // Waits for the block of the selected, which shows that the search has been answered; otherwise
  // its fetch could mix with the calls counted below.
  await vi.waitFor(() => expect(list.tab.value!.blocks[0]?.isSelection).toBe(true));
  await act('SIGN');
  expect(await answerDialog()).toBe('Signed for 2.');
  const calls = office.sent('K5/SysView/ProbationHandler.ashx').slice(-3);
  // The structure has to come before the tab, since signing changes it; the tab is then fetched
  // with the same code and search text.
  expect(calls.map(call => call.field('mode'))).toEqual(['SubmitProbationSign', 'LandingPageInit', 'LandingPageFetch']);
  expect(calls[2]!.body).toMatchObject({ Type: 'Admin', TabCode: 'TO_SIGN', SearchText: 'a', FilterLists: [] });
  expect(list.entries.value.map(({ EmployeeID }) => EmployeeID).sort()).toEqual(['20010', '20012']);
  expect(list.onMulti.value).toBe(false);
});

// The columns are the case, its disturbance, and how many remain selected and listed. Two of five
// are signed: if that arrived, three stay in the list and no one stays selected; otherwise both
// numbers are as before.
test.each([
  ['has arrived leaves only those in the list who still wait', () => loseAnswer('SubmitProbationSign'), 0, 3],
  ['is lost keeps the selection', () => loseNext('SubmitProbationSign'), 2, 5],
  ['is lost with the whole line keeps list and selection', () => breakLine('ProbationHandler'), 2, 5],
])('a mass sign without an answer that %s', async (_, disturb, selected, listed) => {
  const { list, act } = await open();
  disturb();
  await act('SIGN');
  expect(await answerDialog()).toContain('No answer came');
  await vi.waitFor(() => expect([list.selected.size, list.entries.value.length]).toEqual([selected, listed]));
  expect(list.onMulti.value).toBe(true);
});

test('a check that fails is a warning, and a change that is lost keeps form and selection', async () => {
  const { office, list, form, act, submitMassive } = await open();
  await act('CHG_EVA');
  const [evaluator, approver] = form.value!.changes;
  // The value is a JSON list as a picker may give it; the body below carries just the code, 10006.
  evaluator!.Value = '[{"Code":"10006"}]';
  // Filled in without choosing an action, so it is sent as "NO_ACTION" with an empty value.
  approver!.Value = '10002';

  loseNext('ValidateSubmitChangeEvaluator');
  // The failed check turns into a question; answer 0 stops before the change is sent.
  const [, warning] = await Promise.all([submitMassive(), answerDialog(0)]);
  expect(warning).toMatch(/^Something went wrong/);
  loseNext('SubmitChangeEvaluator');
  await submitMassive();
  expect(await answerDialog()).toContain('No answer came');
  expect([form.value?.code, list.selected.size]).toEqual(['CHG_EVA', 2]);

  await submitMassive();
  await answerDialog();
  // Of three attempts only the last is recorded: the first was stopped at the warning, the second
  // was lost.
  expect(sentIn(office, 'SubmitChangeEvaluator').map(body => body.ChangeDetails)).toEqual([
    [
      { Type: 'EVALUATOR', Action: 'CHANGE', Value: '10006' },
      { Type: 'FINAL_APPROVER', Action: 'NO_ACTION', Value: '' },
    ],
  ]);
  expect(form.value).toBeUndefined();
  expect(list.entries.value[0]!.EvaluateStatus).toContain('Grace Tan');
});

test('an id cannot break out of the parameter of the lookups', async () => {
  const { list, form, act } = await open();
  list.toggleCheckbox([listItem({ EmployeeID: '"/><x' })]);
  await act('REP_EVA');
  // Unescaped, the quote would end the attribute and the rest would be read as markup. The slash
  // needs no escaping.
  expect(form.value!.xmlParam).toBe('<Params><Param EmployeeID="20013,20011,&quot;/&gt;&lt;x"/></Params>');
});

// A lost answer leaves open whether the change arrived, so the list is fetched once more; an empty
// record is an answer, and nothing is fetched.
test.each([
  ['a lost answer', () => loseNext('SubmitChangeEvaluator'), 1],
  ['an empty record', () => interceptNext('SubmitChangeEvaluator', async () => Response.json({})), 0],
])('%s to a change keeps form and selection', async (_, disturb, reloads) => {
  const { office, list, form, act, submitMassive } = await open();
  await act('CHG_EVA');
  form.value!.changes[0]!.Value = '10006';
  disturb();
  await Promise.all([submitMassive(), answerDialog()]);
  await vi.waitFor(() => expect(list.tabState.value).toBe('ready'));
  expect([form.value?.changes[0]!.Value, list.selected.size]).toEqual(['10006', 2]);
  expect(sentIn(office, 'LandingPageFetch')).toHaveLength(reloads);
});

test('a check that fails because the session is over says only that', async () => {
  const { office, act, submitMassive } = await open();
  await act('CHG_EVA');
  office.answer('Handler/ValidateSession.ashx', () => ({ IsExpired: true }));
  // The check gets a 401, while the session handler confirms that the session is over.
  interceptNext('ValidateSubmitChangeEvaluator', async () => new Response('', { status: 401 }));
  // Not awaited, so that the test can go on to the dialog while the submission is still under way.
  void submitMassive();
  expect(await answerDialog()).toMatch(/expired/i);
  // No second dialog with a warning about the check, and the change itself was not sent.
  expect([openDialogs.length, sentIn(office, 'SubmitChangeEvaluator')]).toEqual([0, []]);
});
