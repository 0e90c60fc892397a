/*
 * Answers the provident fund screens: the current membership, the survey, and asking for a change
 * or taking it back. A submitted body is stored whole in a PF request, next to the membership it
 * would replace, and setup later shows it in place of the standing one. Looking up by employee
 * finds the waiting request, while the ByTrans modes find a request by its id through
 * aboutRequest. The membership itself is not altered here.
 */
import { aboutEmployee, maySee, notYours } from '../../access';
import { changeOf, fundsOf, membershipOf, paymentMethods, surveyOf, type Membership } from '../../benefits/fund';
import { today } from '../../company/days';
import { requestStore, statusCode, type CompanyRequest } from '../../company/requests';
import { byMode, type Call, type Handlers } from '../../handler';
import { envelope, refusalText, refuse } from '../../replies';

const DisplayOrder = ['FundGroup', 'Rebalance', 'FundRate', 'Investment', 'Beneficiary', 'ObtainPF', 'Attachment'];
/**
 * Gives ShowFund and one Show flag for each name in DisplayOrder, all true, so a tab added to that
 * list is also made visible.
 */
const everyTab = Object.fromEntries(['Fund', ...DisplayOrder].map(tab => [`Show${tab}`, true]));
const detailOf = (request: CompanyRequest) => changeOf(request).Detail;

/**
 * Builds the same screen from a standing membership or from the detail of a request, as both have
 * the shape of Membership. The request adds only its status and id.
 */
function setup(call: Call, { ProvidentFund, Beneficiarys, Investments }: Membership, request?: CompanyRequest) {
  const Funds = fundsOf(call);
  const Name = call.say('Change my fund', 'เปลี่ยนแปลงกองทุน', 'ရန်ပုံငွေ အစီအစဉ် ပြောင်းရန်');
  // Each fund repeats the same name, order and tabs; FundCode is all that differs.
  const FundOptions = Funds.map(({ FundCode }) => ({ FundCode, Name, DisplayOrder, ...everyTab }));
  // Leaving, mode T, shows two tabs and has no FundOptions. In PFEmployee the Status and
  // TransactionID come after the spread, so they replace any that ProvidentFund carries; without a
  // request they are 'A' and empty.
  return envelope({
    PFManageModes: ['ON', 'C', 'T'].map(Code => ({ Code, IsVisible: Code === 'ON' ? null : true })),
    ManagementMode: [
      { Code: 'ON', Name: call.say('Join the fund', 'สมัครเข้ากองทุน'), ...everyTab, FundOptions },
      { Code: 'C', Name, ...everyTab, FundOptions },
      {
        Code: 'T',
        Name: call.say('Leave the fund', 'ลาออกจากกองทุน', 'ရန်ပုံငွေမှ နုတ်ထွက်ရန်'),
        ShowObtainPF: true,
        ShowAttachment: true,
      },
    ],
    IsForceTakeRiskProfile: call.switches.forcedRiskProfile,
    PFInfoMsg: call.say(
      'A change counts from the <b>next payroll</b>.',
      'การเปลี่ยนแปลงมีผลใน<b>งวดเงินเดือนถัดไป</b>',
      'ပြောင်းလဲမှုသည် <b>နောက်လစာ</b>မှ စတင် အကျုံးဝင်သည်။',
    ),
    InfoMsg: null,
    AllowEdit: true,
    Funds,
    ObtainPF: paymentMethods(call),
    Attachments: [
      { FileDescription: call.say('Identity card', 'บัตรประชาชน', 'မှတ်ပုံတင်ကတ်'), IsVisible: true },
      { FileDescription: '', IsVisible: false },
      { FileDescription: call.say('Bank book', 'สมุดบัญชี', 'ဘဏ်စာအုပ်'), IsVisible: true },
    ],
    ScreenMode: 'CHG',
    ManageMode: ProvidentFund.ManageMode,
    Beneficiaries: Beneficiarys,
    Investments,
    PFEmployee: {
      ...ProvidentFund,
      FundGroupCode: ProvidentFund.FundGroup,
      Status: request ? statusCode(request) : 'A',
      TransactionID: request?.id ?? '',
    },
  });
}

/**
 * Wraps an answer so that it runs only for an existing PF request that the caller may see or has
 * to approve. Both ByTrans modes go through it and need no checks of their own.
 */
const aboutRequest = (answer: (call: Call, request: CompanyRequest) => object) => (call: Call) => {
  const request = requestStore(call.office).find(call.field('TransactionID'));
  if (request?.kind !== 'PF') return refuse(call.say('No such request.', 'ไม่พบคำขอนี้'));
  const isAllowed = maySee(call, request.employeeId) || request.approverId === call.employee.id;
  return isAllowed ? answer(call, request) : notYours(call);
};

function submit(call: Call, employeeId: string) {
  if (call.switches.refusal) return refuse(refusalText(call));
  const { standing, waiting } = membershipOf(call, employeeId);
  // One waiting request per employee: membershipOf yields a single one, and cancel works on that.
  if (waiting) return refuse(call.say('A request is waiting already.', 'มีคำขอรออนุมัติอยู่แล้ว'));
  // The body is not checked here, yet setup reads ProvidentFund, Beneficiarys and Investments from
  // it when the request is shown. The former membership is stored too, so the request keeps what
  // it was to replace.
  requestStore(call.office).submit({
    kind: 'PF',
    employeeId,
    dates: [today()],
    title: ['Provident fund', 'กองทุนสำรองเลี้ยงชีพ'],
    record: { Detail: call.body, former: standing },
  });
  return envelope(null, { type: 'S', text: call.say('Your request has been sent.', 'ส่งคำขอแล้ว') });
}

function cancel(call: Call, employeeId: string) {
  if (call.switches.refusal) return refuse(refusalText(call));
  const { waiting } = membershipOf(call, employeeId);
  if (!waiting) return refuse(call.say('No request is waiting.', 'ไม่มีคำขอที่รออนุมัติ'));
  requestStore(call.office).cancel(waiting);
  return envelope(null, { type: 'S', text: call.say('Your request has been cancelled.', 'ยกเลิกคำขอแล้ว') });
}

export default {
  'TB/Handler/ProvidentFundHandler.ashx': byMode({
    GetProvidentFund: aboutEmployee((call, employeeId) => {
      // A waiting change is shown instead of the standing membership, so the employee sees what
      // was asked for.
      const { standing, waiting } = membershipOf(call, employeeId);
      return setup(call, waiting ? detailOf(waiting) : standing, waiting);
    }),
    GetProvidentFundByTrans: aboutRequest((call, request) => setup(call, detailOf(request), request)),
    // Without a request the survey is built from the call alone; the ByTrans mode adds the
    // request's detail.
    GetSurvey: call => envelope(surveyOf(call)),
    GetSurveyByTrans: aboutRequest((call, request) => envelope(surveyOf(call, detailOf(request)))),
    Submit: aboutEmployee(submit),
    Cancel: aboutEmployee(cancel),
  }),
} satisfies Handlers;
