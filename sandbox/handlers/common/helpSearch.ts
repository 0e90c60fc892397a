/*
 * Answers the lookup fields of forms, both the search while typing and the resolving of codes that
 * are already filled in. The rows come from the lists under company/helpLists, chosen by help code
 * and first parameter, and for employee lookups from the people of the company when no list fits.
 * Through the whole chain, undefined means that no list exists and ends in noList, while an empty
 * array is a valid answer without rows.
 */
import { maySee } from '../../access';
import { isResolving, rowsIn, type HelpLists, type HelpRow } from '../../company/helpList';
import { colleagues, everybody } from '../../company/helpLists/people';
import { stepsOf } from '../../company/transactionSteps';
import { treeLevel } from '../../company/unitTree';
import { byField, type Call, type Handlers } from '../../handler';

/**
 * Vite resolves this pattern itself, so a new file in that folder joins in without an import here.
 * The entries stay an array because two files may use the same key, and joinedRows merges them.
 */
const files = import.meta.glob<HelpLists>('../../company/helpLists/*.ts', { import: 'default', eager: true });
const lists = Object.values(files).flatMap(file => Object.entries(file));

const generalMaster = 'CMGMC00001';

/** The rows of all lists whose key fits, one for each code; the earlier list has the say. */
function joinedRows(call: Call, fits: (key: string) => boolean): HelpRow[] | undefined {
  const fitting = lists.filter(([key]) => fits(key));
  if (!fitting.length) return undefined;
  const [first = [], ...others] = fitting.map(([, list]) => rowsIn(list, call));
  // Rows are copied because the merge below writes into them and would otherwise change the lists
  // themselves.
  const joined = first.map(row => ({ ...row }));
  for (const row of others.flat()) {
    const known = joined.find(({ code }) => code === row.code);
    // Spreading known last lets it win, so a later row only adds what is missing: name X joined
    // with name Y and a Burmese text keeps X and gains the text.
    if (known) Object.assign(known, { ...row, ...known });
    else joined.push({ ...row });
  }
  return joined;
}

export function rowsOf(call: Call): readonly HelpRow[] | undefined {
  const [helpCode, param1] = [call.field('HelpCode'), call.field('Param1')];
  // A list for the exact parameter goes before the one for the bare help code, and the two are not
  // merged.
  const rows = joinedRows(call, key => key === `${helpCode} ${param1}`) ?? joinedRows(call, key => key === helpCode);
  if (rows || param1 || !isResolving(call)) return rows;
  // Without the first parameter, only the general master still finds a code.
  const ofAnyParameter = joinedRows(call, key => key.startsWith(`${helpCode} `));
  // The empty array says that lists exist for this help code but the code can't be resolved
  // without its parameter. If there are none, undefined passes through and the caller reports the
  // missing list.
  return ofAnyParameter && helpCode !== generalMaster ? [] : ofAnyParameter;
}

/** A row as the lookups read it, with its code in front unless they want only the text. */
function record(call: Call, { code, nameI, nameL = nameI, burmese, ...more }: HelpRow) {
  const name = call.say(nameI, nameL, burmese);
  const isSet = (field: string) => call.field(field) === 'true';
  // ShowOnlyCode beats ShowOnlyDesc, and a row with a Status shows its name alone. Otherwise code
  // A1 named Sales reads "A1 : Sales".
  const Desc = isSet('ShowOnlyCode') ? code : isSet('ShowOnlyDesc') || more.Status ? name : `${code} : ${name}`;
  // The row's own extras are spread last, so they replace the blank defaults.
  return {
    Code: code,
    Desc,
    ClassName: '',
    ActiveStatus: '1',
    Favorite: false,
    HierarchyCode: '',
    MapHierarchy: false,
    Extra1: '',
    Extra2: '',
    Extra3: '',
    Extra4: '',
    ...more,
  };
}

export function noList(call: Call): Response {
  const key = `${call.field('HelpCode')} ${call.field('Param1')}`.trim();
  return new Response(`No help list "${key}": add it under that key in sandbox/company/helpLists`, { status: 400 });
}

/** "%" and "#" ask for all rows; any other text for those that hold it. */
function search(call: Call, rows = rowsOf(call)) {
  if (!rows) return noList(call);
  // Wildcards are dropped wherever they stand, so "ab%" looks for "ab". What is left of a lone "%"
  // is empty and is held by any text.
  const wanted = call.field('Code').replace(/[%#]/g, '').trim().toLowerCase();
  const holds = (text: unknown) => typeof text === 'string' && text.toLowerCase().includes(wanted);
  return rows
    .filter(({ code, nameI, nameL, burmese, Extra1 }) => [code, nameI, nameL, burmese, Extra1].some(holds))
    .map(row => record(call, row));
}

const isForAll = (call: Call) => call.field('ScreenType') === 'ALL';
/** Everybody may find the colleagues of their own company. */
const isByCompany = (call: Call) => call.field('ScreenType') === 'ByOUAccess';
const people = (call: Call) => (isForAll(call) ? everybody(call) : colleagues(call));

function resolve(call: Call) {
  const codes = call
    .field('Code')
    .split(',')
    .map(code => code.trim());
  const rows = rowsOf(call) ?? (call.field('ControlType') === 'Employee' ? people(call) : undefined);
  if (!rows) return noList(call);
  // Codes must match whole and in the same case, unlike in search. The answer follows the order of
  // the list, not of the codes, and leaves out unknown ones.
  return rows.filter(row => codes.includes(row.code)).map(row => record(call, row));
}

/**
 * The employee search prefers a help list for the requested code; without one it takes people,
 * narrowed by maySee unless the screen type opens the lookup to all or to the company.
 */
export default {
  'HelpSearch/AutoComplete.ashx': byField(['RequestMode'], { 'Hierarchy': treeLevel, '': call => search(call) }),
  'HelpSearch/acPatternShiftMapping.ashx': call => search(call),
  'HelpSearch/AutoCompleteEmployee.ashx': call =>
    search(
      call,
      rowsOf(call) ?? people(call).filter(({ code }) => isForAll(call) || isByCompany(call) || maySee(call, code)),
    ),
  'HelpSearch/AutoCompleteMultipleValue.ashx': resolve,
  'HelpSearch/acTransactionStatus.ashx': call => stepsOf(call, call.field('Param1')),
} satisfies Handlers;
