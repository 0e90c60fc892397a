/*
 * Turns a query and a field's settings into the request for a lookup, sends it and reads rows out
 * of the reply. helpSearchRequest builds the address and the ordered fields, ask sends them and
 * parses the answer, and rowsIn picks the list from it. A failure passes through the last two as
 * undefined, so a caller can tell it from an empty list. cacheKey names a search by its query,
 * address and filters, for keeping rows under that name.
 */
import { isRow, text, type Row } from '../values/text';
import type { Settings } from './settings';

/**
 * Taken once when the module loads, so requests of one page load share this value, while CurDate
 * is worked out anew for each.
 */
const cacheDate = String(new Date());

/**
 * The millisecond part of the present second, 0 to 999, so two requests may well carry the same
 * value.
 */
export const curDate = (): string => String(new Date().getMilliseconds());

const opening = 'cacheDate IsFilter sessionkey Param1 Param2 Param3 Param4';
const filters = 'helpCode OUFilter EmployeeStatus';

/** What each request sends after its search text, in this order. */
const fieldNames = {
  search: `${opening} XmlParam ShowAll AllRes ShowOnlyCode ShowOnlyDesc ShowHierarchy HierarchyLevel IncludeHierarchy DSFormat ${filters} ActiveStatus ScreenType SearchType CurDate`,
  lookup: `${opening} XmlParam ShowAll AllRes HierarchyLevel IncludeHierarchy DSFormat ${filters} ScreenType`,
  multiSearch: `${opening} ShowAll AllRes ShowOnlyCode ShowOnlyDesc ${filters} ActiveStatus ScreenType CurDate`,
  multiLookup: `${opening} ShowAll AllRes ${filters} ActiveStatus ScreenType`,
};

type RequestKind = keyof typeof fieldNames;

/** A field that is undefined here is not sent. */
const fieldValues = (kind: RequestKind, settings: Settings): Row => ({
  cacheDate,
  IsFilter: kind === 'lookup' || kind === 'multiLookup',
  sessionkey: settings.SessionKey,
  Param1: settings.Param1,
  Param2: settings.Param2,
  Param3: settings.Param3,
  Param4: settings.enableHierarchy && settings.filterBUACC ? 'FilterBUACC' : settings.Param4,
  XmlParam: settings.XmlParam,
  ShowAll: settings.showAll,
  AllRes: text(settings.allRes),
  ShowOnlyCode: settings.showOnlyCode,
  ShowOnlyDesc: settings.showOnlyDesc,
  ShowHierarchy: settings.enableHierarchy,
  HierarchyLevel: settings.hierarchyLevel,
  IncludeHierarchy: settings.includeHierarchy,
  DSFormat: settings.DSFormat,
  helpCode: settings.helpCode || undefined,
  OUFilter: settings.ouFilter || undefined,
  // A stored code must be found even when its employee has left.
  EmployeeStatus: settings.employeeStatus ? (kind === 'lookup' ? 'A' : settings.employeeStatus) : undefined,
  ActiveStatus: settings.IsCtrlEmp ? undefined : settings.activeStatus,
  ScreenType: settings.IsCtrlEmp ? settings.screenType : undefined,
  SearchType: settings.ctrlMode,
  CurDate: curDate(),
});

interface OfficeRequest {
  url: string;
  fields: Iterable<[string, unknown]>;
  method?: string;
  crossDomain?: boolean;
}

/**
 * Cuts at the first sign and leaves later ones in the second part: 'a=b=c' cut at '=' gives 'a'
 * and 'b=c'. Without the sign the second part is empty.
 */
function cutAt(whole: string, sign: string): [string, string] {
  const [before = '', ...after] = whole.split(sign);
  return [before, after.join(sign)];
}

/** The address's own query part becomes the first fields, undecoded. */
export function helpSearchRequest(kind: RequestKind, address: string, query: string, settings: Settings) {
  const [url, queryPart] = cutAt(address, '?');
  // An address without a query part yields one empty piece, which would otherwise become a field
  // without a name.
  const pieces = queryPart.split('&').filter(Boolean);
  // A Map keeps a name at the place where it was first set. A field that the address already names
  // therefore gets its new value below but stays in front.
  const fields = new Map<string, unknown>(pieces.map(piece => cutAt(piece, '=')));
  fields.set(settings.queryParam, query);
  const values = fieldValues(kind, settings);
  // An empty text or false is still sent; leaving a field out takes undefined.
  for (const name of fieldNames[kind].split(' ')) if (values[name] !== undefined) fields.set(name, values[name]);
  return { url, fields, method: settings.method, crossDomain: settings.crossDomain };
}

/**
 * Query 'ab' at '/search' gives a key that starts 'ab/search;OUFilter='. Settings that are not
 * listed here, such as activeStatus, do not tell two keys apart.
 */
export function cacheKey(query: string, address: string, settings: Settings): string {
  const { ouFilter, Param1, Param2, Param3, Param4, XmlParam, hierarchyLevel, includeHierarchy, DSFormat } = settings;
  const parts = { Param1, Param2, Param3, Param4, XmlParam, hierarchyLevel, includeHierarchy, DSFormat };
  const named = Object.entries({ OUFilter: ouFilter, ...parts }).map(([name, value]) => `;${name}=${text(value)}`);
  return query + address + named.join('');
}

const hostOf = (address: string) => address.split(/\/+/)[1];

export const isCrossDomain = (address: string): boolean =>
  address.includes('://') && hostOf(address) !== hostOf(location.href);

/** The reply read as JSON; undefined when the request failed in any way. */
export async function ask({ url, fields, method = 'POST', crossDomain = isCrossDomain(url) }: OfficeRequest) {
  const form = new URLSearchParams([...fields].map(([name, value]) => [name, text(value)]));
  // fetch refuses a GET with a body, so the fields then go into the address. A url from
  // helpSearchRequest has already lost its own '?'.
  const isGet = method.toUpperCase() === 'GET';
  const headers = new Headers({ Accept: 'application/json' });
  // Another host would have to allow this header first.
  if (!crossDomain) headers.set('X-Requested-With', 'XMLHttpRequest');
  try {
    const response = await fetch(isGet ? `${url}?${form}` : url, {
      method,
      headers,
      body: isGet ? undefined : form,
      cache: 'no-store',
    });
    // The await has to stand inside the try: without it, a reply that is not JSON would reject in
    // the caller's hands instead of giving undefined.
    return response.ok ? ((await response.json()) as unknown) : undefined;
  } catch {
    return undefined;
  }
}

/** The rows of a reply; undefined when it holds no list. */
export function rowsIn(reply: unknown, container?: string): Row[] | undefined {
  // An empty list stays an empty list, while an object such as { error: 'no list' } without a
  // container gives undefined.
  const list = container && isRow(reply) ? reply[container] : reply;
  return Array.isArray(list) ? list.filter(isRow) : undefined;
}
