import { computed, watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { getMenuDescription } from '@/core/known/accessRights';
import { RequestFailure, post } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { goto } from '@/core/screens/navigation';
import '@/core/session/notificationCounts';
import type { StateName } from '@/core/screens/states';
import { replaceTagbr } from '@/core/values/typedText';
import { flagOf, listOf, numberOf, textOf, type Present, type Sent } from '@/core/values/replies';
import { resourceText } from '@/texts';
import '@/shell/menus';
import type { ListParams } from '@/requests/lists/visits';

interface NotificationEntry {
  ESSType: string;
  ESSTypeDesc: string;
  Total: number;
}

interface NotificationGroup {
  /** "Approval", "MyRequest" or "Inbox". */
  Type: string;
  Description: string;
  List: NotificationEntry[];
}

const lists: Record<string, StateName> = {
  Approval: 'goTabMenu.pending',
  MyRequest: 'goTabMenu.myrequest',
  Inbox: 'goTabMenu.inbox',
};

const readGroup = ({ Type, Description, List }: Present<NotificationGroup>): NotificationGroup => ({
  Type: textOf(Type),
  Description: textOf(Description),
  List: listOf(List).map(({ ESSType, ESSTypeDesc, Total }) => ({
    ESSType: textOf(ESSType),
    ESSTypeDesc: textOf(ESSTypeDesc),
    Total: numberOf(Total),
  })),
});

/** The way to all request lists, with what waits in each. */
export function CtrlListNotification() {
  const { data, state, reload } = useLoad(
    () => true,
    async (_, signal) => {
      const { Success, Data } =
        (await post<Sent<{ Success: boolean; Data: NotificationGroup[] }>>(
          'k5/SysHandler/Notification.ashx?Mode=ListNotification',
          {},
          { signal },
        )) ?? {};
      if (!flagOf(Success)) throw new RequestFailure('reply', 200, 'The groups could not be had');
      return listOf(Data).map(readGroup);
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
    MenuDescription: computed(
      () => replaceTagbr(getMenuDescription(AppRoot.hMenuAccess, 'ESS0000H19')) || resourceText('MenuNameNotification'),
    ),
    gotoNotification(
      { Type, Description }: NotificationGroup,
      { ESSType, ESSTypeDesc }: NotificationEntry,
    ): Promise<boolean> {
      const params: ListParams = { ESSType, menuDescription: ESSTypeDesc, subMenuDescription: Description };
      return goto(lists[Type] ?? '', { params: { ...params } });
    },
  };
}
