/*
 * Opens the list of an employee's own requests of one kind and checks what can be cancelled, what
 * a cancel sends, and where a request leads. `openOwn` signs in and waits until the list is ready.
 * Results are compared on both sides, in the rows of the list and in the office's store or its
 * record of calls. The last test breaks the connection in the middle of a cancel.
 */
import { expect, test, vi } from 'vitest';
import { watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { current } from '@/core/screens/navigation';
import { requestStore } from '@sandbox/company/requests';
import { openList } from '../../../tests/unit/lists';
import { connectOffice } from '../../../tests/unit/office';
import { CtrlMyRequest } from './CtrlMyRequest';

const path = 'K5/SysHandler/MobileESSApproval.ashx';

async function openOwn(ESSType: string) {
  const office = await connectOffice({ signedInAs: 'employee' });
  const { list } = await openList('goTabMenu.myrequest', CtrlMyRequest, ESSType);
  await vi.waitFor(() => expect(list.state.value).toBe('ready'));
  return { office, list };
}

test('only what can still be cancelled is cancelled, and then shows where it stands', async () => {
  const { office, list } = await openOwn('LV');
  expect(list.canEdit.value).toBe(true);
  expect(list.rows.value.filter(list.canCancel).map(row => row.TransactionID)).toEqual([
    'APPROVED',
    'WAITING',
    'TAKEN',
  ]);
  const row = list.rows.value.find(({ TransactionID }) => TransactionID === 'APPROVED')!;
  let movedAt = 0;
  // With `sync` the time is noted the moment the rows change, and the last change counts. The
  // difference taken after `cancel` is therefore how long it still held on once the row had moved.
  watch(list.rows, () => (movedAt = performance.now()), { flush: 'sync' });
  await list.cancel(row);
  // It has moved up, but who cancels one after another does not wait as an approver does.
  expect(performance.now() - movedAt).toBeLessThan(450);
  // The parameter is percent-encoded here and must be decoded before it is parsed.
  const [sent] = JSON.parse(
    decodeURIComponent(
      office
        .sent(path)
        .find(call => call.field('mode') === 'SetListMyRequestMobile')!
        .field('param'),
    ),
  );
  // The description of the leave goes along with the flag: the row's other fields are sent too,
  // not just its key.
  expect(sent).toMatchObject({ TransactionID: 'APPROVED', IsCancel: true, LeaveDesc: 'Annual leave' });
  expect(requestStore(office).find('APPROVED')!.status).toBe('QC');
  expect(list.rows.value[0]).toMatchObject({
    TransactionID: 'APPROVED',
    StatusDesc: 'Waiting for cancellation',
    DisableCancel: true,
  });
  await vi.waitFor(() => expect(AppRoot.notificationAmount.notiAmountMyRequest).toBeGreaterThan(0));
});

test("of the employee's own requests some open nothing, the others without a decision", async () => {
  const { list } = await openOwn('INF');
  await list.gotoRequestPage(list.rows.value[0]!);
  expect(current.value!.state.name).toBe('goTabMenu.myrequest');
  // The same row turned into a document request, which does have a page. It opens without
  // `$callback`, so nothing waits there for a decision.
  await list.gotoRequestPage({ ...list.rows.value[0]!, ESSType: 'DOC', HR46_DocumentType: 'SALARY' });
  expect(current.value!.state.name).toBe('goTabMenu.documentRequest');
  expect(current.value!.params.params).toMatchObject({ type: 'SALARY', modeGet: true });
  expect(current.value!.params.params).not.toHaveProperty('$callback');
});

test('after a lost answer no button sends anything until the list is known again', async () => {
  const { office, list } = await openOwn('LV');
  // Looked up anew on each call, because a reload replaces the row objects.
  const row = () => list.rows.value.find(({ TransactionID }) => TransactionID === 'APPROVED')!;
  list.toggle(row());
  const line = globalThis.fetch;
  // Acts once. It puts the real `fetch` back, lets the command reach the office, then cuts the
  // network and throws. The office has thus cancelled the request while the list knows neither
  // that nor, with the network gone, how to find out.
  globalThis.fetch = async (...request) => {
    globalThis.fetch = line;
    await line(...request);
    office.switches.noNetwork = true;
    throw new TypeError('Failed to fetch');
  };
  await list.cancel(row());
  // The old row still looks cancellable, which is what tempts the user to press again.
  expect(list.canCancel(row())).toBe(true);
  office.switches.noNetwork = false;
  // This press must only bring the list up to date: the count of commands stays at one, and
  // afterwards the request can no longer be cancelled.
  await list.cancel(row());
  expect(office.sent(path).filter(call => call.field('mode') === 'SetListMyRequestMobile')).toHaveLength(1);
  // It is no longer what was selected.
  expect([list.canCancel(row()), list.selected.size]).toEqual([false, 0]);
});
