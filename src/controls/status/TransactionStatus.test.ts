/*
 * Runs the status view against a simulated back office and reads what it puts on the page. `show`
 * mounts the view with a request id that a test can change later, and the office then answers,
 * fails or gives another reply. Replies arrive after the mount, so the checks wait and try again
 * until the page agrees.
 */
import { createApp, h, ref } from 'vue';
import { expect, onTestFinished, test, vi } from 'vitest';
import { RequestFailure } from '@/core/office/backOffice';
import { showCommandFailure } from '@/core/screens/commandFailure';
import { connectOffice } from '../../../tests/unit/office';
import TransactionStatus from './TransactionStatus.vue';

const path = 'HelpSearch/acTransactionStatus.ashx';

function show(start: string) {
  const id = ref(start);
  const page = document.createElement('div');
  const app = createApp(() => h(TransactionStatus, { transactionId: id.value, family: 'LV' }));
  app.mount(page);
  // Runs even when a test fails, so that a view left mounted does not react to the command failure
  // of a later test.
  onTestFinished(() => app.unmount());
  return { id, page, text: (selector: string) => page.querySelector(selector)?.textContent };
}

test('a request shows where it stands; the next one never shows the state of the last', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const { id, page, text } = show('');
  // Without an id there is nothing to ask for.
  expect(office.sent(path)).toHaveLength(0);
  id.value = 'WAITING';
  // The state and the name are separate elements, and `textContent` joins them without a blank.
  await vi.waitFor(() => expect(text('.tx-bar')).toBe('Waiting for approval byPreecha Wongsakul'));
  expect(office.sent(path)[0]?.field('Param2')).toBe('LV');
  expect(page.querySelectorAll('.tx-steps > li')).toHaveLength(3);

  // The new state cannot arrive now, so the old one has to go by itself instead of standing under
  // the new id.
  office.switches.noNetwork = true;
  id.value = 'APPROVED';
  await vi.waitFor(() => expect(page.querySelector('.tx-status')).toBeNull());
});

test('after a command without an answer the state is asked for anew, since it may have changed', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const { text } = show('WAITING');
  await vi.waitFor(() => expect(text('.tx-bar')).toContain('Waiting for approval'));
  const step = { StepActive: 'True', WFState: 'REQA', TransactionStatusDesc: 'Approved', StatusByName: 'Preecha' };
  office.answer(path, () => [step]);
  // The id stays the same here; the reported failure alone brings the second request.
  await showCommandFailure(new RequestFailure('transport'));
  await vi.waitFor(() => expect(text('.tx-bar')).toBe('Approved byPreecha'));
});

test('without a current step the first one speaks; what is no date is left out; names stay plain text', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  // With `StepActive` off in both steps, the search for the current one finds nothing and the
  // first step gives state and name.
  const step = {
    StepActive: 'False',
    StepStatus: 'A',
    TransactionAction: 'REQ',
    StepStatusDesc: 'Sent',
    ActionByName: '<b>Malee</b>',
    WFState: 'REQA',
  };
  office.answer(path, () => [
    {
      ...step,
      TransactionStatusDesc: 'Approved',
      StatusByName: 'Preecha',
      ActionDateDesc: 'soon',
      AllApprover: 'Siti\nChutima\n',
    },
    {
      ...step,
      TransactionStatusDesc: 'Something else',
      StatusByName: 'Nobody',
      ActionDateDesc: '/Date(1705251600000)/',
      AllApprover: '',
    },
  ]);
  const { page, text } = show('1');
  await vi.waitFor(() => expect(text('.tx-approved .tx-bar')).toBe('Approved byPreecha'));
  const steps = [...page.querySelectorAll('.tx-steps > li')].map(item =>
    [...item.children].map(part => part.textContent),
  );
  // "soon" gives no date and no element for it. The other value is 14 January 2024, 17:00 UTC,
  // which is already the 15th in Bangkok, so the pattern takes either day. "More" stands only at
  // the step that has approvers.
  expect(steps).toEqual([
    ['Sent', '<b>Malee</b>', 'More'],
    ['Sent', '<b>Malee</b>', expect.stringMatching(/^1[45]\.01\.2024$/)],
  ]);
  // The names are looked up in the whole document, since they open outside `page`.
  page.querySelector<HTMLElement>('.tx-steps .btn')!.click();
  await vi.waitFor(() =>
    expect([...document.querySelectorAll('.tx-approvers > li')].map(line => line.textContent)).toEqual([
      'Siti',
      'Chutima',
    ]),
  );
});
