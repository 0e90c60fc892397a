/*
 * Runs the evaluator's list, and the sheet that asks colleagues for feedback, against a simulated
 * office. `open` signs in and navigates to the list, while `visit` creates the screen and waits
 * for its structure; they are separate because returning to the list means creating it a second
 * time. The tests follow paging, tabs, options, search and selection by what is sent and by which
 * groups result. Those of the sheet build on the same start, with one probationer selected.
 */
import { describe, expect, test, vi } from 'vitest';
import { exclude } from '@/controls/choices/optionGroups';
import { goto, gotoPreviousScreen } from '@/core/screens/navigation';
import { storeMenuHierarchy } from '@/shell/menus';
import { visitList } from '../../../../tests/unit/lists';
import { connectOffice } from '../../../../tests/unit/office';
import { answerDialog, holdNext, interceptNext, loseNext, sentIn } from '../../../../tests/unit/probation';
import { CtrlProbationView } from './CtrlProbationView';
import { withChoices } from './list/landing';

async function visit() {
  const { list: screen, leave } = visitList(CtrlProbationView);
  await vi.waitFor(() => expect(screen.list.structure.state.value).toBe('ready'));
  // A function, because a search or another tab replaces the groups; those of all blocks come in
  // one row, with the selected first if there are any.
  const groups = () => screen.list.tab.value!.blocks.flatMap(block => block.groups);
  return { ...screen, leave, groups };
}

async function open(params = {}) {
  const office = await connectOffice({ signedInAs: 'manager' });
  office.switches.untidy = true;
  storeMenuHierarchy(null);
  await goto('goTabMenu.goHome');
  await goto('goTabMenu.probationView', { params });
  return { office, ...(await visit()) };
}

const bySite = [{ Code: 'Group', Name: '', Selected: 'SITE', Model: [] }];

test('a page that failed is asked for again, and one of a tab that was left is dropped', async () => {
  const { office, list, groups } = await open();
  const [sales, delivery] = groups();
  loseNext('LandingPageData');
  await list.getData(sales!);
  // A lost page does not count: the index stays at 1, so the next call asks for page 2 again.
  expect(sales).toMatchObject({ paging: 'failed', PageIndex: 1 });
  await list.getData(sales!);
  // One entry, since the lost request is not among the sent ones.
  expect(sentIn(office, 'LandingPageData')).toMatchObject([{ PageIndex: 2, GroupBy: 'DEPT', GroupCode: 'SAL' }]);
  expect(sales!.Details).toHaveLength(8);

  // The group's page is kept back while the tab changes, so its answer arrives for a tab that is
  // no longer shown.
  const release = holdNext('LandingPageData');
  const late = list.toggleExpand(delivery!);
  await list.selectTab('WITH_HR');
  // Remembered before the release; taken afterwards, it could already contain the late entries.
  const before = list.entries.value;
  release();
  await late;
  expect(list.entries.value).toEqual(before);
  expect(delivery).toMatchObject({ paging: 'idle', Details: [] });
});

test('what a page leaves out of its paging stays as it was', async () => {
  const { office, list, groups } = await open();
  const [sales] = groups();
  const { LastEmployeeID } = sales!;
  // This reply names only the group, with neither entries nor paging values.
  interceptNext('LandingPageData', async () => Response.json({ Success: true, Data: { GroupCode: 'SAL' } }));
  await list.getData(sales!);
  await list.getData(sales!);
  // The bare reply still counted as page 2, so page 3 is next, and it goes on from the last
  // employee known before.
  expect(sentIn(office, 'LandingPageData')).toMatchObject([{ PageIndex: 3, LastEmployeeID }]);
});

