/*
 * Drives the provident fund wizard against a simulated back office, from its loads through the
 * tabs and the survey to the commands. The first tests use the records of the sandbox company; the
 * group after them replaces the handler's answers with sparse ones, where codes come as numbers or
 * strings and flags as 1, '1', true or 'Y'. A test connects an office, opens the screen, changes
 * choices or taps Next, and compares the tabs reached, the commands offered and the bodies sent.
 * Switches and answers have to be set before the screen opens, because opening it starts the load.
 */
import { isWaiting, requestStore } from '@sandbox/company/requests';
import { commandsOf, lastSaid, openLoaded, untilLoaded } from '../../../../tests/unit/screens';
import { connectOffice } from '../../../../tests/unit/office';
import { describe, expect, test } from 'vitest';
import type { MessageList } from '@/core/values/outcome';
import type { ApprovalCallback } from '@/requests/handOver';
import { fieldOf } from '@/requests/requiredItems';
import { CtrlProvidentFundRequest } from './CtrlProvidentFundRequest';
import { answersOf, choose, isComplete, resultOf, submitSurvey } from './survey';

const handler = 'TB/Handler/ProvidentFundHandler.ashx';
const open = (params = {}) => openLoaded(() => CtrlProvidentFundRequest({ params }));
type Screen = Awaited<ReturnType<typeof open>>;

/** Taps Next for as long as it can be tapped, and tells the tabs it came to. */
function walk(screen: Screen): string {
  const tabs = [];
  // The loop ends where Next is disabled, as by a missing choice or an unanswered survey, or where
  // it is absent, as on SUM.
  while (screen.buttons.value.some(({ command, disabled }) => command === 'NEXT' && !disabled)) {
    // The promise can be dropped: btnCommand moves the tab before its first await, so the next
    // line already reads the new tab.
    void screen.btnCommand('NEXT');
    tabs.push(screen.selectedTab.value);
  }
  return tabs.join(' ');
}

test('an own mix calls for the survey, is sent, opened again and cancelled', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const screen = await open();
  const { model, changeFundRate } = screen.choices.value!;
  changeFundRate(1);
  model.ProvidentFund.InvestmentGroupCode = 'Custom';
  // The walk stops at Investment because the mix of his own has no shares yet that make 100
  // percent.
  expect(walk(screen)).toBe('ManageMode FundCode FundGroup Rebalance FundRate Investment');
  // 0.01 + 65.4 + 34.59 make 100, but binary fractions hold these shares only approximately, so
  // the check of the total has to bear a rounding error.
  model.Investments = Object.entries({ BOND: 0.01, SHARE: 65.4, GOLD: 34.59 }).map(([code, rate]) => ({
    InvestmentCode: code,
    InvestmentRate: rate,
  }));
  expect(walk(screen)).toBe('Survey');

  // The walk reached the Survey tab while the survey could still be loading; its questions can be
  // read only after this wait.
  await untilLoaded(screen.survey);
  const survey = screen.survey.data.value!;
  const [single, several] = survey.Questions[0]!.Details;
  choose(single!, 'A1');
  // One of the two items is answered, which is not enough to complete the survey.
  expect(isComplete(survey)).toBe(false);
  for (const code of ['A1', 'A2', 'A3']) choose(several!, code);
  submitSurvey(survey, true);
  expect(resultOf(survey)).toMatchObject({ totalScore: 4, scoreDesc: 'Careful' });
  expect(walk(screen)).toBe('Beneficiary ObtainPF Attachment SUM');
  await screen.btnCommand('SUB');
  // An accepted request locks the screen, so SUM keeps the way back and loses SUB.
  expect(commandsOf(screen)).toEqual(['BACK']);

  const [request] = requestStore(office).requestsOf('10010', 'PF');
  // The transaction ID turns both loads, of the fund and of the survey, to their ByTrans modes,
  // and modeGet opens the screen on SUM.
  const again = await open({ transactionID: request!.id, modeGet: true });
  await untilLoaded(again.survey);
  expect(again.choices.value!.step?.EmployeeRate).toBe('7');
  expect(resultOf(again.survey.data.value!).totalScore).toBe(4);
  // DEL appears because the stored request has the status WA and the menu grants the right to
  // cancel.
  expect(commandsOf(again)).toEqual(['BACK', 'DEL']);
  await again.btnCommand('DEL');
  expect(request!.status).toBe('C');
  const cancel = office.sent(handler).at(-1)!;
  // A cancellation carries the employee but none of the choices that a submission would send.
  expect([cancel.request.url, cancel.body.EmployeeID, 'ProvidentFund' in cancel.body]).toEqual([
    expect.stringContaining('?mode=Cancel&menucode=EHRM000097'),
    '10010',
    false,
  ]);
});

