/*
 * Plays a manager's visits to the list of waiting requests against a simulated back office, and
 * checks what is posted, which rows stay and what the user is told. Many tests begin in
 * openApprovals, which signs in, files extra requests and waits for the first page; openSplit
 * serves hand-made rows instead. A decision leaves through approve, reject or the $callback handed
 * to the request's own screen; posted then reads it from the recorded calls, and the request store
 * shows its effect. The remark sheet is answered by answerRemark, which remembers the last sheet
 * in lastSheet, so beforeEach has to reset that together with the document.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { current, goto, gotoPreviousScreen } from '@/core/screens/navigation';
import { isLoading } from '@/core/screens/overlays';
import { closePopups } from '@/core/screens/popups';
import type { ESSRequestParams } from '@/requests/handOver';
import { kindOf } from '@/requests/lists/kinds';
import { idOf, rowKeys, type ListRow } from '@/requests/lists/row';
import { requestStore, type RequestStore } from '@sandbox/company/requests';
import { holdBack, loseAnswer, refuse } from '../../../tests/unit/line';
import { openList, visitList } from '../../../tests/unit/lists';
import { connectOffice, type Office } from '../../../tests/unit/office';
import { comeBack, readDialog, said } from '../../../tests/unit/screens';
import { CtrlPendingApproval } from './CtrlPendingApproval';

// Vitest lifts this call above the imports, so the factory fetches its replacement with a dynamic
// import and cannot use a name imported at the top.
vi.mock('@/device/returns', async () => (await import('../../../tests/unit/screens')).returning);

/**
 * Pages and decisions go to the same address; only the field "mode" tells them apart, so the
 * helpers below filter by it.
 */
const path = 'K5/SysHandler/MobileESSApproval.ashx';
const screen = () => current.value!.state.name;

/**
 * Gives the rows of the latest decision, or undefined when none was sent, which is how tests prove
 * that nothing was posted. The rows travel as URI-encoded JSON, hence the two steps of decoding.
 */
const posted = (office: Office) => {
  const call = office.sent(path).findLast(call => call.field('mode') === 'SetListPendingMobile');
  return call && JSON.parse(decodeURIComponent(call.field('param')));
};
const pages = (office: Office) => office.sent(path).filter(call => call.field('mode') === 'GetListPendingMobile');

/**
 * Lets one timer turn pass, enough for promise callbacks that are already due. What takes real
 * time is awaited with vi.waitFor instead.
 */
const settled = () => new Promise(resolve => setTimeout(resolve));

/**
 * The sheet answered last. While it is undefined and no sheet is open, the comparison in
 * answerRemark fails and the wait goes on.
 */
let lastSheet: Element | undefined;

/** What the approver does with the sheet that asks for the remark; gives back what it held before. */
async function answerRemark(type: string | null, button: 'Reject' | 'Close') {
  // Takes the last sheet in the document, because one answered earlier may still be there.
  const newest = () => [...document.querySelectorAll('.sheet')].at(-1);
  await vi.waitFor(() => expect(newest()).not.toBe(lastSheet));
  const sheet = (lastSheet = newest()!);
  const area = sheet.querySelector('textarea')!;
  const before = area.value;
  // null leaves the text alone, so the returned value shows what the sheet was opened with; an
  // empty string does overwrite it.
  if (type !== null) {
    area.value = type;
    // Setting value from a script fires no event, so the component would not learn of the text
    // without this one.
    area.dispatchEvent(new Event('input'));
    // A tap beside the sheet must not cost it.
    document.querySelector<HTMLElement>('.layer-veil')!.click();
  }
  [...sheet.querySelectorAll('button')].find(({ textContent }) => textContent!.includes(button))!.click();
  await settled();
  return before;
}

/**
 * Opens the list of one kind after filing "more" extra requests. They add to what the sandbox
 * already holds: with "OT" and 21 more, the list counts 23.
 */
