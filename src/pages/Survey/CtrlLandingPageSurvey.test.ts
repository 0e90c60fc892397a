/*
 * Opens the survey landing page against a test office and checks the tab it starts on, its cards
 * and its load state. Most tests fix a single reply through `open`. The last one uses the office's
 * own data to switch employees.
 */
import { expect, test } from 'vitest';
import { connectOffice } from '../../../tests/unit/office';
import { readDialog, untilLoaded, visit } from '../../../tests/unit/screens';
import { surveyHandler } from '../../../tests/unit/surveys';
import { CtrlLandingPageSurvey } from './CtrlLandingPageSurvey';

/**
 * The reply is set before the screen is visited, since the visit starts the load.
 */
async function open(reply: object, TabName?: string) {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer(surveyHandler, () => reply);
  const screen = visit(() => CtrlLandingPageSurvey({ TabName }));
  await untilLoaded(screen.loaded);
  return screen;
}

// Null counts as the new tab, and true does not move a visitor who came for the history. Only a
// sent "no", here 0 or "False", switches to it.
test.each([
  [undefined, null, 'new'],
  ['history', true, 'history'],
  ['new', 0, 'history'],
  ['new', 'False', 'history'],
])('from the tab %s, with IsSelectedNewTab %s, it opens on %s', async (TabName, IsSelectedNewTab, tab) => {
  const screen = await open({ Success: true, Data: { IsSelectedNewTab, New: null } }, TabName);
  expect([screen.tabSelected.value, screen.cards.value]).toEqual([tab, []]);
});

test('the company may word a tab', async () => {
  const Resource = [{ ResourceKey: 'SurveyTabHistory', Description: 'Done' }];
  const { lstTab } = await open({ Success: true, Data: { Resource } });
  expect(lstTab.value.map(({ html }) => html)).toEqual(['New', 'Done']);
});

test('where nobody is asked anything, the list is empty', async () => {
  const { loaded, cards } = await open({ Success: true, Data: null });
  expect([loaded.state.value, cards.value]).toEqual(['ready', []]);
});

test('a refusal is said, and is no empty list', async () => {
  const { loaded } = await open({ Success: false, Data: { New: [{}] }, Messages: { Type: 'W', Description: 'Later' } });
  await readDialog('Later');
  expect(loaded.state.value).toBe('failed');
  // Without Success the reply counts as a refusal, even though its data could be read.
  const silent = await open({ Data: { New: [] } });
  expect(silent.loaded.state.value).toBe('failed');
});

test('another employee has cards of their own, and the same one is not asked for again', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const { employeeId } = office.company.user('employee')!;
  const screen = visit(CtrlLandingPageSurvey);
  await untilLoaded(screen.loaded);
  screen.accEmpID.value = employeeId;
  // The former cards go as soon as the employee changes, before the new reply is in.
  expect(screen.cards.value).toEqual([]);
  await untilLoaded(screen.loaded);
  // The same employee in the form of a picked list gives the same id, so the state stays ready and
  // no load begins.
  screen.accEmpID.value = JSON.stringify([{ Code: employeeId, Desc: 'Again' }]);
  expect(screen.loaded.state.value).toBe('ready');
  const { body } = office.sent(surveyHandler).at(-1)!;
  expect(body).toMatchObject({ IsMobile: true, ScreenCode: 'SURVEY0001', EmployeeID: employeeId });
  expect(body.Date).toMatch(/^\d{1,3}$/);
});
