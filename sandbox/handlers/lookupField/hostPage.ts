import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { withoutSignIn, type Call, type Handlers } from '../../handler';

const folder = '../../page/lookupFields';

/** Read from the disk and not imported, since the test runner hands out every style sheet empty. */
async function file(type: string, path: string): Promise<Response> {
  const content = await readFile(createRequire(import.meta.url).resolve(path), 'utf8');
  return new Response(content, { headers: { 'Content-Type': `text/${type}; charset=utf-8` } });
}

const asText = (value: unknown) => String(value).replaceAll('&', '&amp;').replaceAll('<', '&lt;');

function whatArrived(call: Call): string {
  const lines = Object.entries(call.body).map(([name, value]) => `<dt>${asText(name)}</dt><dd>${asText(value)}</dd>`);
  return `<!doctype html><meta charset="utf-8"><link rel="stylesheet" href="page.css">
<body class="arrived"><dl>${lines.join('')}</dl>`;
}

/** A page of the back office with every kind of lookup field. */
export default {
  'Lookup/Fields.aspx': withoutSignIn(call => {
    // Somebody who is signed in to the app in this browser stays so.
    if (!call.session.user) call.session = call.office.sessions.admit(call.company.user('admin')!);
    return file('html', `${folder}/index.html`);
  }),
  'Lookup/Posted.aspx': whatArrived,
  'Lookup/page.js': () => file('javascript', `${folder}/page.js`),
  'Lookup/page.css': () => file('css', `${folder}/page.css`),
  'Lookup/field.css': () => file('css', `${folder}/field.css`),
  'Lookup/library.js': () => file('javascript', 'jquery'),
} satisfies Handlers;