test('a selection stays on top through a search, and goes with its tab only after a question', async () => {
  const { office, list, groups } = await open();
  await list.selectTab('COMPLETED');
  // Multiple selection works only in the tab the screen names for it, "TO_EVALUATE"; here the call
  // changes nothing.
  list.turnOnMulti();
  expect(list.onMulti.value).toBe(false);
  await list.selectTab('TO_EVALUATE');
  await list.changeOption(list.tab.value!.optionSets);
  // Three steps but a single fetch, so not each of them asks the office.
  expect(sentIn(office, 'LandingPageFetch')).toHaveLength(1);

  list.turnOnMulti();
  const [first] = list.entries.value;
  list.toggleCheckbox([first!]);
  list.txtSearch.value = 'Hafiz';
  // The search leaves one hit in Sales, while the selected employee stays above it although he was
  // not searched for.
  await vi.waitFor(() => expect(groups().map(({ Title }) => Title)).toEqual(['Selected', 'Sales (1)']));
  expect(groups().map(({ Details }) => list.areSelected(Details))).toEqual([true, false]);
  // The other tabs have lost their blocks, as those belonged to the list before the search.
  expect(list.tabs.value.filter(({ blocks }) => blocks.length)).toHaveLength(1);

  // Answer 0 keeps both tab and selection.
  await Promise.all([list.selectTab('COMPLETED'), answerDialog(0)]);
  expect([list.tab.value!.code, list.selected.size]).toEqual(['TO_EVALUATE', 1]);
  // Choosing the present tab asks as well. Answer 1 ends the selection, but the search stays, as
  // the one group "Sales (1)" shows.
  await Promise.all([list.selectTab('TO_EVALUATE'), answerDialog(1)]);
  expect([list.onMulti.value, groups().map(({ Title }) => Title)]).toEqual([false, ['Sales (1)']]);
});

test('a list is sorted by what the options show, also where the grouping has taken over the former choice', async () => {
  const { office, list } = await open();
  const Model = [
    { Code: 'SITE', Name: '', IsActive: true },
    { Code: 'NAME', Name: '' },
  ];
  const sets = [...bySite, { Code: 'Sort', Name: '', Selected: 'SITE', Model }];
  // Grouping by SITE takes that choice away from sorting, so the sort moves on to NAME. It changes
  // the sets in place and has to come before they are handed over.
  exclude(sets);
  await list.changeOption(sets);
  expect(sentIn(office, 'LandingPageFetch')).toMatchObject([{ GroupBy: 'SITE', SortBy: 'NAME' }]);
});

test('the group of the selected ends with the selection, also when nobody was left in it', async () => {
  const { list, groups } = await open();
  list.turnOnMulti();
  list.toggleCheckbox([list.entries.value[0]!]);
  // Grouping anew replaces the groups, yet the selected have to come first again.
  await list.changeOption(withChoices(list.tab.value!.optionSets, bySite));
  expect(groups()[0]!.Title).toBe('Selected');
  // Empties the selection directly, so the group is still there without anybody selected when the
  // mode is turned off.
  list.selected.clear();
  await list.turnOffMulti();
  expect(groups()[0]!.Title).toMatch(/^Bangkok/);
});

test('only the way back from an evaluation restores the list, and only a tab that is still there', async () => {
  const { office, list, leave } = await open({ fNotification: true });
  await list.selectTab('WITH_HR');
  await list.changeOption(withChoices(list.tab.value!.optionSets, bySite));
  list.txtSearch.value = 'Nisa';
  await list.gotoEvaluate(list.entries.value[0]!);
  // The first screen has to end before the way back, since the second `visit` creates a new one as
  // the application would.
  leave();
  await gotoPreviousScreen();
  const back = await visit();
  // Tab, grouping and search text all come back in the last fetch of the new screen.
  expect(sentIn(office, 'LandingPageFetch').at(-1)).toMatchObject({
    TabCode: 'WITH_HR',
    GroupBy: 'SITE',
    SearchText: 'Nisa',
  });
  expect(back.list.visit.fNotification).toBe(true);

  // Makes the list remember a tab that the office does not offer, so that the way back cannot find
  // it.
  back.list.tab.value!.code = 'GONE';
  await back.list.gotoEvaluate(back.list.entries.value[0]!);
  back.leave();
  await gotoPreviousScreen();
  const { tab, txtSearch, gotoEvaluate, entries } = (await visit()).list;
  // With the tab gone the search is dropped too, and the list starts in its first state.
  expect([tab.value!.code, txtSearch.value]).toEqual(['TO_EVALUATE', '']);

  await gotoEvaluate(entries.value[0]!);
  // Goes to the list directly instead of back, so nothing is restored and the mark from the
  // notification is gone.
  await goto('goTabMenu.probationView');
  expect((await visit()).list.visit).toMatchObject({ fNotification: false });
});

