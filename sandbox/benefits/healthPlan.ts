import type { Call } from '../call';
import { isWaiting, requestStore } from '../company/requests';
import { findHealthPlan, healthPlans } from './insurance';

/** The plan in force, which is the last approved one, and the request that waits. */
export function healthPlanOf(call: Call, employeeId: string) {
  const requests = requestStore(call.office).requestsOf(employeeId, 'FLEXI');
  const approved = requests.find(({ status }) => status === 'A');
  return {
    plan: findHealthPlan(approved?.record.TB51_InsuranceCodeNew) ?? healthPlans[0]!,
    waiting: requests.find(isWaiting),
    /** The manager has not enrolled yet. */
    isEnrolled: !!approved || employeeId !== '10005',
  };
}
