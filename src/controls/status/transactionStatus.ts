import { post } from '@/core/office/backOffice';
import { convertDate } from '@/core/values/dates';
import { flagOf, listOf, textOf, type Present, type Sent } from '@/core/values/replies';

/** One step of a request's way through its approvals. */
interface TransactionStatusStep {
  /** "True" for the current step. */
  StepActive: string;
  StepStatus: string;
  /** "RQC" for a step of a cancellation. */
  TransactionAction: string;
  StepStatusDesc: string | null;
  ActionByName: string | null;
  ActionDateDesc: string | null;
  /** One name a line. */
  AllApprover: string | null;
  WFState: string;
  TransactionStatusDesc: string | null;
  StatusByName: string | null;
}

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

function markOf({ StepActive, StepStatus, TransactionAction }: Present<TransactionStatusStep>): StepMark {
  if (StepStatus === 'P') return flagOf(StepActive) ? 'current' : 'ahead';
  return TransactionAction === 'RQC' ? 'cancelled' : 'done';
}

const asStep = (step: Present<TransactionStatusStep>): StatusStep => ({
  mark: markOf(step),
  isLast: step.StepStatus === 'S',
  state: textOf(step.StepStatusDesc),
  by: textOf(step.ActionByName),
  date: convertDate(step.ActionDateDesc),
  approvers: textOf(step.AllApprover)
    .split('\n')
    .filter(name => name.trim()),
});

/** `family` names the kind of request where the back office asks for it, such as "LV" for a leave. */
export async function loadTransactionStatus(
  id: string,
  family: string,
  signal: AbortSignal,
): Promise<TransactionStatus | null> {
  const fields = { date: String(new Date()), Param1: id, ...(family && { Param2: family }) };
  const steps = listOf(
    await post<Sent<TransactionStatusStep[]>>('HelpSearch/acTransactionStatus.ashx', fields, { signal }),
  );
  const now = steps.findLast(step => flagOf(step.StepActive)) ?? steps[0];
  if (!now) return null;
  return {
    look: looks[textOf(now.WFState)] ?? 'other',
    state: textOf(now.TransactionStatusDesc),
    by: textOf(now.StatusByName),
    steps: steps.map(asStep),
  };
}
