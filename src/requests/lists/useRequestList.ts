import { backStack, goto, gotoPreviousScreen } from '@/core/screens/navigation';
import { RequestFailure } from '@/core/office/backOffice';
import type { StateParams } from '@/core/screens/states';
import { flagOf, listOf, numberOf, type Sent } from '@/core/values/replies';
import type { ApprovalCallback } from '../handOver';
import { kindOf } from './kinds';
import { openRequest } from './openRequest';
import { usePagedList } from './pagedList';
import type { ESSListItem } from './row';
import { openVisit } from './visits';
import { askPage } from './wire';

interface ListReply {
  /** Special characters reach the back office only encoded. */
  checkSpecialChar?: Sent<boolean>;
  /** One record with the totals of all kinds. */
  TableTotal?: Record<string, unknown>[] | null;
  ESSApproval?: ESSListItem[] | null;
}

/** Opened without a kind, for instance by a link to its menu, a list has nothing to show: the hub names the kinds. */
async function openHub(): Promise<void> {
  if (backStack.peek()?.fromState.name === 'goTabMenu.listnotification') return void (await gotoPreviousScreen());
  if (await goto('goTabMenu.listnotification')) backStack.dropLast();
}

interface RequestListOptions {
  /** The back office's word for the list. */
  mode: string;
  isOwn: boolean;
  /** Made for a row that is opened, by the list that lets the user decide there. */
  approval?(row: ESSListItem, isEncoded: boolean): ApprovalCallback;
}

/** The requests of one kind: those that wait for the user's decision, or the user's own. */
export function useRequestList(params: StateParams, { mode, isOwn, approval }: RequestListOptions) {
  const visit = openVisit(params);
  const { ESSType = '', menuDescription = '', subMenuDescription = '' } = visit.params;
  const kind = kindOf(ESSType);

  let isFirstRequest = true;

  const list = usePagedList<ESSListItem>({
    visit,
    isForApproval: !isOwn,
    async ask(keys, signal) {
      if (!ESSType) return { rows: [], total: 0, hasMore: false };
      // A visit begins by asking for what follows no rows.
      const after = isFirstRequest ? { TransactionID: '', Versioning: '0' } : keys;
      isFirstRequest = false;
      const { checkSpecialChar, TableTotal, ESSApproval } = await askPage<ListReply>(
        { ESSType, mode, ...after },
        signal,
      );
      const totals = listOf(TableTotal)[0];
      if (!totals) throw new RequestFailure('reply', 200);
      visit.isEncoded = flagOf(checkSpecialChar);
      return {
        // A list holds one kind, also where a row does not say so.
        rows: listOf(ESSApproval).map(row => (row.ESSType ? row : { ...row, ESSType })),
        total: numberOf(totals[kind.total ?? `Total${ESSType}`]),
        hasMore: flagOf(totals[`IsLoadMore${ESSType}`]),
      };
    },
    whenEmpty: ESSType ? gotoPreviousScreen : openHub,
  });

  return {
    ...list,
    title: menuDescription,
    subtitle: subMenuDescription,
    isEncoded: () => !!visit.isEncoded,
    gotoRequestPage: (row: ESSListItem) => openRequest(row, isOwn, approval?.(row, !!visit.isEncoded)),
  };
}
