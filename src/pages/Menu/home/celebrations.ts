import { computed } from 'vue';
import { AppRoot } from '@/AppRoot';
import { post, type Fields } from '@/core/office/backOffice';
import { millisecondsNow, withAppVersion } from '@/core/office/commonFields';
import { useLoad } from '@/core/office/loads';
import { flagOf, listOf, textOf } from '@/core/values/replies';

/** A popup for a personal occasion, or the company's welcome page. */
export interface CelebrationWidget {
  /** The type stands for a missing code. */
  WidgetCode?: string | null;
  /** "BDAY", "ANNIV", "WELCOME" … */
  WidgetType: string;
  WidgetDisplay?: boolean;
  /** Up to three lines. */
  WidgetMessage?: string | null;
  /** A large word, such as a number of years, and a small one. */
  WidgetDetail?: string | null;
  BackgroundMobile?: string | null;
  UseEmployeeImage?: boolean;
  /** The user may ask to never see it again. */
  ConfirmDisplay?: boolean;
  FullScreenContent?: boolean;
}

const handler = 'Handler/WidgetCelebrate.ashx';
const codeOf = ({ WidgetCode, WidgetType }: CelebrationWidget) => WidgetCode || WidgetType;

/** The popups that wait, one after the other. One that was closed stays closed until the next sign-in, whatever the back office sends. */
export function useCelebrations(mayShow: () => boolean) {
  const { data, state } = useLoad(
    () => true,
    (_, signal) => {
      const fields: Fields = { Date: millisecondsNow(), MDE: 'GET', adhocEvent: true };
      return post<CelebrationWidget[] | null>(withAppVersion(handler), fields, { signal });
    },
  );

  const waiting = computed(() => {
    return listOf(data.value).filter(widget => flagOf(widget.WidgetDisplay) && !AppRoot.closedWidget[codeOf(widget)]);
  });
  const shown = computed(() => (mayShow() ? waiting.value[0] : undefined));
  /** Nothing of this kind will come up any more. */
  const isOver = computed(() => state.value !== 'loading' && !waiting.value.length);

  function close(widget: CelebrationWidget, isDeclined = false): void {
    AppRoot.closedWidget[codeOf(widget)] = true;
    const fields = {
      Date: millisecondsNow(),
      MDE: 'SET',
      WC: codeOf(widget).toUpperCase(),
      WT: textOf(widget.WidgetType).toUpperCase(),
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
