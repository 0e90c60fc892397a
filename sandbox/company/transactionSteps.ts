import type { Call } from '../call';
import { dayFirst } from './days';
import { isWaiting, requestStore, type RequestStatus, type Words } from './requests';

/** One step of a request's way through its approvals, as the status strip reads it. */
interface TransactionStep {
  StepActive: 'True' | 'False';
  StepStatus: string;
  TransactionAction: 'REQ' | 'RQC';
  StepStatusDesc: string;
  ActionByName: string;
  ActionDateDesc: string;
  AllApprover: string;
  WFState: string;
  TransactionStatusDesc: string;
  StatusByName: string;
  IconStatus: string;
}

const states: Record<RequestStatus, { WFState: string; says: Words }> = {
  P: { WFState: 'REQP', says: ['Waiting for approval', 'รออนุมัติ', 'အတည်ပြုရန် စောင့်ဆိုင်းဆဲ', 'Menunggu kelulusan'] },
  A: { WFState: 'REQA', says: ['Approved', 'อนุมัติแล้ว', 'အတည်ပြုပြီး', 'Diluluskan'] },
  R: { WFState: 'REQR', says: ['Rejected', 'ไม่อนุมัติ', 'ငြင်းပယ်ပြီး', 'Ditolak'] },
  RV: { WFState: 'REQV', says: ['Sent back', 'ส่งกลับให้แก้ไข', 'ပြင်ရန် ပြန်ပို့ပြီး', 'Dikembalikan'] },
  QC: { WFState: 'RQCP', says: ['Waiting for cancellation', 'รออนุมัติยกเลิก', 'ပယ်ဖျက်ရန် စောင့်ဆိုင်းဆဲ', 'Menunggu pembatalan'] },
  QR: { WFState: 'RQCR', says: ['Cancellation refused', 'ไม่อนุมัติให้ยกเลิก', 'ပယ်ဖျက်ခွင့် မပြုပါ', 'Pembatalan ditolak'] },
  C: { WFState: 'RQCA', says: ['Cancelled', 'ยกเลิกแล้ว', 'ပယ်ဖျက်ပြီး', 'Dibatalkan'] },
};

/** What a request's status is called. */
export const statusWords = (status: RequestStatus) => states[status].says;

/** Steps that are called after what was done, not after where the request stood then. */
const deeds: Partial<Record<RequestStatus, Words>> = {
  P: ['Sent', 'ส่งคำขอ', 'ပို့ပြီး', 'Dihantar'],
  QC: ['Asked to cancel', 'ขอยกเลิก', 'ပယ်ဖျက်ရန် တောင်းဆိုပြီး', 'Pembatalan dimohon'],
};

/** Those of People who take note of a request once it is decided. */
const informed = ['10004', '10016', '10042'];

/** The steps of a request, those still ahead of it included; none for an id that nobody knows. */
export function stepsOf(call: Call, transactionId: string): TransactionStep[] {
  const request = requestStore(call.office).find(transactionId);
  if (!request) return [];
  const name = (id: string) => call.say(call.company.employee(id)!.nameI, call.company.employee(id)!.nameL);
  const { WFState, says } = states[request.status];
  const last = request.steps.at(-1)!;
  const step = (more: Partial<TransactionStep>): TransactionStep => ({
    StepActive: 'False',
    StepStatus: 'A',
    TransactionAction: last.action,
    StepStatusDesc: '',
    ActionByName: '',
    ActionDateDesc: '',
    AllApprover: '',
    WFState,
    TransactionStatusDesc: call.say(...says),
    // Who is waited for, or who decided.
    StatusByName: name(isWaiting(request) ? request.approverId : last.by),
    IconStatus: '',
    ...more,
  });
  const done = request.steps.map(({ action, status, by, on }, index) =>
    step({
      TransactionAction: action,
      StepStatus: !isWaiting(request) && index === request.steps.length - 1 ? 'S' : 'A',
      StepStatusDesc: call.say(...(deeds[status] ?? states[status].says)),
      ActionByName: name(by),
      ActionDateDesc: dayFirst(on),
    }),
  );
  if (!isWaiting(request)) return done;
  return [
    ...done,
    step({
      StepActive: 'True',
      StepStatus: 'P',
      StepStatusDesc: call.say(...says),
      ActionByName: name(request.approverId),
    }),
    step({
      StepStatus: 'P',
      StepStatusDesc: call.say('Acknowledgement', 'รับทราบ'),
      ActionByName: name(informed[0]!),
      AllApprover: informed.map(name).join('\n'),
    }),
  ];
}
