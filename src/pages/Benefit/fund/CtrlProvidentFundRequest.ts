/*
 * Runs the wizard in which a member changes his provident fund, and in which a stored request is
 * viewed, cancelled or decided. The first load yields the choices; from them follow the order of
 * the tabs, which tabs are skipped, what Next waits for and which survey is loaded second. Nearly
 * all of this is computed from the choices, the survey and the selected tab, so a changed choice
 * reshapes the way ahead at once. Submitting first drops blank beneficiary rows and checks the
 * rest, then sends the details with the survey's answers.
 */
import { computed, reactive, ref, watch } from 'vue';
import { postJson } from '@/core/office/backOffice';
import { millisecondsNow } from '@/core/office/commonFields';
import { useLoad } from '@/core/office/loads';
import { dataOf, loadData } from '@/core/screens/loadData';
import type { StateParams } from '@/core/screens/states';
import { flagOf, numberOf, textOf } from '@/core/values/replies';
import { approvalButtons, isDecision, type RequestButton } from '@/requests/buttons';
import { isUnderWay } from '@/requests/codes';
import { useCommands } from '@/requests/commands';
import type { ESSRequestParams } from '@/requests/handOver';
import { menuRights, menuTitle } from '@/requests/menuRights';
import { fieldOf, missingText, useRequiredCheck } from '@/requests/requiredItems';
import { resourceText } from '@/texts';
import { entryEmployee } from '../flexi/wire';
import { fundChoices, type FundChoices } from './choices';
import { answersOf, isComplete, riskSurvey, submitSurvey } from './survey';
import { tabCaptions, tabsOf } from './tabs';
import { fundHandler, fundMenu, fundSetup } from './wire';

