import type { Call } from './call';

/** The three shapes in which handlers answer. */

/** Session handlers: the record in `data`. */
export const inData = (data: object) => ({ data });

/** A session handler's refusal with its text. */
export const refused = (msg: string) => inData({ mb: true, cmd: 'err', msg });

type MessageType = 'C' | 'E' | 'W' | 'S' | 'I' | 'CFM';

/** `ResultEnvelope`: the newer handlers. The type CFM asks before the command is carried out. */
export function envelope(Data: unknown, message?: { type: MessageType; text: string; code?: string }) {
  const asks = message?.type === 'CFM';
  return {
    Success: !asks && !['C', 'E'].includes(message?.type ?? ''),
    Data,
    Messages: message
      ? {
          Type: asks ? 'W' : message.type,
          Code: message.code ?? '',
          Description: asks ? `CMD:CFM ${message.text}` : message.text,
        }
      : null,
    MessageDetails: [],
    UniqueID: crypto.randomUUID(),
  };
}

export const refuse = (text: string) => envelope(null, { type: 'E', text });

/** `MessageList`: the request handlers. The level CFM asks with its text before the command is carried out. */
export function messageList(level: MessageType, ...texts: string[]) {
  const only = (wanted: MessageType) =>
    level === wanted ? texts.map(Description => ({ MessageCode: '', Description, Solution: '' })) : null;
  return {
    Summary: level,
    CriticalList: only('C'),
    ErrorList: only('E'),
    WarningList: only('W'),
    SuccessList: only('S'),
    InfoList: only('I'),
    ErrorDetail: null,
    ConfirmMessage: level === 'CFM' ? texts.join('<br>') : null,
    UniqueID: crypto.randomUUID(),
  };
}

/** The text of a command's refusal while the sandbox page asks for refusals. */
export const refusalText = (call: Call) =>
  call.say('The company does not accept this at the moment.', 'บริษัทไม่รับรายการนี้ในขณะนี้');
