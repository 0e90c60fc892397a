/*
 * Tests the document viewer and its handover from my documents: the order in which sessions end
 * and lists load, the title, the check for a missing file, and the change of employee. `passGate`
 * comes before the tests that load documents. Since leaving a screen ends its session in the
 * background, the tests wait for `sessionEnded` before they compare calls or keys.
 */
import { connectOffice } from '../../../../tests/unit/office';
import { passGate } from '../../../../tests/unit/payrollControllers';
import { picked, untilLoaded, visit } from '../../../../tests/unit/screens';
import { expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { navigatorPath } from '@/controls/downloadPassword/staticReport';
import { sessionEnded } from '@/core/session/secondPassword';
import { CtrlDocumentViewer } from './CtrlDocumentViewer';
import { CtrlMyDocument } from './CtrlMyDocument';

const certificates = { screenCode: 'EPY0000030', ReportType: 'YearEnd' };

test('my documents has ended its session before the viewer of a tile asks, and a newer key outlives that', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  await passGate();
  office.switches.documentTiles = true;
  const documents = visit(CtrlMyDocument);
  await untilLoaded(documents.list);
  const tile = documents.tileGroups.value[0]!.tiles[0]!;
  // The viewer is opened straight after leaving, without waiting, so its own load has to hold back
  // until the old session has ended.
  documents.leave();
  const viewer = visit(() => CtrlDocumentViewer(tile));
  await untilLoaded(viewer.list);
  expect(viewer.ListDocumentSource.value).toHaveLength(2);
  viewer.leave();
  await sessionEnded();
  const asked = office.sent(navigatorPath).map(call => ['Mode', 'DOCTYPE', 'PASSKEY'].map(name => call.field(name)));
  // The single call has an empty key, so the old one was gone before the list was asked for.
  // Leaving the viewer adds no second call to this path.
  expect(asked).toEqual([['Get', 'SALARY', '']]);

  await passGate();
  visit(CtrlMyDocument).leave();
  // The key is set while the ending is still under way, which must clear only the key it began
  // with.
  AppRoot.Passkey = 'newer';
  await sessionEnded();
  expect(AppRoot.Passkey).toBe('newer');
});

test("the line breaks in a menu's name stay out of the title", async () => {
  await connectOffice({ signedInAs: 'employee' });
  const viewer = visit(() => CtrlDocumentViewer({ ...certificates, DocumentName: 'Tax<br>certificate' }));
  expect(viewer.MenuDescription).toBe('Tax certificate');
});

// 0 and null are answers that say no. A reply without the field, or a failed call, says nothing
// about the file, so the document stays available.
test.each([
  [{ isFileExists: 0 }, true],
  [{ isFileExists: null }, true],
  [{}, false],
  [new Response('', { status: 500 }), false],
])('after the check %j a file counts as missing: %s', async (reply, isMissing) => {
  const office = await connectOffice({ signedInAs: 'employee' });
  await passGate();
  office.answer('K5/SysHandler/MobilePaySlip.ashx', () => reply);
  const screen = visit(() => CtrlDocumentViewer(certificates));
  await untilLoaded(screen.list);
  await vi.waitUntil(() => !screen.isChecking.value);
  expect(screen.isFileNotExists.value).toBe(isMissing);
});

test("another employee's list starts at its first document, whose file is checked", async () => {
  const office = await connectOffice({ signedInAs: 'admin' });
  await passGate();
  const screen = visit(() => CtrlDocumentViewer(certificates));
  await untilLoaded(screen.list);
  // The third document has no file. Without this the final false would not show that the check ran
  // again for the new choice.
  screen.ListDocumentValue.value = '2';
  await vi.waitUntil(() => screen.isFileNotExists.value);
  screen.accEmpID.value = picked('10010');
  await untilLoaded(screen.list);
  await vi.waitUntil(() => !screen.isChecking.value);
  expect([screen.ListDocumentValue.value, screen.isFileNotExists.value]).toEqual(['0', false]);
  expect(office.sent('MobilePaySlip.ashx').at(-1)!.field('EmployeeID')).toBe('10010');
});
