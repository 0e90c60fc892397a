import { computed, ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import { findMenuAccess } from '@/core/known/menuAccess';
import '@/core/known/user';
import { keptForBack } from '@/core/screens/navigation';
import { acGetExtra1, codeOf } from '@/core/values/lookupValues';
import { flagOf } from '@/core/values/replies';

/** Whose data a screen shows: the user's own, until somebody else is picked where the menu allows it, or `given`. */
export function useShownEmployee(screenCode: string, given = '') {
  const picked = keptForBack('employee', () => ref(given));
  /** The value of the lookup; emptied, it is the user again. */
  const accEmpID = computed({
    get: () => picked.value || AppRoot.EmployeeID,
    set: (value: string | null | undefined) => (picked.value = value && codeOf(value) ? value : ''),
  });
  const employeeId = computed(() => codeOf(accEmpID.value));
  const isOwn = computed(() => employeeId.value === codeOf(AppRoot.EmployeeID));
  return {
    displayEmployeeID: flagOf(findMenuAccess(AppRoot.SecurityDetail?.MenuAccess, screenCode)?.DisplayEmployeeID),
    accEmpID,
    employeeId,
    isOwn,
    /** The code by which payroll knows the employee. */
    empCode: computed(() => acGetExtra1(isOwn.value ? AppRoot.EmployeeCode : accEmpID.value)),
  };
}
