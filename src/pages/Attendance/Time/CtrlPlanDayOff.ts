import { computed, watch } from 'vue';
import type { StateParams } from '@/core/screens/states';
import { flagOf, textOf } from '@/core/values/replies';
import { loadedDay, pickDates, pickLastDate, postedDates, type RequestDates } from '@/requests/attendance/dates';
import type { FieldDescriptor, OpenRecord } from '@/requests/fields/descriptor';
import { resourceText } from '@/texts';
import { isLocked } from './dayRequest/standing';
import { useDayRequest, type DayRequestKind } from './dayRequest/useDayRequest';

const notes = ['PDOReason', 'PDORemark'];

const plannedDayOff: DayRequestKind = {
  mode: 'PD',
  rights: 'PDO',
  subScreenCode: 'ETMH000009',
  read: found => Object.fromEntries(['TransID', ...notes].map(name => [name, textOf(found[name])])),
  notes,
};

/** The days that a filed request names: separate ones, or a period. A new one is for the days that the user has picked. */
function datesIn({ TransID, MultiDates, DateFrom, DateTo }: OpenRecord): RequestDates | undefined {
  if (!TransID) return undefined;
  const listed = pickDates(textOf(MultiDates) || loadedDay(DateFrom));
  const last = loadedDay(DateTo);
  if (!listed.DateFrom) return undefined;
  return listed.IsManyDays || last < listed.DateFrom ? listed : { ...listed, DateTo: last };
}

/** Days off of the employee's own choosing: one, a range, or separate ones. */
export function CtrlPlanDayOff(params: StateParams = {}) {
  const request = useDayRequest(plannedDayOff, params);
  const { model, fetched, screenCode: msc } = request;
  watch(request.empID, () => void request.configured.reload(), { flush: 'sync' });

  /** A filed request may cover more than the day that was asked for. */
  const shownDates = computed(() => datesIn(fetched.data.value ?? {}) ?? request.dates.value);

  /** A single day is loaded. More than that is a new request, also where it grows out of a filed one. */
  function choose(picked: RequestDates): void {
    const before = shownDates.value;
    if (picked.MultiDates === before.MultiDates && picked.DateTo === before.DateTo) return;
    const startsAnew = isLocked(request.standing.value) || (picked.IsManyDays && !before.IsManyDays);
    request.chooseDays(picked);
    if (startsAnew || picked.DateFrom === picked.DateTo) request.begin();
    else Object.assign(model.value, { TransID: '', PDOStatus: '', processingStatus: '' });
  }

  const fields: FieldDescriptor[] = [
    {
      name: 'PDOReason',
      kind: 'lookup',
      label: resourceText('Reason'),
      required: ({ teIsReqReason }) => flagOf(teIsReqReason),
      settings: { helpCode: 'ME00000001', param1: 'CHDO', msc, onlyDesc: true, clearable: true },
    },
    { name: 'PDORemark', kind: 'area', label: resourceText('Remark') },
  ];

  return {
    ...request,
    shownDates,
    fields,
    chooseDates: (days: string | null | undefined) => void (days && choose(pickDates(days, shownDates.value))),
    chooseLastDate(day: string | null | undefined): void {
      if (day) choose(shownDates.value.DateFrom ? pickLastDate(day, shownDates.value) : pickDates(day));
    },

    btnCommand(command: string): Promise<void> {
      const dates = shownDates.value;
      const items = () => [
        { name: 'DateFrom', label: resourceText('EffectiveDateFrom'), value: shownDates.value.MultiDates },
        { name: 'DateTo', label: resourceText('EffectiveDateTo'), value: shownDates.value.DateTo },
      ];
      return request.run(command, items, { ...postedDates(dates), TimeFrom: '', TimeTo: '', EmployeeList: '' });
    },
  };
}
