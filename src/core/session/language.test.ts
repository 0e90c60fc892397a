/*
 * Runs the language switch and the loading of the company's texts against a simulated back office.
 * The switch is judged by what was sent, what `AppRoot` and the settings hold afterwards and which
 * dialog opens. The tests share module state, so each one starts from closed popups and English.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { builtInText, resourceText } from '@/texts';
import { connectOffice } from '../../../tests/unit/office';
import { openDialogs } from '../screens/dialogs';
import { changeLanguage, showLanguage } from './language';
import { closePopups } from '../screens/popups';
import { getResourceKey } from '../office/serverTexts';
import { fnSQLExecute } from '../known/settings';

const handler = 'K5/syshandler/MMShandler.ashx';

// The refusal test reads `openDialogs[0]`, so a dialog left over from an earlier case would be
// taken for its own.
beforeEach(async () => {
  closePopups();
  await showLanguage('en-US');
});

test.each([
  ['th-TH', '1', { IsLocal: true, IsAlternateCalendar: true }],
  ['ms-MY', '0', { IsLocal: false, IsAlternateCalendar: false }],
])(
  'a switch to %s tells the back office whether it is local, and is remembered',
  async (culture, isLocal, expected) => {
    const office = await connectOffice({ signedInAs: 'employee' });
    expect(await changeLanguage(culture)).toBe(true);
    expect(AppRoot).toMatchObject({ Lang: culture, ...expected });
    expect(office.sent(handler)[0]!.field('IsLocal')).toBe(isLocal);
    expect(await fnSQLExecute.get('LanguageSelected')).toBe(culture);
  },
);

// An empty `msg` and a reply without `data` both lead to the general text, since there is no
// wording from the back office to show.
test.each([
  [{ data: { cmd: 'err', msg: 'Not today.' } }, 'Not today.'],
  [{ data: { error: true, msg: '' } }, 'Failed to change language.'],
  [{}, 'Failed to change language.'],
])('after the refusal %j everything stays in the old language', async (reply, text) => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer(handler, () => reply);
  const before = builtInText('Language');
  expect(await changeLanguage('th-TH')).toBe(false);
  expect(AppRoot.Lang).toBe('en-US');
  expect(builtInText('Language')).toBe(before);
  expect(openDialogs[0]?.content).toMatchObject({ level: 'E', lines: [text] });
});

test('the choice among the preferences waits as long as other commands', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  // The answer takes 30 seconds of fake time, so a shorter time limit on this command would make
  // the switch fail.
  office.switches.delay = 30_000;
  const choosing = changeLanguage('th-TH');
  await vi.advanceTimersByTimeAsync(31_000);
  expect([await choosing, AppRoot.Lang]).toEqual([true, 'th-TH']);
});

test("the company's wording survives a failed request, and the latest answer counts", async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const answer = (text: string, delay = 0) =>
    office.answer('Handler/GetResourceKey.ashx', async () => {
      await new Promise(resolve => setTimeout(resolve, delay));
      return [
        { SC31_ResourceKey: 'Total', Languages: [{ SC31_CultureName: 'en-US', SC31_Description: text }] },
        { SC31_ResourceKey: 'None' },
      ];
    });
  answer('slow', 50);
  const slow = getResourceKey();
  // Lets the first request pick up the slow answer before it is replaced. The second reply then
  // arrives first, and the slow one, due after 50 ms, must not overwrite it.
  await new Promise(resolve => setTimeout(resolve, 10));
  answer('quick');
  await Promise.all([slow, getResourceKey()]);
  expect(resourceText('Total')).toBe('quick');
  office.switches.noNetwork = true;
  await getResourceKey();
  expect(resourceText('Total')).toBe('quick');
  // This entry came without `Languages`, so its key serves as the text.
  expect(resourceText('None')).toBe('None');
});
