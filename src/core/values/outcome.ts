import { flagOf, listOf, textOf } from './replies';

/** Critical, error, warning, success, information. */
export type MessageLevel = 'C' | 'E' | 'W' | 'S' | 'I';

export interface MessageItem {
  MessageCode?: string | null;
  Description: string | null;
  Solution?: string | null;
}

/** What a command says about single days. */
export interface ErrorDetailGroup {
  MessageTypeText: string;
  ErrorListDetail: { EffectiveDate: string; ErrorDetailMessage: string }[] | null;
}

/** The message reply of the older request handlers. */
export interface MessageList {
  Summary?: string | null;
  CriticalList?: MessageItem[] | null;
  ErrorList?: MessageItem[] | null;
  WarningList?: MessageItem[] | null;
  SuccessList?: MessageItem[] | null;
  InfoList?: MessageItem[] | null;
  /** Warnings first, errors second. */
  ErrorDetail?: ErrorDetailGroup[] | null;
  ErrorListMessage?: string | null;
  ConfirmMessage?: string | null;
  UniqueID?: string | null;
  Uniqueid?: string | null;
}

export interface MessageDetail {
  RefId?: string | number | null;
  Type?: string;
  MessageType?: string;
  Description: string | null;
}

/** The reply of the newer handlers. */
export interface ResultEnvelope<T = unknown> {
  Success?: boolean | null;
  Data?: T;
  Messages?: { Type?: string | null; Code?: string | null; Description?: string | null } | null;
  MessageDetails?: MessageDetail[] | null;
  UniqueID?: string | null;
  ErrorListMessage?: string | null;
}

/** The reply of the manpower handlers. */
export interface TableReply {
  Table1?: { MessageType?: string | null; Description: string | null }[] | null;
}

/** The reply of the session handlers. */
export interface SessionReply<T = unknown> {
  data?: (T & { error?: unknown; cmd?: string | null; msg?: string | null }) | null;
}

/** Whether a session handler has refused. */
export const isRefused = (data: { error?: unknown; cmd?: string | null }) => !!data.error || data.cmd === 'err';

export interface OutcomeDetail {
  type: 'E' | 'W' | 'S';
  ref?: string;
  /** The day it is about, as the back office wrote it. */
  date?: string;
  text: string;
}

/** What came of a command, whichever handler answered. */
export interface Outcome {
  level: MessageLevel;
  lines: string[];
  /** The question to confirm before the command is carried out. */
  ask?: string;
  id: string;
  details: OutcomeDetail[];
}

export const isFailure = (outcome: Outcome) => outcome.level === 'C' || outcome.level === 'E';

const has = (list: unknown[] | null | undefined) => !!list?.length;

export function getMessageLevel(list: MessageList): MessageLevel {
  if (has(list.CriticalList)) return 'C';
  if (has(list.ErrorList)) return 'E';
  if (has(list.WarningList)) return 'W';
  return has(list.SuccessList) ? 'S' : 'I';
}

const texts = (items: MessageItem[] | null | undefined) =>
  listOf(items)
    .map(item => textOf(item.Description))
    .filter(text => text);

/** What a message says at its level, and the level it is then shown at. */
export function messageContent(level: MessageLevel, content: unknown): { level: MessageLevel; lines: string[] } {
  if (typeof content === 'string') return { level, lines: content ? [content] : [] };
  if (Array.isArray(content)) return { level, lines: texts(content) };
  const list = (content ?? {}) as MessageList;
  const summary = list.ErrorListMessage ? [list.ErrorListMessage] : [];
  const perDay = (position: number) => has(list.ErrorDetail?.[position]?.ErrorListDetail) && summary.length > 0;
  switch (level) {
    case 'C':
      return { level, lines: has(list.CriticalList) ? texts(list.CriticalList) : summary };
    case 'E':
      return { level, lines: perDay(1) ? summary : texts(list.ErrorList) };
    case 'W':
      return { level, lines: perDay(0) ? summary : texts(list.WarningList) };
    case 'S':
      return { level, lines: texts(list.SuccessList) };
    default:
      return has(list.SuccessList)
        ? { level: 'S', lines: texts(list.SuccessList) }
        : { level: 'I', lines: texts(list.InfoList) };
  }
}

