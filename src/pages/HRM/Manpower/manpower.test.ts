/*
 * Drives the manpower dashboard and the two request forms through their controllers against an
 * office set up for the test. Each test connects that office before it visits a screen, then
 * changes the model as a user would and looks at the state, the messages or the calls sent.
 * `office.answer` replaces a reply, while `holdBack`, `breakLine` and `loseAnswer` disturb the
 * line, which makes failures and the order of answers repeatable.
 */
import { breakLine, holdBack, loseAnswer } from '../../../../tests/unit/line';
import { connectOffice, letOnlyView } from '../../../../tests/unit/office';
import { picked, readMessages, said, untilLoaded, visit } from '../../../../tests/unit/screens';
import { jsonDate } from '@sandbox/company/days';
import { requestStore } from '@sandbox/company/requests';
import { expect, test, vi } from 'vitest';
import { fnEndAjax } from '@/core/office/backOffice';
import { openDialogs } from '@/core/screens/dialogs';
import { goto } from '@/core/screens/navigation';
import { ctrlAdditionalResource } from './ctrlAdditionalResource';
import { ctrlBudgetRequest } from './ctrlBudgetRequest';
import { CtrlManpowerView } from './CtrlManpowerView';
import { fieldOf } from '@/requests/requiredItems';

const unit = { OU01_OUCode: 'EXE', OU08_HierarchyCode: 'MAIN', OU03_FunctionCode: 'DEPT', MP02_DisplayType: 'POS' };

const summaryHandler = 'Handler/WM/ManPower/GetManpowerRequestSummaryData.ashx';

test('the dashboard drills down and back, and a unit without a display type is given up', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const screen = visit(() => CtrlManpowerView());
  const { section, params } = screen;
  // Waits for the lines themselves, since moving to another unit sets the parameters at once and
  // the lines follow with the answer.
  const shows = (name: string) =>
    vi.waitFor(() => expect(section.currentLines.value.map(line => line.name)).toEqual([name]));
  await shows('All departments');
  // The unit is asked for with the code that the dashboard's own answer brought.
  const [unitCall] = office.sent('Handler/WM/ManPower/GetManpowerDataTable.ashx');
  expect(unitCall!.field('ParentLayerCode')).toBe(screen.dashboard.data.value!.Code);
  section.getSubData(section.nextUnits.value.find(({ Code }) => Code === 'SAL')!);
  await shows('Sales');
  section.backToPrevious();
  await shows('All departments');

  // The new layer is already in the parameters when `pickLayer` gets it together with the old one.
  // Picking ends here without a display type for SITE, so DEPT and POS have to be back.
  params.LayerCode = picked('SITE');
  screen.pickLayer(params.LayerCode, 'DEPT');
  screen.endPicking();
  expect(params).toMatchObject({ LayerCode: 'DEPT', DisplayType: 'POS' });
});

// The three extras of a picked layer go out as level, hierarchy and unit code, in that order. A
// bare code has none, and the call still has to carry a full set.
test.each([
  ['that its list knows', picked('DEPT', { Extra1: '2', Extra2: 'SUB', Extra3: 'SEC' }), ['2', 'SUB', 'SEC']],
  ['that its list does not know', 'DEPT', ['1', 'MAIN', 'EXE']],
])('another display type of a layer %s asks about that layer', async (_, layer, asked) => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const screen = visit(() => CtrlManpowerView());
  await vi.waitUntil(() => screen.dashboard.data.value);
  screen.params.LayerCode = layer;
  screen.pickDisplayType(picked('JOB'), picked('POS'));
  await untilLoaded(screen.dashboard);
  const call = office.sent('Handler/WM/ManPower/GetManpowerDataDashboard.ashx').at(-1)!;
  expect(['LayerLevel', 'HierarchyCode', 'OUCode'].map(name => call.field(name))).toEqual(asked);
});

test('a user without a layer is asked nothing more about, whatever home hands over', async () => {
  const office = await connectOffice({ signedInAs: 'lb0008' });
  const screen = visit(() => CtrlManpowerView({ LayerCode: 'SITE' }));
  await untilLoaded(screen.start);
  expect(screen.isNoData.value).toBe(true);
  expect(office.sent('Handler/WM/ManPower/GetManpowerDataDashboard.ashx')).toEqual([]);
});

