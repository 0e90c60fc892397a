import { deductions } from '../../company/forms/deductions';
import { travelClaim } from '../../company/forms/travelClaim';
import type { Handlers } from '../../handler';

/** Forms that the back office describes field by field, for whoever works on their controls. */
export default {
  '/sandbox/forms/travelClaim': travelClaim,
  '/sandbox/forms/deductions': deductions,
} satisfies Handlers;
