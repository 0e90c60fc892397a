/*
 * Answers with a complete HTML page for the menu code in the call, titled in the user's language;
 * the handler returns a plain string, which the sandbox sends as `text/html`.
 */
import { menus } from '../company/menus';
import type { Handlers } from '../handler';

export default {
  /** The back-office page of every menu that has no screen in the app. */
  'Web/Page.aspx': call => {
    const menu = menus.find(menu => menu.code === call.field('menu'));
    // A code that no menu has still gets a page, under the fallback title.
    const title = menu ? call.say(menu.nameI, menu.nameL) : 'Lantern Bay';
    return `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${title}</title>
<style>body{font:17px/1.5 system-ui;margin:0;color:#1d2433}header{background:#f2784b;color:#fff;padding:28px 20px}main{padding:20px}h1{font-size:24px;margin:0}</style>
<header><h1>${title}</h1></header><main><p>${call.say(`Hello ${call.employee.nickname}, this page comes from the back office.`, `สวัสดีคุณ${call.employee.nameL} หน้านี้มาจากระบบหลังบ้าน`)}</p></main>`;
  },
} satisfies Handlers;
