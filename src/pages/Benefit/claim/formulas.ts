import { AppRoot } from '@/AppRoot';
import { plainCodes, recordsOf } from '@/controls/lookup/records';
import { parseExpression, type Expression } from '@/core/values/expressions';
import { acGetCode } from '@/core/values/lookupValues';
import { isNull } from '@/core/values/values';
import '@/core/known/company';
import '@/core/known/user';
import '@/texts';
import type { ClaimRecord } from './records';

/** All that "window." reaches. */
function globals() {
  const { EmployeeID, EmployeeCode, UserID, CompanyCode, IsLocal, IsAlternateCalendar, Lang } = AppRoot;
  return { EmployeeID, EmployeeCode, UserID, CompanyCode, IsLocal, IsAlternateCalendar, Lang };
}

/** A record that has every name, and reads only those that a formula asks for: a field follows no others. */
const reading = (read: (name: string) => unknown): object =>
  new Proxy({}, { get: (_, name) => read(String(name)), getOwnPropertyDescriptor: () => ({ configurable: true }) });

const own = (record: ClaimRecord, name: string) => (name in Object.prototype ? undefined : record[name]);

/** A lookup's stored code reads like a choice at once: when its control names it depends on what is drawn. */
const asChoice = (value: unknown) => (plainCodes(value) ? JSON.stringify(recordsOf(value)) : value);

/** What visible and read-only formulas read: the master's lookups as codes, an item's values as they are. */
export function conditionScope(
  master: ClaimRecord,
  item: ClaimRecord | undefined,
  isLookup: (name: string) => boolean,
): object {
  const code = (name: string) => acGetCode(own(master, name));
  return reading(name => {
    if (name === '$TBM') return reading(code);
    if (name === 'window') return globals();
    if (!item) return code(name);
    return isLookup(name) ? asChoice(own(item, name)) : own(item, name);
  });
}

/** What value formulas read beyond the records: the screen's state, and the policy. */
export interface ScreenScope {
  rootModel: object;
  $data: ClaimRecord;
}

/** Only a text with a reference, or in single quotes, is worked out; any other is the value itself. */
export function parseValueFormula(text: string): Expression | null {
  if (!text) return null;
  return text.includes('()') || /^'.*'$/s.test(text) ? parseExpression(text) : () => text;
}

interface FieldFormulas {
  name: string;
  defaultValue: Expression | null;
  value: Expression | null;
}

/** Sets a record up, field by field: a default fills what is empty, a value formula replaces whatever is there. */
export function applyValueFormulas(
  fields: readonly FieldFormulas[],
  record: ClaimRecord,
  master: ClaimRecord,
  screen: ScreenScope,
): void {
  const named: ClaimRecord = { ...screen, $TBM: master, window: globals() };
  const scope = reading(name => own(named, name) ?? own(record, name));
  for (const { name, defaultValue, value } of fields) {
    if (defaultValue && isNull(record[name])) record[name] = defaultValue(scope);
    if (value) record[name] = value(scope);
  }
}
