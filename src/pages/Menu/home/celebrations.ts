import { computed } from 'vue';
import { AppRoot } from '@/AppRoot';
import { post, type Fields } from '@/core/office/backOffice';
import { millisecondsNow, withAppVersion } from '@/core/office/commonFields';
import { useLoad } from '@/core/office/loads';
import { flagOf, listOf, textOf, type Present, type Sent } from '@/core/values/replies';

/** A popup for a personal occasion, or the company's welcome page. */
export interface CelebrationWidget {
  WidgetCode: string;
  /** "BDAY", "ANNIV", "WELCOME" … */
  WidgetType: string;
  WidgetDisplay: boolean;
  /** Up to three lines. */
  WidgetMessage: string;
  /** A large word, such as a number of years, and a small one. */
  WidgetDetail: string;
  BackgroundMobile: string;
  UseEmployeeImage: boolean;
  /** The user may ask to never see it again. */
  ConfirmDisplay: boolean;
  FullScreenContent: boolean;
}

const handler = 'Handler/WidgetCelebrate.ashx';

const readWidget = (sent: Present<CelebrationWidget>): CelebrationWidget => ({
  WidgetCode: textOf(sent.WidgetCode || sent.WidgetType),
  WidgetType: textOf(sent.WidgetType).toUpperCase(),
  WidgetDisplay: flagOf(sent.WidgetDisplay),
  WidgetMessage: textOf(sent.WidgetMessage),
  WidgetDetail: textOf(sent.WidgetDetail),
  BackgroundMobile: textOf(sent.BackgroundMobile),
  UseEmployeeImage: flagOf(sent.UseEmployeeImage),
  ConfirmDisplay: flagOf(sent.ConfirmDisplay),
  FullScreenContent: flagOf(sent.FullScreenContent),
});

const closingKey = (widget: CelebrationWidget) => `${AppRoot.UserID} ${widget.WidgetCode}`;

/** The popups that wait, one after the other. One that the user has closed stays closed, whatever the back office sends. */
export function useCelebrations(mayShow: () => boolean) {
  const { data, state } = useLoad(
    () => true,
    async (_, signal) => {
      const fields: Fields = { Date: millisecondsNow(), MDE: 'GET', adhocEvent: true };
      return listOf(await post<Sent<CelebrationWidget[]>>(withAppVersion(handler), fields, { signal })).map(readWidget);
    },
  );

  const waiting = computed(() =>
    listOf(data.value).filter(widget => widget.WidgetDisplay && !AppRoot.closedWidget[closingKey(widget)]),
  );
  const shown = computed(() => (mayShow() ? waiting.value[0] : undefined));
  /** Nothing of this kind will come up any more. */
  const isOver = computed(() => state.value !== 'loading' && !waiting.value.length);

  function close(widget: CelebrationWidget, isDeclined = false): void {
    AppRoot.closedWidget[closingKey(widget)] = true;
    const fields = {
      Date: millisecondsNow(),
      MDE: 'SET',
      WC: widget.WidgetCode.toUpperCase(),
      WT: widget.WidgetType,
      CW: true,
      FNS: isDeclined,
    };
    void post(handler, fields, { raw: true }).catch(() => undefined);
  }

  return { shown, isOver, close };
}

/** The company's own page, shown as the popup of the type "WELCOME". */
export const askWelcomePage = (code: string, signal: AbortSignal) =>
  post<string>(`Handler/WidgetWelcome.ashx?MDE=GET&wC=${encodeURIComponent(code)}`, {}, { raw: true, signal });