test('a part that fails is empty, and nothing of another unit stands in its place', async () => {
  await connectOffice({ signedInAs: 'manager' });
  const { section } = visit(() => CtrlManpowerView());
  await vi.waitUntil(() => section.unit.value);
  const unitOf = (code: string) => section.nextUnits.value.find(({ Code }) => Code === code)!;
  const [finance, sales] = [unitOf('FIN'), unitOf('SAL')];

  // Finance is held back until sales has loaded, so a late answer gets its chance to replace the
  // newer unit.
  const release = holdBack('&LayerCode=FIN');
  section.getSubData(finance);
  const mend = breakLine('GetManpowerDataEmployee');
  section.getSubData(sales);
  await untilLoaded(section.loaded);
  mend();
  release();
  expect(readMessages()).toEqual([expect.stringMatching(/^Something went wrong/)]);
  expect([section.currentLines.value[0]!.name, section.employees.value]).toEqual(['Sales', []]);
  await section.loaded.reload();
  expect([section.currentLines.value[0]!.name, section.employees.value.length]).toEqual(['Sales', 7]);
});

test.each(['GetManpowerDataDashboard', 'GetManpowerDataTable'])(
  'when %s is refused because the session is over, only that is said',
  async name => {
    const office = await connectOffice({ signedInAs: 'manager' });
    await goto('goTabMenu.manpowerView');
    const screen = visit(() => CtrlManpowerView());
    // The first load has to succeed, because the refusals set up below are meant for the one that
    // follows.
    await vi.waitUntil(() => screen.section.unit.value);
    office.answer('Handler/ValidateSession.ashx', () => ({ IsExpired: true }));
    office.answer(`Handler/WM/ManPower/${name}.ashx`, () => new Response('', { status: 401 }));
    screen.params.DisplayType = picked('JOB');
    screen.pickDisplayType(screen.params.DisplayType, picked('POS'));
    await vi.waitUntil(() => openDialogs.length);
    // A second message about something going wrong would make this list longer. For the unit's
    // data, `sayLoadFailed` keeps quiet when the expired session explains the failure.
    expect(said()).toEqual([expect.stringMatching(/expired/i)]);
  },
);

test('a budget row gets the figures of its position, is checked, filed and cancelled', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const screen = visit(() => ctrlBudgetRequest(unit));
  await untilLoaded(screen.loaded);
  // The amount of -1 has to be back at 0 once the figures of the position are in.
  const row = Object.assign(screen.model.Manpower[0]!, { MP02_ObjectCode: picked('REP'), MP05_Amount: -1 });
  screen.changed(row, 'MP02_ObjectCode', 'DRV');
  await vi.waitFor(() => expect(row).toMatchObject({ Pending: 2, MP05_Amount: 0 }));
  // Three fields are lacking, but the message names just the first of them.
  await screen.btnCommand('SUB');
  expect(readMessages()).toEqual(['Please insert Category']);

  // All that lacked is marked at once, until it is entered; a row that is added later is not.
  screen.pushMeta();
  // Gives for each row the names of the fields with an error, so a row without one shows as an
  // empty list.
  const marked = () =>
    screen.model.Manpower.map(each =>
      ['MP02_ObjectCode', 'OU05_CategoryCode', 'MP05_EffectiveDateFrom', 'MP05_Amount'].filter(name =>
        screen.errorOf(fieldOf(each, name)),
      ),
    );
  expect(marked()).toEqual([['OU05_CategoryCode', 'MP05_EffectiveDateFrom', 'MP05_Amount'], []]);
  Object.assign(row, { OU05_CategoryCode: picked('PERM'), MP05_EffectiveDateFrom: '2030-01-01', MP05_Amount: 1 });
  screen.changed(row, 'OU05_CategoryCode', '');
  // The category goes out as MP02_ViewCode, so entering it has to ask for the figures again.
  await vi.waitFor(() => expect(office.sent(summaryHandler).at(-1)!.field('MP02_ViewCode')).toBe('PERM'));
  expect(marked()).toEqual([[], []]);
  screen.deleteTransaction(1);
  await screen.btnCommand('SUB');
  expect(readMessages()).toEqual(['Your request has been sent.']);

  const request = requestStore(office).filedBy('10005', 'MP')[0]!;
  const filed = visit(() =>
    ctrlBudgetRequest({ ...unit, modeGet: true, disableControl: true, transactionID: request.id }),
  );
  await untilLoaded(filed.loaded);
  await filed.btnCommand(filed.buttons.value[0]!.command);
  expect(readMessages()).toEqual(['Your request has been cancelled.']);
});

