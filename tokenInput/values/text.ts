/** A record of a reply or of a stored value: any member may be missing, or be of another type. */
export type Row = Record<string, unknown>;

export const isRow = (value: unknown): value is Row =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const text = (value: unknown): string => (value == null ? '' : String(value));

/** Pages write their flags as 1, "1" or true. */
export const isOne = (flag: unknown): boolean => flag === 1 || flag === '1' || flag === true;

export const isSameText = (one: unknown, other: unknown): boolean =>
  text(one).toUpperCase() === text(other).toUpperCase();

const references: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };
const characters = new Map(Object.entries(references).map(([character, reference]) => [reference, character]));

export const htmlEncode = (value: unknown): string => text(value).replace(/[&<>]/g, found => references[found]!);

/** Safe between tags and inside an attribute. */
export const escapeMarkup = (value: unknown): string => text(value).replace(/[&<>"']/g, found => references[found]!);

export const unescapeMarkup = (value: unknown): string =>
  text(value).replace(/&(amp|lt|gt|quot|#39);/g, found => characters.get(found)!);

function characterOf(reference: string): string {
  if (!characters.has(reference)) {
    // The parser sees one reference and no tag. The dot keeps it from skipping white space.
    const read = new DOMParser().parseFromString(`.${reference}`, 'text/html').body.textContent.slice(1);
    // Of an unknown name such as "&notes;" it would decode the beginning.
    characters.set(reference, read.length > 2 ? reference : read);
  }
  return characters.get(reference)!;
}

export const htmlDecode = (value: unknown): string => text(value).replace(/&#?\w+;/g, characterOf);

export const withoutScripts = (value: unknown): string =>
  text(value).replace(/<script\b[^>]*>(?:[^<]*<\/script\s*>)?/gi, '');

/** Makes markup of a plain text, in which each piece of the search text between its "%" signs is bold. */
export function find_value_and_highlight_term(plain: string, query: string): string {
  const pieces = query
    .split('%')
    .filter(piece => piece.trim())
    .sort((one, other) => other.length - one.length)
    .map(piece => piece.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&'));
  if (!pieces.length) return escapeMarkup(plain);
  return plain
    .split(new RegExp(`(${pieces.join('|')})`, 'i'))
    .map((part, index) => (index % 2 ? `<b>${escapeMarkup(part)}</b>` : escapeMarkup(part)))
    .join('');
}

/** The plain pieces of a highlighted text; every second one is bold. */
export const piecesOf = (highlighted: unknown): string[] =>
  text(highlighted)
    .split(/<\/?b>/)
    .map(unescapeMarkup);

export const plainOf = (highlighted: unknown): string => piecesOf(highlighted).join('');