async function openApprovals(ESSType: string, more = 0) {
  const office = await connectOffice({ signedInAs: 'manager' });
  const requests = requestStore(office);
  for (let number = 0; number < more; number++) {
    // Filed before the list opens, so that the very first page already counts them.
    requests.submit({
      kind: ESSType,
      employeeId: '10018',
      dates: ['2026-01-02'],
      title: ['Overtime', 'ล่วงเวลา'],
      record: {},
    });
  }
  const { list, leave } = await openList('goTabMenu.pending', CtrlPendingApproval, ESSType);
  await vi.waitFor(() => expect(list.state.value).toBe('ready'));
  return { office, requests, list, leave };
}

/**
 * Keeps the id and alters the content: to the list this is the same request, but no longer the one
 * the approver has read.
 */
const correct = (requests: RequestStore, id: string) => requests.change(requests.find(id)!, { TERemark: 'Longer' });
const withdraw = (requests: RequestStore, id: string) => requests.cancel(requests.find(id)!);
/**
 * Files copies under the ids NEXT0, NEXT1 and so on, which push the requests below them down by as
 * many places.
 */
function fileAgain(requests: RequestStore, id: string, times: number): void {
  for (let time = 0; time < times; time++) requests.submit({ ...requests.find(id)!, id: `NEXT${time}` });
}

beforeEach(() => {
  closePopups();
  document.body.replaceChildren();
  lastSheet = undefined;
});

// The 23 requests come as pages of 10, 10 and 3, so that hasMore turns false with the third.
test('further pages name the rows that are there, and a decision keeps the place in the list', async () => {
  const { office, list } = await openApprovals('OT', 21);
  expect(list.rows.value).toHaveLength(10);
  expect(pages(office)[0]!.field('Versioning')).toBe('0');
  await list.loadMore();
  const ids = list.rows.value.slice(0, 10).map(row => row.TransactionID);
  // A further page is asked for by listing the ids already loaded, joined with commas, along with
  // the Versioning of the first row.
  expect(pages(office).at(-1)!.field('TransactionID')).toBe(ids.join());
  expect(pages(office).at(-1)!.field('Versioning')).toBe(list.rows.value[0]!.Versioning);
  await list.loadMore();
  expect([list.rows.value.length, list.total.value, list.hasMore.value]).toEqual([23, 23, false]);

  // Place 15 lies on the second page. The other 22 rows have to keep their order, which a list
  // that starts over at its first page would not manage.
  const wanted = list.rows.value.filter((_, index) => index !== 15).map(row => row.TransactionID);
  expect(await list.approve([list.rows.value[15]!])).toBe(true);
  expect(list.rows.value.map(row => row.TransactionID)).toEqual(wanted);
  expect(list.total.value).toBe(22);
});

test('a request that is gone leaves the list with the next decision, wherever it stood', async () => {
  const { requests, list } = await openApprovals('OT', 21);
  await list.loadMore();
  const gone = list.rows.value[15]!.TransactionID;
  // Decided in the store directly, so the list does not know of it yet.
  requests.decide(requests.find(String(gone))!, true);
  await list.approve([list.rows.value[0]!]);
  expect(list.rows.value.map(row => row.TransactionID)).not.toContain(gone);
  // Two of the 20 loaded rows are gone, yet 20 are shown: the list fills up to its former length
  // from the 21 that remain of 23.
  expect([list.rows.value.length, list.total.value]).toEqual([20, 21]);
});

test('a page that fails is not asked for again by itself', async () => {
  const { office, list } = await openApprovals('OT', 21);
  office.switches.noNetwork = true;
  await list.loadMore();
  // The failure keeps the ten loaded rows. Only the next explicit loadMore asks again, and then
  // brings the list to 20.
  expect(list.state.value).toBe('failed');
  expect(list.rows.value).toHaveLength(10);
  office.switches.noNetwork = false;
  await list.loadMore();
  expect([list.state.value, list.rows.value.length]).toEqual(['ready', 20]);
});