test('another fund brings its own steps and skips what leaves no choice; another mode starts afresh', async () => {
  await connectOffice({ signedInAs: 'employee' });
  const screen = await open();
  const choices = screen.choices.value!;
  choices.chooseFund('LBSV');
  expect(choices.step?.EmployeeRate).toBe('2');
  // FundGroup, Investment and Survey, which the walk through the first fund showed, are passed
  // over here.
  expect(walk(screen)).toBe('ManageMode FundCode Rebalance FundRate Beneficiary ObtainPF Attachment SUM');
  // Changing the mode discards the fund just picked: LBSV with rate 2 gives way to LBPF with rate
  // 5.
  choices.chooseMode('T');
  expect(choices.detail().ProvidentFund).toMatchObject({ ManageMode: 'T', FundCode: 'LBPF', EmployeeRate: '5' });
});

test('a forced survey comes first, and a beneficiary without a name stops the request', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.switches.forcedRiskProfile = true;
  const screen = await open();
  // Next stays disabled on RiskProfile until the forced survey is submitted.
  expect(walk(screen)).toBe('ManageMode FundCode RiskProfile');
  const { model, addBeneficiary } = screen.choices.value!;
  addBeneficiary();
  addBeneficiary();
  // Row 0 came with the record and rows 1 and 2 were just added. Row 1 stays blank, so submit
  // drops it; row 2 survives through its 10 percent, which leaves the two rows expected below.
  model.Beneficiarys[2]!.Percent = 10;
  await screen.btnCommand('SUB');
  expect([lastSaid(), model.Beneficiarys.length]).toEqual([['Please insert Beneficiary name'], 2]);
  // Looks the row up at each call, because another row object stands at index 1 after the pop and
  // the second add.
  const markOfLast = () => screen.errorOf(fieldOf(model.Beneficiarys[1]!, 'FullName'));
  expect(markOfLast()).toBe('Please insert Beneficiary name');
  // A row that takes its place has not been refused.
  model.Beneficiarys.pop();
  addBeneficiary();
  expect(markOfLast()).toBeUndefined();
  expect(requestStore(office).requestsOf('10010', 'PF').filter(isWaiting)).toEqual([]);
});

