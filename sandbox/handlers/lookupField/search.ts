/*
 * Answers the lookup fields of the back-office pages. A search first gathers candidates, either
 * units or the rows of a help list, and brings them to one shape with Code and Desc. It then
 * matches them against the typed pattern and cuts the result.
 */
import type { HelpRow } from '../../company/helpList';
import { unitsFor } from '../../company/unitTree';
import type { Call, Handlers } from '../../handler';
import { noList, rowsOf } from '../common/helpSearch';

const mostRows = 50;

/**
 * Names just the fields that matching needs. The rows carry more, and those extra fields go out
 * with the reply.
 */
interface Found {
  Code: string;
  Desc: string;
  HierarchyCode?: string;
}

function generalRows(call: Call, list: readonly HelpRow[]): Found[] {
  // A row without an ActiveStatus counts as active, since "0" alone makes it "FALSE".
  return list
    .map(({ code, nameI, ActiveStatus, Favorite = false, Extra1 = '', Extra2 = '' }) => ({
      Code: code,
      Desc: nameI,
      ActiveStatus: ActiveStatus === '0' ? 'FALSE' : 'TRUE',
      Favorite,
      Extra1,
      Extra2,
    }))
    .filter(row => call.field('ActiveStatus') !== 'true' || row.ActiveStatus === 'TRUE');
}

/** The status filter "A" lets all through. */
function employeeRows(call: Call, list: readonly HelpRow[]): Found[] {
  // Each status but "T" has become "C" by the time the filter compares, so a filter other than
  // "A", "T" or "C" finds nobody.
  const [status, unit] = [call.field('EmployeeStatus') || 'A', call.field('OUFilter')];
  return list
    .map(({ code, nameI, Status }) => ({
      Code: code,
      Desc: nameI,
      OUCode: call.company.employee(code) ? 'LBF' : 'LBGROUP',
      Status: Status === 'T' ? 'T' : 'C',
    }))
    .filter(row => (status === 'A' || row.Status === status) && (!unit || row.OUCode === unit));
}

/**
 * Units with level 0 are left out. For other lists the first row decides: if it has a Status, all
 * are treated as employees. An empty list stays empty, while undefined means that there is no such
 * list.
 */
function candidates(call: Call): Found[] | undefined {
  if (call.field('helpCode') === 'FUNCHRCHY1')
    return unitsFor(call).flatMap(unit => (unit.Level ? [{ ...unit, ActiveStatus: 'TRUE' }] : []));
  const list = rowsOf(call);
  return list && (list[0]?.Status ? employeeRows : generalRows)(call, list);
}

/**
 * Each piece is sought after the end of the one before. In "Warehouse", "wa" then "se" is found at
 * 0 and 7, but "se" then "wa" fails. The pieces must already be in lower case.
 */
function holdsInOrder(text: string, pieces: string[]): boolean {
  let from = 0;
  return pieces.every(piece => {
    const place = text.toLowerCase().indexOf(piece, from);
    from = place + piece.length;
    return place >= 0;
  });
}

/** "#" asks for one code and "?" for descriptions; "%" stands for any text. */
function matches(asked: string, { Code, Desc, HierarchyCode }: Found): boolean {
  // Here the whole code must be equal, and a "%" is an ordinary character.
  if (asked.startsWith('#')) return [Code, HierarchyCode].some(code => code?.toLowerCase() === asked.slice(1));
  const pieces = asked.replace(/^\?/, '').split('%');
  return holdsInOrder(Desc, pieces) || (!asked.startsWith('?') && holdsInOrder(Code, pieces));
}

/**
 * The position gives the code, from "1" for Department, so a name put in between renumbers those
 * after it.
 */
const levelNames = ['Department', 'Team', 'Line', 'Section', 'Unit', 'Group', 'Desk'];

export default {
  /** The help search in the dialect of the back office's own pages, which differs from the app's. */
  'HelpSearch/PageLookup.ashx': call => {
    const rows = candidates(call);
    if (!rows) return noList(call);
    const asked = call.field('Code').toLowerCase();
    // The limit applies after matching, so a match far down the list is still found.
    const found = rows.filter(row => matches(asked, row)).slice(0, mostRows);
    // No match gives a single blank row and not an empty list.
    return found.length ? found : [{ Code: '', Desc: '' }];
  },
  'HelpSearch/acHierarchyLevel.ashx': () => levelNames.map((Desc, index) => ({ Code: String(index + 1), Desc })),
} satisfies Handlers;
