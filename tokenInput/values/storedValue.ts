import { isRow, text, type Row } from './text';

const quotedTexts = /"(?:[^"\\]|\\.)*"|'((?:[^'\\]|\\.)*)'/gs;

function inDoubleQuotes(whole: string, inSingleQuotes?: string): string {
  if (inSingleQuotes === undefined) return whole;
  const inner = inSingleQuotes.replace(/\\.|["\0-\x1f]/gs, found => {
    if (found === "\\'") return "'";
    return found.length > 1 ? found : JSON.stringify(found).slice(1, -1);
  });
  return `"${inner}"`;
}

/** Reads JSON whose texts may stand in single quotes too; undefined for anything else. */
export function readJson(value: string): unknown {
  try {
    return JSON.parse(value.replace(quotedTexts, inDoubleQuotes));
  } catch {
    return undefined;
  }
}

export const isEmptyValue = (value: string): boolean => value === '' || value === '[]';

/** The records of a stored value; undefined when it is empty or a plain code. */
export function readRecords(value: string): [Row, ...Row[]] | undefined {
  const read = readJson(value);
  return Array.isArray(read) && isRow(read[0]) ? (read.filter(isRow) as [Row, ...Row[]]) : undefined;
}

/** One field of the first record. A plain code answers for every field. */
export function readField(value: string, field: string): string {
  if (isEmptyValue(value)) return '';
  const records = readRecords(value);
  return (records ? text(records[0][field]) : value).trim();
}

/** The single-quoted form, with the fields of `defaults` in their order. */
function quotedForm(fields: Row, defaults: Row): string {
  const pairs = Object.entries(defaults).map(([name, fallback]) => {
    const value = text(fields[name]) || text(fallback);
    return `'${name}':'${value.replace(/['\\]/g, '\\$&')}'`;
  });
  return `[{${pairs.join(',')}}]`;
}

export const FormatGnlValue = (fields: Row = {}): string =>
  quotedForm(fields, {
    Code: '',
    Desc: '',
    HierarchyLevel: 7,
    IncludeHierarchy: 'Y',
    HierarchyCode: '',
    MapHierarchy: true,
    Extra1: '',
    Extra2: '',
  });

export const FormatEmpValue = (fields: Row = {}): string =>
  quotedForm(fields, { Code: '', Desc: '', OUCode: '', Status: '' });

/** Some handlers write "[]" for a field that holds nothing. */
export const storedUnit = (unit: unknown): unknown => (['', '[]'].includes(text(unit)) ? '' : unit);

/** A current employee ("C") is stored without a status. */
export const storedStatus = (status: unknown): unknown => (status === 'C' ? '' : storedUnit(status));
