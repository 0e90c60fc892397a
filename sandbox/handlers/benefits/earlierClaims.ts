/*
 * Serves the earlier claim screen, which gets and sends a claim as tables of nested JSON text. The
 * MB mode hands out a stored claim or a blank one through listClaim, and the other modes run
 * command, which unpacks the tables with claimIn and passes the claims to the same benefits
 * functions as claims.ts. The SSID given out with a claim has to come back with a command.
 * Refusals of a whole request are plain HTTP statuses, while problems with a single claim travel
 * in its result.
 */
import { maySee } from '../../access';
import { cancelClaim, claimOf, masterOf, takeClaim, termsOf, type Claim } from '../../benefits/claims';
import { findClaimType } from '../../benefits/claimTypes';
import { requestStore } from '../../company/requests';
import { byMode, type Call, type Handler, type Handlers } from '../../handler';

/** Each table travels as JSON text, and the items as JSON text within that. */
interface Tables {
  primaryTable: string;
  secondaryTable: string;
}

const screenId = (call: Call) => `claim-${call.user.id}`;

/**
 * The items are stringified twice, once as a list and once as the single entry of secondaryTable.
 * claimIn undoes exactly these steps, so the two must change together.
 */
const listClaim = (call: Call, { Master, Details }: Claim) => ({
  listClaim: [{ primaryTable: JSON.stringify([Master]), secondaryTable: JSON.stringify([JSON.stringify(Details)]) }],
  SSID: screenId(call),
});

const claimIn = ({ primaryTable, secondaryTable }: Tables): Claim => ({
  Master: JSON.parse(primaryTable)[0],
  Details: JSON.parse(JSON.parse(secondaryTable)[0]),
});

/**
 * Names the fields that start as null, so that they are present in the JSON; undefined ones would
 * be dropped.
 */
const blank = (...names: string[]) => Object.fromEntries(names.map(name => [name, null]));
const refuse = (status: number) => new Response('Refused', { status });

const ofEmployee =
  (answer: (call: Call, employeeId: string) => object): Handler =>
  call =>
    maySee(call, call.field('HR01_EmployeeID')) ? answer(call, call.field('HR01_EmployeeID')) : refuse(403);

/**
 * A type that is unknown or not marked isEarlier is answered with 400. The spread of termsOf comes
 * after the blanks, so terms it supplies replace the nulls.
 */
function template(call: Call, employeeId: string) {
  const type = findClaimType(call.field('TB02_ReimbursementType'));
  if (!type?.isEarlier) return refuse(400);
  return listClaim(call, {
    Master: {
      ...blank('TransactionID', 'Status', 'TB17_ChargeTo', 'TB17_ChargeInfo', 'ReceiptAmount', 'RequestRemark'),
      ...termsOf(call, employeeId, type),
      HR01_EmployeeID: employeeId,
      EmployeeTax: null,
    },
    Details: [{ ...blank('TB04_ItemCode', 'ReceiptDate', 'Quantity', 'Amount'), CM25_CurrencyCode: 'THB', SUID: '1' }],
  });
}

/**
 * Someone else's claim gets the same 404 as a missing one, so the reply does not tell the two
 * apart.
 */
function stored(call: Call) {
  const request = requestStore(call.office).find(call.field('TransactionID'));
  if (request?.kind !== 'TC' || !maySee(call, request.employeeId)) return refuse(404);
  return listClaim(call, { Master: masterOf(call, request), Details: claimOf(request).Details });
}

/** This handler leaves it to no screen to ask for what is charged. */
const chargeProblems = (call: Call, { Master }: Claim) =>
  Master.TB17_ChargeInfo ? undefined : [call.say('Say what is charged.', 'กรุณาระบุรายละเอียดการเรียกเก็บ')];

/** One result for each transaction, in their order. */
const command = ofEmployee((call, employeeId) => {
  if (call.field('SSID') !== screenId(call)) return refuse(400);
  const action = call.field('Action');
  return (JSON.parse(call.field('MDL')) as Tables[]).map(claimIn).map(claim => {
    // Cancelling skips the charge check. Otherwise chargeProblems returns undefined when content,
    // not an empty list, because only null or undefined lets ?? go on to takeClaim; a claim
    // without TB17_ChargeInfo never gets there.
    const problems = ['DEL', 'RQC'].includes(action)
      ? cancelClaim(call, String(claim.Master.TransactionID))
      : (chargeProblems(call, claim) ?? takeClaim(call, employeeId, claim, action));
    return {
      HasError: problems.length > 0,
      ErrorList: [],
      Items: problems.map(Description => ({ MessageCode: 'ERR', Description, Solution: '' })),
    };
  });
});

export default {
  'Handler/ClaimRequest.ashx': byMode({
    // The query's mode comes with the action that names a stored claim.
    MB: call => (call.field('Action') === 'GET' ? stored(call) : ofEmployee(template)(call)),
    SUB: command,
    EDT: command,
    DEL: command,
    RQC: command,
  }),
} satisfies Handlers;
