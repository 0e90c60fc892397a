/*
 * Holds the state behind the calendar's screen and hands the picked days over to a leave or a time
 * entry. The employee and the month decide which days are loaded, the selection picks among them,
 * and the filter changes only how a day is shown. Both requests pass through one function, which
 * gathers what is known of the days and then navigates. When the screen's scope ends, its view is
 * stored for a return by Back.
 */
import { computed, getCurrentScope, onScopeDispose, ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import { monthOf, today } from '@/controls/dates/days';
import { post } from '@/core/office/backOffice';
import { showSystemMessage } from '@/core/screens/dialogs';
import { useLoad } from '@/core/office/loads';
import { acGetCode } from '@/core/values/lookupValues';
import { backStack, goto, keptForBack } from '@/core/screens/navigation';
import { whileLoading } from '@/core/screens/overlays';
import '@/core/known/user';
import { accessRightOf, handedOver, type RequestConfig } from '@/requests/attendance/configuration';
import { dayContext } from '@/requests/attendance/dayContext';
import { isProcessing } from '@/requests/attendance/standing';
import { hasMenu, menuTitle, showsEmployee } from '@/requests/menuRights';
import { resourceText } from '@/texts';
import { fixedHours, type CalendarEdition, type RequestLink } from './calendar/editions';
import { filterDay } from './calendar/filter';
import { useDateSelection } from './calendar/useDateSelection';
import { useFilter } from './calendar/useFilter';
import { useMonths } from './calendar/useMonths';

interface View {
  month: string;
  /** The chosen day; none after several. */
  picked?: readonly string[];
  accEmpID: string;
  /** The roster's tab, once the user has chosen one. */
  mode?: string;
}

export type CalendarScreen = ReturnType<typeof CtrlCalendar>;

export function CtrlCalendar(edition: CalendarEdition = fixedHours) {
  // A top-level screen, wherever it was opened from: behind it lies home.
  backStack.clear();

  // The same object is filled in again when the scope ends. The function gives the start of a new
  // visit: this month and the user's own days.
  const view = keptForBack<View>('calendar', () => ({ month: monthOf(today()), accEmpID: AppRoot.EmployeeID }));

  /** A lookup's value, or a plain id. */
  const accEmpID = ref(view.accEmpID);
  const empID = computed(() => acGetCode(accEmpID.value));

  const chosenMode = ref(view.mode);

  // Selection and months need each other. The arrow reads `months` only when it is called; a call
  // during the selection's own setup would throw, as `months` is not initialised yet.
  const selection = useDateSelection(view.month, day => months.dayOf(day) !== undefined, view.picked);
  const months = useMonths(edition.month, empID, selection.month);

  const configured = useLoad(
    () => ({}),
    (_, signal) => post<RequestConfig>(edition.configuration, {}, { signal }),
  );
  const accessRight = computed(() => accessRightOf(configured.data.value ?? {}));
  const { filter, changeFilter } = useFilter(configured.data, selection.month);

  const mayLeave = computed(() => hasMenu(edition.leave.menu) && accessRight.value.AllowLV);
  const mayEnterTime = computed(() => {
    const { AllowTE, AllowCSH, AllowEDT, AllowOTR } = accessRight.value;
    return hasMenu(edition.timeEntry.menu) && (AllowTE || AllowCSH || AllowEDT || AllowOTR);
  });

  /** What the calendar knows of the days that a request is for. */
  function contextOf(days: readonly string[]) {
    const Data1 = Object.fromEntries(days.map(day => [day, months.dayOf(day)!]));
    const { cantRequest, processingStatus } = dayContext({ Data1 }, days.join(','), 'LV');
    return {
      cantRequest,
      processStatus: processingStatus,
      isProcessing: isProcessing({ processingStatus }),
      errorMessage: days.length === 1 ? months.errorOf(days[0]!) : '',
      defaultCCMail: months.defaultCCMail(),
    };
  }

  if (getCurrentScope()) {
    onScopeDispose(() => {
      view.month = selection.month.value;
      // The days are copied, so the kept view shares no list with the selection.
      view.picked = selection.isMultipleSelect.value ? undefined : [...selection.listSelectedDate.value];
      view.accEmpID = accEmpID.value;
      view.mode = chosenMode.value;
    });
  }

  // True from the start of a navigation, so that a second tap meanwhile opens nothing.
  let isOpening = false;

  async function openRequest({ state, menu }: RequestLink, params: Record<string, unknown> = {}): Promise<void> {
    const days = selection.listSelectedDate.value;
    if (!days.length) void showSystemMessage('E', resourceText('PleaseSelectDate'));
    if (!days.length || isOpening) return;
    let isEntered = false;
    isOpening = true;
    try {
      const menus = edition.namesMenus && { screenCode: edition.screenCode, subScreenCode: menu };
      // Later members win: what the caller gives in `params` replaces a value of the same name
      // from the context.
      const context = { ...contextOf(days), HR01_EmployeeID: empID.value, ...menus, ...params };
      isEntered = await whileLoading(
        goto(state, {
          effectiveDate: [...days],
          metadata: handedOver(configured.data.value ?? {}, edition.withholds),
          params: context,
        }),
      );
    } finally {
      // After a successful navigation this stays true, and the screen being left opens nothing
      // more. A refused or failed one leaves `isEntered` false, which allows another try.
      isOpening = isEntered;
    }
  }

  return {
    title: menuTitle(edition.screenCode),
    edition,
    canChooseEmployee: showsEmployee(edition.screenCode),
    accEmpID,
    chosenMode,
    ...selection,
    configured,
    accessRight,
    months,
    filter,
    changeFilter,
    mayLeave,
    mayEnterTime,
    openRequest,

    /** A day as the filter leaves it; nothing while its month loads. */
    shownDay(day: string) {
      const record = months.dayOf(day);
      return record && filterDay(record, filter.value);
    },

    /** An emptied lookup leads back to the user's own days. */
    chooseEmployee(value: string | null | undefined): void {
      // The code only decides whether anything was chosen. The lookup's whole value is stored, and
      // `empID` takes the code from it.
      accEmpID.value = acGetCode(value) ? value! : AppRoot.EmployeeID;
    },

    /** A new leave for the picked days, or what there is on them already. */
    gotoLeave: (newLeave: boolean) => openRequest(edition.leave, { newLeave }),

    async gotoTimeEntry(): Promise<void> {
      if (mayEnterTime.value) await openRequest(edition.timeEntry);
    },
  };
}
