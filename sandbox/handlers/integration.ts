import type { Handlers } from '../handler';

export default {
  /** Signs the user in at a page of a connected system, and tells how that page wants to be asked. */
  'Integration/Initial.aspx': call => {
    const page = call.field('RURL');
    if (!page) return { isIframeWithForm: false };
    return Response.redirect(new URL(page.replace(/^(\.\.|~)\//, ''), call.url('')), 302);
  },
} satisfies Handlers;
