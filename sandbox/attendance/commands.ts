import { maySee } from '../access';
import { requestStore, type CompanyRequest } from '../company/requests';
import type { Call } from '../handler';
import { messageList, refusalText } from '../replies';

/* What the commands of all attendance requests share. */

export type Form = Record<string, unknown>;

/** The form's record; where the company says so, it arrives encoded. */
export function formOf(call: Call): Form {
  const data = call.field('data');
  return JSON.parse(data.startsWith('%7B') ? decodeURIComponent(data) : data || '{}');
}

/** The request that a command is about, if the user may have a say in it. */
export function requestOf(call: Call, form: Form): CompanyRequest | undefined {
  const request = requestStore(call.office).find(String(form.TransID));
  return request && maySee(call, request.employeeId) ? request : undefined;
}

export function cancel(call: Call) {
  const request = requestOf(call, formOf(call));
  if (!request || !requestStore(call.office).cancel(request))
    return messageList('E', call.say('This request is closed.', 'คำขอนี้สิ้นสุดแล้ว'));
  const says = {
    C: call.say('Your request is cancelled.', 'ยกเลิกคำขอแล้ว'),
    QC: call.say('Your manager is asked to cancel it.', 'ส่งคำขอยกเลิกให้หัวหน้าแล้ว'),
    A: call.say('Your request stands.', 'คำขอยังคงมีผล'),
  };
  return messageList('S', says[request.status as keyof typeof says]);
}

export const command = (run: (call: Call) => object) => (call: Call) =>
  call.switches.refusal ? messageList('E', refusalText(call)) : run(call);