test('an approval posts its row alone and at once, and the badges follow', async () => {
  const { office, requests, list } = await openApprovals('LV');
  const [other, row] = list.rows.value;
  await list.approve([row!]);
  expect(posted(office)).toEqual([
    expect.objectContaining({
      TransactionID: row!.TransactionID,
      IsApprove: true,
      IsReject: false,
      ApproverRemark: null,
      isSelected: true,
    }),
  ]);
  // toEqual ignores the order of keys, so the order in which the first three are posted is checked
  // on its own.
  expect(Object.keys(posted(office)[0]).slice(0, 3)).toEqual(['IsApprove', 'IsReject', 'ESSType']);
  expect(requests.find(idOf(row!))!.status).toBe('A');
  expect(list.rows.value).not.toContain(row);
  // What belongs to a request that stays, such as its unfolded hours, goes on with it.
  expect(list.rows.value[0]).toBe(other);
  // The badges are fetched after the decision and approve does not promise to wait for them, hence
  // the waiting here.
  await vi.waitFor(() => expect(AppRoot.notificationAmount.notiAmountESSApproval).toBeGreaterThan(0));
});

test('several are rejected with one remark; what fails loses neither selection nor remark', async () => {
  const { office, requests, list } = await openApprovals('LV');
  list.selectRows(true);
  const [first, , third] = list.rows.value;
  list.toggle(first!);
  list.toggle(third!);
  // A copy, because list.selected is live and is compared with this after the failed attempt.
  const chosen = [...list.selected];

  // Not awaited: reject stays pending until the sheet is answered.
  void list.reject(chosen);
  // The "&" and "%" would damage a form field or its decoding if the remark were not encoded
  // properly on its way.
  await answerRemark('Too many at once & 100 %', 'Close');
  expect(posted(office)).toBeUndefined();

  office.switches.noNetwork = true;
  const rejecting = list.reject(chosen);
  await answerRemark('Too many at once & 100 %', 'Reject');
  await rejecting;
  // Without an answer nobody can tell whether the decision was carried out, so the message says
  // only that it may have arrived.
  await vi.waitFor(() => expect(said()).toEqual([expect.stringContaining('may have arrived')]));
  expect([list.isSelecting.value, [...list.selected]]).toEqual([true, chosen]);
  closePopups();

  // The kept remark belongs to exactly the rows it was written for, so another row starts with an
  // empty sheet. Closing that sheet returns before anything is stored, and the kept remark
  // survives.
  const other = list.reject([list.rows.value[1]!]);
  expect(await answerRemark(null, 'Close')).toBe('');
  await other;

  office.switches.noNetwork = false;
  const again = list.reject(chosen);
  // The same rows as in the failed attempt give the same JSON text, so their remark is filled in
  // again.
  expect(await answerRemark(null, 'Reject')).toBe('Too many at once & 100 %');
  await again;
  expect(posted(office)).toHaveLength(2);
  expect(chosen.map(row => requests.find(idOf(row))!.steps.at(-1)!.remark)).toEqual(
    Array(2).fill('Too many at once & 100 %'),
  );
  expect([list.isSelecting.value, list.selected.size]).toEqual([false, 0]);
});

test('where a refusal must be explained, an empty remark is not taken', async () => {
  const { office, list } = await openApprovals('TC');
  void list.reject([list.rows.value[0]!]);
  // A single space counts as empty: the sheet stays open with its complaint and nothing is posted.
  await answerRemark(' ', 'Reject');
  expect(document.querySelector('.sheet')!.textContent).toContain('Require remark.');
  expect(posted(office)).toBeUndefined();
});

test('a row that says "False" in words is rejected without a remark', async () => {
  const { office, list } = await openApprovals('LV');
  // The text "False" is truthy in JavaScript, so a bare truth test on this field would demand a
  // remark. The row is copied to leave the list's own one untouched.
  const rejecting = list.reject([Object.assign({}, list.rows.value[0]!, { IsRequiredRemark: 'False' })]);
  await answerRemark('', 'Reject');
  await vi.waitFor(() => expect(posted(office)).toHaveLength(1));
  await rejecting;
});

