import { post } from '@/core/office/backOffice';
import { convertDate } from '@/core/values/dates';
import { flagOf, list, shape, textOf, type Read } from '@/core/values/replies';

/** One step of a request's way through its approvals. */
const transactionStatusStep = shape({
  /** Set for the current step. */
  StepActive: flagOf,
  StepStatus: textOf,
  /** "RQC" for a step of a cancellation. */
  TransactionAction: textOf,
  StepStatusDesc: textOf,
  ActionByName: textOf,
  ActionDateDesc: textOf,
  /** One name a line. */
  AllApprover: textOf,
  WFState: textOf,
  TransactionStatusDesc: textOf,
  StatusByName: textOf,
});
type TransactionStatusStep = Read<typeof transactionStatusStep>;

type StepMark = 'done' | 'cancelled' | 'current' | 'ahead';

interface StatusStep {
  mark: StepMark;
  /** Nothing follows. */
  isLast: boolean;
  state: string;
  by: string;
  date: string;
  approvers: string[];
}

type StatusLook = 'waiting' | 'approved' | 'rejected' | 'cancelled' | 'other';

const looks: Record<string, StatusLook> = {
  REQP: 'waiting',
  RQCP: 'waiting',
  REQA: 'approved',
  RQCR: 'approved',
  RQCD: 'approved',
  REQR: 'rejected',
  RQCA: 'cancelled',
};

interface TransactionStatus {
  look: StatusLook;
  /** Where the transaction stands, and who put it there. */
  state: string;
  by: string;
  steps: StatusStep[];
}

function markOf({ StepActive, StepStatus, TransactionAction }: TransactionStatusStep): StepMark {
  if (StepStatus === 'P') return StepActive ? 'current' : 'ahead';
  return TransactionAction === 'RQC' ? 'cancelled' : 'done';
}

const asStep = (step: TransactionStatusStep): StatusStep => ({
  mark: markOf(step),
  isLast: step.StepStatus === 'S',
  state: step.StepStatusDesc,
  by: step.ActionByName,
  date: convertDate(step.ActionDateDesc),
  approvers: step.AllApprover.split('\n').filter(name => name.trim()),
});

/** `family` names the kind of request where the back office asks for it, such as "LV" for a leave. */
export async function loadTransactionStatus(
  id: string,
  family: string,
  signal: AbortSignal,
): Promise<TransactionStatus | null> {
  const fields = { date: String(new Date()), Param1: id, ...(family && { Param2: family }) };
  const steps = list(transactionStatusStep)(await post('HelpSearch/acTransactionStatus.ashx', fields, { signal }));
  const now = steps.findLast(step => step.StepActive) ?? steps[0];
  if (!now) return null;
  return {
    look: looks[now.WFState] ?? 'other',
    state: now.TransactionStatusDesc,
    by: now.StatusByName,
    steps: steps.map(asStep),
  };
}