test('a summary goes to its row wherever that stands, and only the latest one', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  // The budget repeats the position asked about, so a row's budget tells which answer reached it.
  office.answer(summaryHandler, call => ({
    Budget: call.field('MP02_ObjectCode'),
    Actual: null,
  }));
  const screen = visit(() => ctrlBudgetRequest(unit));
  await untilLoaded(screen.loaded);
  screen.pushMeta();
  const row = screen.model.Manpower[1]!;
  const release = holdBack('MP02_ObjectCode=11');
  // The answer for 11 is held back, so the one for 22 overtakes it.
  for (const code of ['11', '22']) {
    row.MP02_ObjectCode = picked(code);
    screen.changed(row, 'MP02_ObjectCode', '');
  }
  // The row moves from index 1 to 0 while its call is under way, so an answer put in by index
  // would miss it.
  screen.deleteTransaction(0);
  await vi.waitUntil(() => row.Budget);
  // Now the older answer may arrive; a budget of 11 below would mean that it had replaced the
  // newer one.
  release();
  await fnEndAjax();
  expect(screen.model.Manpower).toMatchObject([{ Number: 1, Budget: 22, Actual: 0 }]);
});

test('an approver gets his buttons with the figures of the position, or with their failure', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  // The reply refers to this object, so a later change to it is what the next load brings.
  const stored = { MP05_Status: 'WA', MP02_ObjectCode: '11' };
  office.answer('Handler/WM/ManPower/GetTransactionManpowerRequest.ashx', () => [stored]);
  const review = async () => {
    const release = holdBack('GetManpowerRequestSummaryData');
    const screen = visit(() => ctrlBudgetRequest({ modeGet: true, isEssApproval: true, transactionID: '7' }));
    await untilLoaded(screen.loaded);
    const row = screen.model.Manpower[0]!;
    expect([screen.buttons.value, screen.figuresOf(row)]).toEqual([[], undefined]);
    release();
    await vi.waitFor(() => expect(screen.buttons.value).toHaveLength(2));
    return { screen, row };
  };
  office.answer(summaryHandler, () => ({ Budget: '6', Actual: 5, Pending: null }));
  const { screen, row } = await review();
  expect([screen.figuresOf(row), row]).toMatchObject(['known', { Budget: 6, Actual: 5, Pending: 0 }]);
  const again = async () => {
    const release = holdBack('GetManpowerRequestSummaryData');
    await screen.loaded.renew();
    const shown = [screen.figuresOf(screen.model.Manpower[0]!), screen.buttons.value.length];
    release();
    await fnEndAjax();
    return shown;
  };
  // With the same position, the old figures and buttons stay while the new answer is held back.
  expect(await again()).toEqual(['known', 2]);
  stored.MP02_ObjectCode = '22';
  // Figures of another position no longer fit, so they and the buttons go until the answer is
  // there. The length on the right is read after `again` has released the call, hence the 2.
  expect([await again(), screen.buttons.value.length]).toEqual([[undefined, 0], 2]);
  // An empty answer and a failure both end the waiting: `review` still finds two buttons, but the
  // figures are unknown or marked as failed.
  office.answer(summaryHandler, () => null);
  const without = await review();
  expect(without.screen.figuresOf(without.row)).toBeUndefined();
  office.answer(summaryHandler, () => new Response('', { status: 500 }));
  const failed = await review();
  expect(failed.screen.figuresOf(failed.row)).toBe('failed');
});

test('an incomplete old request can be cancelled, and a reply without entries is no success', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const stored = { MP05_Status: 'WA', MP05_EffectiveDateFrom: jsonDate('2030-01-15') };
  office.answer('Handler/WM/ManPower/GetTransactionManpowerRequest.ashx', () => [stored]);
  // Success alone is not enough, as the reply lists nothing that was saved. The user is told of a
  // failure, and the button to cancel stays for another try.
  office.answer('Handler/WM/ManPower/AddOrUpdateTransactionManpowerRequest.ashx', () => ({
    Success: true,
    Table1: [],
  }));
  const screen = visit(() => ctrlBudgetRequest({ modeGet: true, disableControl: true, transactionID: '7' }));
  await untilLoaded(screen.loaded);
  expect(office.sent(summaryHandler)[0]!.field('MP05_EffectiveDateFrom')).toBe('2030-01-15');
  await screen.btnCommand('DEL');
  expect(readMessages()).toEqual([expect.stringMatching(/^Something went wrong/)]);
  expect(screen.buttons.value).toMatchObject([{ command: 'DEL' }]);
});

const resourceHandler = 'Handler/WM/ManPower/AddOrUpdateManpowerNonEmployee.ashx';