// None of these replies counts as a success, not even Summary "S" when an ErrorList comes with it.
// Each has to make approve return false and show its own message, while an empty reply gets a
// general one.
test.each([
  ['refused', { Summary: 'E', ErrorList: [{ Description: 'No.' }] }, ['No.']],
  ['answered in passing only', { InfoList: [{ Description: 'Noted.' }] }, ['Noted.']],
  ['answered with a question', { Summary: 'CFM', ConfirmMessage: 'Sure?' }, ['Sure?']],
  ['refused below a good summary', { Summary: 'S', ErrorList: [{ Description: 'Late.' }] }, ['Late.']],
  ['refused without a word', {}, [expect.stringContaining('went wrong')]],
])('a decision that is %s leaves the list as it is', async (_, reply, says) => {
  const { office, list } = await openApprovals('LV');
  const before = list.rows.value;
  office.answer(path, () => reply);
  list.selectRows(true);
  expect(await list.approve([before[0]!])).toBe(false);
  expect(said()).toEqual(says);
  // The very same array, not merely equal rows: the list was not replaced. Selecting ends all the
  // same, unlike after a lost answer, where the selection is kept for another try.
  expect(list.rows.value).toBe(before);
  expect(list.isSelecting.value).toBe(false);
});

/** A back office whose transactions have several rows. `reply` answers decisions, `whenAsked` sees each further load. */
async function openSplit(reply: object, whenAsked?: (list: ReturnType<typeof CtrlPendingApproval>) => void) {
  const office = await connectOffice({ signedInAs: 'manager' });
  // Gives the rows T1.0, T1.1, T2.0, T2.1 and one with an empty id, ".0", as rowName writes them.
  // TransactionID alone therefore identifies none of the first four.
  let rows = ['T1', 'T1', 'T2', 'T2', ''].map((TransactionID, index) => ({ TransactionID, Sequence: index % 2 }));
  let opened: ReturnType<typeof CtrlPendingApproval> | undefined;
  office.answer(path, call => {
    if (call.field('mode') === 'GetListPendingMobile') {
      // Still undefined during the first load, so whenAsked hears only of the loads that follow a
      // decision.
      if (opened) whenAsked?.(opened);
      return { TableTotal: [{ TotalLV: rows.length }], ESSApproval: rows };
    }
    const decided: typeof rows = JSON.parse(call.field('param'));
    // Removes rows by transaction and sequence together. If the list posted the sibling rows too,
    // they would vanish here and the tests would notice.
    rows = rows.filter(row => !decided.some(one => rowName(one) === rowName(row)));
    return reply;
  });
  const { list } = await openList('goTabMenu.pending', CtrlPendingApproval, 'LV');
  await vi.waitFor(() => expect(list.state.value).toBe('ready'));
  return { office, list: (opened = list) };
}

const rowName = ({ TransactionID, Sequence }: ListRow) => `${TransactionID}.${Sequence}`;

test('of the rows of one transaction only the chosen one is decided; the screen waits for that, not for the list', async () => {
  const whileAsked: unknown[] = [];
  // Records the state at the moment the list is asked for again: the decided row is already out,
  // the rows are marked stale, and the loading overlay no longer blocks the screen.
  const { list } = await openSplit({ SuccessList: [{ Description: 'Approved' }] }, ({ rows, isStale }) =>
    whileAsked.push([rows.value.map(rowName), isStale.value, isLoading.value]),
  );
  expect(new Set(list.rows.value.map(list.keyOf)).size).toBe(5);
  // They do not say their kind.
  expect(kindOf(list.rows.value[0]!.ESSType)).toBe(kindOf('LV'));
  await list.approve([list.rows.value[0]!]);
  const left = ['T1.1', 'T2.0', 'T2.1', '.0'];
  expect(whileAsked).toEqual([[left, true, false]]);
  expect(list.rows.value.map(rowName)).toEqual(left);
});

test('when one of several rows that are named alike goes, those after it keep their keys', () => {
  const rows: ListRow[] = [1, 2, 3].map(Versioning => ({ TransactionID: 'T1', Versioning }));
  const keys = (some: ListRow[]) => [...rowKeys(some).values()];
  // Dropping the first of three must leave the keys of the second and third as they were.
  // Numbering from the top would hand the second row the key of the first.
  expect(keys(rows.slice(1))).toEqual(keys(rows).slice(1));
});

