/*
 * Adds a boolean switch that puts the risk survey first for the provident fund.
 */
import type { SwitchArea } from '../../switches';

declare module '../../switches' {
  interface Switches {
    forcedRiskProfile: boolean;
  }
}

export default {
  title: 'Provident fund',
  switches: { forcedRiskProfile: { says: 'the risk survey must be taken first' } },
} satisfies SwitchArea;
