import { takesPart } from '../../probation/store';
import type { MenuGrants } from '../menus';

export default {
  // The menu is the evaluators', but who is on probation or asked for feedback finds it there.
  granted: { HRM0000071: takesPart },
} satisfies MenuGrants;
