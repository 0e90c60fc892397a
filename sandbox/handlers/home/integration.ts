import { menusOf } from '../../company/menus';
import { withoutSignIn, type Handlers } from '../../handler';

export default {
  /** Lets whoever shows a session in at a page of a connected system, and tells how that page wants to be asked. */
  'Integration/Initial.aspx': withoutSignIn(call => {
    const page = call.field('RURL');
    if (!page) return { isIframeWithForm: call.switches.postsIntoFrames };
    const session = call.office.sessions.find(call.field('SID'));
    if (!session?.user) return new Response('Session expired', { status: 401 });
    call.session = session;
    return Response.redirect(new URL(page.replace(/^(\.\.|~)\//, ''), call.url('')), 302);
  }),

  /** Where the page of a menu is; only for who has the menu. */
  'Handler/GetMenuURL.ashx': call => {
    const menu = menusOf(call.office, call.user).find(
      ({ code, roles }) => code === call.field('MenuCode') && roles.includes(call.session.roleId),
    );
    return { Data: menu ? { URL: menu.url ?? `~/Web/Page.aspx?menu=${menu.code}` } : null };
  },
} satisfies Handlers;