test('after a lost answer only the same rows are selected again; they go in the order of the list', async () => {
  const { office, list } = await openSplit({});
  list.selectRows(true);
  // Chosen in the order 2, 0 on purpose: selectedRows has to give them back in the order of the
  // list.
  list.toggle(list.rows.value[2]!);
  list.toggle(list.rows.value[0]!);
  expect(list.selectedRows.value).toEqual([list.rows.value[0], list.rows.value[2]]);
  const line = globalThis.fetch;
  // Fails a single call, the decision, with the TypeError that fetch throws when there is no
  // connection. It puts the real function back first, so the reload afterwards gets through.
  globalThis.fetch = async () => {
    globalThis.fetch = line;
    throw new TypeError('Failed to fetch');
  };
  await list.approve(list.selectedRows.value);
  // The decision never reached the office, so a second recorded call can only be the list being
  // asked for again.
  expect(office.sent(path).length).toBeGreaterThan(1);
  expect(list.selectedRows.value).toEqual([list.rows.value[0], list.rows.value[2]]);
});

test('a partly refused decision about several rows brings the list up to date', async () => {
  const { list } = await openSplit({
    SuccessList: [{ Description: 'Approved' }],
    ErrorList: [{ Description: 'Closed' }],
  });
  // Returns false because of the error, though part was carried out. The list must still be
  // fetched anew: the office has dropped both T1 rows, and three remain.
  expect(await list.approve(list.rows.value.slice(0, 2))).toBe(false);
  expect(said()).toEqual(['Closed']);
  expect(list.rows.value.map(rowName)).toEqual(['T2.0', 'T2.1', '.0']);
});

test('what a reply says about single days stays behind the icon of the header', async () => {
  const { requests, list } = await openApprovals('LV');
  const [one, other] = list.rows.value;
  // One of the two is already decided when they are posted, so the reply has something to say
  // about it alone.
  requests.decide(requests.find(idOf(one!))!, true);
  expect(await list.approve([one!, other!])).toBe(true);
  expect(list.errorData.value).toEqual([expect.objectContaining({ HasMessage: true })]);
});

test('the last decision leads back to the hub', async () => {
  const { list } = await openApprovals('DOC');
  // Approves all rows at once and leaves the list empty, which is what sends the user to the hub.
  await list.approve(list.rows.value);
  await vi.waitFor(() => expect(screen()).toBe('goTabMenu.listnotification'));
});

test('without a kind, the hub takes the place of the list', async () => {
  await connectOffice({ signedInAs: 'manager' });
  await openList('goTabMenu.pending', CtrlPendingApproval);
  await vi.waitFor(() => expect(screen()).toBe('goTabMenu.listnotification'));
  await settled();
  // Going back reaches home and not the list without a kind, so the hub must have replaced it in
  // the history and not been put on top.
  await gotoPreviousScreen();
  expect(screen()).toBe('goTabMenu.goHome');
});

test("the request's own screen gets the reply as it came", async () => {
  const { office, list } = await openApprovals('LV');
  const row = list.rows.value[0]!;
  await list.gotoRequestPage(row);
  const { $callback } = current.value!.params.params as unknown as ESSRequestParams;
  office.answer(path, () => ({ Summary: 'E', WarningList: [{ Description: 'Too late.' }] }));
  const done = vi.fn(async () => true);
  await $callback!({ isApprove: true, isReject: false, approverRemark: '' }, done);
  // The callback passes on even a refusal unprocessed, because the request's own screen decides
  // what to show.
  expect(done).toHaveBeenCalledWith(expect.objectContaining({ Summary: 'E' }));
});

test.each(['', 'null'])(
  "the request's own screen looks for itself when the answer is no more than '%s'",
  async text => {
    const { list } = await openApprovals('LV');
    await list.gotoRequestPage(list.rows.value[0]!);
    const { $callback } = current.value!.params.params as unknown as ESSRequestParams;
    const mend = refuse('SetListPendingMobile', () => new Response(text));
    const done = vi.fn(async () => true);
    await $callback!({ isApprove: true, isReject: false, approverRemark: '' }, done);
    mend();
    // An empty body and a JSON null both reach the screen as an empty object, and no message
    // appears, since the screen checks for itself.
    expect([done.mock.calls, said()]).toEqual([[[{}]], []]);
  },
);

