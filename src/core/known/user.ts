import { AppRoot, addState, onUserReset } from '@/AppRoot';
import { flagOf, listOf, textOf, type Present } from '../values/replies';
import type { MenuAccessRecord } from './menuAccess';

interface UserRole {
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
  MenuAccess: (MenuAccessRecord | null)[] | null;
  PublishVersion?: string;
  LoginSSO?: boolean;
  SSOLogoutPath?: string;
}

export function readSecurityDetail(sent: Present<SecurityDetail>): SecurityDetail {
  return {
    ...sent,
    UserID: textOf(sent.UserID),
    EmployeeID: textOf(sent.EmployeeID),
    EmployeeCode: textOf(sent.EmployeeCode),
    EmployeeNameL: textOf(sent.EmployeeNameL),
    EmployeeNameI: textOf(sent.EmployeeNameI),
    EmployeeImageCode: textOf(sent.EmployeeImageCode),
    RoleID: textOf(sent.RoleID),
    Roles: listOf(sent.Roles).map(({ RoleID, DescriptionL, DescriptionI }) => ({
      RoleID: textOf(RoleID),
      DescriptionL: textOf(DescriptionL),
      DescriptionI: textOf(DescriptionI),
    })),
    IsAdminRole: flagOf(sent.IsAdminRole),
    MenuAccess: listOf(sent.MenuAccess) as MenuAccessRecord[],
    PublishVersion: textOf(sent.PublishVersion),
    LoginSSO: flagOf(sent.LoginSSO),
    SSOLogoutPath: textOf(sent.SSOLogoutPath),
  };
}

/** An area adds its member: `declare module '@/core/known/user' { interface WorkSpace { Menu: MenuCache } }`. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface WorkSpace {}

const forgotten = () => ({
  SecurityDetail: null,
  signedInAs: '',
  Passkey: '',
  WorkSpace: {},
  isCheckConsented: false,
  pageViewPreviousParams: null,
});

declare module '@/AppRoot' {
  interface AppRootState {
    SecurityDetail: SecurityDetail | null;
    /** The name typed at the sign-in, such as a badge number, which the back office knows under its own `UserID`. */
    signedInAs: string;
    readonly IsAuthen: boolean;
    readonly UserID: string;
    readonly EmployeeID: string;
    readonly EmployeeCode: string;
    readonly RoleID: string;
    readonly Roles: UserRole[];
    readonly PublishVersion: string;
    /** The menus that the user may open, by code. The shell tells, since it grants some of its own. */
    readonly hMenuAccess: Readonly<Record<string, MenuAccessRecord | undefined>>;
    /** The key that the second password opened payslips and documents with. */
    Passkey: string;
    /** What areas keep of the back office's data for as long as the user is signed in. */
    WorkSpace: Partial<WorkSpace>;
    /** The consents were looked at since the sign-in. */
    isCheckConsented: boolean;
    /** The home screen's popups that were closed since the app's start, by user and code: a new sign-in brings none back. */
    closedWidget: Record<string, boolean>;
    /** What the page viewer last showed, for the way back to it. */
    pageViewPreviousParams: Record<string, unknown> | null;
  }
}

addState({
  ...forgotten(),
  closedWidget: {},
  hMenuAccess: {},
  get IsAuthen() {
    return AppRoot.SecurityDetail !== null;
  },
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
    return AppRoot.SecurityDetail?.Roles ?? [];
  },
  get PublishVersion() {
    return AppRoot.SecurityDetail?.PublishVersion ?? '';
  },
});

onUserReset(() => Object.assign(AppRoot, forgotten()));
