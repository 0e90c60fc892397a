import { NothingThere, RequestFailure, post, type Fields } from '@/core/office/backOffice';
import { withAppVersion } from '@/core/office/commonFields';
import type { MessageList } from '@/core/values/outcome';
import type { ListRow } from './row';

const path = 'K5/SysHandler/MobileESSApproval.ashx';

/** A page of a list. Rejects as well when the reply is none. */
export async function askPage<Reply extends object>(fields: Fields, signal: AbortSignal): Promise<Reply> {
  const reply = await post<Reply | null>(withAppVersion(path), fields, {
    signal,
    timeout: 20_000,
  });
  if (!reply) throw new RequestFailure('reply', 200);
  return reply;
}

export const askDetail = <Reply>(fields: Fields) => post<Reply>(path, fields);

interface Command {
  mode: string;
  /** What the back office reads of each row, in its order. */
  fields: readonly string[];
  /** The list's last page asked for it: special characters would not survive otherwise. */
  isEncoded?: boolean;
}

/** Sends a command about rows. What a row does not have is left out. */
export async function postCommand(
  { mode, fields, isEncoded }: Command,
  rows: readonly ListRow[],
): Promise<MessageList> {
  const param = JSON.stringify(rows, [...fields]);
  const reply = await post<MessageList | null>(path, { mode, param: isEncoded ? encodeURIComponent(param) : param });
  if (!reply) throw new NothingThere();
  return reply;
}
