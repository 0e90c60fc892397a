/*
 * Describes a claim in the request lists, taking type, sums and remark from the Master part that
 * claimOf finds in the request.
 */
import { claimOf } from '../../benefits/claims';
import { amountOf } from '../../body';
import type { RequestRows } from '../requestRow';

export default {
  TC: {
    name: ['Claims', 'เบิกค่าใช้จ่าย'],
    // These fields stand in for the record, which is not spread into the row. Any PaymentStatus
    // but P, even a missing one, reads as still to be paid.
    row(call, request) {
      const { Master } = claimOf(request);
      return {
        BenefitClaimCode: Master.TB02_ReimbursementType,
        BenefitClaimType: Master.TB02_ReimbursementGroup,
        BenefitClaimDesc: call.say(...request.title),
        Unit: amountOf(Master.ReceiptAmount),
        Payable: amountOf(Master.PayableAmount),
        ReasonDetail: Master.RequestRemark ?? '',
        PaymentStatusDesc:
          Master.PaymentStatus === 'P'
            ? call.say('Paid', 'จ่ายแล้ว')
            : call.say('Paid with the next salary', 'จ่ายพร้อมเงินเดือนงวดหน้า'),
      };
    },
  },
} satisfies RequestRows;
