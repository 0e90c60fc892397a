import { getMessageLevel, messageContent, type MessageList, type Outcome } from '@/core/values/outcome';
import type { Sent } from '@/core/values/replies';
import type { RequestButton } from '@/requests/buttons';
import { resourceText } from '@/texts';

export const locationHandler = 'Handler/TimeclockLocationHandler.ashx';
export const mappingHandler = 'Handler/UserTimeclockLocationMappingHanlder.ashx';

/** New, edited, unchanged, to be deleted. */
export type DataState = 'A' | 'E' | 'U' | 'D';

export interface SubmitReply {
  Success?: Sent<boolean>;
  hasError?: Sent<boolean>;
  Message?: MessageList | null;
  LocationCode?: Sent<string>;
}

/** These handlers say by a flag whether it is done; their message may stand in a list of another level. */
export function outcomeFrom(isDone: boolean, { Message }: SubmitReply): Outcome {
  const level = isDone ? 'S' : 'E';
  const { lines } = messageContent(level, Message);
  const said = lines.length ? lines : messageContent(getMessageLevel(Message ?? {}), Message).lines;
  return { level, lines: said, id: '', details: [] };
}

export const encodedList = (records: readonly object[]) => encodeURIComponent(JSON.stringify(records));

export const submitButton = (): RequestButton => ({ command: 'SUB', text: resourceText('Submit'), look: 'main' });
