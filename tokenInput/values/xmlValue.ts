import { readRecords } from './storedValue';
import { htmlDecode, text, type Row } from './text';

const elementsOf = (isEmployee: boolean) => (isEmployee ? ['Code', 'Desc', 'Status', 'OUCode'] : ['Code', 'Desc']);

/** A JSON value stays one, whatever its descriptions hold. */
export const isXmlValue = (value: string): boolean => /<Datas?\/?>/.test(value) && !readRecords(value);

/**
 * The `Data` elements of the XML form; undefined when its tags do not pair up. Values stand in it unescaped, which an
 * XML parser would refuse: only the form's own tags count as markup.
 */
function readData(xml: string): Row[] | undefined {
  const records: Row[] = [];
  const open: string[] = [];
  let textStart = 0;
  for (const { 0: tag, 1: slash, 2: name = '', index } of xml.matchAll(/<(\/?)(Datas?|Code|Desc|Status|OUCode)>/g)) {
    if (slash) {
      if (open.pop() !== name) return undefined;
      if (open.at(-1) === 'Data') records.at(-1)![name] = xml.slice(textStart, index);
    } else {
      open.push(name);
      if (name === 'Data') records.push({});
      textStart = index + tag.length;
    }
  }
  return open.length ? undefined : records;
}

export function convertJSONtoXML(value: string, isEmployee: boolean): string {
  const records: Row[] = readRecords(value) ?? [{}];
  const data = records.map(record => {
    const elements = elementsOf(isEmployee).map(name => `<${name}>${text(record[name])}</${name}>`);
    return `<Data>${elements.join('')}</Data>`;
  });
  return `<Datas>${data.join('')}</Datas>`;
}

/** `fields` name the code and the description, and for employees the status and the unit. */
export function convertXMLtoJSON(xml: string, fields: string[]): string {
  const elements = elementsOf(true);
  const data: Row[] = readData(htmlDecode(xml)) ?? [{}];
  return JSON.stringify(
    data.map(record => Object.fromEntries(fields.map((field, place) => [field, text(record[elements[place]!])]))),
  );
}

export const ConvertXMLtoListCode = (xml: unknown): string =>
  (readData(text(xml)) ?? []).map(record => text(record.Code)).join(',');
