import { computed, ref, watch } from 'vue';
import { millisecondsNow } from '@/core/office/commonFields';
import { useLoad } from '@/core/office/loads';
import { showOutcome } from '@/core/screens/dialogs';
import { current, goto } from '@/core/screens/navigation';
import { outcomeOf } from '@/core/values/outcome';
import { flagOf, listOf, textOf, type Present } from '@/core/values/replies';
import { replyText } from '@/core/values/replyTexts';
import { useShownEmployee } from '@/requests/shownEmployee';
import { resourceText } from '@/texts';
import { askSurveys, surveyMenu, type Resource } from './shared/wire';

type SurveyCard = Record<
  'SurveyCode' | 'SurveyLayout' | 'Title' | 'Introduction' | 'IntroductionImage' | 'DaysLeft' | 'Theme',
  string
>;
type Landing = Present<{ New: SurveyCard[]; History: SurveyCard[]; Resource: Resource; IsSelectedNewTab: boolean }>;

const layouts = new Map([
  ['generic', 'goTabMenu.generalSurvey'],
  ['uniform', 'goTabMenu.uniformSurvey'],
]);

export const getTheme = (theme: unknown) => (textOf(theme).toLowerCase() === 'dark' ? 'themeDark' : 'themeLight');

/** Of the visit that last opened a survey: Back does not bring it along. */
let wasNotified = false;

export function CtrlLandingPageSurvey(params: { fNotification?: boolean; TabName?: string } = {}) {
  const isBack = [...layouts.values()].includes(current.value?.comeBackFrom?.name ?? '');
  const fNotification = !!params.fNotification || (isBack && wasNotified);
  const employee = useShownEmployee(surveyMenu);
  const tabSelected = ref(params.TabName === 'history' ? 'history' : 'new');
  const request = { IsMobile: true, ScreenCode: surveyMenu, Date: millisecondsNow() };
  const loaded = useLoad(
    () => employee.employeeId.value,
    async (EmployeeID, signal) => {
      const reply = await askSurveys<Landing>('LandingPage', { ...request, EmployeeID }, { signal });
      if (flagOf(reply?.Success)) return reply?.Data;
      if (reply?.Messages && !signal.aborted) void showOutcome(outcomeOf(reply));
      return undefined;
    },
  );
  watch(loaded.data, now => {
    if (now?.IsSelectedNewTab != null && !flagOf(now.IsSelectedNewTab)) tabSelected.value = 'history';
  });
  const tab = (name: 'New' | 'History') => ({
    code: name.toLowerCase(),
    html: replyText(loaded.data.value?.Resource, `SurveyTab${name}`) || resourceText(`Survey${name}`),
  });

  return {
    ...employee,
    fNotification,
    loaded,
    tabSelected,
    lstTab: computed(() => [tab('New'), tab('History')]),
    cards: computed(() => listOf(loaded.data.value?.[tabSelected.value === 'new' ? 'New' : 'History'])),

    async gotoSurvey({ SurveyLayout, SurveyCode }: Present<SurveyCard>): Promise<void> {
      const state = layouts.get(textOf(SurveyLayout).toLowerCase());
      if (!state || !SurveyCode) return;
      wasNotified = fNotification;
      await goto(state, {
        params: {
          surveyCode: SurveyCode,
          HR01_EmployeeID: employee.employeeId.value,
          IsNew: tabSelected.value === 'new',
        },
      });
    },
  };
}
