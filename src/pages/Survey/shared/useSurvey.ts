/*
 * Loads a survey, decides which view it opens on, and sends its answers. Each new detail sets the
 * view through a synchronous watcher; from there edit, agreePolicy and packagePrevious move it
 * between policy, packages and questions. A controller on top, such as CtrlUniformSurvey, keeps
 * the answers, marks isTouched, tells requiredCheck what is missing and hands its rows to send.
 * wantedPackage ties the two together: the controller sets it, and the load depends on it.
 */
import { computed, ref, watch, type Ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import { postJson } from '@/core/office/backOffice';
import { withAppVersion } from '@/core/office/commonFields';
import { useLoad } from '@/core/office/loads';
import { isExplained } from '@/core/screens/connection';
import { alert } from '@/core/screens/dialogs';
import { gotoPreviousScreen } from '@/core/screens/navigation';
import { acGetCode } from '@/core/values/lookupValues';
import { isFailure, type ResultEnvelope } from '@/core/values/outcome';
import { flagOf } from '@/core/values/replies';
import { useCommands } from '@/requests/commands';
import { builtInText, resourceText } from '@/texts';
import { surveyDetail, surveyHandler, type SurveyOpenParams } from './wire';

/** `stored` is the summary on which a taken or closed survey opens, `confirm` the one before it is sent. */
type SurveyView = 'stored' | 'policy' | 'packages' | 'questions' | 'confirm';

/** Says that the survey did not come, and goes back, unless the screen has ended meanwhile. */
async function giveUp(failure: unknown, load: AbortSignal): Promise<void> {
  if (await isExplained(failure)) return;
  await alert(resourceText('SomethingWrong'), { title: resourceText('Error'), buttons: [builtInText('OK')] });
  // Looked at after the alert, because the load may be aborted while the dialog is still open.
  if (!load.aborted) await gotoPreviousScreen();
}

/** What both kinds of survey share: the load, the way through the views, and the submit. */
export function useSurvey(params: SurveyOpenParams, { withPackages = false, canSubmit = true } = {}) {
  // Goes into both the load and the submit, so that both speak of the same employee and survey.
  const who = { EmployeeID: acGetCode(params.HR01_EmployeeID || AppRoot.EmployeeID), SurveyCode: params.surveyCode };
  const wantedPackage = ref('');
  const loaded = useLoad(
    () => wantedPackage.value,
    async (PackageCode, signal) => {
      try {
        const path = withAppVersion(`${surveyHandler}?mode=GetSurveyDetail`);
        const reply = await postJson(path, { ...who, PackageCode }, signal);
        // A reply without success or data gives undefined rather than an error, so giveUp does not
        // run for it and the watcher below leaves the view alone.
        return flagOf(reply?.Success) && reply?.Data ? surveyDetail(reply.Data) : undefined;
      } catch (failure) {
        // Not awaited, so that useLoad learns of the failure at once and not after the dialog is
        // answered. An aborted load ends without a message.
        if (!signal.aborted) void giveUp(failure, signal);
        throw failure;
      }
    },
  );
  const detail = loaded.data;
  const allowEdit = computed(() => !!detail.value?.AllowEdit);
  const hasPolicy = computed(() => allowEdit.value && !!detail.value?.HavePolicy);
  /** Where the back office does not say, stored answers do. */
  const isTaken = computed(() => detail.value?.IsTakeSurvey ?? !!detail.value?.Models.length);
  // Empty unless the caller asked for packages, even if the reply lists some.
  const packages = computed(() => (withPackages && detail.value?.PackageLists) || []);
  // A single package leaves nothing to choose, so its page is skipped.
  const hasPackagePage = computed(() => packages.value.length > 1);
  const view = ref<SurveyView>('questions');
  const isTouched = ref(false);
  const commands = useCommands<ResultEnvelope>({
    silentSuccess: true,
    // A reply without Messages does not count as taken, even where its outcome is no failure.
    isTaken: (outcome, reply) => !!reply.Messages && !isFailure(outcome),
  });

  // The way forward is policy, packages, questions, with the pages left out that do not apply.
  const agreePolicy = () => (view.value = hasPackagePage.value ? 'packages' : 'questions');
  const edit = () => (hasPolicy.value ? (view.value = 'policy') : agreePolicy());

  watch(
    detail,
    now => {
      if (!now) return;
      // The order matters. A closed survey opens on its summary even if a package was asked for. A
      // wanted package comes before isTaken, or choosing one in a taken survey would lead back to
      // the summary instead of its questions.
      if (!allowEdit.value) view.value = 'stored';
      else if (wantedPackage.value) view.value = 'questions';
      else if (isTaken.value) view.value = 'stored';
      else edit();
    },
    { flush: 'sync' },
  );

  return {
    who,
    loaded,
    detail,
    view,
    wantedPackage,
    allowEdit,
    isTaken,
    canSubmit,
    packages,
    isTouched,
    agreePolicy,
    edit,
    errorData: commands.errorData,
    IsConfirm: commands.disableContent,
    canGoBack: computed(() => {
      if (view.value === 'packages') return hasPolicy.value;
      // In a survey with packages, the policy lies behind the questions only if there is a package
      // and the user may submit. With one package, a policy and that right, going back from the
      // questions leads to the policy.
      const isPolicyBehind = hasPolicy.value && (!withPackages || (packages.value.length > 0 && canSubmit));
      return view.value === 'questions' && (hasPackagePage.value || isPolicyBehind);
    }),
    /** `missing` names the first required question without an answer. Submit waits for a first tap, where one can be made. */
    requiredCheck: (missing: Ref<string | undefined>, canTap: () => boolean) => ({
      isComplete: computed(() => missing.value === undefined && (isTouched.value || !canTap())),
      missing: computed(() => (isTouched.value || !canTap() ? missing.value : undefined)),
    }),
    packagePrevious: () => (view.value = view.value === 'questions' && hasPackagePage.value ? 'packages' : 'policy'),
    send(PackageCode: string | undefined, Models: object[]) {
      const path = `${surveyHandler}?mode=SubmitSurvey`;
      return commands.run(() => postJson(withPackages ? path : withAppVersion(path), { ...who, PackageCode, Models }));
    },
  };
}

export type Survey = ReturnType<typeof useSurvey>;
