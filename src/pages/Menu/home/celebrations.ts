import { computed } from 'vue';
import { AppRoot } from '@/AppRoot';
import { post, type Fields } from '@/core/office/backOffice';
import { millisecondsNow, withAppVersion } from '@/core/office/commonFields';
import { useLoad } from '@/core/office/loads';
import { flagOf, list, shape, textOf, type Read } from '@/core/values/replies';

/** A popup for a personal occasion, or the company's welcome page. */
const celebration = shape({
  WidgetCode: textOf,
  /** "BDAY", "ANNIV", "WELCOME" … */
  WidgetType: sent => textOf(sent).toUpperCase(),
  WidgetDisplay: flagOf,
  /** Up to three lines. */
  WidgetMessage: textOf,
  /** A large word, such as a number of years, and a small one. */
  WidgetDetail: textOf,
  BackgroundMobile: textOf,
  UseEmployeeImage: flagOf,
  /** The user may ask to never see it again. */
  ConfirmDisplay: flagOf,
  FullScreenContent: flagOf,
});
export type CelebrationWidget = Read<typeof celebration>;

const handler = 'Handler/WidgetCelebrate.ashx';

const codeOf = (widget: CelebrationWidget) => widget.WidgetCode || widget.WidgetType;
const closingKey = (widget: CelebrationWidget) => `${AppRoot.UserID} ${codeOf(widget)}`;

/** The popups that wait, one after the other. One that the user has closed stays closed, whatever the back office sends. */
export function useCelebrations(mayShow: () => boolean) {
  const { data, state } = useLoad(
    () => true,
    async (_, signal) => {
      const fields: Fields = { Date: millisecondsNow(), MDE: 'GET', adhocEvent: true };
      return list(celebration)(await post(withAppVersion(handler), fields, { signal }));
    },
  );

  const waiting = computed(() =>
    (data.value ?? []).filter(widget => widget.WidgetDisplay && !AppRoot.closedWidget[closingKey(widget)]),
  );
  const shown = computed(() => (mayShow() ? waiting.value[0] : undefined));
  /** Nothing of this kind will come up any more. */
  const isOver = computed(() => state.value !== 'loading' && !waiting.value.length);

  function close(widget: CelebrationWidget, isDeclined = false): void {
    AppRoot.closedWidget[closingKey(widget)] = true;
    const fields = {
      Date: millisecondsNow(),
      MDE: 'SET',
      WC: codeOf(widget).toUpperCase(),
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
