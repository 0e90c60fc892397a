/*
 * Builds the business card of the calling employee from the employee, the company, the stored
 * profile and the switches of the sandbox, and serves the company logo as an SVG image. The card
 * needs no id in the request, as it is about the caller alone.
 */
import { byMode, type Call, type Handlers } from '../../handler';
import { logo } from '../../pictures/logo';
import { profileOf } from '../../profile/records';

const addressI = '88 Lantern Pier Road, Bang Rak, Bangkok 10500';

function myCard(call: Call) {
  const { employee, company, switches } = call;
  return {
    TBMyCard: [{ HR06_CardNumber: employee.code }],
    EmployeePosition: call.say(employee.position.nameI, employee.position.nameL),
    EmployeePositionI: employee.position.nameI,
    CompanyInformation: {
      CompanyName: call.say(company.nameI, company.nameL),
      CompanyNameI: company.nameI,
      FullAddressName: call.say(addressI, '88 ถนนท่าเรือแลนเทิร์น บางรัก กรุงเทพฯ 10500'),
      FullAddressNameI: addressI,
      Website: 'www.lanternbay.example',
      OU01_OUCode: 'LBF',
    },
    PersonalDetail: {
      Email: employee.email,
      MobilePhone: profileOf(call.office, employee.id).information[0]!.HR03_Mobile,
      Telephone: `025550100 ext. ${employee.id.slice(-3)}`,
    },
    Configurations: [
      { ParameterCode: 'MYCARDLAYOUT', ParameterValue: `LAYOUT${switches.cardLayout}` },
      { ParameterCode: 'MYCARDNOSCREENSHOT', ParameterValue: switches.noCardScreenshots ? '1' : '0' },
    ],
    QRCodeValue: '',
    TabConfig: {},
    TypeMyCard: 'BOTH',
  };
}

export default {
  'Handler/MyCardHandler.ashx': byMode({ GetMyCard: myCard }),
  'Handler/CompInfoImageHandler.ashx': () => new Response(logo, { headers: { 'Content-Type': 'image/svg+xml' } }),
} satisfies Handlers;
