/*
 * Loads the benefits of one employee and offers the claim types to pick from. The groups come out
 * empty when the claim menu is not allowed for that employee; openClaim makes no check of its own
 * and relies on being given a type from that list.
 */
import { computed } from 'vue';
import { goto } from '@/core/screens/navigation';
import type { StateParams } from '@/core/screens/states';
import { textOf } from '@/core/values/replies';
import { menuTitle } from '@/requests/menuRights';
import { claimMenu } from '../totalBenefit';
import { useLandingPage, type ClaimType } from './statement';

const screenCode = 'ESS0000H15';

/** The claim types that an employee can claim, by group. */
export function CtrlLandingPageClaim({ params }: StateParams = {}) {
  const given = textOf(params?.HR01_EmployeeID);
  const { displayEmployeeID, accEmpID, empID, loaded, benefits, isAllowed } = useLandingPage(screenCode, given);
  return {
    title: computed(() => menuTitle(screenCode)),
    displayEmployeeID,
    accEmpID,
    loaded,
    groups: computed(() =>
      isAllowed(claimMenu) ? benefits.value.Claim.filter(group => group.IsVisible && group.Types.length) : [],
    ),
    // The id is read at the tap, so the request is for the employee chosen by then.
    openClaim: ({ Code, GroupCode }: ClaimType) =>
      goto('goTabMenu.ClaimRequest', {
        params: { ReimbursementType: Code, ReimbursementGroup: GroupCode, HR01_EmployeeID: empID.value },
      }),
  };
}