/** The wizard that changes a provident fund membership: its loads, its tabs and its commands. */
export function CtrlProvidentFundRequest(entry: StateParams) {
  const params = (entry.params ?? {}) as Partial<ESSRequestParams>;
  const TransactionID = textOf(params.transactionID);
  const employee = entryEmployee(entry, fundMenu);
  const EmployeeID = employee.shown;
  const always = { IsMobile: true, ScreenCode: fundMenu, Date: millisecondsNow() };
  const selectedTab = ref('');

  const loaded = useLoad(
    () => (TransactionID ? 'GetProvidentFundByTrans' : 'GetProvidentFund'),
    async (mode, signal): Promise<FundChoices> => {
      // A stored request is found by its transaction, a new one by the employee.
      const fields = { ...always, ...(TransactionID ? { TransactionID } : { EmployeeID }) };
      const path = `${fundHandler}?mode=${mode}`;
      return fundChoices(await loadData(path, fields, fundSetup, signal, { needsSuccess: false }));
    },
  );
  const choices = loaded.data;
  const chosen = computed(() => choices.value?.model.ProvidentFund);
  const isForced = computed(() => !!choices.value?.setup.IsForceTakeRiskProfile);

  // A request that is under way counts as stored even if the screen was not opened for viewing, so
  // it cannot be submitted a second time.
  const isStored = computed(() => !!params.modeGet || isUnderWay(chosen.value?.Status));
  const commands = useCommands({
    isTaken: (_, reply) => flagOf(reply.Success),
    silentSuccess: true,
    standing: () => chosen.value?.Status,
  });
  /** Only a stored request is loaded again after a lost answer: a new one would lose what was entered. */
  const shown = () => ({ reload: isStored.value ? loaded.reload : undefined });
  if (params.isEssApproval) commands.review(loaded);
  const { disableContent } = commands;
  const maySubmit = computed(() => !isStored.value && !!choices.value?.setup.AllowEdit && !!menuRights(fundMenu).SUB);
  const isReadonly = computed(() => disableContent.value || !maySubmit.value);

  // A survey keeps its answers until the fund or the plan names another one.
  const surveyCode = computed<string>((held = '') => {
    // A forced survey belongs to the fund, whichever plan is chosen.
    if (isForced.value) return choices.value?.fund?.SurveyCode ?? '';
    const ofPlan = choices.value?.plan?.SurveyCode ?? '';
    if (choices.value?.showSurvey) return ofPlan;
    // Here held is the previous value of this computed. While S1 is held, a plan that does not
    // call for a survey keeps it if it names S1 or none; one that names S2 clears it, so that old
    // answers are not taken for another survey's.
    return ofPlan && ofPlan !== held ? '' : held;
  });
  // A null key means that there is nothing to load, as long as no survey is called for.
  const survey = useLoad(
    () => surveyCode.value || null,
    async (SurveyCode, signal) => {
      const mode = TransactionID ? 'GetSurveyByTrans' : 'GetSurvey';
      const fields = { ...always, SurveyCode, ...(TransactionID && { TransactionID }) };
      const reply = await postJson(`${fundHandler}?mode=${mode}`, fields, signal);
      signal.throwIfAborted();
      // Success without data means that there is no survey. Anything else without data goes on to
      // dataOf, so a refusal ends as a failed load and holds the wizard.
      if (!reply?.Data && flagOf(reply?.Success)) return undefined;
      // Answers are written into this object in place, so it has to be reactive for completeness
      // and buttons to follow.
      return reactive(dataOf(reply, riskSurvey, { needsSuccess: false }));
    },
  );
  // A load that is running or has failed does not count as no survey; otherwise the Survey tab
  // would be skipped before its questions arrive.
  const hasNoSurvey = computed(() => !survey.data.value && ['idle', 'ready'].includes(survey.state.value));
  const isAtSurvey = computed(() => ['Survey', 'RiskProfile'].includes(selectedTab.value));

  /** The survey has its own Submit, before the way goes on. */
  const isAnswering = computed(
    () => isAtSurvey.value && !isReadonly.value && survey.data.value?.TakeSurveyStatus === false,
  );
  const isSurveyComplete = computed(() => !!survey.data.value && isComplete(survey.data.value));

  const tabOrder = computed(() => {
    if (!choices.value) return [];
    const { setup, mode, tabSource } = choices.value;
    const tabs = [
      ...(setup.InfoMsg || setup.PFInfoMsg ? ['InformationMsg'] : []),
      'ManageMode',
      ...(mode?.ShowFund ? ['FundCode'] : []),
      ...tabsOf(tabSource, isForced.value && ['ON', 'C'].includes(mode?.Code ?? '')),
      'SUM',
    ];
    // Each tab may stand here once, because position is found with indexOf. With A B A, Next from
    // B would lead to A, be taken for the first one and go round forever.
    return [...new Set(tabs)];
  });

  function isSkipped(tab: string): boolean {
    // The choices are there whenever this runs: before the load tabOrder is empty, so no tab is
    // asked about.
    const { saved, modes, funds, groups, plans, steps, methods, showSurvey, isOwnMix } = choices.value!;
    /** Nothing to choose from, or nothing but what the member has. */
    const isOnly = (codes: string[], code: string) => codes.every(one => one === code) && codes.length < 2;
    // prettier-ignore
    const skipped: Record<string, boolean> = {
      ManageMode: modes.length > 0 && isOnly(modes.map(one => one.Code), saved.ManageMode),
      FundCode: isOnly(funds.map(one => one.FundCode), saved.FundCode),
      FundGroup: isOnly(groups.map(one => one.FundGroupCode), saved.FundGroup),
      Investment: !plans.length || (isOnly(plans.map(one => one.InvestmentGroupCode), saved.InvestmentGroupCode) && !isOwnMix),
      FundRate: !steps.length,
      ObtainPF: !methods.some(one => one.IsVisible),
      Survey: !showSurvey || hasNoSurvey.value || (isForced.value && !!survey.data.value?.TakeSurveyStatus),
      RiskProfile: hasNoSurvey.value,
    };
    // Tabs that are not listed, such as Beneficiary and SUM, are not skipped.
    return skipped[tab] ?? false;
  }

  // Before the first tab is selected this is -1, so the search for the next tab starts at index 0.
  const position = computed(() => tabOrder.value.indexOf(selectedTab.value));
  const tabAfter = computed(() => tabOrder.value.slice(position.value + 1).find(tab => !isSkipped(tab)));
  const tabBefore = computed(() =>
    tabOrder.value.filter((tab, index) => index < position.value && !isSkipped(tab)).at(-1),
  );
  const nextTab = () => (selectedTab.value = tabAfter.value ?? selectedTab.value);

  // Picks the first tab after the load; a reload leaves the user where he is.
  watch(choices, () => selectedTab.value || (params.modeGet ? (selectedTab.value = 'SUM') : nextTab()));
  // The user may reach the survey tab while it is loading. If it turns out that there is none, he
  // is moved on.
  watch(hasNoSurvey, hasNone => hasNone && isAtSurvey.value && nextTab());

  /**
   * What Next waits for. Whoever can change nothing walks freely: he could not make up for what a tab lacks, nor reach
   * his commands again.
   */
  const lacking = computed((): string => {
    if (!choices.value || isReadonly.value) return '';
    if (isAnswering.value) return isSurveyComplete.value ? '' : resourceText('SurveyWarning');
    const { mode, isFundOffered, group, plan, isOwnMix, investmentPercentComplete, beneficiaryPercentComplete } =
      choices.value;
    const tab = selectedTab.value;
    const picks: Record<string, unknown> = {
      ManageMode: mode,
      FundCode: isFundOffered,
      FundGroup: group,
      ObtainPF: chosen.value?.ObtainPF,
      Investment: plan,
    };
    // Tabs without an entry in picks, such as FundRate, have no choice that could be missing.
    if (tab in picks && !picks[tab]) return missingText(resourceText(tabCaptions[tab]!));
    if (tab === 'Investment' && isOwnMix && !investmentPercentComplete) return resourceText('InvestmentPercentWarning');
    if (tab === 'Beneficiary' && !beneficiaryPercentComplete) return resourceText('BenefitPercentWarning');
    return '';
  });
  // Unlike isAnswering, this also holds while the survey is loading or has failed, when there is
  // no Submit to offer but Next must stay disabled.
  const awaitsSurvey = computed(
    () => isAtSurvey.value && !isReadonly.value && !hasNoSurvey.value && !survey.data.value?.TakeSurveyStatus,
  );

  /** The tabs before the summary that the user comes to, and how many of them he has. */
  const progress = computed(() => {
    // Drops SUM, the last entry, and keeps the current tab even if it has become skippable, so
    // that indexOf still finds it.
    const tabs = tabOrder.value.slice(0, -1).filter(tab => tab === selectedTab.value || !isSkipped(tab));
    return {
      count: tabs.length,
      reached: selectedTab.value === 'SUM' ? tabs.length : tabs.indexOf(selectedTab.value) + 1,
    };
  });

  function commandButtons(): RequestButton[] {
    if (disableContent.value) return [];
    if (params.isEssApproval) return approvalButtons();
    const { RQC, RQCDesc, SUBDesc } = menuRights(fundMenu);
    // With the right to cancel, a waiting request offers DEL in place of SUB.
    if (RQC && chosen.value?.Status === 'WA') return [{ command: 'DEL', text: textOf(RQCDesc), look: 'danger' }];
    return maySubmit.value ? [{ command: 'SUB', text: textOf(SUBDesc), look: 'main' }] : [];
  }

  const buttons = computed((): RequestButton[] => {
    if (loaded.state.value !== 'ready') return [];
    const back: RequestButton[] = tabBefore.value
      ? [{ command: 'BACK', text: resourceText('Back'), look: 'soft' }]
      : [];
    if (selectedTab.value === 'SUM') return [...back, ...commandButtons()];
    // Submit takes the place of Next until the answers are handed in; after that the usual Next
    // returns.
    if (isAnswering.value) {
      const disabled = !isSurveyComplete.value;
      return [...back, { command: 'SURVEY', text: resourceText('Submit'), look: 'main', disabled }];
    }
    return [
      ...back,
      { command: 'NEXT', text: resourceText('Next'), look: 'main', disabled: !!lacking.value || awaitsSurvey.value },
    ];
  });

  // EmployeeID is spread in last, so it prevails over a field of the same name.
  const send = (mode: string, fields: object = {}) =>
    commands.run(() => postJson(`${fundHandler}?mode=${mode}&menucode=${fundMenu}`, { ...fields, EmployeeID }), {
      ...shown(),
      danger: mode === 'Cancel',
    });

  const { refuse, errorOf } = useRequiredCheck();

  async function submit({ model, detail }: FundChoices): Promise<void> {
    // Removes rows without a name, a relation and a percentage, so an added but unused row does
    // not block the request. The model itself is changed, and the row disappears from the screen
    // too.
    model.Beneficiarys = model.Beneficiarys.filter(row => row.FullName || row.Relation || numberOf(row.Percent));
    const items = () =>
      model.Beneficiarys.flatMap(row => [
        { name: fieldOf(row, 'FullName'), label: resourceText('BeneficiaryName'), value: row.FullName },
        { name: fieldOf(row, 'Relation'), label: resourceText('BeneficiaryRelation'), value: row.Relation },
      ]);
    // Leads to the tab where the refused fields can be seen, since SUB is tapped on SUM.
    if (refuse(items)) selectedTab.value = 'Beneficiary';
    else {
      // A survey can still be loaded from a plan chosen earlier; its answers are sent only if the
      // present choice calls for it or it is forced.
      const isAsked = choices.value?.showSurvey || isForced.value;
      await send('Submit', { ...detail(), ...answersOf(isAsked ? survey.data.value : undefined) });
    }
  }

  return {
    loaded,
    choices,
    survey,
    selectedTab,
    isAtSurvey,
    lacking,
    progress,
    errorOf,
    buttons,
    title: menuTitle(fundMenu),
    employeeBlock: employee.block,
    errorData: commands.errorData,
    shownTransaction: computed(() => (disableContent.value ? '' : (chosen.value?.TransactionID ?? ''))),
    isReadonly,
    // NEXT, BACK and SURVEY act at once, before any await. A command that no branch names, SUB
    // among them, submits the choices if they are loaded.
    async btnCommand(command: string): Promise<void> {
      if (command === 'NEXT') nextTab();
      else if (command === 'BACK') selectedTab.value = tabBefore.value ?? selectedTab.value;
      else if (command === 'SURVEY') submitSurvey(survey.data.value!, true);
      else if (isDecision(command)) commands.decide(command, params.$callback);
      else if (command === 'DEL') await send('Cancel');
      else if (choices.value) await submit(choices.value);
    },
  };
}
