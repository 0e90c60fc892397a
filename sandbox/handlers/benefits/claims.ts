/*
 * Answers the benefit screens' requests about claims: the form for a claim type, a stored claim,
 * submitting, cancelling, and small lookups of what an item pays. The mode or ObjectType of the
 * request picks the function, the benefits modules do the work on the claim, and the functions
 * here turn the outcome into a reply. Those wrapped in aboutEmployee receive an employee id, while
 * detail and cancel start from a TransactionID. A refusal is an ordinary reply object, which lets
 * submit spread one and add its own rows.
 */
import { aboutEmployee, maySee, notYours } from '../../access';
import { cancelClaim, claimOf, masterOf, takeClaim, termsOf, type Claim } from '../../benefits/claims';
import { expenseItems, findClaimType, screenLevel } from '../../benefits/claimTypes';
import { landingPage } from '../../benefits/statement';
import { amountOf } from '../../body';
import { requestStore } from '../../company/requests';
import { byField, byMode, type Call, type Handlers } from '../../handler';
import { scenes, type SceneName } from '../../pictures/scenes';
import { envelope, refuse } from '../../replies';

function configuration(call: Call, employeeId: string) {
  // With no type chosen there is nothing to configure, so the reply is an empty envelope and not a
  // refusal.
  if (!call.field('ReimbursementType')) return envelope({});
  const type = findClaimType(call.field('ReimbursementType'));
  if (!type) return refuse(call.say('No such claim type.', 'ไม่พบประเภทการเบิกนี้'));
  // Later spreads win: a field in type.policy replaces the same field from termsOf. A type without
  // an item gets an empty Details list.
  return envelope({
    ScreenPolicy: {
      RowNo: 1,
      ...termsOf(call, employeeId, type),
      ...type.policy,
      TB02_IntroductionDetailDesc: type.introduction && call.say(...type.introduction),
      SDataState: call.field('menucode') ? 'A' : 'E',
    },
    ScreenDetailPolicy: type.item && type.policy && { VATReceipt: null, VATAmount: null, ApprovedAmount: null },
    Screen: { ...screenLevel(call, type.master), Details: type.item ? [screenLevel(call, type.item)] : [] },
  });
}

function detail(call: Call) {
  const request = requestStore(call.office).find(call.field('TransactionID'));
  // A missing request and one of another kind get the same refusal, as undefined differs from 'TC'
  // too.
  if (request?.kind !== 'TC') return refuse(call.say('No such claim.', 'ไม่พบใบเบิกนี้'));
  // The approver may read the claim even where maySee does not cover its employee.
  if (!maySee(call, request.employeeId) && request.approverId !== call.employee.id) return notYours(call);
  return envelope({ Main: masterOf(call, request), Details: claimOf(request).Details });
}

/** Stores each transaction that is in order, whatever becomes of the others. */
function submit(call: Call, employeeId: string) {
  const claims = (call.body.ClaimRequests ?? []) as Claim[];
  const action = call.field('Action');
  const done =
    action === 'EDT'
      ? call.say('Saved', 'บันทึกแล้ว')
      : call.say('Your claim has been sent.', 'ส่งใบเบิกแล้ว', 'သင့်တောင်းခံလွှာကို ပို့ပြီးပါပြီ။');
  const results = claims.map(claim => ({
    RefId: claim.Master.RefID,
    problems: takeClaim(call, employeeId, claim, action),
  }));
  const failed = results.filter(({ problems }) => problems.length).length;
  // An empty submission is refused as well, as 0 of 0. If one of three claims has two problems,
  // the head says 1 of 3 and MessageDetails holds four rows: two of type E and two of type S.
  return {
    ...(failed || !claims.length
      ? refuse(
          call.say(
            `Not accepted: ${failed} of ${claims.length}`,
            `ไม่รับ ${failed} จาก ${claims.length} รายการ`,
            `${claims.length} ခုအနက် ${failed} ခု လက်မခံပါ`,
            `Tidak diterima: ${failed} daripada ${claims.length}`,
          ),
        )
      : envelope(null, { type: 'S', text: done })),
    MessageDetails: results.flatMap(({ RefId, problems }) =>
      problems.length
        ? problems.map(Description => ({ RefId, Type: 'E', Description }))
        : [{ RefId, Type: 'S', Description: done }],
    ),
  };
}

function cancel(call: Call) {
  const [problem] = cancelClaim(call, call.field('TransactionID'));
  return problem ? refuse(problem) : envelope(null, { type: 'S', text: call.say('Done', 'เรียบร้อยแล้ว') });
}

/** What is paid for an item: `Param3` its code, `Param5` its amount, where that counts, `Param6` its quantity. */
function itemClaimable(call: Call) {
  const item = expenseItems.find(({ code }) => code === call.field('Param3'));
  // Without Param5 the amount sets no limit, and the cap alone decides.
  const amount = 'Param5' in call.body ? amountOf(call.field('Param5')) : Infinity;
  const quantity = amountOf(call.field('Param6'));
  // A rate ignores the amount: rate 4 and quantity 50 give 200. Otherwise the amount is held to
  // cap times quantity, a quantity of zero counting as one: amount 700, cap 300 and quantity 2
  // give 600.
  return { Result1: item?.rate ? item.rate * quantity : Math.min(amount, (item?.cap ?? Infinity) * (quantity || 1)) };
}

export default {
  'TB/Handler/TotalBenefitHandler.ashx': byMode({
    LandingPage: aboutEmployee((call, employeeId) => envelope(landingPage(call, employeeId))),
    GetClaimRequest: aboutEmployee(configuration),
    GetClaimRequestDetail: detail,
    SubmitClaimsRequest: aboutEmployee(submit),
    CancelClaimRequest: cancel,
  }),

  'HelpSearch/AutoCompleteDynamic.ashx': byField(['ObjectType'], {
    TBI0000001: itemClaimable,
    TBI0000003: call => ({ Result1: String(amountOf(call.field('Param1'))) }),
    TB00000002: call => ({ Result1: findClaimType(call.field('Param2'))?.tax ?? null }),
  }),

  'TB/Handler/BenefitImage.ashx': call =>
    new Response(scenes[call.field('name') as SceneName], { headers: { 'Content-Type': 'image/svg+xml' } }),
} satisfies Handlers;
