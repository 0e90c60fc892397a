/*
 * Fills the request store with overtime for one approver to decide, dealing the requests out to
 * three employees in turn. Any other caller returns before the store is touched.
 */
import type { Call } from '../call';
import { dayAfter, today } from './days';
import { requestStore } from './requests';
import { overtimeOf } from './timeEntries';

const approverId = '10003';
/**
 * All three have employee 10003 as their manager.
 */
const crew = ['10021', '10022', '10009'];
const count = 5000;

/** Production's director ("lb0003") has thousands of requests to decide, from the moment somebody looks at them. */
export function fileCrewRequests(call: Call): void {
  if (call.employee.id !== approverId) return;
  call.keep('crewRequests', () => {
    const requests = requestStore(call.office);
    for (let number = 0; number < count; number++) {
      // Runs from today back to 59 days ago, then starts again: request 61 is dated yesterday.
      const day = dayAfter(today(), -(number % 60));
      requests.submit({
        kind: 'OT',
        employeeId: crew[number % crew.length]!,
        dates: [day],
        title: ['Overtime', 'ล่วงเวลา'],
        record: {
          ...overtimeOf('P', '', [day, '17:00', `${18 + (number % 4)}:00`]),
          TERemark: number % 3 ? '' : `Line ${1 + (number % 7)} ran late, and the next crew was still on its way.`,
        },
      });
    }
    return true;
  });
}
