import { dayAfter, daysBetween, today, weekdayOf } from '@sandbox/company/days';
import { createEmployees } from '@sandbox/company/employees';
import { requestStore, type RequestStore } from '@sandbox/company/requests';
import { workDay } from '@sandbox/company/workSchedule';
import { vi } from 'vitest';
import type { Ref } from 'vue';
import type { StateParams } from '@/core/screens/states';
import type { RequestButton } from '@/requests/buttons';
import { connectOffice, type Office } from './office';
import { visit } from './screens';

/* For the controllers of the attendance requests. */

const [somebody] = createEmployees();
const isHoliday = (day: string) => workDay(somebody!, day).type === 'H';
let first = dayAfter(today(), 60);
while (weekdayOf(first) !== 1 || daysBetween(first, dayAfter(first, 11)).some(isHoliday)) first = dayAfter(first);

/** A Monday behind the samples, with no public holiday in its week or the next. */
export const monday = first;

/** As a request list opens the first request of a kind that an employee has. */
export function fromList(requests: RequestStore, kind: string, more = {}, employeeId = '10010'): StateParams {
  const { id, dates } = requests.requestsOf(employeeId, kind)[0]!;
  return {
    effectiveDate: dates[0],
    params: { modeGet: true, transactionID: id, HR01_EmployeeID: employeeId, ...more },
  };
}

interface Controlled {
  buttons: Ref<RequestButton[]>;
  configured: { state: Ref<string> };
  fetched: { state: Ref<string> };
  areDaysKnown: Ref<boolean>;
}

export type Opens = StateParams | ((requests: RequestStore, office: Office) => StateParams);

/** Opens a screen as a user, and waits until it has loaded what it can. */
export async function openScreen<Screen extends Controlled>(
  controller: (params: StateParams) => Screen,
  user: string,
  opens: Opens = {},
) {
  const office = await connectOffice({ signedInAs: user });
  const requests = requestStore(office);
  const params = typeof opens === 'function' ? opens(requests, office) : opens;
  const screen = visit(() => controller(params));
  const loaded = () =>
    vi.waitUntil(
      () =>
        screen.areDaysKnown.value &&
        ![screen.configured, screen.fetched].some(({ state }) => state.value === 'loading'),
      { timeout: 5000, interval: 5 },
    );
  await loaded();
  const sent = (saction: string) =>
    office.sent('CalendarDataprovider.aspx').filter(call => call.field('saction') === saction);
  return {
    office,
    requests,
    screen,
    loaded,
    sent,
    /** The record of the last command of that name. */
    posted: (saction = 'SUB') => JSON.parse(decodeURIComponent(sent(saction).at(-1)!.field('data'))),
    /** The commands on offer; one that has to wait stands in brackets. */
    buttons: () => screen.buttons.value.map(({ command, disabled }) => (disabled ? `(${command})` : command)).join(' '),
  };
}
