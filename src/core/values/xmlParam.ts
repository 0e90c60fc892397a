import { K5ctrl, formatDate, parseDay } from './dates';
import { textOf } from './replies';

/** Element names of the lists that lookups take as XML: the back office's lookup handlers expect them. */
const xmlParamElements = { list: 'root', item: 'item' };

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&apos;' };

/** A value as it may stand in an element or an attribute. */
export const escapeXml = (value: unknown) => textOf(value).replace(/[&<>"']/g, character => entities[character]!);

/** A list of flat records as the XML text of a lookup parameter. */
export function toXmlParam(items: readonly object[]): string {
  const element = (name: string, content: string) => `<${name}>${content}</${name}>`;
  const rows = items.map(item => {
    const fields = Object.entries(item).map(([name, value]) => element(name, escapeXml(value)));
    return element(xmlParamElements.item, fields.join(''));
  });
  return element(xmlParamElements.list, rows.join(''));
}

/** The parameter of lookups whose choices depend on a period: company, employee, first and last day. */
export function generateXMLParam(
  attribute1: string | null | undefined,
  attribute2: string | null | undefined,
  from: string | null | undefined,
  to: string | null | undefined,
): string {
  const day = (text: string | null | undefined) => formatDate(parseDay(text ?? ''), K5ctrl.dateformatValue);
  return toXmlParam([{ Attr1: attribute1, Attr2: attribute2, Attr3: day(from), Attr4: day(to) }]);
}
