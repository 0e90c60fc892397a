/*
 * Builds a whole HTML page as one string, with its styles and script inside. The 'menu' field of
 * the call picks the article and the title, and the session's language picks one text of each
 * pair. Below the article come buttons made from the groups that requests returns, each with its
 * record as JSON in a data attribute. On a click the script parses that JSON and posts it to
 * window.mobileApp or, where that does not exist, to the parent window.
 */
import type { Call } from '../call';
import { menus } from '../company/menus';
import { articles } from './articles';

/**
 * The strokes use currentColor, so an icon takes the text colour of whatever it is placed in.
 */
const icons = {
  leave:
    '<svg viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round"><path d="M4 20C4 10 10 4 20 4c0 10-6 16-16 16Zm0 0 8-8"/></svg>',
  lantern:
    '<svg viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round"><path d="M9 3h6M7 7h10l1 10H6ZM9 21h6M12 10v4"/></svg>',
  people:
    '<svg viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round"><circle cx="12" cy="8" r="4"/><path d="M4 20c1-5 4-6 8-6s7 1 8 6"/></svg>',
};

/** What a page can ask of the app, each with a button to try it. */
function requests(call: Call, say: (international: string, local: string) => string) {
  // Without a value, as for EXIT, the key is undefined and JSON.stringify leaves it out of the
  // message.
  const ask = (method: string, value?: object) => ({ mode: 'REQUEST', method, value });
  // Shared by both ways of downloading the programme, so that they pass the same file name.
  const programme = say('Programme.pdf', 'กำหนดการ.pdf');
  // One request sends all three, the other drops the first with slice(1) and sends two. The CODE
  // item holds a script as text; run in this page, it switches the night class that the styles
  // react to.
  const items = [
    { title: say('Team', 'ทีม'), svg: icons.people, type: 'MENU', value: 'EHRM000092' },
    { title: say('Leave', 'ลา'), svg: icons.leave, type: 'MENU', value: 'ESS0000H01' },
    {
      title: say('Lantern', 'โคมไฟ'),
      svg: icons.lantern,
      type: 'CODE',
      value: "document.documentElement.classList.toggle('night')",
    },
  ];
  // Every button is a pair of label and record. The cast is needed because TypeScript would
  // otherwise infer plain arrays of mixed elements instead of pairs. The two records made without
  // ask have no mode and follow the older message form.
  return [
    {
      title: say('The screen around this page', 'หน้าจอรอบหน้านี้'),
      buttons: [
        [
          say('Change the title', 'เปลี่ยนชื่อหน้า'),
          ask('CONFIGUI', { title: say('Lantern night &amp; dinner', 'คืนโคมไฟ &amp; อาหารค่ำ') }),
        ],
        [say('Add buttons to the tab bar', 'เพิ่มปุ่มในแถบเมนู'), ask('CONFIGUI', { menu: items.slice(1) })],
        [say('Add more than fit there', 'เพิ่มปุ่มมากกว่านั้น'), ask('CONFIGUI', { menu: items })],
        [
          say('Use the whole screen', 'แสดงเต็มหน้าจอ'),
          ask('CONFIGUI', { isToolbar: false, isBottomBar: false, isStatusBar: false }),
        ],
        [
          say('Bring the bars back', 'แสดงแถบเมนูอีกครั้ง'),
          ask('CONFIGUI', { isToolbar: true, isBottomBar: true, isStatusBar: true }),
        ],
      ],
    },
    {
      title: say('Files', 'ไฟล์'),
      buttons: [
        [
          say('Download the programme', 'ดาวน์โหลดกำหนดการ'),
          ask('DOWNLOADURL', { url: call.url('Files/Programme.pdf'), fileName: programme }),
        ],
        [
          say('Save my seat', 'บันทึกที่นั่งของฉัน'),
          ask('DOWNLOADBASE64', {
            fileName: 'seat.txt',
            base64: `data:text/plain;base64,${Buffer.from('Table 7\n').toString('base64')}`,
          }),
        ],
        [
          say('Download as older pages do', 'ดาวน์โหลดแบบหน้าเก่า'),
          { URL: '../Files/Programme.pdf', fileName: programme },
        ],
      ],
    },
    {
      title: say('Other screens', 'หน้าอื่น'),
      buttons: [
        [say('Ask for leave', 'ขอลา'), ask('REDIRECTMENUCODE', { menuCode: 'EME0000001', args: {} })],
        [say('See the blog', 'ดูบล็อก'), ask('REDIRECTMENUCODE', { menuCode: 'CL00000002' })],
        [say('Open the calendar as older pages do', 'เปิดปฏิทินแบบหน้าเก่า'), { type: 'openMenu', value: 'ESS0000H13' }],
        [say('Close this page', 'ปิดหน้านี้'), ask('EXIT')],
      ],
    },
  ] as { title: string; buttons: [string, object][] }[];
}

