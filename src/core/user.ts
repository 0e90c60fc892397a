/*
 * Adds the signed-in user to the shared state. One record, SecurityDetail, is the source, and the
 * getters read from it at each access, so they follow it without being set. With no record they
 * give an empty text or list. A user reset clears the record and the session flag together.
 */
import { AppRoot, addState, onUserReset } from '@/AppRoot';
import type { MenuAccessRecord } from './menuAccess';

export interface UserRole {
  RoleID: string;
  DescriptionL: string;
  DescriptionI: string;
}

/** The signed-in user as the back office knows it. */
export interface SecurityDetail {
  UserID: string;
  EmployeeID: string;
  EmployeeCode: string;
  EmployeeNameL: string;
  EmployeeNameI: string;
  EmployeeImageCode: string;
  RoleID: string;
  Roles: UserRole[];
  IsAdminRole?: boolean;
  /**
   * Both the list and an entry in it may be null.
   */
  MenuAccess: (MenuAccessRecord | null)[] | null;
  PublishVersion?: string;
  LoginSSO?: boolean;
  SSOLogoutPath?: string;
}

declare module '@/AppRoot' {
  interface AppRootState {
    SecurityDetail: SecurityDetail | null;
    /** The back office holds a session for this user. */
    IsAuthen: boolean;
    /**
     * To change this and the fields below, replace SecurityDetail.
     */
    readonly UserID: string;
    readonly EmployeeID: string;
    readonly EmployeeCode: string;
    readonly RoleID: string;
    readonly Roles: UserRole[];
    readonly PublishVersion: string;
  }
}

addState({
  SecurityDetail: null,
  IsAuthen: false,
  get UserID() {
    return AppRoot.SecurityDetail?.UserID ?? '';
  },
  get EmployeeID() {
    return AppRoot.SecurityDetail?.EmployeeID ?? '';
  },
  get EmployeeCode() {
    return AppRoot.SecurityDetail?.EmployeeCode ?? '';
  },
  get RoleID() {
    return AppRoot.SecurityDetail?.RoleID ?? '';
  },
  get Roles() {
    // Without a user each reading makes a new list, so anything added to it is lost.
    return AppRoot.SecurityDetail?.Roles ?? [];
  },
  get PublishVersion() {
    return AppRoot.SecurityDetail?.PublishVersion ?? '';
  },
});

onUserReset(() => {
  AppRoot.SecurityDetail = null;
  AppRoot.IsAuthen = false;
});
