/*
 * Tells the app about its session: who is signed in, in which role, what the menus offer and how
 * the client is set up. The session object is the shared state. Changing role or language writes
 * to it, and later answers about menus, widgets and security read the role from there. Signing out
 * swaps it for a new one.
 */
import { hierarchyOf, menusOf } from '../../company/menus';
import { roles } from '../../company/users';
import { byMode, withoutSignIn, type Call, type Handlers } from '../../handler';
import { inData, refused, refusalText } from '../../replies';
import { switchedDetail } from '../../switches';

/**
 * Later spreads win, so a switch overrides the company's setting of the same name. The sign-on
 * address comes last and is built on the origin of the request, so it fits whatever host the app
 * has called.
 */
function clientDetail(call: Call) {
  return {
    ...call.company.clientDetail,
    ...switchedDetail(call.switches),
    SSOURL: new URL('/sandbox/identity', call.request.url).href,
  };
}

/** Every menu that one of the user's roles opens; the app switches the role when another one is needed. */
function menuAccess(call: Call) {
  // Names go out in both languages, whatever the session's language is. MenuToRole is keyed by
  // role: a menu for EMP and ADM gives one entry under each, and these may include roles the user
  // does not have.
  return menusOf(call.office, call.user).map(menu => ({
    MenuCode: menu.code,
    DescriptionL: menu.nameL,
    DescriptionI: menu.nameI,
    AbbreviateL: menu.nameL,
    AbbreviateI: menu.nameI,
    URL: menu.url ?? '',
    Password2Authenticate: String(menu.secondPassword ?? false),
    MenuToRole: Object.fromEntries(menu.roles.map(role => [role, { RoleID: role }])),
    ModeAccess: '1'.repeat(14),
    DisplayEmployeeID: call.user.roles.length > 1,
  }));
}

function securityDetail(call: Call) {
  const { session, switches } = call;
  // This comes before the check for a user, because somebody still entering has to be shown the
  // policy and not be sent back to sign in. Only the first open gate counts, so a policy further
  // back waits its turn.
  if (session.entering?.gates[0] === 'policy')
    return inData({ IsAuthenticated: false, AcceptablePolicy: 'Y', IsAcceptabled: false });
  if (!session.user) return refused(call.say('Please sign in again.', 'กรุณาเข้าสู่ระบบอีกครั้ง'));
  const { employee, user } = call;
  // RoleID is the role in use now, while Roles lists those the user could switch to, in the order
  // of the company's role list. The logout path is filled only if withToken marked the session as
  // single sign-on. An upgrade is asked for only when the switch is F and the app itself reports
  // NewVersion as Y.
  return inData({
    IsAuthenticated: true,
    UserID: user.id,
    EmployeeID: employee.id,
    EmployeeCode: employee.code,
    EmployeeNameL: employee.nameL,
    EmployeeNameI: employee.nameI,
    EmployeeImageCode: employee.imageCode,
    RoleID: session.roleId,
    Roles: roles
      .filter(role => user.roles.includes(role.id))
      .map(role => ({ RoleID: role.id, DescriptionL: role.nameL, DescriptionI: role.nameI })),
    IsAdminRole: session.roleId === 'ADM',
    MenuAccess: menuAccess(call),
    PublishVersion: '9.0.0',
    PersistKey: call.field('IsRemember') === 'true' ? crypto.randomUUID() : '',
    LoginSSO: Boolean(session.notes.singleSignOn),
    SSOLogoutPath: session.notes.singleSignOn ? new URL('/sandbox/identity?signedOut=1', call.request.url).href : '',
    ResponseMobile: {
      UpgradeVersion: { isUpgradeVersion: switches.newVersion === 'F' && call.field('NewVersion') === 'Y' },
      msg: call.say('Please update the app to go on.', 'กรุณาอัปเดตแอปเพื่อใช้งานต่อ'),
    },
  });
}

function changeRole(call: Call) {
  if (call.switches.refusal) return refused(refusalText(call));
  const wanted = call.field('NewRoleID');
  const opensScreen = menusOf(call.office, call.user).find(menu => menu.code === call.field('ScreenCode'))?.roles;
  // ForceChangeRole means any role that opens the screen, and the first match in the user's own
  // order wins. With roles EMP and ADM and a screen for ADM only, ADM is chosen. An unknown screen
  // has no roles, so nothing matches and the change is refused. Any other value must be a role the
  // user has.
  const role = call.user.roles.find(role =>
    wanted === 'ForceChangeRole' ? opensScreen?.includes(role) : role === wanted,
  );
  if (!role) return refused(call.say('You do not have this role.', 'คุณไม่มีบทบาทนี้'));
  call.session.roleId = role;
  return inData({ IsSuccess: true });
}

export default {
  'K5/syshandler/MMhandler.ashx': byMode({
    GetClientDetail: withoutSignIn(call => inData(clientDetail(call))),
    GetSecurityDetail: withoutSignIn(securityDetail),
    CheckAuthen: withoutSignIn(call =>
      inData({ IsAuthen: Boolean(call.session.user), ClientDetail: clientDetail(call) }),
    ),
    MBLogout: withoutSignIn(call => {
      // The old session has to be ended while call.session still points to it. The new one then
      // takes its place, so the caller goes on with a session in which nobody is signed in.
      call.office.sessions.end(call.session);
      call.session = call.office.sessions.create();
      return inData({ IsSuccess: true });
    }),
  }),

  'K5/syshandler/MMShandler.ashx': byMode({
    ChangeRole: changeRole,
    SetLang: withoutSignIn(call => {
      if (call.switches.refusal) return refused(refusalText(call));
      call.session.isLocal = call.field('IsLocal') === '1';
      return inData({ IsSuccess: true });
    }),
  }),

  'K5/SysHandler/MobileMenuHierarchy.ashx': call => hierarchyOf(call.office, call.user, call.session.roleId),

  'K5/SysHandler/MobileRoleWidgetMapping.ashx': call => {
    const { roleId } = call.session;
    const widgets = { Announce: true, MyTeam: true, OpenSpace: true, ManPower: roleId !== 'EMP' };
    // Hidden widgets stay in the list: an EMP gets ManPower with IsShow false, not a missing
    // entry.
    return Object.entries(widgets).map(([id, IsShow]) => ({
      CM43_WidgetID: id,
      WidgetMapping: [{ IsShow, SC03_RoleID: roleId, SC51_DataSecurityCode: 'ALL', SC36_IsEditor: roleId === 'ADM' }],
    }));
  },

  'Handler/ValidateSession.ashx': byMode({
    SlideExpired: withoutSignIn(call => {
      const IsExpired = call.office.sessions.isExpired(call.session);
      // Expiry is tested first, so an expired session cannot be revived here. The time of last use
      // moves only if the app reports an interaction, so merely asking does not keep a session
      // alive.
      if (!IsExpired && call.field('lastInteract') === '1') call.session.lastUse = Date.now();
      return { IsExpired };
    }),
    MFA: withoutSignIn(({ office, session }) => ({ IsExpired: office.sessions.isExpired(session) })),
  }),

  'Handler/GetCookie.ashx': withoutSignIn(call => ({ Value: `ASP.NET_SessionId=${call.session.id}` })),
} satisfies Handlers;
