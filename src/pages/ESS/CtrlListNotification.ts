/*
 * Loads the groups of waiting requests and messages for the notification page and opens the list
 * that belongs to a chosen entry. The load runs when the page is set up and again whenever the
 * content of the notification counts changes. A chosen entry's group type picks the target state,
 * and its texts travel along as titles.
 */
import { computed, watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { getMenuDescription } from '@/core/known/accessRights';
import { RequestFailure, post } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { goto } from '@/core/screens/navigation';
import '@/core/session/notificationCounts';
import type { StateName } from '@/core/screens/states';
import { replaceTagbr } from '@/core/values/typedText';
import { flagOf, list, numberOf, shape, textOf, type Read } from '@/core/values/replies';
import { resourceText } from '@/texts';
import '@/shell/menus';
import type { ListParams } from '@/requests/lists/visits';

const notificationEntry = shape({ ESSType: textOf, ESSTypeDesc: textOf, Total: numberOf });

const notificationGroup = shape({
  /** "Approval", "MyRequest" or "Inbox". */
  Type: textOf,
  Description: textOf,
  List: list(notificationEntry),
});

const readReply = shape({ Success: flagOf, Data: list(notificationGroup) });

/**
 * The keys are the group types as the back office sends them. A type that is not among them has no
 * list to open.
 */
const lists: Record<string, StateName> = {
  Approval: 'goTabMenu.pending',
  MyRequest: 'goTabMenu.myrequest',
  Inbox: 'goTabMenu.inbox',
};

/** The way to all request lists, with what waits in each. */
export function CtrlListNotification() {
  // The key is constant, so it gives no cause to load anew; that comes from the watcher below or
  // from `reload`.
  const { data, state, reload } = useLoad(
    () => true,
    async (_, signal) => {
      const path = 'k5/SysHandler/Notification.ashx?Mode=ListNotification';
      const { Success, Data } = readReply(await post(path, {}, { signal }));
      // A reply can arrive well and still report no success. Throwing makes the load fail, so the
      // page does not take it for an empty list.
      if (!Success) throw new RequestFailure('reply', 200, 'The groups could not be had');
      return Data;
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
    async gotoNotification(
      { Type, Description }: Read<typeof notificationGroup>,
      { ESSType, ESSTypeDesc }: Read<typeof notificationEntry>,
    ): Promise<boolean> {
      const params: ListParams = { ESSType, menuDescription: ESSTypeDesc, subMenuDescription: Description };
      // With a `Type` missing from `lists` this is undefined, and the method answers false without
      // navigating.
      const list = lists[Type];
      return !!list && goto(list, { params: { ...params } });
    },
  };
}
