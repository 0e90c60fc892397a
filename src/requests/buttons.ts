import { resourceText } from '@/texts';

/** A button of a request screen's footer. */
export interface RequestButton {
  /** What it sends, in the back office's own word. */
  command: string;
  text: string;
  look: 'main' | 'soft' | 'danger';
  disabled?: boolean;
}

export const approvalButtons = (): RequestButton[] => [
  { command: 'REJ', text: resourceText('Reject'), look: 'danger' },
  { command: 'APR', text: resourceText('Approve'), look: 'main' },
];

export const isDecision = (command: string) => command === 'APR' || command === 'REJ';
