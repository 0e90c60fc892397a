import { computed, ref, watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { useLoad } from '@/core/office/loads';
import { alert } from '@/core/screens/dialogs';
import { current, gotoPreviousScreen } from '@/core/screens/navigation';
import { acGetCode } from '@/core/values/lookupValues';
import { isFailure, type ResultEnvelope } from '@/core/values/outcome';
import { flagOf, listOf } from '@/core/values/replies';
import { useCommands } from '@/requests/commands';
import { builtInText, resourceText } from '@/texts';
import { askSurveys, type SurveyOpenParams } from './wire';

/** `stored` is the summary on which a taken or closed survey opens, `confirm` the one before it is sent. */
export type SurveyView = 'stored' | 'policy' | 'packages' | 'questions' | 'confirm';

/** What both kinds of survey share: the load, the way through the views, and the submit. */
export function useSurvey(params: SurveyOpenParams, { withPackages = false } = {}) {
  const who = { EmployeeID: acGetCode(params.HR01_EmployeeID || AppRoot.EmployeeID), SurveyCode: params.surveyCode };
  const wantedPackage = ref('');
  const loaded = useLoad(
    () => wantedPackage.value,
    async (PackageCode, signal) => {
      const reply = await askSurveys('GetSurveyDetail', { ...who, PackageCode }, { signal });
      return (flagOf(reply?.Success) && reply?.Data) || undefined;
    },
  );
  const detail = loaded.data;
  const allowEdit = computed(() => flagOf(detail.value?.AllowEdit));
  const hasPolicy = computed(() => allowEdit.value && flagOf(detail.value?.HavePolicy));
  const hasPackagePage = computed(() => withPackages && listOf(detail.value?.PackageLists).length > 1);
  const view = ref<SurveyView>('questions');
  /** Submit waits for a first tap or typed text. */
  const isTouched = ref(false);
  const commands = useCommands<ResultEnvelope>({
    silentSuccess: true,
    isTaken: (outcome, reply) => !!reply.Messages && !isFailure(outcome),
  });

  const agreePolicy = () => (view.value = hasPackagePage.value ? 'packages' : 'questions');
  const edit = () => (hasPolicy.value ? (view.value = 'policy') : agreePolicy());

  watch(
    detail,
    now => {
      if (!now) return;
      const isTaken = now.IsTakeSurvey == null ? listOf(now.Models).length > 0 : flagOf(now.IsTakeSurvey);
      if (!allowEdit.value) view.value = 'stored';
      else if (wantedPackage.value) view.value = 'questions';
      else if (isTaken) view.value = 'stored';
      else edit();
    },
    { flush: 'sync' },
  );

  watch(loaded.state, async state => {
    if (state !== 'failed') return;
    const visit = current.value;
    await alert(resourceText('SomethingWrong'), { title: resourceText('Error'), buttons: [builtInText('OK')] });
    if (current.value === visit) await gotoPreviousScreen();
  });

  return {
    who,
    loaded,
    detail,
    view,
    wantedPackage,
    allowEdit,
    hasPolicy,
    hasPackagePage,
    isTouched,
    agreePolicy,
    edit,
    errorData: commands.errorData,
    IsConfirm: commands.disableContent,
    canGoBack: computed(() =>
      view.value === 'questions'
        ? hasPolicy.value || hasPackagePage.value
        : view.value === 'packages' && hasPolicy.value,
    ),
    packagePrevious: () => (view.value = view.value === 'questions' && hasPackagePage.value ? 'packages' : 'policy'),
    send: (PackageCode: string | undefined, Models: object[]) =>
      commands.run(() => askSurveys('SubmitSurvey', { ...who, PackageCode, Models }, { withVersion: !withPackages })),
  };
}

export type Survey = ReturnType<typeof useSurvey>;
