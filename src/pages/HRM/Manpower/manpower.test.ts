import { connectOffice } from '../../../../tests/office';
import { loaded, picked, readMessages } from '../../../../tests/payrollControllers';
import { visit } from '../../../../tests/screens';
import { requestStore } from '@sandbox/company/requests';
import { expect, test, vi } from 'vitest';
import { ctrlAdditionalResource } from './ctrlAdditionalResource';
import { ctrlBudgetRequest } from './ctrlBudgetRequest';
import { CtrlManpowerView } from './CtrlManpowerView';

const unit = { OU01_OUCode: 'EXE', OU08_HierarchyCode: 'MAIN', OU03_FunctionCode: 'DEPT', MP02_DisplayType: 'POS' };

test('the dashboard drills down and back, and a unit without a display type is given up', async () => {
  await connectOffice({ signedInAs: 'manager' });
  const screen = visit(() => CtrlManpowerView());
  const { section, params } = screen;
  const shows = (name: string) =>
    vi.waitFor(() => expect(section.currentLines.value.map(line => line.name)).toEqual([name]));
  await shows('All departments');
  section.getSubData(section.nextUnits.value.find(({ Code }) => Code === 'SAL')!);
  await shows('Sales');
  section.backToPrevious();
  await shows('All departments');

  params.LayerCode = picked('SITE');
  screen.pickLayer(params.LayerCode, 'DEPT');
  screen.endPicking();
  expect(params).toMatchObject({ LayerCode: 'DEPT', DisplayType: 'POS' });
});

test('a budget row gets the figures of its position, is checked, filed and cancelled', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const screen = visit(() => ctrlBudgetRequest(unit));
  await loaded(screen.loaded);
  const row = Object.assign(screen.model.Manpower[0]!, { MP02_ObjectCode: picked('REP'), MP05_Amount: -1 });
  screen.picked(row, 'MP02_ObjectCode', 'DRV');
  await vi.waitFor(() => expect(row).toMatchObject({ Pending: 2, MP05_Amount: 0 }));
  await screen.btnCommand('SUB');
  expect(readMessages()).toEqual(['Please insert Category']);
  Object.assign(row, { OU05_CategoryCode: picked('PERM'), MP05_EffectiveDateFrom: '2030-01-01', MP05_Amount: 1 });
  await screen.btnCommand('SUB');
  expect(readMessages()).toEqual(['Your request has been sent.']);

  const request = requestStore(office).filedBy('10005', 'MP')[0]!;
  const filed = visit(() =>
    ctrlBudgetRequest({ ...unit, modeGet: true, disableControl: true, transactionID: request.id }),
  );
  await loaded(filed.loaded);
  await filed.btnCommand(filed.buttons.value[0]!.command);
  expect(readMessages()).toEqual(['Your request has been cancelled.']);
});

test('deleted resources are sent behind the rows on screen, and only once', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const screen = visit(() => ctrlAdditionalResource(unit));
  screen.model.MP02_ObjectCode = picked('DRV');
  await loaded(screen.loaded);
  screen.deleteTransaction(0);
  screen.pushMeta();
  Object.assign(screen.model.Manpower[1]!, {
    OU05_CategoryCode: picked('CONS'),
    MP06_ExpectedDate: '2030-01-01',
    MP06_Budget: 1,
  });
  for (const states of ['EAD', 'EE']) {
    await screen.btnCommand('SUB');
    readMessages();
    const data = office.sent('Handler/WM/ManPower/AddOrUpdateManpowerNonEmployee.ashx').at(-1)!.field('data');
    expect(
      JSON.parse(data)
        .map((row: { SDataState: string }) => row.SDataState)
        .join(''),
    ).toBe(states);
  }
});
