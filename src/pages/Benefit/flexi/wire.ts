import { AppRoot } from '@/AppRoot';
import type { StateParams } from '@/core/screens/states';
import { acGetCode } from '@/core/values/lookupValues';
import { flagOf, textOf } from '@/core/values/replies';
import { showsEmployee } from '@/requests/menuRights';

/** The menu of the enrolment, which also guards its account and the total reward statement. */
export const pointMenu = 'EHRM000100';

export const flexiBenefitHandler = 'TB/Handler/FlexiBenefitHandler.ashx';

/** Whom a screen was opened for. */
export function entryEmployee({ params }: StateParams, screenCode: string) {
  const given = acGetCode(textOf(params?.HR01_EmployeeID));
  const own = acGetCode(AppRoot.EmployeeID);
  const shown = given || own;
  const viewMode = flagOf(params?.modeGet);
  return {
    /** Empty when the entry names nobody. */
    given,
    shown,
    /** The properties of the employee block; nobody needs to be told that he asks for himself. */
    block: (viewMode || shown !== own || showsEmployee(screenCode)) && {
      modelValue: shown,
      readonly: true,
      screenCode,
      viewMode,
      name: textOf(params?.HR01_EmployeeName),
      imageCode: textOf(params?.EmployeeImageCode),
    },
  };
}