test("a decision on the request's own screen is posted after the list has gone, which then comes back as it was", async () => {
  const { office, requests, list, leave } = await openApprovals('OT', 21);
  await list.loadMore();
  const row = list.rows.value[12]!;
  await list.gotoRequestPage(row);
  // Ends the list before the decision is made. The callback therefore has to work without a living
  // list, and still ask for the missing remark.
  leave();
  expect(screen()).toBe('goTabMenu.timeentry2');
  const { $callback, ...params } = current.value!.params.params as unknown as ESSRequestParams;
  expect(params).toMatchObject({
    item: row,
    transactionID: row.TransactionID,
    HR01_EmployeeID: '10018',
    modeGet: true,
    isEssApproval: true,
  });

  const done = vi.fn(async () => true);
  const decided = $callback!({ isApprove: false, isReject: true, approverRemark: '' }, done);
  await answerRemark('Not this week', 'Reject');
  await decided;
  expect(done).toHaveBeenCalledWith(expect.objectContaining({ Summary: 'S' }));
  expect(requests.find(idOf(row))!.steps.at(-1)!.remark).toBe('Not this week');

  office.switches.noNetwork = true;
  await $callback!({ isApprove: true, isReject: false, approverRemark: '' }, done);
  // Still the one call from the rejection: when no answer arrives, done is not called a second
  // time.
  expect(done).toHaveBeenCalledOnce();
  office.switches.noNetwork = false;

  await gotoPreviousScreen();
  const { list: back } = visitList(CtrlPendingApproval);
  // 20 rows were loaded and the decided one is taken out, which leaves 19 with the title they had.
  expect([back.title, back.rows.value.length]).toEqual(['Title', 19]);
  expect(back.rows.value.map(({ TransactionID }) => TransactionID)).not.toContain(row.TransactionID);
});

test('behind a list of another kind, a list still is what it was', async () => {
  const { list, leave } = await openApprovals('LV');
  const held = list.rows.value;
  // The history becomes list of leave, hub, list of overtime. Two steps back must bring the first
  // list with its own rows, not those of the kind opened last.
  leave();
  // By the tabs beside a wide screen, or by a push message.
  await goto('goTabMenu.listnotification');
  await goto('goTabMenu.pending', { params: { ESSType: 'OT', menuDescription: 'Overtime' } });
  visitList(CtrlPendingApproval).leave();
  await gotoPreviousScreen();
  await gotoPreviousScreen();
  const { list: back } = visitList(CtrlPendingApproval);
  expect([back.title, back.rows.value]).toEqual(['Title', held]);
});

test("a question in answer to a decision on the request's own screen leaves the request in the list", async () => {
  const { office, list, leave } = await openApprovals('LV');
  const row = list.rows.value[0]!;
  await list.gotoRequestPage(row);
  leave();
  const { $callback } = current.value!.params.params as unknown as ESSRequestParams;
  // "CFM" asks something and decides nothing, so the row must not be taken out of the list that
  // waits behind.
  office.answer(path, () => ({ Summary: 'CFM', ConfirmMessage: 'All the same?' }));
  await $callback!({ isApprove: true, isReject: false, approverRemark: '' }, vi.fn());
  await gotoPreviousScreen();
  expect(visitList(CtrlPendingApproval).list.rows.value).toContain(row);
});

test('who comes back to the app decides on nothing that has changed meanwhile, and no other tap is lost', async () => {
  const { office, requests, list } = await openApprovals('LV');
  const [corrected, other] = list.rows.value;
  // Changes the stored record behind the list's back, as if it were corrected while the user was
  // away.
  requests.find(idOf(corrected!))!.record!.LVRemark = 'Twelve days';
  comeBack();
  // Both are started together, because approve may not finish before its dialog has been answered.
  await Promise.all([list.approve([corrected!]), readDialog('may have changed meanwhile')]);
  expect([posted(office), JSON.stringify(list.rows.value[0])]).toEqual([undefined, expect.stringContaining('Twelve')]);
  comeBack();
  // One more waits above it.
  requests.submit({ ...requests.find(idOf(other!))!, id: 'NEXT' });
  // The new request only moves this row down. Its content is unchanged, so the decision goes
  // through without a dialog.
  expect(await list.approve([other!])).toBe(true);
});

