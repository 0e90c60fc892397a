import { computed, watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { getMenuDescription } from '@/core/accessRights';
import { post } from '@/core/backOffice';
import { useLoad } from '@/core/loads';
import { goto } from '@/core/navigation';
import '@/core/notificationCounts';
import type { ResultEnvelope } from '@/core/outcome';
import type { StateName } from '@/core/states';
import { replaceTagbr } from '@/core/typedText';
import { resourceText } from '@/texts';
import '@/shell/menus';
import type { ListParams } from '@/requests/lists/visits';

export interface NotificationEntry {
  ESSType: string;
  ESSTypeDesc: string;
  Total?: number | null;
}

export interface NotificationGroup {
  Type: 'Approval' | 'MyRequest' | 'Inbox';
  Description: string;
  List: NotificationEntry[] | null;
}

const lists: Record<NotificationGroup['Type'], StateName> = {
  Approval: 'goTabMenu.pending',
  MyRequest: 'goTabMenu.myrequest',
  Inbox: 'goTabMenu.inbox',
};

/** The way to all request lists, with what waits in each. */
export function CtrlListNotification() {
  const { data, state, reload } = useLoad(
    () => true,
    async (_, signal) => {
      const { Success, Data } = (await post<ResultEnvelope<NotificationGroup[]> | null>('k5/SysHandler/Notification.ashx?Mode=ListNotification', {}, { signal })) ?? {};
      if (!Success) throw new Error('The groups could not be had');
      return Data ?? [];
    },
  );
  // A message that comes meanwhile changes them.
  watch(
    () => JSON.stringify(AppRoot.notificationAmount),
    () => void reload(),
  );

  return {
    model: computed(() => data.value ?? []),
    state,
    reload,
    MenuDescription: computed(() => replaceTagbr(getMenuDescription(AppRoot.hMenuAccess, 'ESS0000H19')) || resourceText('MenuNameNotification')),
    gotoNotification({ Type, Description }: NotificationGroup, { ESSType, ESSTypeDesc }: NotificationEntry): Promise<boolean> {
      const params: ListParams = { ESSType, menuDescription: ESSTypeDesc, subMenuDescription: Description };
      return goto(lists[Type], { params: { ...params } });
    },
  };
}
