import type { Call } from '../call';

/** One step of a request's way through its approvals, as the status strip reads it. */
export interface TransactionStep {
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

const states: Record<string, { WFState: string; says: [string, string]; by: 'employee' | 'manager' }> = {
  WAITING: { WFState: 'REQP', says: ['Waiting for approval', 'รออนุมัติ'], by: 'employee' },
  APPROVED: { WFState: 'REQA', says: ['Approved', 'อนุมัติแล้ว'], by: 'manager' },
  REJECTED: { WFState: 'REQR', says: ['Rejected', 'ไม่อนุมัติ'], by: 'manager' },
  CANCELLING: { WFState: 'RQCP', says: ['Waiting for cancellation', 'รอยกเลิก'], by: 'employee' },
  CANCELLED: { WFState: 'RQCA', says: ['Cancelled', 'ยกเลิกแล้ว'], by: 'manager' },
};

/** The steps of a transaction; none for an id that nobody knows. Sample ids are the names of the states above. */
export function stepsOf(call: Call, transactionId: string): TransactionStep[] {
  const state = states[transactionId.toUpperCase()];
  if (!state) return [];
  const name = (id: string) => call.say(call.company.employee(id)!.nameI, call.company.employee(id)!.nameL);
  const [employee, manager, people] = ['10010', '10005', '10004'].map(name) as [string, string, string];
  const isOpen = state.WFState.endsWith('P');
  const says = call.say(...state.says);
  const step = (more: Partial<TransactionStep>): TransactionStep => ({
    StepActive: 'False',
    StepStatus: 'A',
    TransactionAction: state.WFState.startsWith('RQC') ? 'RQC' : 'REQ',
    StepStatusDesc: '',
    ActionByName: '',
    ActionDateDesc: '',
    AllApprover: '',
    WFState: state.WFState,
    TransactionStatusDesc: says,
    StatusByName: { employee, manager }[state.by],
    IconStatus: '',
    ...more,
  });
  const sent = step({ StepStatusDesc: call.say('Sent', 'ส่งคำขอ'), ActionByName: employee, ActionDateDesc: '15/01/2024' });
  if (!isOpen) return [sent, step({ StepStatus: 'S', StepStatusDesc: says, ActionByName: manager, ActionDateDesc: '16/01/2024' })];
  return [
    sent,
    step({ StepActive: 'True', StepStatus: 'P', StepStatusDesc: says, ActionByName: manager }),
    step({ StepStatus: 'P', StepStatusDesc: call.say('Acknowledgement', 'รับทราบ'), ActionByName: people, AllApprover: ['10004', '10016', '10042'].map(name).join('\n') }),
  ];
}