test('after an absence a long list is asked for anew up to the row that is decided; those below stay, and are asked for in their turn', async () => {
  const { office, requests, list } = await openApprovals('OT', 21);
  while (list.hasMore.value) await list.loadMore();
  const ids = () => list.rows.value.map(idOf);
  const before = ids();
  const correct = (place: number) => (requests.find(before[place]!)!.record!.TERemark = 'Much longer');
  const refused = (place: number) =>
    Promise.all([list.approve([list.rows.value[place]!]), readDialog('may have changed meanwhile')]);
  comeBack();
  [2, 15].forEach(correct);
  const asked = pages(office).length;
  await refused(2);
  // Place 2 is covered by the first page, so one call is enough. The rows below it are left
  // standing, in unchanged order.
  expect([pages(office).length - asked, ids()]).toEqual([1, before]);
  // Nobody has asked for this one since.
  await refused(15);
  // Place 15 was not asked for again with place 2, so its correction is found only now, and the
  // decision is held back.
  expect([posted(office), ids()]).toEqual([undefined, before]);
  // The refusal has brought the corrected row into the list; a second tap is about what the user
  // can now see, and is sent.
  expect(await list.approve([list.rows.value[15]!])).toBe(true);
});

// The numbers in "decided" are places before the absence. In pages of ten, place 12 is on the
// second page; eight new requests carry place 2 to place 10, the first of the second page, so two
// calls are needed there as well.
test.each<[string, (requests: RequestStore, ids: string[]) => void, decided: number[], isSent: boolean, asked: number]>(
  [
    ['one further down was corrected', (requests, ids) => correct(requests, ids[20]!), [12], true, 2],
    ['one above was corrected', (requests, ids) => correct(requests, ids[5]!), [12], true, 2],
    ['new ones pushed it to the next page', (requests, ids) => fileAgain(requests, ids[0]!, 8), [2], true, 2],
    ['one between the two is gone', (requests, ids) => withdraw(requests, ids[7]!), [3, 12], true, 2],
    ['it was corrected', (requests, ids) => correct(requests, ids[12]!), [12], false, 1],
    ['the lower of two was corrected', (requests, ids) => correct(requests, ids[12]!), [3, 12], false, 1],
    ['it is gone', (requests, ids) => withdraw(requests, ids[12]!), [12], false, 2],
  ],
)('a decision in a list of three pages, after an absence in which %s', async (_, happens, decided, isSent, asked) => {
  const { office, requests, list } = await openApprovals('OT', 21);
  while (list.hasMore.value) await list.loadMore();
  happens(requests, list.rows.value.map(idOf));
  comeBack();
  const before = office.sent(path).length;
  const deciding = list.approve(decided.map(place => list.rows.value[place]!));
  if (!isSent) await readDialog('may have changed meanwhile');
  expect(await deciding).toBe(isSent);
  const modes = office
    .sent(path)
    .slice(before)
    .map(call => call.field('mode'));
  // For a decision that is sent, its index equals the number of calls before it. For one that is
  // held back, all calls are counted.
  expect(isSent ? modes.indexOf('SetListPendingMobile') : modes.length).toBe(asked);
  // Each row stands where the back office has it, whether it was asked for again or not.
  const waiting = requests.waitingFor('10005', 'OT').map(({ id }) => id);
  expect(list.rows.value.map(idOf)).toEqual(waiting);
});

