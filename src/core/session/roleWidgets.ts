import { AppRoot, addState, onUserReset } from '@/AppRoot';
import { post } from '../office/backOffice';
import { flagOf, listOf, textOf, type Present, type Sent } from '../values/replies';

/** What the user's role may see and do in one widget of the home screen. */
interface RoleWidget {
  IsShow?: boolean;
  SC03_RoleID?: string;
  SC51_DataSecurityCode?: string;
  SC36_IsEditor?: boolean;
}

type Reply = { CM43_WidgetID: string; WidgetMapping: RoleWidget[] }[];

declare module '@/AppRoot' {
  interface AppRootState {
    /** By widget id; null until the back office has answered. */
    RoleWidgetMapping: Map<string, Present<RoleWidget>> | null;
  }
}

addState({ RoleWidgetMapping: null });
onUserReset(() => (AppRoot.RoleWidgetMapping = null));

/** A failed request leaves what was known before. */
export async function loadRoleWidgets(): Promise<void> {
  const { IsLocal, UserID, RoleID, SecurityDetail: user } = AppRoot;
  const reply = await post<Sent<Reply>>('K5/SysHandler/MobileRoleWidgetMapping.ashx', {
    IsLocal,
    UserID,
    RoleID,
  }).catch(() => undefined);
  if (reply === undefined || AppRoot.SecurityDetail !== user) return;
  AppRoot.RoleWidgetMapping = new Map(
    listOf(reply).map(widget => [textOf(widget.CM43_WidgetID), listOf(widget.WidgetMapping).at(-1) ?? {}]),
  );
}

/** Until the back office has answered, every widget shows. */
export function isWidgetShown(id: string): boolean {
  return !AppRoot.RoleWidgetMapping || flagOf(AppRoot.RoleWidgetMapping.get(id)?.IsShow);
}
