/*
 * Builds the list row of a provident fund request by comparing the membership asked for with the
 * former one. A code is filled in where it differs and blank where it does not, while descriptions
 * show the membership asked for either way. So a rate going from 5 to 7 gives the code 7, and an
 * unchanged rate of 5 gives a blank code beside "Own share 5 %".
 */
import { changeOf, fundsOf, paymentMethods, type Membership } from '../../benefits/fund';
import type { RequestRows } from '../requestRow';

/**
 * Gives "A 60 %, B 40 %". The row also compares two such texts to tell whether the beneficiaries
 * changed, so a new name, share or order counts.
 */
const sharesOf = ({ Beneficiarys }: Membership) =>
  Beneficiarys.map(row => `${row.FullName} ${row.Percent} %`).join(', ');

export default {
  PF: {
    name: ['Provident fund', 'กองทุนสำรองเลี้ยงชีพ'],
    row(call, request) {
      const { Detail, former } = changeOf(request);
      const own = Detail.ProvidentFund;
      /** Only what the request changes has a code. */
      const changed = (name: string) => (own[name] === former.ProvidentFund[name] ? '' : own[name]);
      // Looked up by the fund asked for, as group and plan names must come from that same fund. An
      // unknown code leaves these names undefined.
      const fund = fundsOf(call).find(({ FundCode }) => FundCode === own.FundCode);
      return {
        HR65_ScreenModeDesc:
          own.ManageMode === 'T'
            ? call.say('Leaving the fund', 'ลาออกจากกองทุน')
            : call.say('Change of plan', 'เปลี่ยนแปลงกองทุน'),
        BF09_ReBalance: own.IsRebalance,
        BF09_ReBalanceDesc: call.say('With rebalancing', 'ปรับสมดุลการลงทุน'),
        BF09_ObtainPF: changed('ObtainPF'),
        BF09_ObtainPFDesc: paymentMethods(call).find(({ Code }) => Code === own.ObtainPF)?.Description,
        BF01_FundCode: changed('FundCode'),
        BF01_FundName: fund?.FundName,
        BF05_FundGroup: changed('FundGroup'),
        BF05_FundGroupName: fund?.FundGroups.find(group => group.FundGroupCode === own.FundGroup)?.FundGroupName,
        BF10_EmployeeRate: changed('EmployeeRate'),
        BF10_EmployeeRateDesc: call.say(`Own share ${own.EmployeeRate} %`, `สะสม ${own.EmployeeRate} %`),
        BF10_EmployerRate: changed('EmployerRate'),
        BF10_EmployerRateDesc: call.say(`The company's share ${own.EmployerRate} %`, `สมทบ ${own.EmployerRate} %`),
        BF13_InvestmentGroup: changed('InvestmentGroupCode'),
        BF13_InvestmentGroupCode: changed('InvestmentGroupCode'),
        BF13_InvestmentGroupDesc: fund?.InvestmentPlans.find(
          plan => plan.InvestmentGroupCode === own.InvestmentGroupCode,
        )?.InvestmentGroupName,
        IsBeneficiary: sharesOf(Detail) !== sharesOf(former),
        BeneficiaryDesc: sharesOf(Detail),
      };
    },
  },
} satisfies RequestRows;
