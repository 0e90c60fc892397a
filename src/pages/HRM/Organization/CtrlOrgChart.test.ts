/*
 * Moves through the organization chart as a manager and checks who stands in the middle, who
 * stands beside them and how many requests were made. The charts are kept outside the screen, so
 * opening it a second time within a test shows what was remembered.
 */
import { expect, test, vi } from 'vitest';
import { connectOffice } from '../../../../tests/unit/office';
import { visit } from '../../../../tests/unit/screens';
import { CtrlOrgChart } from './CtrlOrgChart';

const handler = 'K5/SysHandler/MobileEmpProfile.ashx';

async function open() {
  const screen = visit(CtrlOrgChart);
  await vi.waitFor(() => expect(screen.load.state.value).toBe('ready'));
  // Read anew at each call, since every move yields another `rootModel` value.
  return { ...screen, chart: () => screen.rootModel.value! };
}

test('names the employee once, follows the latest tap, and asks for nobody twice', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const { chart, onItemTapHead, onItemTapSliderOrgCurrent } = await open();
  expect(chart().peers.filter(node => node.EmployeeID === '10005')).toHaveLength(1);
  // Both taps start before either reply is in. The second aborts the first, so the peer wins and
  // not the head.
  await Promise.all([onItemTapHead(chart().head!), onItemTapSliderOrgCurrent(chart().peers[1]!)]);
  expect(chart().own.EmployeeID).toBe('10002');

  const asked = office.sent(handler).length;
  // The reopened screen starts from the employee again, not from the last place visited, and does
  // so without a request.
  expect((await open()).chart().own.EmployeeID).toBe('10005');
  expect(office.sent(handler)).toHaveLength(asked);
});

test('stays where it is after a failed move, and takes a second tap', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const { chart, onItemTapHead } = await open();
  office.switches.noNetwork = true;
  await onItemTapHead(chart().head!);
  expect(chart().own.EmployeeID).toBe('10005');
  office.switches.noNetwork = false;
  await onItemTapHead(chart().head!);
  // The new middle has no head, so it is its own only peer. The employee the move came from is
  // marked among the staff.
  expect(chart()).toMatchObject({ head: undefined, peers: [{ EmployeeID: '10001' }], selectedStaffId: '10005' });
});
