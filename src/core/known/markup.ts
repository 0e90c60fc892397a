import { readAddress } from '@/device/addresses';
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
  const written = (address ?? '').trim();
  const resolved = written.replace(/^(?:~\/|<URL>\/?|(?:\.\.\/)+)/i, () => environmentUrl());
  return /^(?:https?:\/\/|mailto:|tel:)/i.test(resolved) && readAddress(resolved) ? resolved : '';
}

interface MarkupOptions {
  /** "[" and "]" stand for angle brackets. */
  brackets?: boolean;
  /** The markup arrives escaped, as if it were text. */
  escaped?: boolean;
}

const styles =
  /^(?:color|background-color|font-(?:weight|style|size)|text-(?:align|decoration)|vertical-align|list-style-type|width)$/;

/** Keeps of a written style what gives text its look; nothing that places, loads or covers. */
function keepTextStyle(element: HTMLElement): void {
  for (const name of [...element.style]) {
    if (!styles.test(name) || /url\(/i.test(element.style.getPropertyValue(name))) element.style.removeProperty(name);
  }
}

/** Reads foreign markup into a harmless tree: no scripts, forms, frames or handlers, and only addresses that resolve. */
export async function readMarkup(markup: string, options: MarkupOptions = {}): Promise<DocumentFragment> {
  const written = options.brackets ? markup.replaceAll('[', '<').replaceAll(']', '>') : markup;
  const source = options.escaped ? htmlUnescape(written) : written;
  // Most of these texts are plain, and a screen may hold hundreds: they need no document of their own.
  if (!/[<&]/.test(source)) {
    const plain = document.createDocumentFragment();
    plain.append(source);
    return plain;
  }
  const { default: purifier } = await import('dompurify');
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
    for (const name of ['href', 'src']) {
      const written = element.getAttribute(name);
      if (written === null || (name === 'src' && /^data:image\/(?:png|jpe?g|gif|webp|bmp);/i.test(written))) continue;
      const address = resolveAddress(written);
      if (address) element.setAttribute(name, address);
      else element.removeAttribute(name);
    }
  }
  return tree;
}

/** What markup says, without its tags. The parsed document runs nothing and loads nothing. */
export function plainText(markup: string | null | undefined): string {
  if (!markup || !/[<&]/.test(markup)) return markup ?? '';
  const { body } = new DOMParser().parseFromString(markup.replace(/<br\s*\/?>/gi, '\n'), 'text/html');
  for (const element of body.querySelectorAll('script, style')) element.remove();
  return body.textContent.trim();
}
