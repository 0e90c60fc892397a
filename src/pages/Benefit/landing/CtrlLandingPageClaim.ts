import { computed } from 'vue';
import { goto } from '@/core/screens/navigation';
import type { StateParams } from '@/core/screens/states';
import { flagOf, listOf, textOf, type Present } from '@/core/values/replies';
import { menuTitle } from '@/requests/menuRights';
import { claimMenu } from '../totalBenefit';
import { useLandingPage, type ClaimTypeEntry } from './statement';

const screenCode = 'ESS0000H15';

/** The claim types that an employee can claim, by group. */
export function CtrlLandingPageClaim({ params }: StateParams = {}) {
  const given = textOf(params?.HR01_EmployeeID);
  const { displayEmployeeID, accEmpID, empID, loaded, isAllowed } = useLandingPage(screenCode, given);
  return {
    title: computed(() => menuTitle(screenCode)),
    displayEmployeeID,
    accEmpID,
    loaded,
    groups: computed(() =>
      listOf(isAllowed(claimMenu) ? loaded.data.value?.Claim : null)
        .map(group => ({ ...group, Types: listOf(group.Types) }))
        .filter(group => flagOf(group.IsVisible) && group.Types.length),
    ),
    openClaim: ({ Code, GroupCode }: Present<ClaimTypeEntry>) =>
      goto('goTabMenu.ClaimRequest', {
        params: { ReimbursementType: Code, ReimbursementGroup: GroupCode, HR01_EmployeeID: empID.value },
      }),
  };
}
