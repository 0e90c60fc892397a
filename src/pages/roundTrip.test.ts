/*
 * Runs whole screens against the sandbox back office and judges them by what they post or show.
 * Four tables feed four tests: screens for untouched values, races for late replies, orders for
 * the order of entries, and deadLines for a retry after a broken line. connect wraps fetch so that
 * each exchange is recorded and replies can be bent or held back; the helpers after it open a
 * page, tap its buttons and fill its fields. The recorded exchanges, the gate and the mounted page
 * are shared by the module, so a visit begins with connect and ends with leave.
 */
import { keep, type Call } from '@sandbox/call';
import { dayAfter } from '@sandbox/company/days';
import { requestRow } from '@sandbox/company/requestRow';
import { requestStore } from '@sandbox/company/requests';
import { afterEach, expect, test, vi } from 'vitest';
import { createApp, h, nextTick, type App } from 'vue';
import { dayText, readDay, today } from '@/controls/dates/days';
import AboveScreens from '@/controls/screen/AboveScreens.vue';
import ScreenView from '@/controls/screen/ScreenView.vue';
import { fnEndAjax, post } from '@/core/office/backOffice';
import { openDialogs } from '@/core/screens/dialogs';
import { current, goto } from '@/core/screens/navigation';
import { closePopups, closeTopPopup } from '@/core/screens/popups';
import type { StateName } from '@/core/screens/states';
import { openRequest } from '@/requests/lists/openRequest';
import type { ESSListItem } from '@/requests/lists/row';
import { storeMenuHierarchy } from '@/shell/menus';
import { monday } from '../../tests/unit/attendance';
import { breakLine } from '../../tests/unit/line';
import { connectOffice, type Office } from '../../tests/unit/office';
import { loadPage } from '.';

/*
 * What every form owes its user: what was loaded and not touched goes back as it came, what he has entered is never
 * overwritten, and the order in which he enters it does not matter. Each screen is a row of a table, and runs with its
 * page, so that the controls write what they write by themselves.
 *
 * It takes a minute, and must pass with the phone in any time zone: TZ=Asia/Yangon npx vitest run --project unit roundTrip
 * A row that fails names each member with what came and what went back.
 */

type Row = Record<string, unknown>;
/**
 * True for arrays too. Where the difference matters, callers test for an array as well.
 */
const isRow = (value: unknown): value is Row => typeof value === 'object' && value !== null;
/**
 * A lookup value is JSON text of the chosen rows, known by its beginning; a text whose first
 * member is not Code does not count.
 */
const isLookup = (value: unknown) => typeof value === 'string' && value.startsWith('[{"Code"');

// Each opens a whole screen, and the first one loads what all share.
vi.setConfig({ testTimeout: 60_000 });

/* ---- The odd forms of a real back office ---- */

const noDay = '/Date(-62135596800000)/';
/**
 * Takes a day with or without a time, such as 2027-03-15T00:00:00, but not one with a zone behind
 * it.
 */
