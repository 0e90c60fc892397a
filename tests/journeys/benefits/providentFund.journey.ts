/*
 * Walks the provident fund wizard on a simulated phone, once through a full change that a manager
 * approves, and once through a forced survey and a request that is cancelled. Both tests move with
 * the helpers of `wizardOf`, which tap a footer button and wait for the heading of the tab it
 * leads to. What was entered on the tabs is then compared with the request in the sandbox's store.
 * The steps depend on each other, since each tab starts from what the earlier ones left.
 */
import { changeOf } from '@sandbox/benefits/fund';
import { requestStore } from '@sandbox/company/requests';
import { expect, test } from 'vitest';
import { openPhone, type Phone } from '../../browser/phone';
import {
  acknowledge,
  chooseFile,
  handOver,
  openListed,
  openState,
  pick,
  placeOf,
  tapAtPace,
} from '../../browser/steps';

const share = '[inputmode=decimal]';

/**
 * Gives the locators and moves that both tests share. The locators look the page up anew at each
 * use, so they stay valid from tab to tab and after another user has signed in.
 */
function wizardOf(phone: Phone) {
  const { page, tap, sees, picture } = phone;
  const footer = page.locator('.request-buttons');
  const next = footer.getByRole('button', { name: 'Next' });
  const tick = (name: string) => page.locator('.fund-page label').filter({ hasText: name }).first().click();
  return {
    footer,
    next,
    tick,
    // Polls, because the button changes a moment after the input does. Called without an argument
    // it expects Next to be disabled.
    isHeld: (held = true) => expect.poll(() => next.isDisabled()).toBe(held),
    async open() {
      await openState(phone, 'goTabMenu.landingPageBenefit');
      await page.locator('.fund-card').click();
    },
    /** One tap for each caption, which is that of the tab it leads to. */
    async go(button: 'Next' | 'Back', ...captions: string[]) {
      // The heading is awaited before the next tap, so no tap falls on a tab that is still being
      // left. `go('Next', 'Fund', 'Fund group')` taps twice, and the exact match keeps "Fund" from
      // being satisfied by "Fund group".
      for (const caption of captions) {
        await tap(button, footer);
        await page.locator('.fund-page .step-heading').getByText(caption, { exact: true }).waitFor();
      }
    },
    // The answers are tapped in order, and several may belong to one question: "Bonds" and
    // "Shares" both end up under `MultipleAnswers`.
    async takeSurvey(...answers: string[]) {
      await sees('Please complete a survey form.');
      for (const answer of answers)
        await page.locator('.fund-page .chk-box').filter({ hasText: answer }).first().click();
      await picture('fund-survey');
      await tap('Submit', footer);
    },
  };
}

