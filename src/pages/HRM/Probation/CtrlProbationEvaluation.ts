/*
 * Holds the state and commands of a screen whose mode hangs on a single value: without a `period`
 * it shows the summary, with one the form of that period. The detail and the signature are loaded
 * for the summary, the form whenever a period is set, and each reply also adds its captions and
 * result names. What the user sends goes through the shared `command`, together with what to do
 * after success and what to reload when the outcome is unknown. Such a reload must not cost input,
 * so the loads compare what they get with what was entered before they replace it.
 */
import { computed, onScopeDispose, ref, shallowReactive } from 'vue';
import { downloadListed, type ListedDocument } from '@/controls/downloadPassword/listedDocument';
import { downloadAction } from '@/controls/downloadPassword/protection';
import { postJson } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { choose, confirm, confirmDiscard } from '@/core/screens/dialogs';
import { gotoPreviousScreen, offerBack } from '@/core/screens/navigation';
import type { StateParams } from '@/core/screens/states';
import { textOf, type Present, type Sent } from '@/core/values/replies';
import type { RequestButton } from '@/requests/buttons';
import { menuTitle } from '@/requests/menuRights';
import { builtInText } from '@/texts';
import { wording } from '@/texts/wording';
import { readForm, type EvaluationForm } from './evaluation/form';
import { allDetail, commandsOf, employeeData, sentForm, type Feedback, type Managed } from './evaluation/records';
import type { ResultSetting } from './evaluation/result';
import { readSignSection, type SignSection } from './evaluation/signSection';
import { postFeedbackRequest, useFeedbackRequest } from './feedback/feedbackRequest';
import {
  askData,
  evaluationHandler,
  evaluatorMenu,
  evaluationKeyOf,
  probationHandler,
  useCaptions,
  useProbationCommands,
} from './shared/handler';

const withdrawQuestion = () =>
  wording({
    en: 'Withdraw this evaluation?',
    th: 'ต้องการถอนผลประเมินนี้หรือไม่',
    ms: 'Tarik balik penilaian ini?',
    my: 'ဤအကဲဖြတ်ချက်ကို ပြန်ရုပ်သိမ်းမလား။',
  });

type Opening = Sent<{ EmployeeID: string; EvaluateType: string; ScreenCode: string }>;