const isMoment = (value: string) => /^\/Date\(|^\d{4}-\d\d-\d\d(T[\d:.]+)?$/.test(value);
/** Midnight in an office one time zone further east, where it is a day later than on the phone. */
const eastern = (day: string) => `/Date(${new Date(`${day}T00:00:00`).getTime() - 3_600_000})/`;
/**
 * Handed out in turn to the dates of a reply. The eastern form stands twice, so it takes every
 * second date.
 */
const dateForms = [eastern, (day: string) => `${day}T00:00:00Z`, (day: string) => `${day}T00:00:00+08:00`, eastern];
/**
 * Counts on through all replies of a visit and starts again in connect, so the same replies in the
 * same order get the same forms.
 */
let dates = 0;

/**
 * Rewrites a reply into other forms of the same meaning, which meaning later reduces again. For
 * example, Amount 5, IsOpen true and an empty list Days become the text 5, the text Y and null.
 * The name is that of the member that holds the value; items of a list have none, so an empty text
 * among them becomes null and not an empty day.
 */
function oddly(value: unknown, name = ''): unknown {
  if (Array.isArray(value)) return value.length ? value.map(item => oddly(item)) : null;
  if (isRow(value)) {
    const odd = Object.fromEntries(Object.entries(value).map(([name, item]) => [name, oddly(item, name)]));
    // Larger rows also get two members that the sandbox did not send. If a screen posts Unknown
    // back, changes compares it like the others. Rows of up to three members stay as they are.
    return Object.keys(value).length > 3 ? { ...odd, Unknown: 'kept', UnknownDay: noDay } : odd;
  }
  if (typeof value === 'boolean') return value ? 'Y' : 'N';
  if (typeof value === 'number') return String(value);
  if (typeof value !== 'string') return value;
  if (!value) return /Date$/.test(name) ? noDay : null;
  // The lookup shrinks to the bare code of its first row.
  if (isLookup(value)) return JSON.parse(value)[0].Code;
  // 1900 stands for no day, which has no other forms.
  return isMoment(value) && readDay(value) ? dateForms[dates++ % dateForms.length]!(readDay(value)) : value;
}

/** What a value says, whatever its form: its day, code, flag or number. */
function meaning(value: unknown): string {
  // Null, undefined and the empty day all say nothing, so one may go back for another.
  if (value == null || value === noDay) return '';
  if (typeof value === 'boolean') return value ? 'Y' : 'N';
  const text = String(value);
  if (isLookup(value)) return JSON.parse(text)[0].Code;
  // The added hour undoes the eastern form: 23:00 on 14 March becomes midnight on 15 March. A
  // plain midnight moves to 01:00 and keeps its day.
  const moment = /^\/Date\((-?\d+)/.exec(text);
  const day = moment
    ? dayText(new Date(Number(moment[1]) + 3_600_000))
    : /^(\d{4}-\d\d-\d\d)(T00:00:00.*)?$/.exec(text)?.[1];
  // ISO days compare correctly as texts. Days before 1902 mean no day, so 1900-01-01 equals an
  // empty value.
  if (day) return day < '1902' ? '' : day;
  // A formatted amount equals its plain number: 1,500.00 gives 1500. A text without a decimal
  // point stays as it is.
  return /^[\d,]+\.\d+$/.test(text) ? String(Number(text.replaceAll(',', ''))) : text;
}

/* ---- The line, with all that went over it ---- */

interface Exchange {
  path: string;
  sent: unknown;
  reply: unknown;
}
/**
 * In the order in which replies arrived, not in which requests left. changes relies on this to
 * find what had been loaded before a post.
 */
let exchanges: Exchange[] = [];
/**
 * Undefined lets replies through; a promise holds them until it resolves.
 */
let gate: Promise<void> | undefined;

/** From now on all replies wait, but those that fill an open sheet. */
function holdReplies(): () => void {
  let open!: () => void;
  gate = new Promise(resolve => (open = resolve));
  // The gate is taken away before it opens, so later requests do not wait on it, while those
  // already waiting go on.
  return () => ((gate = undefined), open());
}

/**
 * Gives JSON and form bodies the same shape, an object by member name. A missing body gives an
 * empty object.
 */
function readBody(body: BodyInit | null | undefined): unknown {
  const text = String(body ?? '');
  return text.startsWith('{') ? JSON.parse(text) : Object.fromEntries(new URLSearchParams(text));
}

/**
 * Every visit starts here. A bend changes each JSON reply before the page sees it, and the changed
 * reply is the one recorded, so comparisons are made with what the page really received.
 */
async function connect(user: string, bend: (reply: unknown, path: string) => unknown = reply => reply) {
  const office = await connectOffice({ signedInAs: user });
  // Fetched before the wrapper is in place, so this request is neither bent nor recorded.
  storeMenuHierarchy(await post('K5/SysHandler/MobileMenuHierarchy.ashx', { EnableMyMenu: true }));
  // Clears what an earlier visit left, or changes could match a post with rows from another
  // office.
  [exchanges, gate, dates] = [[], undefined, 0];
  const line = globalThis.fetch;
  globalThis.fetch = async (address, init) => {
    // The signal is withheld so that the office answers even a request that is given up. The abort
    // takes effect after the gate instead, and such an exchange is not recorded.
    const response = await line(address, { ...init, signal: undefined });
    // The lookahead keeps AutoCompleteDynamic among the requests that wait, while the other
    // AutoComplete calls pass.
    if (gate && !/AutoComplete(?!Dynamic)/.test(String(address))) await gate;
    init?.signal?.throwIfAborted();
    const text = await response.text();
    const path = String(address).replace(office.address, '');
    const reply = /^[{[]/.test(text) ? bend(JSON.parse(text), path) : text;
    exchanges.push({ path, sent: readBody(init?.body), reply });
    // A parsed reply is built anew from the bent value. Other text keeps the status and headers of
    // the response.
    return isRow(reply) ? Response.json(reply) : new Response(text, response);
  };
  return office;
}

/* ---- A user's hands ---- */

const nap = (ms: number) => new Promise(resolve => setTimeout(resolve, ms));
/**
 * Waits twice with a pause between, because a reply may set off further requests once the page has
 * taken it in.
 */
async function settle(): Promise<void> {
  await nextTick();
  await fnEndAjax();
  await nap(100);
  await fnEndAjax();
}

let page: App | undefined;

/**
 * Runs again after a test that has already left through postedBy, so it must also work with
 * nothing mounted.
 */
async function leave(): Promise<void> {
  closePopups();
  page?.unmount();
  page = undefined;
  document.body.innerHTML = '';
  await goto('goSetting');
}
afterEach(leave);

/**
 * Shows the visit that goto has made current, so goto must have ended before. AboveScreens is
 * mounted beside the screen because sheets and dialogs are part of what a user touches.
 */
async function show(): Promise<void> {
  const visit = current.value!;
  page = createApp({ render: () => [h(ScreenView, { visit, load: loadPage }), h(AboveScreens)] });
  page.mount(document.body.appendChild(document.createElement('div')));
  // Shorter than the test timeout of 60 seconds, so a page that stays busy fails at this wait.
  await vi.waitUntil(() => document.querySelector('.screen[aria-busy=false]'), 45_000);
  await settle();
}

type Opens = (office: Office) => Promise<unknown>;
/**
 * Gives back a function, so that the rows of the tables start nothing while they are being
 * declared.
 */
const open =
  (state: StateName, params = {}): Opens =>
  async () => (await goto(state, params), show());

/** The newest request of a kind about an employee, as its owner opens it from his list. */
const stored =
  (kind: string, employeeId = '10010', status = 'P'): Opens =>
  async office => {
    const request = requestStore(office)
      .requestsOf(employeeId, kind)
      .find(one => one.status === status)!;
    // Stands in for the call that requestRow expects, with say giving texts back unchanged.
    const call = { ...office, office, keep: keep.bind(null, office), say: (text: string) => text } as unknown as Call;
    await openRequest(requestRow(call, request) as ESSListItem, true);
    await show();
  };

const all = <Found extends HTMLElement>(selector: string) => [...document.querySelectorAll<Found>(selector)];
const heard = (element: HTMLElement) => element.getAttribute('aria-label');
/**
 * The aria-label comes before the text, as it does for a screen reader.
 */
const nameOf = (element: HTMLElement) => heard(element) || element.textContent!.trim();

async function tap(name: string): Promise<void> {
  // The last match is taken, since AboveScreens follows the screen in the document and its button
  // is the one on top. The search repeats until a button of that name is enabled.
  const find = () => all<HTMLButtonElement>('button').findLast(button => !button.disabled && nameOf(button) === name);
  (await vi.waitUntil(find, 5000).catch(() => expect.fail(`No button "${name}"`))).click();
  await settle();
}

/**
 * Looks for a label element first and follows it to its field, then for an input or textarea that
 * carries the name as aria-label. Of several labels with the same text, the first counts.
 */
function control(label: string): HTMLElement | undefined {
  const named = all<HTMLLabelElement>('label').find(element => element.textContent!.trim() === label);
  return named ? document.getElementById(named.htmlFor)! : all('input, textarea').find(field => heard(field) === label);
}
/**
 * Reads what the user sees: the value of a text field, or the text of a button that opens a sheet.
 * It gives undefined when there is no such field.
 */
const shown = (label: string) => {
  const field = control(label);
  return field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement
    ? field.value
    : field?.textContent!.trim();
};

type Entry = [label: string, value: string];
/** An entry, or the button that he taps. */
type Step = Entry | string;

/** Types a text, or picks a day or the row that holds the text. `during` does not wait for what that starts. */
async function enter([label, value]: Entry, during?: () => unknown): Promise<void> {
  // While replies are held, settle could wait for requests that cannot end, so a short fixed pause
  // takes its place.
  const rest = during ? () => nap(150) : settle;
  const field = await vi.waitUntil(() => control(label), 3000).catch(() => expect.fail(`No field "${label}"`));
  if (field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement) {
    // Called before the value changes, so that requests started by the entry already meet the
    // closed gate or the broken line.
    during?.();
    field.focus();
    field.value = value;
    // Setting value from a script fires no event, so both are sent by hand; a control may listen
    // to either.
    for (const type of ['input', 'change']) field.dispatchEvent(new Event(type));
    field.blur();
    return void (await rest());
  }
  field.click();
  // Leaves out a sheet that is still fading away, whose rows would otherwise be found in place of
  // those of the new one.
  const inSheet = (selector: string) => all<HTMLButtonElement>(`.layer:not(.layer-leave-active) .sheet ${selector}`);
  // A day is found by its exact data-day, any other choice by the first row that contains the
  // text.
  const find = () =>
    inSheet(`[data-day="${value}"]`)[0] ?? inSheet('.choice-row').find(row => row.textContent!.includes(value));
  const choice = await vi.waitUntil(find, 3000).catch(() => expect.fail(`"${label}" does not offer "${value}"`));
  // Comes after the row was found, because the sheet itself may need a reply to fill.
  during?.();
  choice.click();
  await rest();
  // Some sheets close at a choice and others wait for their button; where there is none, nothing
  // is tapped.
  inSheet('.btnDone:not(:disabled)')[0]?.click();
  await rest();
  if (during) closeTopPopup();
  await rest();
}

const take = (step: Step) => (typeof step === 'string' ? tap(step) : enter(step));

/**
 * Goes on until a Submit button shows. The limit of 12 ends the loop on a form that does not get
 * there, and the command that follows then fails by name.
 */
async function toSummary(): Promise<void> {
  for (let left = 12; left && !all('button').some(button => nameOf(button) === 'Submit'); left--) await tap('Next');
}

/** Gives a command, and agrees to what it asks; gives back what it has posted. */
async function command(...taps: string[]): Promise<Exchange> {
  // Remembers where the record stood, so that a post from before these taps is not taken for the
  // answer.
  const count = exchanges.length;
  for (const name of taps) await tap(name);
  // A message is closed and a question answered with 1. Settling after each one matters, as the
  // reply to an agreed question may open the next dialog.
  for (let dialog; (dialog = openDialogs[0]); await settle())
    dialog.settle(dialog.content.kind === 'message' ? undefined : 1);
  // The last exchange that does not look like a request for data. Only the first 200 characters of
  // the body are searched, because a longer body may contain the letters by chance, as the word
  // Budget does.
  const posted = exchanges
    .slice(count)
    .findLast(({ path, sent }) => !/HelpSearch|INIT|GET/i.test(path + JSON.stringify(sent).slice(0, 200)));
  return posted ?? expect.fail('Nothing was posted');
}

/* ---- What came, and what goes back ---- */

/** Opens the JSON texts in a value, but for the values of lookups. */
function opened(value: unknown): unknown {
  // Reads plain and URL-encoded JSON alike: %7B and %5B are the encoded opening brackets. Lookups
  // stay text, because meaning takes the code out of them itself.
  if (typeof value === 'string' && !isLookup(value) && /^(%7B|%5B|[{[])/.test(value)) {
    const text = value.startsWith('%') ? decodeURIComponent(value) : value;
    // A number in brackets such as [12], or an empty pair, stays text and is compared as such.
    return /^\[\d*\]$/.test(text) ? text : opened(JSON.parse(text));
  }
  if (Array.isArray(value)) return value.map(opened);
  return isRow(value) ? Object.fromEntries(Object.entries(value).map(([name, item]) => [name, opened(item)])) : value;
}

/**
 * Flattens a value into all objects in it, at any depth. An array is not a row itself, but its
 * items are.
 */
const rowsIn = (value: unknown): Row[] =>
  !isRow(value) ? [] : [...(Array.isArray(value) ? [] : [value]), ...Object.values(value).flatMap(rowsIn)];

/**
 * What a screen says by itself: the state of a row, a tick under a text, the names that it sends blank, and the bank
 * through which only the former company pays.
 */
const ownMembers =
  /^(SDataState|PY24_CompanyOBCode|IsAfterShift|IsAcknowledgement|HR01_EmployeeCode|OU27_JobTitle|.*Name|.*Desc(ription)?)$/;

/** The members that came with a value and go back with another. What came empty may be filled. */
function changes(posted: Exchange, record: RegExp): string[] {
  // Only replies that arrived before the post count as loaded, and only those from the paths that
  // bring the record.
  const loaded = exchanges.slice(0, exchanges.indexOf(posted)).filter(({ path }) => record.test(path));
  const came = loaded.flatMap(({ reply }) => rowsIn(opened(reply)));
  // Counts the members compared, so that a post in which no loaded row is recognised cannot pass
  // as unchanged.
  let compared = 0;
  const found = rowsIn(opened(posted.sent)).flatMap(row => {
    // The members of the posted row that came with a value in the other one; an empty one is no
    // loss if it changes.
    const names = (other: Row) => Object.keys(row).filter(name => name in other && meaning(other[name]));
    const kept = (other: Row) =>
      names(other).filter(name => !isRow(row[name]) && meaning(row[name]) === meaning(other[name]));
    // Rows carry no common key, so the origin is the loaded row with the most equal members. At a
    // tie the earlier one stays.
    const origin = came.reduce((best, other) => (kept(other).length > kept(best).length ? other : best), {});
    // Too little in common means that the row was not loaded but made by the screen. With 9 shared
    // names 3 must be equal, with 4 shared names 2.
    if (kept(origin).length < Math.max(2, names(origin).length / 3)) return [];
    compared += names(origin).length;
    return names(origin).flatMap(name => {
      const [before, now] = [origin[name], row[name]];
      // Only the length of a list is compared here, as rowsIn yields its rows separately. A list
      // that goes back as null has length 0 and so counts as lost rows.
      if (Array.isArray(before)) return listLength(now) < before.length ? [`${name}: rows lost`] : [];
      // Nested rows are compared on their own. The text typed is what the test itself enters, so
      // that change is expected.
      return isRow(before) || ownMembers.test(name) || now === 'typed' || meaning(before) === meaning(now)
        ? []
        : [`${name}: ${meaning(before)} → ${meaning(now)}`];
    });
  });
  return compared ? found : ['nothing that was loaded goes back'];
}
const listLength = (value: unknown) => (Array.isArray(value) ? value.length : 0);

/**
 * The text must stay the one that changes lets pass, or each entry made through this would be
 * reported.
 */
const type = (label: string) => () => enter([label, 'typed']);
const nothing = async () => {};
const calendar = /CalendarDataprovider.*m=/i;
const editor = (state: StateName, type: string) => open(state, { params: { type } });
const movement = (state: StateName, MovementType: string, ESSMenuCode: string) =>
  open(state, { params: { MovementType, ESSMenuCode } });

const claimScreen = open('goTabMenu.ClaimRequest', {
  params: { ReimbursementType: 'TRV', ReimbursementGroup: 'EXP', HR01_EmployeeID: '10010' },
});
const payInterest = async () => {
  await tap('Home loan');
  await enter(['Interest paid', '5000']);
  await tap('Done');
};

/** Its user, the reply that brings the record, how it opens, what the user changes, and his command. */
// prettier-ignore
const screens: Record<string, [user: string, record: RegExp, opens: Opens, act: () => Promise<unknown>, taps: string[]]> = {
  'leave': ['employee', calendar, stored('LV', '10010', 'A'), type('Remark'), ['Save']],
  'off-site work': ['employee', calendar, stored('OFFS'), nothing, ['Cancel request']],
  'time entry': ['employee', calendar, stored('TE'), type('Remark'), ['Submit']],
  'overtime': ['employee', calendar, stored('OT'), type('Remark'), ['Submit']],
  'shift exchange': ['employee', calendar, stored('EXCHG'), nothing, ['Cancel request']],
  'day off': ['employee', calendar, stored('CHDO'), nothing, ['Cancel request']],
  'claim': ['employee', /TotalBenefit/, stored('TC'), nothing, ['Save']],
  'claim that has used up its balance': ['employee', /TotalBenefit/, office => (office.answer('HelpSearch/AutoCompleteDynamic.ashx', () => ({ Result1: 0 })), stored('TC')(office)), nothing, ['Save']],
  'earlier claim': ['employee', /TotalBenefit|ClaimRequest/, open('goTabMenu.BenefitRequest', { params: { transactionID: 'T00000003', Type: 'GLS', Group: 'MED', modeGet: true } }), nothing, ['Cancel request']],
  'points': ['employee', /FlexiBenefit/, open('goTabMenu.flexiBenefitPointRequest'), () => tap(nameOf(all('button').find(button => nameOf(button).startsWith('I agree'))!)), ['Submit', 'Submit']],
  'document request': ['employee', /DocumentRequest/, stored('DOC'), nothing, ['Cancel request']],
  'tax': ['employee', /TaxAllowance/, open('goTabMenu.taxAllowance'), payInterest, ['Submit', 'Submit']],
  'tax without cards': ['employee', /TaxAllowance/, office => ((office.switches.plainTaxForm = true), open('goTabMenu.taxAllowance')(office)), payInterest, ['Submit']],
  'personal details': ['employee', /EmpProfile/, editor('goTabMenu.PersonalEditor', 'EmpProfilePersonal'), type('Chat ID'), ['Submit']],
  'professional details': ['employee', /EmpProfile/, editor('goTabMenu.ProfessionalEditor', 'EmpProfileProfessional'), type('Reason for leaving'), ['Submit']],
  'family': ['employee', /EmpProfile/, editor('goTabMenu.FamilyEditor', 'EmpProfileFamily'), async () => { await enter(['Occupation', 'typed']); await tap(nameOf(all('button').find(button => nameOf(button).startsWith('I confirm'))!)); }, ['Submit']],
  'additional details': ['employee', /EmpProfile/, editor('goTabMenu.AdditionaldetailsEditor', 'EmpProfileAdditionalDetails'), type('Hobbies'), ['Submit']],
  'saved transfer': ['admin', /TransferHandler/, stored('MM'), nothing, ['Cancel request']],
  'saved join date': ['admin', /JoinDateHandler.*GETBY/i, stored('MM', '10018'), nothing, ['Cancel request']],
  'change of salary': ['manager', /SalaryHandler/, movement('goTabMenu.changeSalary', 'SAL', 'EHRM000089'), async () => { await enter(['Employee', 'Malee']); await enter(['New effective date', today()]); await toSummary(); }, ['Submit']],
  'budget': ['lb0006', /TransactionManpower/, stored('MP', '10006'), nothing, ['Cancel request']],
  'probation': ['manager', /ProbationHandler/, open('goTabMenu.probationEvaluation', { params: { params: { EmployeeID: '10039', EvaluateType: 'PROB', ScreenCode: 'HRM0000071' } } }), async () => { await tap('Evaluate'); await enter(['Comment...', 'typed']); }, ['Save draft']],
  'provident fund': ['employee', /ProvidentFund/, open('goTabMenu.providentFundRequest'), toSummary, ['Submit']],
  'termination': ['admin', /TerminationHandler/, stored('MM', '10019', 'A'), nothing, ['Cancel request']],
  'additional resource': ['manager', /NonEmployee/, office => (office.answer('Handler/WM/ManPower/GetManpowerNonEmployee.ashx', () => [{ MP02_ObjectCode: 'DRV', OU05_CategoryCode: 'OUTS', MP06_ExpectedDate: '2030-01-15', MP06_Budget: 4, MP06_Actual: 3 }]), open('goTabMenu.additionalResource', { params: { OU01_OUCode: 'EXE', OU08_HierarchyCode: 'MAIN', OU03_FunctionCode: 'DEPT', MP02_DisplayType: 'POS' } })(office)), nothing, ['Submit']],
  'location groups': ['admin', /Mapping/, open('goTabMenu.clockLocationMapping'), async () => { await tap('Bangkok Head Office'); await tap(nameOf(all('button').find(button => nameOf(button).startsWith('Delete'))!)); }, ['Submit']],
  'new transfer': ['manager', /TransferHandler/, movement('goTabMenu.transfer', 'TRF', 'EHRM000082'), async () => { await enter(['Employee', 'Kyaw']); await enter(['Transfer date', today()]); await tap('Next'); await tap('Next'); await enter(['Company', 'Lantern Bay Logistics']); await toSummary(); }, ['Submit']],
  'clock location': ['admin', /LocationHandler/, open('goTabMenu.clockLocationSetting'), async () => { await tap('Edit'); await tap('Bangkok Head Office'); await enter(['Name (international)', 'typed']); }, ['Submit']],
};

test.each(Object.entries(screens))(
  '%s: what was not touched goes back as it came',
  async (_, [user, record, opens, act, taps]) => {
    // Only the replies that bring the record take odd forms; all others stay as the sandbox gives
    // them.
    const office = await connect(user, (reply, path) => (record.test(path) ? oddly(reply) : reply));
    await opens(office);
    await act();
    // The arguments run in order: command posts first, and changes then searches what was recorded
    // before that post.
    expect(changes(await command(...taps), record)).toEqual([]);
  },
);

/** Its user, how it opens, what he enters first, what starts requests, and what he does before their replies. */
// prettier-ignore
const races: Record<string, [user: string, opens: Opens, first: Step[], starts: Entry, meanwhile: Entry[]]> = {
  'the type of a leave': ['employee', open('goTabMenu.leave2', { effectiveDate: [monday] }), [], ['Leave type', 'Annual'], [['Remark', 'typed'], ['Eff.date to', dayAfter(monday, 2)]]],
  'the reason of a leave': ['employee', office => (office.answer('HelpSearch/acGetReason.ashx', () => [{ Code: '1' }]), office.answer('HelpSearch/acEvenDependReason.ashx', () => [[{ DateData: '15/03/2027' }]]), open('goTabMenu.leave2', { effectiveDate: [monday] })(office)), [['Leave type', 'Maternity']], ['Leave reason', ''], [['Expected date of birth', today()]]],
  'the first day off': ['employee', open('goTabMenu.planDayOff', { effectiveDate: [monday] }), [], ['Eff.date to', dayAfter(monday)], [['Remark', 'typed']]],
  'the company of a transfer': ['manager', movement('goTabMenu.transfer', 'TRF', 'EHRM000082'), [['Employee', 'Kyaw'], ['Transfer date', today()], 'Next', 'Next'], ['Company', 'Lantern Bay Trading'], [['Grade', 'Grade 6']]],
  'the item of a claim': ['employee', claimScreen, [], ['Expense', 'Taxi'], [['Amount', '700']]],
};

test.each(Object.entries(races))(
  '%s: a late reply leaves alone what was entered since',
  async (_, [user, opens, first, starts, meanwhile]) => {
    await opens(await connect(user));
    for (const step of first) await take(step);
    // A popup left open by the first steps would lie over the field that comes next.
    closePopups();
    let release = () => {};
    // The gate closes within enter, after the choice is offered and before it is made. The
    // requests that the choice starts are thus the ones held.
    await enter(starts, () => (release = holdReplies()));
    // The empty function is there for its effect on enter: it selects the short pause, as settle
    // could wait for the held replies.
    for (const entry of meanwhile) await enter(entry, () => {});
    const now = () => meanwhile.map(([label]) => `${label}: ${shown(label)}`);
    // Taken from the display before the release, so the comparison does not depend on how a
    // control formats its value.
    const entered = now();
    release();
    await settle();
    // Leaves time for what a late reply may set off in turn.
    await nap(500);
    expect(now()).toEqual(entered);
  },
);

/**
 * Builds a bend for the claim. With 500, AutoCompleteDynamic answers a Result1 of 500 while the
 * user enters 700, so the proposed and the entered amount can be told apart. In all other replies
 * the given piece of text is cut out.
 */
const proposes = (claimable: number) => (reply: unknown, path: string) =>
  path.includes('AutoCompleteDynamic')
    ? { Result1: claimable }
    : JSON.parse(JSON.stringify(reply).replaceAll(',,Amount', ''));

/** Its user, how it opens, what he enters, his command, and a back office that answers otherwise than the sandbox. */
// prettier-ignore
const orders: Record<string, [user: string, opens: Opens, entries: Step[], command: string, bend?: (reply: unknown, path: string) => unknown]> = {
  'leave': ['employee', open('goTabMenu.leave2', { effectiveDate: [monday] }), [['Leave type', 'Annual'], ['Eff.date to', dayAfter(monday, 2)], ['Remark', 'typed']], 'Submit'],
  'off-site work': ['employee', open('goTabMenu.offsiteWork', { effectiveDate: [monday] }), ['Customer visit', ['Effective date', dayAfter(monday)], ['Remark', 'typed']], 'Submit'],
  'claim': ['employee', claimScreen, [['Expense', 'Taxi'], ['Amount', '700']], 'Submit', proposes(500)],
  'time entry': ['employee', open('goTabMenu.timeentry2', { effectiveDate: [monday] }), [['Effective date', dayAfter(monday)], ['Remark', 'typed'], ['CC To', 'Siti']], 'Submit'],
  'day off': ['employee', open('goTabMenu.planDayOff', { effectiveDate: [monday] }), [['Eff.date from', dayAfter(monday)], ['Reason', 'Family'], ['Remark', 'typed']], 'Submit'],
};

/** What a command posts, but for what differs from visit to visit. */
async function postedBy(button: string): Promise<unknown> {
  // The post must be taken before leave, which removes the page with its buttons.
  const { sent } = await command(button);
  await leave();
  // The members named here are blanked at any depth, also inside JSON texts, because opened has
  // unfolded those first.
  return JSON.parse(JSON.stringify(opened(sent), (name, value) => (/^(fssid|tk|Date|RefID)$/.test(name) ? '' : value)));
}

test.each(Object.entries(orders))(
  '%s: what is posted does not depend on the order of the entries',
  async (_, [user, opens, entries, button, bend]) => {
    async function postedAfter(order: Step[]): Promise<unknown> {
      // Each order gets a fresh office and a fresh page, so the first run leaves nothing behind
      // for the second.
      await opens(await connect(user, bend));
      for (const step of order) await take(step);
      return postedBy(button);
    }
    // Two orders are tried, the given one and its reverse, so each pair of entries is seen both
    // ways round: A, B, C and then C, B, A.
    expect(await postedAfter(entries)).toEqual(await postedAfter(entries.toReversed()));
  },
);

/** Its user, how it opens, what he enters as the line dies, what he enters once he has tried again, and his command. */
// prettier-ignore
const deadLines: Record<string, [user: string, opens: Opens, starts: Entry, rest: Step[], command: string]> = {
  'the type of a leave': ['employee', open('goTabMenu.leave2', { effectiveDate: [monday] }), ['Leave type', 'Maternity'], [['Expected date of birth', today()], ['Remark', 'typed']], 'Submit'],
};

test.each(Object.entries(deadLines))(
  '%s: tried again after a dead line is the same as never failed',
  async (_, [user, opens, starts, rest, button]) => {
    async function postedAfter(isDead: boolean): Promise<unknown> {
      await opens(await connect(user));
      let mend = () => {};
      // The callback is passed in both runs, so both take the same pauses; the line breaks only in
      // the first of them.
      await enter(starts, () => isDead && (mend = breakLine('')));
      // Mended before the retry, or the second attempt would fail like the first. Without a break
      // this does nothing.
      mend();
      if (isDead) await tap('Try again');
      for (const step of rest) await take(step);
      return postedBy(button);
    }
    expect(await postedAfter(true)).toEqual(await postedAfter(false));
  },
);
