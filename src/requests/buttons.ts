import { resourceText } from '@/texts';

/** A button of a request screen's footer. */
export interface RequestButton {
  /** What it sends: a `RequestCommand`, or a word of the handler's own. */
  command: string;
  text: string;
  look: 'main' | 'soft' | 'danger';
  disabled?: boolean;
}

/** These only lead through the steps of a form, so they never rest. */
export const stepClasses: Record<string, string> = { BACK: 'btnBack', NEXT: 'btnNext' };

/** With `canRevise` the approver may also send the request back to be changed. */
export const approvalButtons = ({ canRevise = false } = {}): RequestButton[] => [
  { command: 'REJ', text: resourceText('Reject'), look: 'danger' },
  ...(canRevise ? [{ command: 'REV', text: resourceText('Revise'), look: 'soft' } as const] : []),
  { command: 'APR', text: resourceText('Approve'), look: 'main' },
];

export const isDecision = (command: string) => ['APR', 'REJ', 'REV'].includes(command);