test.each([
  [jsonDate('2030-01-15'), '2030-01-15'],
  ['2030-01-15T00:00:00', '2030-01-15'],
  // Nobody can enter a date into a stored row.
  [null, ''],
  ['/Date(-62135596800000)/', '/Date(-62135596800000)/'],
])('the stored day %s stays in its text, also in Thai, and goes out as %s', async (stored, sent) => {
  // Thai dates count 2030 as 2573, so a day formatted by language on its way would show up here.
  const office = await connectOffice({ signedInAs: 'manager', lang: 'th-TH' });
  const row = { MP02_ObjectCode: 'DRV', MP06_ExpectedDate: stored, MP06_Budget: 1 };
  office.answer('Handler/WM/ManPower/GetManpowerNonEmployee.ashx', () => [row]);
  const screen = visit(() => ctrlAdditionalResource(unit));
  await untilLoaded(screen.loaded);
  // A row from the office is in state E, and a missing date becomes an empty text.
  expect(screen.model.Manpower).toMatchObject([{ SDataState: 'E', MP06_ExpectedDate: stored ?? '' }]);
  await screen.btnCommand('SUB');
  expect(JSON.parse(office.sent(resourceHandler)[0]!.field('data'))).toMatchObject([{ MP06_ExpectedDate: sent }]);
});

test('who may only look at the resources has no row to fill in and no Submit', async () => {
  await connectOffice({ signedInAs: 'manager' });
  letOnlyView('MP00000022');
  // This right leaves the form open; the one set next closes it.
  const { isReadonly: isClosed } = visit(() => ctrlAdditionalResource(unit));
  expect(isClosed).toBe(false);
  letOnlyView('MP00000021');
  const { model, loaded, isReadonly, buttons } = visit(() => ctrlAdditionalResource(unit));
  await untilLoaded(loaded);
  expect([isReadonly, buttons.value, model.Manpower]).toEqual([true, [], []]);
  // Without a position there are no rows; picking one brings the 2 stored rows, which may still be
  // looked at.
  model.MP02_ObjectCode = picked('DRV');
  await untilLoaded(loaded);
  expect(model.Manpower).toHaveLength(2);
});

test('who may not ask for vacancies gets no form for them', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  letOnlyView('MP00000021');
  const { IsNoData, buttons } = visit(() => ctrlBudgetRequest(unit));
  expect([IsNoData, buttons.value, office.sent('Handler/WM/ManPower/GetMetaDataManpower.ashx')]).toEqual([
    true,
    [],
    [],
  ]);
});

test('deleted resources are sent behind the rows on screen, and only once', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const screen = visit(() => ctrlAdditionalResource(unit));
  screen.model.MP02_ObjectCode = picked('DRV');
  await untilLoaded(screen.loaded);
  screen.deleteTransaction(0);
  screen.pushMeta();
  Object.assign(screen.model.Manpower[1]!, {
    OU05_CategoryCode: picked('CONS'),
    MP06_ExpectedDate: '2030-01-01',
    MP06_Budget: 1,
  });
  // E is a stored row, A an added one and D a deleted one. The first save sends all three; after
  // it the added row counts as stored and the deleted one is gone, so the second sends EE.
  for (const states of ['EAD', 'EE']) {
    await screen.btnCommand('SUB');
    readMessages();
    const data = office.sent(resourceHandler).at(-1)!.field('data');
    expect(
      JSON.parse(data)
        .map((row: { SDataState: string }) => row.SDataState)
        .join(''),
    ).toBe(states);
  }
});

// If the save has arrived, loading again finds the new row stored and the deleted one gone, which
// is EE. If it has not, both changes are still to be sent, which is EAD.
test.each([
  ['has arrived', loseAnswer, 'EE'],
  ['has not', breakLine, 'EAD'],
])('resources whose save %s without an answer are loaded again, and the input stays', async (_, disturb, states) => {
  await connectOffice({ signedInAs: 'manager' });
  const screen = visit(() => ctrlAdditionalResource(unit));
  const { model } = screen;
  model.MP02_ObjectCode = picked('DRV');
  await untilLoaded(screen.loaded);
  screen.deleteTransaction(0);
  screen.pushMeta();
  const entered = { OU05_CategoryCode: picked('CONS'), MP06_ExpectedDate: '2030-01-01', MP06_Budget: 1 };
  Object.assign(model.Manpower[1]!, entered);
  disturb('AddOrUpdate');
  // Holding back the reload leaves time to see that the button is disabled until the rows are
  // known again.
  const release = holdBack('GetManpowerNonEmployee');
  await screen.btnCommand('SUB');
  expect(screen.buttons.value).toMatchObject([{ disabled: true }]);
  release();
  await untilLoaded(screen.loaded);
  expect([...model.Manpower, ...model.deleted].map(row => row.SDataState).join('')).toBe(states);
  expect(model.Manpower[1]).toMatchObject(entered);
});