/**
 * The ampersand has to be replaced first, or the ones that the later replacements add would be
 * escaped again. A title that already holds &amp; becomes &amp;amp; here, and the browser's
 * decoding gives the script the original JSON back.
 */
const attribute = (record: object) =>
  JSON.stringify(record).replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;');

/**
 * Both :root and .night match the html element with equal weight, so .night must stay second to
 * win. It only redefines the variables, which is enough to recolour everything that uses them.
 */
const style = `
:root { color-scheme: light; --paper: #fff; --ink: #1d2433; --quiet: #5d6679; --line: #e8e2dc; --tint: #fdf1ea; --accent: #b4471b; }
.night { color-scheme: dark; --paper: #1c1a24; --ink: #f6efe6; --quiet: #b9b0ad; --line: #3a3542; --tint: #2a2531; --accent: #ffb48a; }
* { box-sizing: border-box; }
body { margin: 0; background: var(--paper); color: var(--ink); font: 17px/1.5 system-ui, 'Noto Sans Thai', sans-serif; transition: background .4s, color .4s; }
header { padding: 32px 20px 28px; background: var(--tint); }
header small { color: var(--accent); font-weight: 600; }
h1 { margin: 4px 0 8px; font-size: 28px; line-height: 1.25; }
p { margin: 0; color: var(--quiet); }
main { min-height: 75vh; }
article { margin: 0 20px; padding: 16px 0; border-bottom: 1px solid var(--line); }
aside { padding: 16px 20px; background: var(--tint); font-size: 15px; }
h2 { margin: 28px 20px 8px; font-size: 15px; color: var(--quiet); }
button { display: flex; align-items: center; justify-content: space-between; gap: 12px; width: calc(100% - 40px); min-height: 52px; margin: 0 20px; padding: 10px 0; border: 0; border-bottom: 1px solid var(--line); background: none; color: inherit; font: inherit; text-align: start; }
button::after { width: 8px; height: 8px; margin-right: 4px; border: solid var(--accent); border-width: 2px 2px 0 0; transform: rotate(45deg); content: ''; }
footer { height: 32px; }`;

/** A page of the back office as its menus open it, in the language that the session has. */
export function webPage(call: Call): string {
  // Takes the two languages as separate arguments, so a stored pair has to be spread into it.
  const say = (international: string, local: string) => (call.session.isLocal ? local : international);
  const menu = menus.find(({ code }) => code === call.field('menu'));
  const article = articles[call.field('menu')];
  // The article's own title wins, then the menu's name, then the company's. The last two steps are
  // taken per language, so a menu that lacks one name still shows the other.
  const title = say(...(article?.title ?? [menu?.nameI ?? 'Lantern Bay', menu?.nameL ?? 'แลนเทิร์น เบย์']));
  // Without an article this is empty, and main keeps its height through the style's min-height.
  const entries = (article?.entries ?? []).map(
    ([heading, text]) => `<article><b>${say(...heading)}</b><p>${say(...text)}</p></article>`,
  );
  // The title here is the group's and hides the page's title inside the callback.
  const sections = requests(call, say).map(
    ({ title, buttons }) =>
      `<h2>${title}</h2>${buttons.map(([name, record]) => `<button data-message="${attribute(record)}">${name}</button>`).join('')}`,
  );
  // The click handler looks at the clicked element itself, not at its ancestors. It works because
  // a button holds nothing but text; an element inside the label would become the target and have
  // no message.
  return `<!doctype html>
<html lang="${say('en', 'th')}">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>${style}</style>
<header>
  <small>Lantern Bay Foods</small>
  <h1>${title}</h1>
  <p>${article ? say(...article.lead) : ''}</p>
</header>
<main>${entries.join('\n')}</main>
<aside>${say('For developers: what a page of the back office can ask of the app.', 'สำหรับนักพัฒนา: สิ่งที่หน้าของระบบหลังบ้านขอให้แอปทำได้')}</aside>
${sections.join('\n')}
<footer></footer>
<script>
  addEventListener('click', ({ target }) => {
    const { message } = target.dataset;
    if (message) (window.mobileApp ?? parent).postMessage(JSON.parse(message), '*');
  });
</script>
</html>`;
}
