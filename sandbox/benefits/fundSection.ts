import type { Call } from '../call';
import { isWaiting, requestStore } from '../company/requests';

/** The provident fund, as the benefit statement shows it. */
export const fundSection = (call: Call, employeeId: string) => ({
  IsVisible: true,
  Name: call.say('Provident fund', 'กองทุนสำรองเลี้ยงชีพ'),
  AllowEdit: true,
  ScreenMode: 'CHG',
  Status: requestStore(call.office).requestsOf(employeeId, 'PF').some(isWaiting) ? 'WA' : 'A',
  EnrollDayLeft: 12,
  ManageMode: 'A',
  ManageModeDescription: '',
  FundName: call.say('Lantern Bay staff fund', 'กองทุนพนักงานแลนเทิร์นเบย์'),
  PFMemberDisplay: call.say('Member since 2020', 'สมาชิกตั้งแต่ปี 2563'),
  FundGroupName: call.say('Monthly staff', 'พนักงานรายเดือน'),
  EmployerRate: '5',
  EmployeeRate: '5',
  InvestmentGroupName: call.say('Balanced', 'ผสม'),
  InvestmentRates: [
    { Name: call.say('Bonds', 'ตราสารหนี้'), Rate: '70' },
    { Name: call.say('Shares', 'ตราสารทุน'), Rate: '30' },
  ],
});
