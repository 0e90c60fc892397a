import { readAddress } from '@/device/addresses';
import { textOf, type Sent } from '../values/replies';
import { environmentUrl } from './company';

/** Turns back the characters that the back office escapes; an ampersand last, so that an escaped escape stays one. */
export function htmlUnescape(value: unknown): string {
  return String(value ?? '')
    .replaceAll('&quot;', '"')
    .replaceAll('&#39;', "'")
    .replaceAll('&lt;', '<')
    .replaceAll('&gt;', '>')
    .replaceAll('\n', '<br />')
    .replaceAll('&amp;', '&');
}

/**
 * The address a link or picture of the back office really has: "~/", "<URL>" and any run of "../" at its start stand
 * for the environment. Empty when it leads anywhere but to the web, to mail or to the telephone.
 */
export function resolveAddress(address: string | null | undefined): string {
  const written = textOf(address).trim();
  const resolved = written.replace(/^(?:~\/|<URL>\/?|(?:\.\.\/)+)/i, () => environmentUrl());
  return /^(?:https?:\/\/|mailto:|tel:)/i.test(resolved) && readAddress(resolved) ? resolved : '';
}

/**
 * The same for an address that a person may have written, without any session id in it. A link copied from the writer's
 * own page carries his, and whoever followed it would act as him.
 */
export function writtenAddress(written: string | null | undefined): string {
  const address = resolveAddress(written);
  const target = readAddress(address);
  const sessions = [...(target?.searchParams.keys() ?? [])].filter(name => /^fssid$/i.test(name));
  for (const name of sessions) target!.searchParams.delete(name);
  return sessions.length ? target!.href : address;
}

/** A path as the server reads it. It may decode once more what is still escaped, so no caller trusts that. */
function decodedPath({ pathname }: URL): string {
  try {
    return decodeURIComponent(pathname);
  } catch {
    return '%00';
  }
}

/**
 * What an address asks of the back office's server: a path, with its slash at the front unless it lies under the
 * environment, and fields. Null when it leads to another host. Protocol and port don't count: the session's cookie goes
 * to all of them.
 */
function askedOfOffice(address: string): { path: string; field(name: string): string } | null {
  const target = readAddress(address);
  const office = readAddress(environmentUrl(), location.href);
  if (!target || target.hostname !== office?.hostname) return null;
  const [path, environment] = [decodedPath(target).toLowerCase(), decodedPath(office).toLowerCase()];
  return {
    path: path.startsWith(environment) ? path.slice(environment.length) : path,
    // The server reads "mode=view&mode=delete" as "view,delete".
    field: wanted =>
      [...target.searchParams]
        .filter(([name]) => name.toLowerCase() === wanted)
        .map(([, value]) => value)
        .join(),
  };
}

const storedFiles = 'handler/fileuploadservice.ashx';

/**
 * The handlers that give a picture and do nothing else. `ImageHandler` fetches whatever it is told, and each captcha
 * takes the place of the one that the user is typing.
 */
const pictureHandlers = /^handler\/((emp|comp|compinfo)imagehandler|getcompanylogo|teamattendanceimage)\.ashx$/;

/** "Delete.ashx/a.png" ends like a picture, but runs the program: the rest of such a path belongs to its parameters. */
const program = /\.(as\wx|svc)|%[\da-f]{2}/;

/**
 * The address of a picture that somebody else has named. The back office does what its addresses say, in the name of
 * whoever loads them: from there comes only what is known to be a picture. Empty for all else.
 */
export function pictureAddress(written: string | null | undefined): string {
  if (/^data:image\/(?:png|jpe?g|gif|webp|bmp);/i.test(written ?? '')) return written!;
  const address = writtenAddress(written);
  if (!/^http/i.test(address)) return '';
  const asked = askedOfOffice(address);
  if (!asked) return address;
  const { path, field } = asked;
  const isPicture =
    pictureHandlers.test(path) ||
    (path === storedFiles && /^view$/i.test(field('mode'))) ||
    (/\.(png|jpe?g|gif|webp|bmp|svg|ico)$/.test(path) && !program.test(path));
  return isPicture ? address : '';
}

/** Whether a picture comes from a server other than the back office's, which may redirect to any address. */
export const isStrangersPicture = (address: string) => /^https?:/i.test(address) && !askedOfOffice(address);

/**
 * The page that signs its caller in as the user whom the address names, and then leads on to the page in `rurl`. The
 * reader of a link is signed in already, so his link leads straight to that page.
 */
const entrance = /(^|\/)initial\.aspx/;

/**
 * Pages that sign their caller in, or change how he signs in: no link leads there. An address that is escaped twice may
 * hide one of them.
 */
const door = /(^|\/)(welcome\.aspx|p?secur\/)|%[\da-f]{2}/;

/** Whether an address signs its caller in at the back office, as whoever it names. */
export function signsIn(address: string): boolean {
  const path = askedOfOffice(address)?.path ?? '';
  return entrance.test(path) || door.test(path);
}

/** The address of a link that somebody else has written. Of the back office's handlers it reaches only the stored files. */
export function linkAddress(written: string | null | undefined): string {
  const address = writtenAddress(written);
  const asked = askedOfOffice(address);
  if (!asked) return address;
  const { path, field } = asked;
  if (entrance.test(path)) return linkAddress(field('rurl'));
  if (door.test(path)) return '';
  const isFile = path === storedFiles && /^(view|download|render)$/i.test(field('mode'));
  return isFile || !path.includes('.ashx') ? address : '';
}