describe('with replies that are as bare as they may be', () => {
  // P and Q name the same survey, but only Q and R call for one. That lets a test tell a survey
  // that is kept from one that is replaced.
  const plan = (InvestmentGroupCode: string, SurveyCode: string | null, ShowSurvey: unknown) => ({
    InvestmentGroupCode,
    SurveyCode,
    InvestmentRates: [{ Code: 'I', Rate: '100.00', ShowSurvey }],
  });
  const fund = (FundCode: unknown) => ({
    FundCode,
    FundGroups: [{ FundGroupCode: 'G', FundRates: [{ EmployeeRate: 2 }, { EmployeeRate: 5, EmployerRate: null }] }],
    InvestmentPlans: [plan('P', 'S1', '0'), plan('Q', 'S1', '1'), plan('R', 'S2', 1)],
  });
  // Picking answer 1 of item A gives a total of 2.5. Item B already holds the text x, and the
  // score 9 beside it does not count. As 2.5 lies below the ScoreFrom of 3, no description
  // applies.
  const survey = {
    SurveyCode: 'S1',
    Questions: [
      { Details: null },
      {
        Details: [
          { ItemCode: 'A', AnswerType: null, Answers: [{ AnswerCode: 1, Score: '2.5' }] },
          { ItemCode: 'B', AnswerType: 'TEXT', UserAnswer: 'x', Answers: [{ AnswerCode: 'x', Score: 9 }] },
        ],
      },
    ],
    ResultSummaries: [{ ScoreFrom: '3', ScoreTo: null, Description: 'Never' }],
  };

  /** A company with one mode, whose record is given. */
  async function openWith(mode: object, { setup = {}, params = {}, surveyReply = {} } = {}) {
    // The mode under test is C, the only visible one and the member's own, so ManageMode is
    // skipped unless a test changes the setup. Its settings stand second in ManagementMode, so
    // they have to be found by code and not by position.
    const office = await connectOffice({ signedInAs: 'employee' });
    const Data = {
      PFManageModes: [{ Code: 'C', IsVisible: 'Y' }, { Code: 'X' }],
      ManagementMode: [{ Code: 'X' }, { Code: 'C', ...mode }],
      ManageMode: 'C',
      AllowEdit: 1,
      Funds: [fund(1), fund('2')],
      Beneficiaries: null,
      PFEmployee: { FundCode: '1', EmployeeRate: '5.00', InvestmentGroupCode: 'P', IsRebalance: 'N' },
      ...setup,
    };
    // Matching by prefix also covers the ByTrans modes. Whatever else is sent, such as Submit, is
    // refused with one error message.
    office.answer(handler, call => {
      if (call.field('mode').startsWith('GetProvidentFund')) return { Data };
      if (call.field('mode').startsWith('GetSurvey')) return { Data: survey, ...surveyReply };
      return { Success: false, Messages: null, MessageDetails: [{ MessageType: 'E', Description: 'Too late' }] };
    });
    return { office, screen: await open(params) };
  }

  // Four spellings of a set flag and one that is unset. FundGroup is shown but skipped, since the
  // fund has the single group G and the member counts as being in it.
  const flags = { ShowFundGroup: 1, ShowFundRate: '1', ShowAttachment: true, ShowObtainPF: 0, ShowRebalance: 'Y' };
  test.each([
    ['no order', flags, 'Rebalance', 'FundRate Attachment SUM'],
    [
      'an order',
      { ...flags, DisplayOrder: ['Attachment', 'SUM', 'FundRate', 'Attachment'] },
      'Attachment',
      'FundRate SUM',
    ],
    ['one fund', { ShowFund: 1, FundOptions: [{ FundCode: '1', ShowFundRate: 1 }] }, 'FundRate', 'SUM'],
    ['a fund that is not offered', { ShowFund: 1, FundOptions: [{ FundCode: 2 }] }, 'FundCode', ''],
  ])('a mode with %s opens on the first tab that leaves a choice', async (_, mode, first, rest) => {
    // In the table, a given order replaces the usual one: Attachment, named twice, is visited
    // once, SUM still ends the walk, and Rebalance, which the order leaves out, does not appear.
    // In the last row the member's fund 1 is not among the options, so Next is shown but disabled
    // on FundCode.
    const { screen } = await openWith(mode);
    // The elements are evaluated from left to right, so the tab and the commands are read before
    // walk moves on.
    expect([screen.selectedTab.value, commandsOf(screen), walk(screen)]).toEqual([first, ['NEXT'], rest]);
  });

  test('a fund that the mode neither offers nor asks about is sent whole, and a refusal locks nothing', async () => {
    const { office, screen } = await openWith({ FundOptions: [{ FundCode: '2' }] });
    await screen.btnCommand('SUB');
    // The saved '5.00' matches the step 5 and is sent as that number, and the plan's '100.00' goes
    // out as 100. The missing group is filled in with G.
    expect(office.sent(handler).at(-1)!.body).toMatchObject({
      ProvidentFund: { FundCode: '1', FundGroup: 'G', EmployeeRate: 5, EmployerRate: '', IsRebalance: 'N' },
      Beneficiarys: [],
      Investments: [{ FundCode: '1', InvestmentGroupCode: 'P', InvestmentCode: 'I', InvestmentRate: 100 }],
      Surveys: [],
    });
    // The refused submission leaves SUB in place for another try and keeps its message in
    // errorData. There is no BACK, as the one earlier tab is skipped.
    expect([commandsOf(screen), screen.errorData.value.length]).toEqual([['SUB'], 1]);
  });

  test('a rate that is none of the steps stays as it came until the member chooses another', async () => {
    const PFEmployee = { FundCode: '1', FundGroupCode: 'G', EmployeeRate: '4.50', EmployerRate: '6', Status: 'A' };
    const { screen } = await openWith(flags, { setup: { PFEmployee } });
    const choices = screen.choices.value!;
    const rates = () => [choices.detail().ProvidentFund.EmployeeRate, choices.detail().ProvidentFund.EmployerRate];
    // 4.50 lies between the steps 2 and 5 and acts as a step of its own: down leads to 2, up again
    // to 4.50 with its employer rate 6, and up once more to 5, where the steps end.
    expect([choices.step?.EmployeeRate, ...rates()]).toEqual(['4.50', '4.50', '6']);
    choices.changeFundRate(-1);
    expect(rates()).toEqual([2, '']);
    choices.changeFundRate(1);
    expect(rates()).toEqual(['4.50', '6']);
    choices.changeFundRate(1);
    expect([...rates(), choices.canChangeRate(1)]).toEqual([5, '', false]);

    // A group that the fund does not list is kept as well, together with its rate.
    const { screen: gone } = await openWith(flags, { setup: { PFEmployee: { ...PFEmployee, FundGroupCode: 'OLD' } } });
    expect(gone.choices.value!.detail().ProvidentFund).toMatchObject({ FundGroup: 'OLD', EmployeeRate: '4.50' });
  });

  test('what a member pays goes with him into another fund, but not into another group of his own', async () => {
    const group = (FundGroupCode: string, ...rates: number[]) => ({
      FundGroupCode,
      FundRates: rates.map(EmployeeRate => ({ EmployeeRate })),
    });
    const Funds = [
      { FundCode: '1', FundGroups: [group('G', 3, 5, 10), group('H', 3, 5)] },
      { FundCode: '2', FundGroups: [group('G', 2, 4, 5), group('H', 5, 10, 15), group('I', 10, 15)] },
    ];
    const PFEmployee = { FundCode: '1', FundGroupCode: 'G', EmployeeRate: '5.00' };
    const { screen } = await openWith(flags, { setup: { Funds, PFEmployee } });
    const { chooseFund, chooseGroup, detail } = screen.choices.value!;
    const rates: unknown[] = [];
    for (const fund of ['1', '2']) {
      chooseFund(fund);
      for (const code of ['G', 'H', 'I', 'G']) {
        chooseGroup(code);
        rates.push(detail().ProvidentFund.EmployeeRate);
      }
    }
    expect(rates).toEqual([5, 3, '', 5, 5, 5, 10, 5]);
  });

  test.each([
    ['that pays nothing', { FundGroupCode: 'G', EmployeeRate: '0.00' }, '0.00'],
    ['of a group that is no longer offered', { FundGroupCode: 'OLD', EmployeeRate: 5 }, 5],
    ['who is none yet', { EmployeeRate: 0 }, 2],
  ])('a member %s finds all as it was when he goes back to his own fund', async (_, own, rate) => {
    const Investments = [{ InvestmentCode: 'I', InvestmentRate: 100 }];
    const PFEmployee = { FundCode: '1', InvestmentGroupCode: 'Custom', ...own };
    const { screen } = await openWith(flags, { setup: { PFEmployee, Investments } });
    const { chooseFund, detail } = screen.choices.value!;
    // Taken before any change, so that the comparison after the way to fund 2 and back covers the
    // group, the rates and the mix alike.
    const before = detail();
    expect(before).toMatchObject({ ProvidentFund: { EmployeeRate: rate }, Investments });
    chooseFund('2');
    chooseFund('1');
    expect(detail()).toEqual(before);
  });

  test.each([
    ['without a mode holds the wizard', { ManageMode: '' }, 'ManageMode', 'Please insert Manage mode', ''],
    ['without groups and plans is asked for neither', { Funds: [{ FundCode: 1 }] }, 'Beneficiary', '', 'SUM'],
    [
      'with a mix of his own, and no plans to choose from,',
      { Funds: [{ FundCode: 1 }], PFEmployee: { FundCode: 1, InvestmentGroupCode: 'Custom' } },
      'Beneficiary',
      '',
      'SUM',
    ],
    [
      'without any visible payment method is asked for none',
      { ObtainPF: [{ Code: 'CASH', IsVisible: 'N' }] },
      'Beneficiary',
      '',
      'SUM',
    ],
    ['who may change nothing walks on', { AllowEdit: false, Beneficiaries: [] }, 'Beneficiary', '', 'SUM'],
    [
      'with shares below nothing is told so',
      { Beneficiaries: [{ Percent: 150 }, { Percent: -50 }] },
      'Beneficiary',
      'The percentage of beneficiaries must be 100%',
      '',
    ],
  ])('a member %s', async (_, setup, tab, hint, rest) => {
    // The shown tabs other than Beneficiary have nothing to choose in this setup: one group, one
    // plan that is already his, and no payment methods. Each case therefore starts on Beneficiary
    // unless its own setup holds the walk earlier.
    const mode = { ShowFundGroup: 1, ShowInvestment: 1, ShowBeneficiary: 1, ShowObtainPF: 1 };
    const own = {
      Beneficiaries: [{ FullName: 'Somsri', Relation: 'M', Percent: 100 }],
      Funds: [{ ...fund(1), InvestmentPlans: [plan('P', '', 0)] }],
    };
    const { screen } = await openWith(mode, { setup: { ...own, ...setup } });
    // The case with 150 and -50 adds up to 100 and is still held, so the total alone does not
    // decide. The member who may change nothing passes with no beneficiary at all, because lacking
    // is empty on a read-only screen.
    expect([screen.selectedTab.value, screen.lacking.value, walk(screen)]).toEqual([tab, hint, rest]);
  });

  test('a survey that was only looked at is not sent', async () => {
    const { office, screen } = await openWith({ ShowInvestment: true });
    screen.choices.value!.model.ProvidentFund.InvestmentGroupCode = 'Q';
    await untilLoaded(screen.survey);
    // P names the same survey as Q, so the loaded survey stays in memory, but P does not call for
    // it and submit leaves it out.
    screen.choices.value!.model.ProvidentFund.InvestmentGroupCode = 'P';
    await screen.btnCommand('SUB');
    expect(office.sent(handler).at(-1)!.body).toMatchObject({ Surveys: [], MultipleAnswers: [] });
  });

  test('a survey is asked for once it is called for, and kept until a plan names another', async () => {
    const { office, screen } = await openWith({ ShowInvestment: true });
    const pick = async (code: string) => {
      screen.choices.value!.model.ProvidentFund.InvestmentGroupCode = code;
      await untilLoaded(screen.survey);
      return screen.survey.data.value!;
    };
    choose((await pick('Q')).Questions[1]!.Details[0]!, '1');
    // P does not call for the survey, yet names S1 too, so the answer just given is still there
    // when Q is picked again.
    await pick('P');
    const kept = await pick('Q');
    expect([isComplete(kept), resultOf(kept)]).toEqual([true, { totalScore: 2.5, scoreDesc: '', scoreDetail: '' }]);
    expect(answersOf(kept).Surveys.map(({ AnswerCode }) => AnswerCode)).toEqual(['1', 'x']);
    expect(isComplete(await pick('R'))).toBe(false);
    // The empty code belongs to the load of the fund. S1 is requested once despite two visits to
    // Q, and S2 when R replaces it.
    expect(office.sent(handler).map(call => call.field('SurveyCode'))).toEqual(['', 'S1', 'S2']);
  });

  const calling = { PFEmployee: { FundCode: 1, InvestmentGroupCode: 'Q' } };
  test.each([
    ['is refused holds the wizard', { Success: false }, 'Survey'],
    ['is none is passed, forth and back', { Success: true }, 'SUM'],
  ])('a survey that %s', async (_, reply, end) => {
    // Without data, Success decides: false makes the load fail and Next stays disabled on Survey,
    // while true means that no survey exists.
    const { screen } = await openWith({ ShowInvestment: 1 }, { setup: calling, surveyReply: { ...reply, Data: null } });
    walk(screen);
    await untilLoaded(screen.survey);
    // The second walk adds nothing in either case. When there is no survey, the screen has moved
    // from Survey to SUM by itself as the load ended.
    expect([walk(screen), screen.selectedTab.value]).toEqual(['', end]);
    await screen.btnCommand('BACK');
    // From SUM the way back passes over the survey that does not exist; from Survey, Investment is
    // simply the tab before.
    expect(screen.selectedTab.value).toBe('Investment');
  });

  test('an approver walks past what he cannot mend, and only a decision that is taken locks', async () => {
    // The first decision ends in an error and the second succeeds; the callback hands them out in
    // this order.
    const replies = [{ Summary: 'E' }, { Summary: 'S' }];
    const $callback: ApprovalCallback = (_, done) => done(replies.shift() as MessageList);
    const params = { transactionID: 'T1', modeGet: true, isEssApproval: true, $callback };
    const { office, screen } = await openWith({ ShowInvestment: 1, ShowBeneficiary: 1 }, { setup: calling, params });
    await untilLoaded(screen.survey);
    expect(office.sent(handler).map(call => [call.field('mode'), call.field('TransactionID')])).toEqual([
      ['GetProvidentFundByTrans', 'T1'],
      ['GetSurveyByTrans', 'T1'],
    ]);
    // An approver starts on SUM, so the test first goes back as far as it can and then walks
    // forward over the tabs, none of which holds him.
    while (commandsOf(screen).includes('BACK')) await screen.btnCommand('BACK');
    expect(walk(screen)).toBe('Survey Beneficiary SUM');
    await screen.btnCommand('REJ');
    expect(commandsOf(screen)).toEqual(['BACK', 'REJ', 'APR']);
    await screen.btnCommand('APR');
    expect(commandsOf(screen)).toEqual(['BACK']);
  });
});

const withdrawn = 'This request no longer waits for your decision.';
test.each([
  [null, withdrawn],
  [{ Success: true, Data: '' }, withdrawn],
  [{ Success: false, Messages: { Type: 'E', Description: 'Closed' } }, 'Closed'],
])('an approver whose load is answered with %j reads why there is no command', async (reply, reason) => {
  // The first two replies carry no record and no message, so the standard text explains the empty
  // screen; a message that came with a refusal takes its place.
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer(handler, () => Response.json(reply));
  const screen = await open({ modeGet: true, isEssApproval: true });
  expect([screen.loaded.state.value, commandsOf(screen), lastSaid()]).toEqual(['failed', [], [reason]]);
});
