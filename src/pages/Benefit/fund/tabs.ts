import { flagOf, listOf, textOf, type Sent } from '@/core/values/replies';
import type { TextKey } from '@/texts';
import type { TabFlag, TabSource } from './wire';

const usualOrder = ['FundGroup', 'Rebalance', 'FundRate', 'Investment', 'Beneficiary', 'ObtainPF', 'Attachment'];

/** The tabs that a fund option, or a mode without options, asks for. A tab may stand twice. */
export function tabsOf(source: Sent<TabSource>, startsWithRiskProfile: boolean): string[] {
  const shown = (tabs: string[]) =>
    tabs
      .filter(tab => flagOf(source?.[`Show${tab}` as TabFlag]))
      .flatMap(tab => (tab === 'Investment' ? [tab, 'Survey'] : [tab]));
  const order = listOf(source?.DisplayOrder).map(textOf);
  if (!order.length) return [...(flagOf(source?.ShowFund) ? ['FundCode'] : []), ...shown(usualOrder)];
  return [...(startsWithRiskProfile ? ['RiskProfile'] : []), ...shown(order.filter(tab => usualOrder.includes(tab)))];
}

export const tabCaptions: Record<string, TextKey> = {
  ManageMode: 'ManageMode',
  FundCode: 'Fund',
  FundGroup: 'FundGroup',
  Rebalance: 'Rebalance',
  FundRate: 'FundRate',
  Investment: 'InvestmentPlan',
  Beneficiary: 'Beneficiary',
  ObtainPF: 'ReceivingPaymentMethod',
  Attachment: 'AttachmentDocument',
  SUM: 'Summary',
};
