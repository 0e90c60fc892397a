/*
 * Loads the surveys of the shown employee and offers them on two tabs, new and history. The
 * employee id is the key of the load, so picking someone else fetches again, and the reply may
 * then move the screen to the history. The cards are computed from the loaded data and the tab, so
 * switching tabs needs no request. Opening a card passes its code, the employee and the tab on to
 * the screen for its layout.
 */
import { computed, ref } from 'vue';
import { postJson } from '@/core/office/backOffice';
import { millisecondsNow, withAppVersion } from '@/core/office/commonFields';
import { useLoad } from '@/core/office/loads';
import { dataOf } from '@/core/screens/loadData';
import { goto, keptForBack } from '@/core/screens/navigation';
import type { StateName } from '@/core/screens/states';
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
  // Null or missing counts as true, so only an explicit "no" can move the tab.
  IsSelectedNewTab: sent => flagOf(sent ?? true),
});

/**
 * Keys are in lower case because `gotoSurvey` lowers the layout before looking it up.
 */
const layouts = new Map<string, StateName>([
  ['generic', 'goTabMenu.generalSurvey'],
  ['uniform', 'goTabMenu.uniformSurvey'],
]);

export const getTheme = (theme: string) => (theme.toLowerCase() === 'dark' ? 'themeDark' : 'themeLight');

interface LandingParams {
  /** A message has led there. */
  fNotification?: boolean;
  TabName?: string;
}

export function CtrlLandingPageSurvey(params: LandingParams = {}) {
  const employee = useShownEmployee(surveyMenu);
  // Any TabName other than "history" starts on the new tab.
  const tabSelected = keptForBack('tab', () => ref(params.TabName === 'history' ? 'history' : 'new'));
  // Made once per visit, so a reload for another employee sends the same Date again.
  const request = { IsMobile: true, ScreenCode: surveyMenu, Date: millisecondsNow() };
  const loaded = useLoad(
    () => employee.employeeId.value,
    async (EmployeeID, signal) => {
      const path = withAppVersion(`${surveyHandler}?mode=LandingPage`);
      const reply = await postJson(path, { ...request, EmployeeID }, signal);
      // Stops a superseded load here, before a refusal in its reply can be told to the user.
      signal.throwIfAborted();
      // Without any survey there may be no data either.
      return flagOf(reply?.Success) ? landing(reply?.Data) : dataOf(reply, landing);
    },
    now => {
      if (now?.IsSelectedNewTab === false) tabSelected.value = 'history';
    },
  );
  // An empty wording from the company falls back to the app's own text as well, which is why this
  // uses || and not ??.
  const tab = (name: 'New' | 'History') => ({
    code: name.toLowerCase(),
    html: loaded.data.value?.Resource(`SurveyTab${name}`) || resourceText(`Survey${name}`),
  });

  return {
    ...employee,
    fNotification: !!params.fNotification,
    loaded,
    tabSelected,
    lstTab: computed(() => [tab('New'), tab('History')]),
    cards: computed(() => loaded.data.value?.[tabSelected.value === 'new' ? 'New' : 'History'] ?? []),

    async gotoSurvey({ SurveyLayout, SurveyCode }: Read<typeof card>): Promise<void> {
      const state = layouts.get(SurveyLayout.toLowerCase());
      // A card with an unknown layout or without a code does nothing when tapped.
      if (!state || !SurveyCode) return;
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
