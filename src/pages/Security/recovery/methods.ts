import { plainText } from '@/core/known/markup';
import { listOf, textOf } from '@/core/values/replies';
import { localText } from '@/texts';

export interface RecoveryMethods {
  /** "OTP", "OTPANDLINK" or "QUESTION"; the back office may know others. */
  type: string;
  isQuestion: boolean;
  /** Channels for a one-time code or a link, or questions; empty when the user has no way to prove who he is. */
  choices: { value: string; text: string }[];
}

const names: Record<string, { code: string; text: string }> = {
  OTP: { code: 'CM04_GeneralCode', text: 'CM04_Description' },
  OTPANDLINK: { code: 'CM04_GeneralCode', text: 'CM04_Description' },
  QUESTION: { code: 'SC13_QuestionCode', text: 'SC13_Description' },
};

/** Some companies put a division around a channel's text. In any other text, angle brackets hold an address. */
const unwrapped = (text: string) => (/^\s*<div[\s>].*<\/div>\s*$/is.test(text) ? plainText(text) : text);

/** Reads the channels or questions of a reply. */
export function readMethods(type = '', items?: Record<string, unknown>[] | null): RecoveryMethods {
  const { code, text } = names[type] ?? {};
  const choices =
    code && text
      ? listOf(items).map(item => ({ value: textOf(item[code]), text: unwrapped(localText(item, text)) }))
      : [];
  return { type, isQuestion: type === 'QUESTION', choices };
}

/** What the code of a channel says about it. */
export const sendsCode = (channel: string) => channel.includes('OTP');
export const goesByMail = (channel: string) => channel.includes('EMAIL');
