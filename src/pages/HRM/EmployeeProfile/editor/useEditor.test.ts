/*
 * Takes five profile editors through a series of request statuses and checks that an editor is
 * locked exactly when its buttons offer no submit. The status travels in the bent reply, and each
 * one gets its own visit.
 */
import { expect, test } from 'vitest';
import type { OpenRecord } from '@/requests/fields/descriptor';
import { connectOffice } from '../../../../../tests/unit/office';
import { bendReplies, visitEditor } from '../../../../../tests/unit/profileEditors';
import { CtrlAdditionaldetailsEditor } from '../CtrlAdditionaldetailsEditor';
import { CtrlFamily } from '../CtrlFamily';
import { CtrlFamilyEditor } from '../CtrlFamilyEditor';
import { CtrlPersonalEditor } from '../CtrlPersonalEditor';
import { CtrlProfessionalEditor } from '../CtrlProfessionalEditor';

const statuses = ['', 'P', 'W', 'WA', 'F', 'FA', 'A', 'R', 'RJ', 'QC', 'QF', 'QR', 'QA', 'C'];

test.each([
  ['personal', CtrlPersonalEditor, 'EmpProfilePersonal'],
  ['professional', CtrlProfessionalEditor, 'EmpProfileProfessional'],
  ['additional', CtrlAdditionaldetailsEditor, 'EmpProfileAdditionalDetails'],
  ['earlier family', CtrlFamilyEditor, 'EmpProfileFamily'],
  ['family', CtrlFamily, 'FamilyHandler'],
])('the %s editor is open to changes in those states alone in which they can be sent', async (_, controller, path) => {
  const office = await connectOffice({ signedInAs: 'employee' });
  let status = '';
  bendReplies<OpenRecord>(path, reply => {
    const request = { TransactionID: 'T', HR60_TransactionID: 'T', HR63_TransactionID: 'T' };
    const standing = { ...request, Status: status, HR60_Status: status, HR63_Status: status };
    // The empty status leaves the reply as it is, so that round runs without an added transaction.
    if (!status) return;
    reply.transaction = [standing];
    if (reply.Data) (reply.Data as OpenRecord).Transaction = standing;
  });
  // Assigns the outer variable that the reply callback reads; a status declared by the loop itself
  // would leave the callback at the empty one.
  for (status of statuses) {
    const { editor, buttons } = await visitEditor<never>(office, controller as never);
    // The status stands on both sides so that a mismatch shows which one it was.
    expect([status, editor.isLocked.value]).toEqual([status, !buttons().includes('SUB')]);
  }
});
