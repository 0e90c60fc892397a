import { computed, ref } from 'vue';
import { postJson } from '@/core/office/backOffice';
import { millisecondsNow, withAppVersion } from '@/core/office/commonFields';
import { useLoad } from '@/core/office/loads';
import { showOutcome } from '@/core/screens/dialogs';
import { current, goto } from '@/core/screens/navigation';
import { outcomeOf } from '@/core/values/outcome';
import { flagOf, list, shape, textOf, type Read } from '@/core/values/replies';
import { replyTexts } from '@/core/values/replyTexts';
import { useShownEmployee } from '@/requests/shownEmployee';
import { resourceText } from '@/texts';
import { surveyHandler, surveyMenu } from './shared/wire';

const card = shape({
  SurveyCode: textOf,
  SurveyLayout: textOf,
  Title: textOf,
  Introduction: textOf,
  IntroductionImage: textOf,
  DaysLeft: textOf,
  Theme: textOf,
});
const landing = shape({
  New: list(card),
  History: list(card),
  Resource: replyTexts,
  IsSelectedNewTab: sent => flagOf(sent ?? true),
});

const layouts = new Map([
  ['generic', 'goTabMenu.generalSurvey'],
  ['uniform', 'goTabMenu.uniformSurvey'],
]);

export const getTheme = (theme: string) => (theme.toLowerCase() === 'dark' ? 'themeDark' : 'themeLight');

/** Whether a message led to the visit that last opened a survey: Back does not bring that along. */
let wasNotified = false;

interface LandingParams {
  fNotification?: boolean;
  /** Those of the survey that the user comes back from. */
  TabName?: string;
  HR01_EmployeeID?: string;
}

export function CtrlLandingPageSurvey(params: LandingParams = {}) {
  const isBack = [...layouts.values()].includes(current.value?.comeBackFrom?.name ?? '');
  const fNotification = !!params.fNotification || (isBack && wasNotified);
  // Who answers for somebody would otherwise take the own surveys for that employee's next ones.
  const employee = useShownEmployee(surveyMenu, isBack ? params.HR01_EmployeeID : '');
  const tabSelected = ref(params.TabName === 'history' ? 'history' : 'new');
  const request = { IsMobile: true, ScreenCode: surveyMenu, Date: millisecondsNow() };
  const loaded = useLoad(
    () => employee.employeeId.value,
    async (EmployeeID, signal) => {
      const path = withAppVersion(`${surveyHandler}?mode=LandingPage`);
      const reply = await postJson(path, { ...request, EmployeeID }, signal);
      if (flagOf(reply?.Success)) return landing(reply?.Data);
      if (reply?.Messages && !signal.aborted) void showOutcome(outcomeOf(reply));
      return undefined;
    },
    now => {
      if (now?.IsSelectedNewTab === false) tabSelected.value = 'history';
    },
  );
  const tab = (name: 'New' | 'History') => ({
    code: name.toLowerCase(),
    html: loaded.data.value?.Resource(`SurveyTab${name}`) || resourceText(`Survey${name}`),
  });

  return {
    ...employee,
    fNotification,
    loaded,
    tabSelected,
    lstTab: computed(() => [tab('New'), tab('History')]),
    cards: computed(() => loaded.data.value?.[tabSelected.value === 'new' ? 'New' : 'History'] ?? []),

    async gotoSurvey({ SurveyLayout, SurveyCode }: Read<typeof card>): Promise<void> {
      const state = layouts.get(SurveyLayout.toLowerCase());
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
