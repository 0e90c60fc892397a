/*
 * Files three sample claims through fileClaim, two for the demo employee and one for a colleague,
 * and approves the last. A small helper fills in the fields that a claim's master and its single
 * detail line have in common.
 */
import { fileClaim, type Fields } from '../../benefits/claims';
import { findClaimType } from '../../benefits/claimTypes';
import type { SampleRequests } from '../requests';
import { day, malee } from '../sampleRequest';

export default ((requests, _, office) => {
  // The master's own fields are spread last and so win over the defaults. The lenses rely on it:
  // their payable amount is 3040, which is 3200 less 160 tax, instead of the claimable 3200.
  // Without an item the claim has no detail lines.
  function file(employeeId: string, type: string, daysAgo: number, master: Fields, item?: Fields) {
    const ReceiptDate = day(-daysAgo);
    return fileClaim(office, employeeId, {
      Master: {
        TB02_ReimbursementType: type,
        TB02_ReimbursementGroup: findClaimType(type)!.group,
        ApprovedAmount: master.ReceiptAmount,
        PayableAmount: master.ClaimableAmount,
        ReceiptDate,
        ...master,
      },
      Details: item
        ? [{ ReceiptDate, Amount: master.ReceiptAmount, ClaimableAmount: master.ClaimableAmount, ...item }]
        : [],
    });
  }

  const taxi = { TB17_ChargeTo: 'PROJ', TB17_ChargeInfo: 'FAIR', RequestRemark: 'Taxi to the airport' };
  file(malee, 'TRV', 4, { ...taxi, ReceiptAmount: 1250, ClaimableAmount: 1000 }, { TB04_ItemCode: 'TAXI' });

  const lunch = { TB17_ChargeTo: 'CUST', TB17_ChargeInfo: 'HARB', RequestRemark: 'Lunch with a customer' };
  file('10018', 'ENT', 2, { ...lunch, ReceiptAmount: 2480.5, ClaimableAmount: 2480.5 }, { TB04_ItemCode: 'GUEST' });

  const lenses = { RequestRemark: 'Lenses', ReceiptAmount: 3200, ClaimableAmount: 3200, TaxAmount: 160 };
  requests.decide(file(malee, 'GLS', 20, { ...lenses, PayableAmount: 3040 }), true);
}) satisfies SampleRequests;
