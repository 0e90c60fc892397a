/*
 * Decides whose clock log is shown and has it loaded: the code derived from the picker's value
 * reaches the history through a getter, and a change of that code loads the log anew.
 */
import { computed, ref, watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { findMenuAccess } from '@/core/known/menuAccess';
import { acGetExtra1 } from '@/core/values/lookupValues';
import { flagOf, textOf } from '@/core/values/replies';
import { isJson } from '@/core/values/values';
import { historyMenu } from './clock/wire';
import { useHistory } from './timeLog/history';

export function CtrlTimeclockHistory() {
  /** The user's own id, until the picker has named it or somebody else. */
  const empId = ref<string | null>(AppRoot.EmployeeID);
  const empCode = computed(() => (isJson(empId.value) ? textOf(acGetExtra1(empId.value)) : AppRoot.EmployeeCode));
  const log = useHistory({ empCode: () => empCode.value });
  // The first load happens during setup; being synchronous, later ones follow the pick without a
  // gap.
  watch(empCode, () => log.fnShow(), { immediate: true, flush: 'sync' });

  const isAccEmp = flagOf(findMenuAccess(AppRoot.SecurityDetail?.MenuAccess, historyMenu)?.DisplayEmployeeID);
  return { empId, isAccEmp, log };
}
