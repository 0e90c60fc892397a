/*
 * Talks to the claim handler and turns its nested JSON text into tables that can be edited.
 * Replies are unpacked into a master row, its items and the claim as it came. Before a command is
 * posted the tables are packed again around that same claim, so fields nobody here reads still go
 * back.
 */
import { post } from '@/core/office/backOffice';
import { missingIn } from '@/core/office/missing';
import { copy } from '@/core/values/copy';
import type { LookupItem } from '@/core/values/lookupValues';
import type { MessageItem } from '@/core/values/outcome';
import { listOf, textOf, type Sent } from '@/core/values/replies';
import { readJson } from '@/core/values/values';
import type { ClaimRecord } from '../claim/records';
import { claimMenu } from '../totalBenefit';

/** A transaction with its tables read. What else it came with travels back as it is. */
export interface Tables {
  master: ClaimRecord;
  items: ClaimRecord[];
  /**
   * Kept because asSent rebuilds the claim from it; without it the unread fields and further
   * tables would be lost.
   */
  sent: ClaimRecord;
}

export interface TransactionResult {
  HasError: boolean;
  ErrorList: MessageItem[];
  Items: MessageItem[];
}

/** Whose claim it is, and of which type. */
export interface ClaimSubject {
  HR01_EmployeeID: string;
  TB02_ReimbursementType: string;
  TB02_ReimbursementGroup: string;
}

/**
 * The query is spread after screenCode, so a query with its own screenCode would win. Values are
 * encoded, names are not.
 */
const address = (query: Record<string, string>) =>
  `Handler/ClaimRequest.ashx?${Object.entries({ screenCode: claimMenu, ...query })
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&')}`;

const listIn = (text: unknown) => listOf(readJson(text) as ClaimRecord[] | undefined);

async function loadClaims(query: Record<string, string>, fields: ClaimRecord, signal: AbortSignal) {
  type Reply = Sent<{ listClaim: ClaimRecord[]; SSID: string }>;
  const reply = await post<Reply>(address({ Mode: 'MB', ...query }), fields, { signal });
  const claims = listOf(reply?.listClaim).flatMap((sent): Tables[] => {
    // A claim whose primaryTable yields no row is dropped. The secondary table is JSON within
    // JSON: '["[{…}]"]' is read once for the outer list and again for the items in its first
    // entry.
    const [master] = listIn(sent.primaryTable);
    return master ? [{ master, items: listIn(listIn(sent.secondaryTable)[0]), sent }] : [];
  });
  // Callers may therefore take claims[0] without a check.
  if (!claims.length) throw missingIn(reply, 'listClaim');
  return { claims, ssid: textOf(reply?.SSID) };
}

export async function loadGroups(signal: AbortSignal) {
  const fields = { helpCode: 'TBGROUP001', Code: '%' };
  return listOf(await post<Sent<LookupItem[]>>('HelpSearch/AutoComplete.ashx?IsMobile=true', fields, { signal }));
}

/** What a new transaction of a type, and a new item of it, are copied from. */
export async function loadTemplates(subject: ClaimSubject, signal: AbortSignal) {
  const { claims, ssid } = await loadClaims({ ...subject }, {}, signal);
  const transaction = claims[0]!;
  return { transaction, item: { ...copy(transaction.items[0]), SUID: '' }, ssid };
}

/**
 * Only the employee goes into the address; the type is posted. The caller's fields come last and
 * can replace Action or the type.
 */
export function loadStored({ HR01_EmployeeID, ...type }: ClaimSubject, fields: ClaimRecord, signal: AbortSignal) {
  return loadClaims({ HR01_EmployeeID }, { Action: 'GET', ...type, ...fields }, signal);
}

/**
 * Edited items replace the first entry of the secondary table and later entries stay: ["[old]",
 * "x"] becomes ["[new]", "x"].
 */
const asSent = ({ master, items, sent }: Tables) => ({
  ...sent,
  primaryTable: JSON.stringify([master]),
  secondaryTable: JSON.stringify([JSON.stringify(items), ...listIn(sent.secondaryTable).slice(1)]),
});

export const postCommand = (
  query: ClaimSubject & { P_ItemDesc: string; TransactionID: string },
  fields: { Action: string; SSID: string },
  claims: Tables[],
) => post<Sent<TransactionResult[]>>(address({ ...query }), { ...fields, MDL: JSON.stringify(claims.map(asSent)) });
