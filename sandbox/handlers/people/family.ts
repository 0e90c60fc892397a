/*
 * Serves the family editor: it opens the family lists of an employee, sorts them into one tab per
 * category, and takes the commands that submit or cancel a change. Loading, submitting and
 * cancelling all go through the profile changes under the type FM. A submission counts only when
 * its transaction carries the acknowledgement; otherwise the answer asks for it and nothing is
 * submitted.
 */
import { rows, type HelpRow } from '../../company/helpList';
import { statusCode } from '../../company/requests';
import { byMode, type Call, type Handlers } from '../../handler';
import { cancelChange, openChange, rowsSent, submitChange, type Answer } from '../../profile/changes';
import {
  categories,
  columnKeys,
  familyEntries,
  liveStatuses,
  memberTemplate,
  unacknowledged,
} from '../../profile/family';
import type { Row } from '../../profile/records';
import { caption, nameIn, ownAddresses, resource } from '../../profile/words';
import { envelope } from '../../replies';

/**
 * A request is there only when a change exists for this employee. Without one, the transaction
 * still goes out, with an empty id and status and IsAcknowledgement false.
 */
function load(call: Call) {
  const EmployeeID = call.field('EID');
  const opened = openChange(call, EmployeeID, 'FM');
  if (!opened) return envelope(null, { type: 'E', text: 'Not your employee' });
  const { request, lists } = opened;
  const choices = (list: HelpRow[]) => list.map(({ code }) => ({ Code: code, Description: nameIn(call, list, code) }));

  // An empty category yields one template row in state A while there is no request, but an empty
  // list once there is one. Existing rows keep their own state and get U when they have none. The
  // rows are copied, so filling in the state does not touch the opened lists.
  function membersOf(category: string): Row[] {
    const members = lists.family.filter(row => row.CatagoryCode === category);
    // Without a member the app would show no tab, and so no way to add one.
    if (!members.length && !request) return [{ ...memberTemplate(call, EmployeeID, category), SDataState: 'A' }];
    return members.map(row => ({ ...row, SDataState: row.SDataState || 'U' }));
  }

  return envelope({
    Transaction: {
      EmployeeID,
      TransactionID: request?.id ?? '',
      Status: request ? statusCode(request) : '',
      IsAcknowledgement: !!request,
    },
    FamilyCategory: categories.map(({ code }) => ({ Code: code, Active: true, FamilyData: membersOf(code) })),
    FieldConfig: familyEntries(call, (IsVisible, IsMandatory) => ({ IsVisible, IsMandatory, IsReadonly: false })),
    ColumnConfig: columnKeys,
    Resource: {
      ...resource(call),
      ...Object.fromEntries(categories.map(one => [one.code, caption(call, one.caption)])),
    },
    DefaultFamily: [memberTemplate(call, EmployeeID)],
    EmployeeAddress: ownAddresses(call, lists.information[0]!),
    LiveStatusList: choices(liveStatuses),
    GenderList: choices(rows(['M', 'Male', 'ชาย'], ['F', 'Female', 'หญิง'])),
  });
}

/**
 * Wraps a command so that its answer travels as the message of an envelope without data. A body
 * without a transaction gives an empty employee id, not an exception.
 */
const command = (run: (call: Call, employeeId: string, transaction: Row) => Answer) => (call: Call) => {
  const transaction = (call.body.Transaction ?? {}) as Row;
  return envelope(null, run(call, String(transaction.EmployeeID ?? ''), transaction));
};

export default {
  'HRM/Handler/FamilyHandler.ashx': byMode({
    GET: load,
    SUB: command((call, employeeId, { IsAcknowledgement }) =>
      IsAcknowledgement
        ? submitChange(call, employeeId, 'FM', { family: rowsSent(call, 'FamilyData') })
        : unacknowledged(call),
    ),
    RQC: command((call, employeeId) => cancelChange(call, employeeId, 'FM')),
  }),
} satisfies Handlers;
