/*
 * Turns an employee's standing membership into one section of the statement, replacing its codes
 * by names from fundsOf. A waiting change affects only Status; the rates and names shown stay
 * those of the approved membership.
 */
import type { Call } from '../call';
import { fundsOf, membershipOf } from './fund';

/** The provident fund, as the benefit statement shows it. */
export function fundSection(call: Call, employeeId: string) {
  const { standing, waiting } = membershipOf(call, employeeId);
  const own = standing.ProvidentFund;
  // Mode 'T' means the employee has left; any other mode goes out as 'A'.
  const hasLeft = own.ManageMode === 'T';
  // An unknown fund code throws no error: fund stays undefined, and so do the names derived from
  // it.
  const fund = fundsOf(call).find(({ FundCode }) => FundCode === own.FundCode);
  // Searched within the member's own fund, since plans differ between funds.
  const plan = fund?.InvestmentPlans.find(one => one.InvestmentGroupCode === own.InvestmentGroupCode);
  return {
    IsVisible: true,
    Name: call.say('Provident fund', 'กองทุนสำรองเลี้ยงชีพ', 'စုဆောင်းရန်ပုံငွေ'),
    AllowEdit: true,
    ScreenMode: 'CHG',
    Status: waiting ? 'WA' : 'A',
    EnrollDayLeft: 12,
    ManageMode: hasLeft ? 'T' : 'A',
    ManageModeDescription: hasLeft
      ? call.say('You have left the fund.', 'คุณลาออกจากกองทุนแล้ว', 'သင် ရန်ပုံငွေမှ နုတ်ထွက်ပြီးဖြစ်သည်။')
      : '',
    FundName: fund?.FundName,
    PFMemberDisplay: call.say('Member since 2020', 'สมาชิกตั้งแต่ปี 2563', '2020 ခုနှစ်မှစ၍ အဖွဲ့ဝင်'),
    FundGroupName: fund?.FundGroups.find(group => group.FundGroupCode === own.FundGroup)?.FundGroupName,
    EmployerRate: own.EmployerRate,
    EmployeeRate: own.EmployeeRate,
    InvestmentGroupName: plan?.InvestmentGroupName,
    InvestmentRates: standing.Investments.map(line => ({
      Name: plan?.InvestmentRates.find(({ Code }) => Code === line.InvestmentCode)?.Name,
      Rate: String(line.InvestmentRate),
    })),
  };
}