test.each<[string, (requests: RequestStore, ids: string[]) => void, isLonger: boolean]>([
  ['a new one has come on top', (requests, ids) => fileAgain(requests, ids[0]!, 1), true],
  ['a colleague has decided the next one', (requests, ids) => withdraw(requests, ids[2]!), true],
  ['one has come during an absence', (requests, ids) => (fileAgain(requests, ids[0]!, 1), comeBack()), true],
  ['none has moved', () => {}, false],
])(
  'after a decision the list is locked for half a second longer where another request moves: %s',
  async (_, happens, isLonger) => {
    const { requests, list } = await openApprovals('OT', 3);
    happens(requests, list.rows.value.map(idOf));
    let movedAt = 0;
    // The synchronous flush notes the time at the very change of the rows; a later change
    // overwrites it, so the last one counts.
    watch(list.rows, () => (movedAt = performance.now()), { flush: 'sync' });
    await list.approve([list.rows.value[1]!]);
    expect(list.isStale.value).toBe(false);
    // approve ends only once the list is unlocked, so the time since the last change shows the
    // length of the lock. 450 leaves some slack below the half second.
    expect(performance.now() - movedAt > 450).toBe(isLonger);
    // What has moved once holds up no later decision.
    await list.approve([list.rows.value[1]!]);
    // The move was dealt with by the first decision. Nothing else has moved since, so the lock is
    // short again.
    expect(performance.now() - movedAt).toBeLessThan(450);
  },
);

test('when all loaded rows are decided and the answer is lost, a long list is not loaded whole', async () => {
  const { office, list } = await openApprovals('OT', 100);
  const decided = [...list.rows.value];
  // The office carries the decision out and only its answer is lost, so the reload no longer finds
  // any of the ten rows.
  const mend = loseAnswer('SetListPendingMobile');
  const before = pages(office).length;
  void list.approve(decided);
  await readDialog('may have arrived');
  mend();
  await vi.waitFor(() => expect(list.rows.value).not.toContain(decided[0]));
  expect(list.rows.value.filter(row => decided.includes(row))).toEqual([]);
  // Loading more than 90 remaining requests in pages of ten would take at least ten calls, so
  // fewer than eight shows that the search stops early.
  expect(pages(office).length - before).toBeLessThan(8);
});

test('after an absence with many new requests, one that has not changed is still approved', async () => {
  const { requests, list } = await openApprovals('OT', 100);
  const row = list.rows.value[2]!;
  // Carries the row from place 2 to place 72, far beyond the first page, and it still has to be
  // found there.
  fileAgain(requests, idOf(list.rows.value[0]!), 70);
  comeBack();
  expect(await list.approve([row])).toBe(true);
});

test('after a lost answer, the next request is decided on while the list is still asked for', async () => {
  const { list } = await openApprovals('OT', 100);
  await list.loadMore();
  const [decided, next] = [list.rows.value[2]!, list.rows.value[15]!];
  const mend = loseAnswer('SetListPendingMobile');
  // Holds back the reload that follows the lost answer, so that the second decision is certain to
  // begin while the list is on its way.
  const letGo = holdBack('GetListPendingMobile');
  void list.approve([decided]);
  await readDialog('may have arrived');
  const deciding = list.approve([next]);
  letGo();
  mend();
  expect(await deciding).toBe(true);
});

test('a decision is not lost when the list is asked for once more while it waits for it, as after a lost answer', async () => {
  const { list } = await openApprovals('LV');
  const [one, other] = list.rows.value;
  comeBack();
  // Both need the list checked after the absence, and their checks overlap. Neither may be dropped
  // because the other has set off a newer load.
  expect(await Promise.all([list.approve([one!]), list.approve([other!])])).toEqual([true, true]);
});

test('a visit begins after no rows, and a decided row keeps what the decision does not say', async () => {
  const { office, list } = await openApprovals('LV');
  const [first] = pages(office);
  expect([first!.fields('TransactionID'), first!.fields('Versioning')]).toEqual([[''], ['0']]);
  // IsRevise and Reason are not part of a decision, so they must be posted as the row holds them,
  // including the null.
  await list.approve([{ ...list.rows.value[0]!, IsRevise: true, Reason: null }]);
  expect(posted(office)[0]).toMatchObject({ IsApprove: true, IsRevise: true, Reason: null });
});
