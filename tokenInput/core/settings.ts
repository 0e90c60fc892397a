import { isOne, isRow, text, type Row } from '../values/text';
import type { Drawn } from './library';

export type Address = string | (() => string);
export type Source = Address | Row[];

/** The misspelt and oddly cased names are the ones that the pages' style sheets use. */
export const DEFAULT_CLASSES = {
  tokenList: 'lumo-field-list',
  token: 'lumo-field-token',
  tokenDisable: 'lumo-field-token-disable',
  themeDisable: 'lumo-field-Theme-Disable',
  tokenDelete: 'lumo-field-delete-token',
  selectedToken: 'lumo-field-selected-token',
  highlightedToken: 'lumo-field-highlighted-token',
  dropdown: 'lumo-field-dropdown',
  dropdownItem: 'lumo-field-dropdown-item',
  dropdownItem2: 'lumo-field-dropdown-item2',
  selectedDropdownItem: 'lumo-field-selected-dropdown-item',
  selectedDropdownItemHrchy: 'lumo-field-selected-dropdown-item-hrchy',
  inputToken: 'lumo-field-input-token',
  inputTokenTheme: 'lumo-field-Theme-En',
};

export type Classes = typeof DEFAULT_CLASSES;

/** How a page's own formatter is called. The built-in ones read the same from the settings. */
export type Formatter = (
  record: Row,
  IsCtrlEmp: number,
  DefaultCode: unknown,
  DefaultStatus: unknown,
  showOnlyCode: boolean,
  showOnlyDesc: boolean,
  enableHierarchy?: boolean,
) => Drawn;

const DEFAULT_SETTINGS = {
  method: 'POST',
  contentType: 'json',
  queryParam: 'Code',
  searchDelay: 400,
  minChars: 1,
  propertyToSearch: 'Desc',
  noResultsText: 'No results' as string | undefined,
  searchingText: 'Searching...' as string | undefined,
  animateDropdown: true,
  ctrlMode: 'S',
  tokenLimit: 1 as number | null,
  preventDuplicates: false,
  tokenDelimiter: ',',
  deleteText: '&times;',
  processPrePopulate: false,
  tokenValue: 'Code',
  tokenOU: 'OUCode',
  tokenStatus: 'Status',
  tokenActiveStatus: 'ActiveStatus',
  tokenFavorite: 'Favorite',
  defaultValue: '',
  idPrefix: 'lumo-field-',
};

/** The settings that come from options of another name, or that only some values of an option switch on. */
const fromOptions = (options: Row) => ({
  IsCtrlEmp: isOne(options.IsCtrlEmp) ? 1 : 0,
  SessionKey: text(options.SessionKey),
  helpCode: text(options.HelpCode),
  ouFilter: text(options.OUFilter),
  urlHelpSearch: text(options.urlHelpSearch),
  employeeStatus: text(options.EmployeeStatus ?? 'A'),
  activeStatus: isOne(options.ActiveStatus),
  screenType: text(options.ScreenType),
  showAll: isOne(options.ShowAll),
  allRes: options.AllResource,
  showOnlyCode: isOne(options.ShowOnlyCode),
  showOnlyDesc: isOne(options.ShowOnlyDesc),
  enableSetUp: isOne(options.EnableSetUp),
  clientID: text(options.ClientID),
  Localize: text(options.Localize),
  Param1: text(options.Param1),
  Param2: text(options.Param2),
  Param3: text(options.Param3),
  Param4: text(options.Param4),
});

/** Only the single-select has these. */
export interface SingleOnly {
  XmlParam: string;
  DSFormat: string;
  enableHierarchy: boolean;
  hierarchyLevel: number | string;
  includeHierarchy: string;
  mapHierarchy: boolean;
  filterBUACC: boolean;
  hashHrchyLevel: unknown;
}

interface WithoutDefault extends SingleOnly {
  url: Address;
  urlRuntime: Address;
  local_data: Row[];
  crossDomain: boolean;
  jsonContainer: string;
  hintText: string;
  ResourceStorage: Record<string, string>;
  prePopulate: Row[];
  DefaultCode: unknown;
  DefaultStatus: unknown;
  disabled: unknown;
  IsAutoPostBack: unknown;
  IsSearch: number;
  classes: Partial<Classes>;
  theme: string;
  resultsFormatter: Formatter;
  tokenFormatter: Formatter;
  selectedFormatter: Formatter;
  onResult(this: HTMLInputElement, reply: unknown): unknown;
  onAdd(this: HTMLInputElement, record: Row): void;
  onDelete(this: HTMLInputElement, record: Row): void;
  onReady(this: HTMLInputElement): void;
}

/** One record serves all fields of a set-up call: what a page changes through one of them holds for all. */
export type Settings = typeof DEFAULT_SETTINGS & ReturnType<typeof fromOptions> & Partial<WithoutDefault>;

export function readSettings(options: unknown, ownDefaults: Partial<Settings> = {}): Settings {
  if (!isRow(options)) throw new TypeError('A lookup field needs its options.');
  const given = Object.fromEntries(Object.entries(options).filter(([, value]) => value !== undefined));
  const settings: Settings = { ...DEFAULT_SETTINGS, ...ownDefaults, ...given, ...fromOptions(options) };
  const texts = settings.ResourceStorage;
  if (!texts) return settings;
  return { ...settings, hintText: texts.TypeInSearch, searchingText: texts.Searching, noResultsText: texts.NoResults };
}

/** Without names of its own a field keeps the default table itself, and so follows later set-ups of the page. */
export function classesOf({ classes, theme }: Settings): Classes {
  if (classes) return { ...DEFAULT_CLASSES, ...classes };
  if (!theme) return DEFAULT_CLASSES;
  return Object.fromEntries(Object.entries(DEFAULT_CLASSES).map(([key, name]) => [key, `${name}-${theme}`])) as Classes;
}

export const codeOf = (record: Row, settings: Settings): string => text(record[settings.tokenValue]);

export const descOf = (record: Row, settings: Settings): string => text(record[settings.propertyToSearch]);

/** What stands for a record in the text box, which holds no line breaks. */
export const boxTextOf = (record: Row, settings: Settings): string =>
  (settings.showOnlyDesc ? descOf : codeOf)(record, settings).replace(/[\r\n]/g, '');

/** The page knows better than the list what status one employee has. */
export function statusOf(record: Row, code: string, { DefaultCode, DefaultStatus, tokenStatus }: Settings): unknown {
  return DefaultCode && DefaultStatus && code === text(DefaultCode) ? DefaultStatus : record[tokenStatus];
}

export const statusMark = (status: unknown): string => (status && status !== 'C' ? `(${status})` : '');
