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
  WidgetType: textOf,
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

/** Its type stands for a missing code. */
const readCelebration = (sent: unknown): CelebrationWidget => {
  const read = celebration(sent);
  return { ...read, WidgetCode: read.WidgetCode || read.WidgetType, WidgetType: read.WidgetType.toUpperCase() };
};

const closingKey = (widget: CelebrationWidget) => `${AppRoot.UserID} ${widget.WidgetCode}`;

/** The popups that wait, one after the other. One that the user has closed stays closed, whatever the back office sends. */
export function useCelebrations(mayShow: () => boolean) {
  const { data, state } = useLoad(
    () => true,
    async (_, signal) => {
      const fields: Fields = { Date: millisecondsNow(), MDE: 'GET', adhocEvent: true };
      return list(readCelebration)(await post(withAppVersion(handler), fields, { signal }));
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
