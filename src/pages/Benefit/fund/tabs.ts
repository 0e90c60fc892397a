/*
 * Turns the Show flags of a fund option or mode into an ordered list of tab names, and maps tab
 * names to caption keys. A flag is looked up as Show plus the tab name, so the names here and the
 * flags in wire have to stay in step.
 */
import type { TextKey } from '@/texts';
import type { TabSource } from './wire';

type TabFlag = Extract<keyof TabSource, `Show${string}`>;

const usualOrder = ['FundGroup', 'Rebalance', 'FundRate', 'Investment', 'Beneficiary', 'ObtainPF', 'Attachment'];

/** The tabs that a fund option, or a mode without options, asks for. A tab may stand twice. */
export function tabsOf(source: TabSource | undefined, startsWithRiskProfile: boolean): string[] {
  const shown = (tabs: string[]) =>
    tabs
      .filter(tab => source?.[`Show${tab}` as TabFlag])
      .flatMap(tab => (tab === 'Investment' ? [tab, 'Survey'] : [tab]));
  const order = source?.DisplayOrder;
  if (!order?.length) return [...(source?.ShowFund ? ['FundCode'] : []), ...shown(usualOrder)];
  // With both flags set, a DisplayOrder of Investment, Foo, FundRate gives Investment, Survey,
  // FundRate.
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