const isLevel = (text: unknown): text is MessageLevel => typeof text === 'string' && /^[CEWSI]$/.test(text);
const detailType = (text: string | undefined) =>
  text?.startsWith('E') || text?.startsWith('C') ? 'E' : text?.startsWith('S') ? 'S' : 'W';

export function groupDetails(groups: ErrorDetailGroup[] | null | undefined): OutcomeDetail[] {
  return listOf(groups).flatMap(group =>
    listOf(group.ErrorListDetail).map(detail => ({
      type: detailType(group.MessageTypeText),
      date: detail.EffectiveDate,
      text: detail.ErrorDetailMessage ?? '',
    })),
  );
}

export function flatDetails(details: MessageDetail[] | null | undefined): OutcomeDetail[] {
  return listOf(details).map(detail => ({
    type: detailType(detail.Type ?? detail.MessageType),
    ref: detail.RefId == null ? undefined : String(detail.RefId),
    text: detail.Description ?? '',
  }));
}

/** Words that a refusal has put in another place than that of its level. */
const otherWords = (list: MessageList) =>
  list.ErrorListMessage
    ? [list.ErrorListMessage]
    : [list.CriticalList, list.ErrorList, list.WarningList, list.InfoList].flatMap(texts);

function ofMessageList(list: MessageList): Outcome {
  const stated = isLevel(list.Summary) ? list.Summary : getMessageLevel(list);
  const { level, lines } = messageContent(stated, list);
  return {
    level,
    lines: lines.length || !/[CEW]/.test(level) ? lines : otherWords(list),
    ask: list.Summary === 'CFM' ? (list.ConfirmMessage ?? '') : undefined,
    id: list.UniqueID ?? list.Uniqueid ?? '',
    details: groupDetails(list.ErrorDetail),
  };
}

const confirmCommand = 'CMD:CFM';

function ofEnvelope(reply: ResultEnvelope): Outcome {
  const { Type: type, Description: text } = reply.Messages ?? {};
  const asks = type === 'CFM' || !!text?.startsWith(confirmCommand);
  // One separator stands between the command and its question.
  const ask = text?.startsWith(confirmCommand) ? text.slice(confirmCommand.length + 1) : (text ?? '');
  return {
    level: isLevel(type) ? type : asks ? 'W' : flagOf(reply.Success) ? 'S' : 'E',
    lines: text && !asks ? [text] : [],
    ask: asks ? ask : undefined,
    id: reply.UniqueID ?? '',
    details: flatDetails(reply.MessageDetails),
  };
}

/** The first entry speaks for all. */
function ofTable({ Table1 }: TableReply): Outcome {
  const entries = listOf(Table1);
  const type = entries[0]?.MessageType;
  return { level: isLevel(type) ? type : 'E', lines: texts(entries), id: '', details: [] };
}

/** No command's reply: where the session handler has answered in its place, its refusal says why. */
function ofOtherReply({ data }: SessionReply): Outcome {
  return { level: 'E', lines: data && isRefused(data) && data.msg ? [data.msg] : [], id: '', details: [] };
}

/** Reads any of the back office's replies as one kind of outcome. What is no clear yes, or no record, is a failure. */
export function outcomeOf(reply: unknown): Outcome {
  const record = (reply && typeof reply === 'object' ? reply : {}) as Record<string, unknown>;
  if ('Messages' in record || 'MessageDetails' in record || 'Success' in record) return ofEnvelope(record);
  if ('Summary' in record || Object.keys(record).some(name => /^(Critical|Error|Warning|Success|Info)List$/.test(name)))
    return ofMessageList(record);
  return 'Table1' in record ? ofTable(record) : ofOtherReply(record);
}