describe('the feedback request', () => {
  async function openSheet() {
    const { office, list, feedbackRequest: sheet } = await open();
    list.turnOnMulti();
    list.toggleCheckbox(list.entries.value.filter(({ EmployeeID }) => EmployeeID === '10039'));
    sheet.show();
    const loaded = () => vi.waitFor(() => expect(sheet.candidates.state.value).toBe('ready'));
    await loaded();
    // The rows mix groups with entries; only the latter can be ticked.
    const entries = () => sheet.rows.value.flatMap(row => (row.kind === 'entry' ? [row.entry] : []));
    const tap = (id: string) => sheet.toggleCheckbox(entries().find(({ EmployeeID }) => EmployeeID === id)!);
    return { office, list, sheet, loaded, entries, tap };
  }

  test('counts changes against how it opened, also after a search', async () => {
    const { office, sheet, loaded, entries, tap } = await openSheet();
    // 10001 was not ticked and is added, 10018 was ticked and is taken out. The tap on 10010 has
    // no effect: it is in neither list below and is still ticked at the end.
    for (const id of ['10001', '10010', '10018']) tap(id);
    sheet.txtSearch.value = 'Grace';
    await vi.waitFor(() => expect(sentIn(office, 'GetRequestFeedbackList')).toHaveLength(2));
    await loaded();
    // The search carries the changes along, so that the new candidates come with the ticks as the
    // user left them.
    expect(sentIn(office, 'GetRequestFeedbackList')[1]).toMatchObject({
      EmployeeID: ['10039'],
      IncludeFeedbackRequest: ['10001'],
      ExcludeFeedbackRequest: ['10018'],
    });
    // Undoing the two changes brings the count to 0, which shows that it is measured against the
    // opening and not against the search result.
    tap('10001');
    tap('10018');
    expect(sheet.changeCount.value).toBe(0);
    expect(
      entries()
        .filter(sheet.isTicked)
        .map(({ EmployeeID }) => EmployeeID),
    ).toEqual(['10010', '10018']);
  });

  test('keeps its candidates when a search is refused, and shows none under one that has failed', async () => {
    const { sheet, entries } = await openSheet();
    const before = entries();
    // A refusal is an answer: after its message the former candidates are shown again.
    interceptNext('GetRequestFeedbackList', async () => Response.json({ Success: false }));
    sheet.txtSearch.value = 'Grace';
    await answerDialog();
    await vi.waitFor(() => expect(sheet.candidates.state.value).toBe('ready'));
    expect(entries()).toEqual(before);
    loseNext('GetRequestFeedbackList');
    sheet.txtSearch.value = 'Gra';
    await vi.waitFor(() => expect(sheet.candidates.state.value).toBe('failed'));
    // After a lost request the old candidates would look like hits for the new text, so none are
    // shown.
    expect(entries()).toEqual([]);
  });

  test('pages, outlives a broken line, and forgets everything once it is answered', async () => {
    const { office, list, sheet, tap } = await openSheet();
    await sheet.loadMore(sheet.rows.value.at(-1)!.group);
    // Nothing of this group had been loaded yet, so it begins with page 1.
    expect(sentIn(office, 'GetRequestFeedbackListData')).toMatchObject([{ PageIndex: 1, SearchText: '' }]);
    const { group } = sheet.rows.value.at(-1)!;
    const { GroupCode, PageSize } = group;
    // An empty page without paging values; the group must keep its code and page size for the next
    // request.
    interceptNext('GetRequestFeedbackListData', async () => Response.json({ Success: true, Data: { Details: [] } }));
    await sheet.loadMore(group);
    await sheet.loadMore(group);
    expect(sentIn(office, 'GetRequestFeedbackListData').at(-1)).toMatchObject({ GroupCode, PageSize });
    tap('10042');
    loseNext('SubmitFeedbackRequest');
    await sheet.submit();
    expect(await answerDialog()).toContain('No answer came');
    // Sheet, change and selection all survive, so the request can be repeated.
    expect([sheet.isOpen.value, sheet.changeCount.value, list.selected.size]).toEqual([true, 1, 1]);

    // After a missing answer the first request may have taken effect, so sending again asks first;
    // answer 1 agrees.
    const [, question] = await Promise.all([sheet.submit(), answerDialog(1)]);
    expect(question).toBe('It may have arrived. Send it again?');
    await answerDialog();
    // The accepted request also turns off multiple selection in the list, hence no one is
    // selected.
    expect([sheet.isOpen.value, sheet.changeCount.value, list.selected.size]).toEqual([false, 0, 0]);
  });
});
