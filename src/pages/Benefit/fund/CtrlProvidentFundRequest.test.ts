import { isWaiting, requestStore } from '@sandbox/company/requests';
import { commandsOf, lastSaid, openLoaded, untilLoaded } from '../../../../tests/benefitScreens';
import { connectOffice } from '../../../../tests/office';
import { expect, test } from 'vitest';
import { CtrlProvidentFundRequest } from './CtrlProvidentFundRequest';
import { choose, isComplete, resultOf, submitSurvey } from './survey';

const open = (params = {}) => openLoaded(() => CtrlProvidentFundRequest({ params }));
type Screen = Awaited<ReturnType<typeof open>>;

/** Taps Next for as long as it can be tapped, and tells the tabs it came to. */
function walk(screen: Screen): string {
  const tabs = [];
  while (screen.buttons.value.some(({ command, disabled }) => command === 'NEXT' && !disabled)) {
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
  expect(walk(screen)).toBe('ManageMode FundCode FundGroup Rebalance FundRate Investment');
  model.Investments = Object.entries({ BOND: 0.01, SHARE: 65.4, GOLD: 34.59 }).map(([code, rate]) => ({
    InvestmentCode: code,
    InvestmentRate: rate,
  }));
  expect(walk(screen)).toBe('Survey');

  await untilLoaded({ loaded: screen.survey });
  const survey = screen.survey.data.value!;
  const [single, several] = survey.groups[0]!.questions;
  choose(single!, 'A1');
  expect(isComplete(survey)).toBe(false);
  for (const code of ['A1', 'A2', 'A3']) choose(several!, code);
  submitSurvey(survey, true);
  expect(resultOf(survey)).toMatchObject({ totalScore: 4, scoreDesc: 'Careful' });
  expect(walk(screen)).toBe('Beneficiary ObtainPF Attachment SUM');
  await screen.btnCommand('SUB');
  expect(commandsOf(screen)).toEqual(['BACK']);

  const [request] = requestStore(office).requestsOf('10010', 'PF');
  const again = await open({ transactionID: request!.id, modeGet: true });
  await untilLoaded({ loaded: again.survey });
  expect(again.choices.value!.step?.EmployeeRate).toBe('7');
  expect(resultOf(again.survey.data.value!).totalScore).toBe(4);
  expect(commandsOf(again)).toEqual(['BACK', 'DEL']);
  await again.btnCommand('DEL');
  expect(request!.status).toBe('C');
});

test('another fund brings its own steps and skips what leaves no choice; another mode starts afresh', async () => {
  await connectOffice({ signedInAs: 'employee' });
  const screen = await open();
  const choices = screen.choices.value!;
  choices.chooseFund('LBSV');
  expect(choices.step?.EmployeeRate).toBe('4');
  expect(walk(screen)).toBe('ManageMode FundCode Rebalance FundRate Beneficiary ObtainPF Attachment SUM');
  choices.chooseMode('T');
  expect(choices.detail().ProvidentFund).toMatchObject({ ManageMode: 'T', FundCode: 'LBPF', EmployeeRate: '5' });
});

test('a forced survey comes first, and a beneficiary without a name stops the request', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.switches.forcedRiskProfile = true;
  const screen = await open();
  expect(walk(screen)).toBe('ManageMode FundCode RiskProfile');
  const { model, addBeneficiary } = screen.choices.value!;
  addBeneficiary();
  addBeneficiary();
  model.Beneficiarys[2]!.Percent = 10;
  await screen.btnCommand('SUB');
  expect([lastSaid(), model.Beneficiarys.length]).toEqual([['Please insert Beneficiary name'], 2]);
  expect(requestStore(office).requestsOf('10010', 'PF').filter(isWaiting)).toEqual([]);
});