/** One employee's probation: where it stands and who has signed ("INF"), and the form of a period ("EVA"). */
export function CtrlProbationEvaluation({ params }: StateParams) {
  // The screen may be opened without parameters. The employee's id then goes through `textOf`, the
  // type becomes "PROB" and the code that of the evaluator's menu.
  const opening = params?.params as Opening;
  const screenCode = opening?.ScreenCode || evaluatorMenu;
  const evaluation = { EmployeeID: textOf(opening?.EmployeeID), EvaluateType: opening?.EvaluateType || 'PROB' };
  const asked = { ...evaluation, ScreenCode: screenCode };
  const isFeedback = evaluation.EvaluateType === 'FEEDBACK';

  const { command, errorData } = useProbationCommands();
  const { text, addCaptions } = useCaptions();
  // Names are added and never cleared, so one that came with the detail can still be looked up
  // when a later reply does not repeat it.
  const resultNames = shallowReactive(new Map<string, string>());

  function takeTexts({ Resources, MetaData }: Managed): void {
    addCaptions(Resources);
    for (const { Type, Description } of MetaData.ProbationResults) resultNames.set(Type, Description);
  }

  const detail = useLoad(
    () => asked,
    async (fields, signal) => {
      const reply = await postJson(`${probationHandler}?mode=ProbationDetail`, fields, signal);
      // Ends the load without a value: `employee` stays empty, the current period is 0 and "EVA"
      // is not offered.
      if (!reply?.Data) return undefined;
      const data = employeeData(reply.Data);
      takeTexts(data);
      return data;
    },
  );
  const sign = useLoad(
    () => ({ ...asked, IsSummaryMode: true }),
    async (fields, signal): Promise<SignSection | undefined> => {
      const reply = await postJson(`${probationHandler}?mode=ProbationSign`, fields, signal);
      if (!reply?.Data) return undefined;
      const data = allDetail(reply.Data);
      takeTexts(data);
      const section = readSignSection(data);
      // `stored` decides whether the signature has arrived: equal before and after means it has
      // not, and the comment and tick are carried into the new section. On the first load there is
      // nothing to carry.
      const before = sign.data.value;
      // Loaded again after a lost answer: what was entered stays unless it has arrived.
      return before && before.stored === section.stored ? { ...section, signature: before.signature } : section;
    },
  );
  const employee = detail.data;
  const signSection = sign.data;
  // 0 means that no detail is there; the button that would use it is not offered in that case.
  const currentPeriod = computed(() => employee.value?.CurrentPeriod ?? 0);
  const setting = computed((): ResultSetting => ({ text, screenCode, employee: employee.value }));
  // Both loads run side by side to their end. The result is the first failure, the detail's before
  // the signature's, or undefined when both went well.
  const loadInformation = async () => (await Promise.all([detail.reload(), sign.reload()])).find(failure => failure);

  /** Whose form is shown; none in "INF". */
  const period = ref<number>();
  // Derived from the period rather than stored, so the mode and the form cannot disagree. The test
  // is for undefined, so a period 0 would still count as "EVA".
  const modeSelected = computed(() => (period.value === undefined ? 'INF' : 'EVA'));
  // There is nothing to ask for in "INF", hence null in place of the fields.
  const periodForm = useLoad(
    () => (period.value === undefined ? null : { ...evaluation, Period: period.value, ScreenCode: screenCode }),
    async (fields, signal): Promise<EvaluationForm | undefined> => {
      const data = await askData('ProbationEvaluate', fields, sentForm, signal);
      if (!data) return undefined;
      takeTexts(data);
      const stored = readForm(data, setting.value);
      // After a submission that did arrive, `save` is no longer allowed and the stored form wins.
      // After one that was lost it still is, and the modified form stays.
      const entered = periodForm.data.value;
      // Loaded again after a lost answer: what was entered stays as long as it can still be sent.
      return stored.commands.save && entered?.isModified() ? entered : stored;
    },
  );
  /** One that is loaded again is no longer the form to enter in or to send. */
  const form = computed(() => (periodForm.state.value === 'ready' ? periodForm.data.value : undefined));

  // Only the loads of the present mode count, so a detail that fails while a form is open does not
  // take the form away.
  const loads = computed(() => (modeSelected.value === 'INF' ? [detail, sign] : [periodForm]));
  // The order ranks them: with one load running and another failed, the screen is "loading".
  const state = computed(
    () => (['loading', 'failed'] as const).find(one => loads.value.some(load => load.state.value === one)) ?? 'ready',
  );

  // Without a form there is nothing to lose, so leaving while it is loading or has failed asks no
  // question.
  const mayDropEdits = async () => !form.value?.isModified() || confirmDiscard();

  async function clickBack(): Promise<void> {
    if (modeSelected.value === 'INF') return void (await gotoPreviousScreen());
    if (!(await mayDropEdits())) return;
    // The mode changes before the reload, so that the screen's state follows the two loads that
    // are now running.
    period.value = undefined;
    await loadInformation();
  }
  // `offerBack` returns the function that ends the offer; it has to run with the scope, or a
  // closed screen would go on answering.
  onScopeDispose(offerBack(clickBack));

  // Sends an action for a period. A withdrawal is confirmed first, and a submission has to be
  // complete unless it is feedback. "NFB" comes from the summary, where no form is open, and
  // therefore sends the blank entry for the current period.
  async function sendEvaluation(Action: string): Promise<void> {
    if (Action === 'CNL' && !(await confirm(withdrawQuestion(), { danger: true }))) return;
    // Kept for the whole request: `form` is empty while its load runs, and it is the form that was
    // sent that must be marked as saved.
    const shown = form.value;
    if (Action === 'SUB' && !isFeedback && shown?.refuseIncomplete()) return;
    const entered = shown?.entered() ?? { Role: '', EvaluateResult: {}, EvaluateScore: [] };
    // "NFB" changes what the detail offers, and without a period there is no form to load again.
    const { reload } = Action === 'NFB' ? detail : periodForm;
    await command(
      () =>
        postJson(evaluationHandler, {
          ...evaluation,
          Periods: period.value ?? currentPeriod.value,
          ...entered,
          Action,
        }),
      isDone => {
        // Marked before the reload, which would otherwise find a modified form and keep it as long
        // as saving is allowed. A draft needs no reload, so the user goes on in the same form.
        if (isDone) shown?.markSaved();
        return isDone && Action !== 'SVD' && reload();
      },
      { reload },
    );
  }

  // Requires a loaded section: "SIGN" is offered only when `canSubmit` says so, which is why the
  // value is asserted. Both success and a missing answer load the summary again, and that shows
  // whether the signature is there.
  function btnSign(): Promise<void> {
    const { sent, signature } = signSection.value!;
    return command(
      () =>
        postJson(`${probationHandler}?mode=SubmitProbationSign`, {
          Data: [{ ...evaluationKeyOf(sent), Comment: signature?.comment }],
        }),
      isDone => isDone && loadInformation(),
      { reload: loadInformation },
    );
  }

  const buttons = computed((): RequestButton[] => {
    // No command is offered while something is loading or has failed, so none can be given on
    // outdated data.
    if (state.value !== 'ready') return [];
    // Inside this helper `command` is the code of the button and hides the sending function of the
    // same name.
    const button = (command: string, caption: string, look: RequestButton['look'], disabled = false) => ({
      command,
      text: text(caption),
      look,
      disabled,
    });
    if (modeSelected.value === 'EVA') {
      const { commands, result } = form.value ?? {};
      // Conditions that do not hold leave undefined or false in the array, which the filter
      // removes. Submitting waits for `PM31_Sign`, except for feedback, which has no such
      // condition.
      return [
        commands?.cancel && button('CNL', 'CancelButton', 'danger'),
        commands?.draft && button('SVD', 'SaveDraftButton', 'soft'),
        commands?.save && button('SUB', 'SubmitButton', 'main', !isFeedback && !result?.PM31_Sign),
      ].filter(offered => !!offered);
    }
    const { canSubmit, signature } = signSection.value ?? {};
    // Goes by the type in the reply, not by the one the screen was opened with. Once "NFB" is
    // accepted, the reloaded detail no longer allows saving and the button disappears.
    const mayDecline = employee.value?.EvaluateType === 'FEEDBACK' && commandsOf(employee.value).save;
    return [
      mayDecline && button('NFB', 'NoFeedbackButton', 'soft'),
      // Only the detail says which period to evaluate.
      employee.value && button('EVA', 'EvaluateButton', canSubmit ? 'soft' : 'main'),
      canSubmit && button('SIGN', 'SubmitButton', 'main', !signature?.isSigned),
    ].filter(offered => !!offered);
  });

  // A function, so that the key is read when it is needed. The id is put last and therefore
  // overrides the one in the key.
  const probationers = () => [{ ...evaluationKeyOf(signSection.value?.sent), EmployeeID: evaluation.EmployeeID }];
  /** Entries, not ids: a giver who is asked again comes with the next detail. */
  const removed = shallowReactive(new Set<Feedback>());

  // Looks at the first report only; without a code, or while a form is open, there is none to
  // download.
  const report = computed(() => {
    const first = employee.value?.ReportDatas[0];
    return modeSelected.value === 'INF' && first?.Code ? first : undefined;
  });
  // The navigator is read at the time of the download, so it belongs to the latest detail.
  const downloadReport = downloadAction((wanted: Present<ListedDocument>) =>
    downloadListed(wanted, employee.value?.HshNavigator, {
      owner: evaluation.EmployeeID,
      // Here any word but "False" asks for protection.
      isProtected: !!wanted.UsePIN && !/^false$/i.test(textOf(wanted.UsePIN)),
    }),
  );

  return {
    title: computed(() => menuTitle(screenCode)),
    screenCode,
    isFeedback,
    text,
    commentPlaceholder: computed(() => text('CommentPlaceHolder') || builtInText('PHComment')),
    // An unknown or missing code gives an empty text.
    resultName: (code = '') => resultNames.get(code) ?? '',
    errorData,
    modeSelected,
    state,
    employee,
    signSection,
    signFacts: computed(() => signSection.value?.facts(setting.value) ?? []),
    currentPeriod,
    period,
    form,
    buttons,
    report,
    feedbacks: computed(() => employee.value?.Feedbacks.filter(entry => !removed.has(entry)) ?? []),
    isFeedbackShown: ref(false),
    feedbackRequest: useFeedbackRequest({ probationers, command, answered: detail.reload }),
    clickBack,

    async retry(): Promise<void> {
      // Loads that went well are left alone, so a failed signature does not fetch the detail
      // again.
      await Promise.all(loads.value.filter(load => load.state.value === 'failed').map(load => load.reload()));
    },

    async btnCommand(code: string): Promise<void> {
      // Opening the form sends no command: setting the period sets off its load.
      if (code === 'EVA') period.value = currentPeriod.value;
      else await (code === 'SIGN' ? btnSign() : sendEvaluation(code));
    },

    async selectPeriod(wanted: number): Promise<void> {
      // The present period is compared first, so choosing it again asks nothing even with unsaved
      // edits.
      if (wanted !== period.value && (await mayDropEdits())) period.value = wanted;
    },

    // Once accepted, the entry is hidden at once without a reload. If no answer comes, the detail
    // is loaded again and decides.
    removeGiver: (entry: Feedback) =>
      command(
        () => postFeedbackRequest(probationers(), [], [entry.EmployeeID]),
        isDone => isDone && removed.add(entry),
        { reload: detail.reload },
      ),

    async download(): Promise<void> {
      // Taken before the dialog, so the report that was offered is the one fetched, even if the
      // screen changes meanwhile.
      const wanted = report.value;
      if (wanted && (await choose([{ value: '1', text: text('DownloadProbationResult') }])))
        await downloadReport(wanted);
    },
  };
}

export type Evaluation = ReturnType<typeof CtrlProbationEvaluation>;