test(
  'a change goes through every tab, is looked through by the manager and approved',
  { timeout: 150_000 },
  async () => {
    const phone = await openPhone({ signedInAs: 'employee' });
    const { page, sandbox, tap, sees, picture } = phone;
    const { footer, next, tick, isHeld, open, go, takeSurvey } = wizardOf(phone);
    // Limited to visible rows, the same locator serves the investments on one tab and the
    // beneficiaries on another.
    const rows = page.locator('.fund-row').filter({ visible: true });

    await open();
    await sees('next payroll');
    // It only leads on, and never rests as a new command does.
    expect(await next.evaluate(button => getComputedStyle(button).animationName)).toBe('none');
    // Back comes to lie under its left half: a double tap there leads on all the same.
    const [x, y] = await placeOf(next);
    // The two taps must count as one step. From the opening page Next leads to "Manage mode", and
    // only from there does the next tap reach "Fund".
    await tapAtPace(phone, [x - 60, y], 2, 200);
    await go('Next', 'Fund', 'Fund group');
    await tick('Long service');
    await go('Next', 'Rebalance');
    await tap('Rebalance');
    await go('Next', 'Fund rate');
    await tap('Raise');
    // The browser's back leaves the wizard on the "Fund rate" tab, as the next tap still leads on
    // to "Investment plan".
    await page.goBack();
    expect(await page.getByRole('banner').getByRole('button', { name: 'Back' }).count()).toBe(0);
    await go('Next', 'Investment plan');

    await tick('My own mix');
    await rows.locator(share).fill('65.4');
    // 65.4 alone is not the whole, so Next stays disabled.
    await isHeld();
    for (const [investment, percent] of Object.entries({ Shares: '10', Gold: '34.6' })) {
      await pick(phone, 'Add', investment);
      await rows.last().locator(share).fill(percent);
    }
    // Too much holds the way as well: 65.4 + 10 + 34.6 is 110. Without the line for Shares it is
    // exactly 100.
    await isHeld();
    // On an iPhone the button takes no focus: the line goes while its number is still being typed.
    await rows.nth(1).locator(share).fill('11');
    await rows.nth(1).getByRole('button', { name: 'Remove' }).dispatchEvent('click');
    // Gold has moved up into the place of the removed line and must keep its own 34.6, not take
    // over the 11 that was being typed there.
    await expect.poll(() => rows.last().locator(share).inputValue()).toBe('34.6');
    await picture('fund-own-mix');

    await go('Next', 'Your risk profile');
    await takeSurvey('0–5', 'Deposits');
    await sees('Careful');
    // The second round replaces the first: the result changes from "Careful" to "Bold", and only
    // the later answers are expected in the request.
    await tap('Retest');
    await takeSurvey('16+', 'Bonds', 'Shares');
    await go('Next', 'Beneficiary');
    // Going back must show the result that was reached, not the questions again.
    await tap('Back', footer);
    await sees('Bold');
    await go('Next', 'Beneficiary');

    // As with the investments, the shares have to make up 100: 60 holds the way, and the 40 of the
    // second beneficiary frees it.
    await rows.locator(share).fill('60');
    await isHeld();
    await tap('Add');
    await rows.last().locator(share).fill('40');
    await rows.last().getByLabel('Beneficiary name').fill('Ploy Thongdee');
    await go('Next', 'Receiving payment method');
    await tick('Cheque');
    await go('Next', 'Attachment document');
    await tap('Add a file', page.getByRole('group', { name: 'Bank book' }));
    await chooseFile(phone, 'book.pdf');
    await go('Next', 'Summary');
    // The relation was left out on purpose. Next let it pass on the beneficiary's own tab, and
    // only Submit refuses it.
    await tap('Submit');
    await acknowledge(phone, 'Please insert Beneficiary relation');
    await pick(phone, 'Beneficiary relation', 'Child', rows.last());
    // The refusal has led back to the "Beneficiary" tab, so the three tabs after it are walked
    // again before the second Submit.
    await go('Next', 'Receiving payment method', 'Attachment document', 'Summary');
    await picture('fund-summary');
    await tap('Submit');
    await acknowledge(phone, 'has been sent');

    const [request] = requestStore(sandbox).requestsOf('10010', 'PF');
    // Fields that are not named here are not compared, but the lists must agree in length and
    // order. A leftover line for Shares or an answer of the first survey would therefore fail the
    // test.
    expect(changeOf(request!).Detail).toMatchObject({
      ProvidentFund: {
        ...{ FundGroup: 'L', EmployeeRate: '10', EmployerRate: '', IsRebalance: true, ObtainPF: 'CHQ' },
        ...{ FileCode1: '', FileCode2: '', FileCode3: expect.stringMatching(/./) },
      },
      Beneficiarys: [
        { Relation: 'M', Percent: 60 },
        { FullName: 'Ploy Thongdee', Relation: 'C', Percent: 40 },
      ],
      Investments: [
        { InvestmentCode: 'BOND', InvestmentRate: 65.4 },
        { InvestmentCode: 'GOLD', InvestmentRate: 34.6 },
      ],
      Surveys: [{ ItemCode: 'Q1', AnswerCode: 'A3' }, { ItemCode: 'Q2' }],
      MultipleAnswers: [{ AnswerCode: 'A2' }, { AnswerCode: 'A3' }],
    });

    await handOver(phone, 'manager');
    await openListed(phone, 'To approve', 'Provident fund', 'Own share 10 %');
    await sees('Child');
    await picture('fund-approval');
    await go('Back', 'Attachment document');
    await sees('book.pdf');
    // Once the survey is taken, the heading of its tab is the result, so "Bold" stands here where
    // "Your risk profile" stood before.
    await go('Back', 'Receiving payment method', 'Beneficiary', 'Bold');
    await go('Next', 'Beneficiary', 'Receiving payment method', 'Attachment document', 'Summary');
    await tap('Approve', footer);
    await acknowledge(phone, 'Approved');
    expect(await footer.getByRole('button').allInnerTexts()).toEqual(['Close', 'Back']);

    await handOver(phone, 'employee');
    await open();
    // After the approval the wizard starts from the new state, and the employee's rate reads 10%.
    await go('Next', 'Manage mode', 'Fund', 'Fund group', 'Rebalance', 'Fund rate');
    await sees('10%');
  },
);

test('a forced survey holds the way until it is loaded and taken; the waiting request is walked and cancelled', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap, sees } = phone;
  const { footer, tick, isHeld, open, go, takeSurvey } = wizardOf(phone);
  // Used forwards on the way to the summary and reversed on the way back; `toReversed` makes a
  // copy, so the order here stays as it is.
  const lastTabs = ['Beneficiary', 'Receiving payment method', 'Attachment document'];
  sandbox.switches.forcedRiskProfile = true;

  // Only the first request for the survey is broken off, so "Try again" gets through. The route
  // has to be in place before the wizard opens.
  await page.route(/mode=GetSurvey/, route => route.abort(), { times: 1 });
  await open();
  await go('Next', 'Manage mode', 'Fund');
  await tick('Harbour savings fund');
  // A plain tap instead of `go`, since what is awaited next is the offer to try again and not a
  // heading.
  await tap('Next');
  await sees('Try again');
  await isHeld();
  await tap('Try again');
  await takeSurvey('6–15', 'Bonds');
  // This fund has one group and one plan, which are the employee's.
  await go('Next', 'Rebalance', 'Fund rate', ...lastTabs, 'Summary');
  await tap('Submit');
  await acknowledge(phone, 'has been sent');
  await tap('Close');

  // From the statement the survey comes without its answers, and still lets the viewer pass.
  await page.locator('.fund-card').click();
  await go('Back', ...lastTabs.toReversed(), 'Fund rate', 'Rebalance', 'Your risk profile');
  await go('Next', 'Rebalance');

  await handOver(phone, 'employee');
  await openListed(phone, 'My requests', 'Provident fund', 'Harbour savings fund');
  await tap('Cancel request', footer);
  await acknowledge(phone, 'has been cancelled');
  expect(requestStore(sandbox).requestsOf('10010', 'PF')[0]!.status).toBe('C');
});
