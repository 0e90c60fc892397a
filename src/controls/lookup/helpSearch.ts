import { AppRoot } from '@/AppRoot';
import { RequestFailure, post, type Fields } from '@/core/office/backOffice';
import { millisecondsNow } from '@/core/office/commonFields';
import { listOf, type Sent } from '@/core/values/replies';
import { readJson } from '@/core/values/values';
import { companyText } from '@/texts';
import type { LookupRecord } from './records';

type Flag = boolean | string;

/** Which master list a lookup searches, and how. All of it goes to the back office as it is given. */
export interface HelpSearch {
  helpCode?: string;
  /** The handler of another search than the common one. */
  url?: string;
  /** The menu code of the screen. */
  msc?: string;
  /** A text, or another lookup's value, which is sent as its code. */
  param1?: unknown;
  param2?: unknown;
  param3?: unknown;
  param4?: unknown;
  xmlParam?: string | null;
  /** "Employee" for people. */
  controlType?: string;
  screenType?: string;
  ouFilter?: string;
  ctrlMode?: string;
  urlHelpSearch?: string;
  activeStatus?: Flag;
  enableSetUp?: Flag;
  showAll?: Flag;
  onlyCode?: Flag;
  onlyDesc?: Flag;
  isAutoPostBack?: Flag;
}

/** The help code of the general master: short lists of the company, by their type. */
export const generalMaster = 'CMGMC00001';
export const masterList = (type: string) => ({ helpCode: generalMaster, param1: type });

/** The back office expects a word for each flag, never an empty text. */
export const helpSearchDefaults = {
  activeStatus: true,
  enableSetUp: true,
  ctrlMode: 'C',
  showAll: false,
  onlyCode: false,
  onlyDesc: false,
  isAutoPostBack: false,
};

function codeOf(parameter: unknown): unknown {
  const content = readJson(parameter);
  return (Array.isArray(content) && (content[0] as LookupRecord | undefined)?.Code) || parameter;
}

function fieldsOf(search: HelpSearch, code: string, resolving: Fields = {}): Fields {
  return {
    Param1: codeOf(search.param1),
    Param2: codeOf(search.param2),
    Param3: codeOf(search.param3),
    Param4: codeOf(search.param4),
    XmlParam: search.xmlParam?.replaceAll('<', '&lt;'),
    MSC: search.msc,
    Code: code,
    IsAutoPostBack: search.isAutoPostBack,
    disabled: false,
    urlHelpSearch: search.urlHelpSearch,
    HelpCode: search.helpCode,
    OUFilter: search.ouFilter,
    ActiveStatus: search.activeStatus,
    ShowAll: search.showAll,
    AllResource: companyText('ALL') || 'ALL',
    ShowOnlyCode: search.onlyCode,
    ShowOnlyDesc: search.onlyDesc,
    EnableSetUp: search.enableSetUp,
    ClientID: millisecondsNow(),
    ResourceStorage: {
      '50FirstResults': '50 first results',
      'NoResults': 'No results',
      'TypeInSearch': 'Type in a search term',
      'Searching': 'Searching...',
    },
    Localize: AppRoot.Lang,
    ctrlMode: search.ctrlMode,
    ...resolving,
    ScreenType: search.screenType,
  };
}

/** Differs between two searches only if they ask differently: a parameter that got its name is still the same code. */
export const searchKey = (search: HelpSearch) =>
  JSON.stringify([search.url, search.controlType, { ...fieldsOf(search, ''), ClientID: '' }]);

async function ask(path: string, fields: Fields, signal: AbortSignal): Promise<LookupRecord[]> {
  const reply = await post<Sent<LookupRecord[]>>(path, fields, { signal });
  if (reply !== null && !Array.isArray(reply)) throw new RequestFailure('reply', 200, `${path} sent no list`);
  return listOf(reply);
}

/** The records that match what was typed; all of them when nothing was. */
export function searchRecords(search: HelpSearch, typed: string, signal: AbortSignal): Promise<LookupRecord[]> {
  return ask(search.url || 'HelpSearch/AutoComplete.ashx', fieldsOf(search, typed || '%'), signal);
}

/** What is being named, with the number of those who wait for it. */
const naming = new Map<string, { records: Promise<LookupRecord[]>; line: AbortController; waiting: number }>();

function beginNaming(search: HelpSearch, codes: string) {
  const line = new AbortController();
  const fields = fieldsOf(search, codes, { ControlType: search.controlType || 'General' });
  return { records: ask('HelpSearch/AutoCompleteMultipleValue.ashx', fields, line.signal), line, waiting: 0 };
}

/** The records of plain codes, joined by commas. Fields that ask for the same at one time share the answer. */
export function resolveCodes(search: HelpSearch, codes: string, signal: AbortSignal): Promise<LookupRecord[]> {
  const key = codes + searchKey(search);
  const shared = naming.get(key) ?? beginNaming(search, codes);
  naming.set(key, shared);
  shared.waiting++;
  const end = () => naming.get(key) === shared && naming.delete(key);
  signal.addEventListener('abort', () => {
    if (--shared.waiting) return;
    end();
    shared.line.abort();
  });
  return shared.records.finally(end);
}