interface MarkupOptions {
  /** "[" and "]" stand for angle brackets. */
  brackets?: boolean;
  /** The markup arrives escaped, as if it were text. */
  escaped?: boolean;
  /** The company itself has written it: a link may lead to any of its handlers. */
  official?: boolean;
}

const styles =
  /^(?:color|background-color|font-(?:weight|style|size)|text-(?:align|decoration)|vertical-align|list-style-type|width)$/;

/** Keeps of a written style what gives text its look; nothing that places, loads or covers. */
function keepTextStyle(element: HTMLElement): void {
  for (const name of Array.from(element.style)) {
    if (!styles.test(name) || /url\(/i.test(element.style.getPropertyValue(name))) element.style.removeProperty(name);
  }
}

/** Tags that begin with an attribute without a value, as "[td nowrap]" does. */
const flagged =
  /^(?:t[dh]\s+nowrap|table\s+border|hr\s+noshade|[uod]l\s+compact|ol\s+reversed|a\s+download|details\s+open)(?:\s+[\w:-]+=.*)?\s*\/?$/is;

/** Of what stands in square brackets: a tag, or a word of the writer's, such as "[HR]" or "[Friday, 3 pm]". */
function isTag(content: string, markup: string): boolean {
  if (/^[/!]/.test(content) || flagged.test(content)) return true;
  const [, name, attributes] = /^([a-z][\w:]*)(\s+[\w:-]+=.*)?\s*\/?$/is.exec(content) ?? [];
  if (!name || attributes) return !!attributes;
  // "<URL>" stands for the environment within an address.
  if (/^(?:br|url)$/i.test(name) || /^(?:hr|li|p)$/.test(name)) return true;
  // Rows and list entries may lack an end tag. Then they need a table or list written like them, in capitals or in small
  // letters: "[TH]" beside "[ul]" is Thailand.
  const whole = name === name.toUpperCase() ? /\[\/(?:[UOD]L|TABLE)\]/ : /\[\/(?:[uod]l|table)\]/;
  if (/^(?:li|d[td]|t(?:[rdh]|head|body|foot))$/i.test(name) && whole.test(markup)) return true;
  if (markup.includes(`[/${name}]`)) return true;
  // "[B]…[/b]", unless that end has a "[b]" of its own.
  const [, end] = new RegExp(`\\[/(${name})\\]`, 'i').exec(markup) ?? [];
  return !!end && !new RegExp(`\\[${end}[\\s\\]]`).test(markup);
}

const withInnerAngles = (markup: string) =>
  markup.replace(/\[([^[\]]*)\]/g, (_, content: string) =>
    isTag(content, markup) ? `<${content}>` : `&#91;${content}&#93;`,
  );

/**
 * Markup in which "[" and "]" stand for angle brackets, except around the writer's own words, and where a bracket
 * stands alone. An address within a tag may hold a pair of its own.
 */
export const withAngles = (markup: string) => withInnerAngles(withInnerAngles(markup));

export const fetchPurifier = () => import('dompurify');

/** Reads foreign markup into a harmless tree: no scripts, forms, frames or handlers, and only addresses that resolve. */
export async function readMarkup(markup: Sent<string>, options: MarkupOptions = {}): Promise<DocumentFragment> {
  const text = textOf(markup);
  const written = options.brackets ? withAngles(text) : text;
  const source = options.escaped ? htmlUnescape(written) : written;
  // Most of these texts are plain, and a screen may hold hundreds: they need no document of their own.
  if (!/[<&]/.test(source)) {
    const plain = document.createDocumentFragment();
    plain.append(source);
    return plain;
  }
  const { default: purifier } = await fetchPurifier();
  const tree = purifier.sanitize(source, {
    RETURN_DOM_FRAGMENT: true,
    USE_PROFILES: { html: true },
    ADD_ATTR: ['filename', 'target'],
    FORBID_TAGS: [
      'style',
      'form',
      'input',
      'button',
      'select',
      'textarea',
      'dialog',
      'audio',
      'video',
      'source',
      'picture',
      'map',
      'area',
      'template',
    ],
    FORBID_ATTR: ['id', 'name', 'class', 'srcset', 'background', 'poster'],
  })!;
  for (const element of tree.querySelectorAll<HTMLElement>('*')) {
    keepTextStyle(element);
    // A link to a file may have no address of its own, and still name the file.
    if (element.localName === 'a') element.dataset.written = element.getAttribute('href') ?? '';
    for (const [name, read] of [
      ['href', options.official ? resolveAddress : linkAddress],
      ['src', pictureAddress],
    ] as const) {
      if (!element.hasAttribute(name)) continue;
      const address = read(element.getAttribute(name));
      if (address) element.setAttribute(name, address);
      else element.removeAttribute(name);
    }
  }
  return tree;
}

/** What markup says, without its tags. The parsed document runs nothing and loads nothing. */
export function plainText(markup: Sent<string>): string {
  const text = textOf(markup);
  if (!/[<&]/.test(text)) return text;
  const { body } = new DOMParser().parseFromString(text.replace(/<br\s*\/?>/gi, '\n'), 'text/html');
  for (const element of body.querySelectorAll('script, style')) element.remove();
  return body.textContent.trim();
}
