import { onTestFinished, afterEach, expect, it, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { setServerTexts, switchTable } from '@/texts';
import {
  alert,
  choose,
  confirm,
  onUpdateSkipped,
  openDialogs,
  popupFailedToConnect,
  popupUpdateVersion,
  fnUpgradeVersion,
  showErrorDetail,
  showOutcome,
  showSystemMessage,
} from './dialogs';
import { closePopups, closeTopPopup, openPopups } from './popups';

afterEach(() => closePopups());
const top = () => openDialogs.at(-1)!;

it('Back closes the dialog on top, which counts as cancelled', async () => {
  const first = confirm('First?');
  const second = confirm('Second?');
  closeTopPopup();
  expect(await second).toBe(false);
  expect(openDialogs).toHaveLength(1);
  top().settle(1);
  expect(await first).toBe(true);
  expect(openPopups).toHaveLength(0);
});

it('Back closes a message before the sheets below it, choices included', () => {
  void showSystemMessage('E', 'a');
  void choose([{ value: 'b', text: 'B' }]);
  const kinds = () => openDialogs.map(({ content }) => content.kind);
  closeTopPopup();
  expect(kinds()).toEqual(['choice']);
  closeTopPopup();
  expect(kinds()).toEqual([]);
});

it('the way to the sign-in screen settles every dialog', async () => {
  const all = Promise.all([showSystemMessage('E', 'a'), alert('b'), popupFailedToConnect('c')]);
  closePopups();
  expect(await all).toEqual([undefined, undefined, false]);
});

it('an alert has the buttons it is given, and Close without a list', () => {
  void alert('a');
  void alert('b', { buttons: [] });
  void alert('c', { buttons: ['One', 'Two'] });
  expect(openDialogs.map(({ content }) => content.kind === 'alert' && content.buttons.length)).toEqual([1, 0, 2]);
});

it('an outcome that asks resolves with what the user answers', async () => {
  const answer = showOutcome({ level: 'W', lines: [], ask: 'Sure?', id: '', details: [] });
  top().settle(1);
  expect(await answer).toBe(true);
});

it('a forced update has no way round, an offered one goes on when skipped', async () => {
  const skipped = vi.fn();
  const withdraw = onUpdateSkipped(skipped);
  AppRoot.VersionUpdate = 'F';
  const forced = popupUpdateVersion();
  void popupUpdateVersion();
  closeTopPopup();
  expect(openDialogs.map(({ content }) => content)).toEqual([{ kind: 'update' }]);
  await fnUpgradeVersion(false);
  await forced;

  AppRoot.VersionUpdate = 'Y';
  const offered = popupUpdateVersion();
  closeTopPopup();
  await offered;
  expect(skipped).toHaveBeenCalledTimes(2);
  withdraw();
});

it('looking at details leaves the order of the groups to whoever holds them', () => {
  const groups = ['Warning', 'Error'].map(MessageTypeText => ({
    MessageTypeText,
    ErrorListDetail: [{ EffectiveDate: '', ErrorDetailMessage: MessageTypeText }],
  }));
  void showErrorDetail([{ ErrorListID: '1', ErrorListMessage: null, HasMessage: true, MessageListType: groups }]);
  expect(groups.map(group => group.MessageTypeText)).toEqual(['Warning', 'Error']);
  expect(top().content).toMatchObject({ details: [{ type: 'W' }, { type: 'E' }] });
});

it('an offered update that turns out to be forced loses its way round', () => {
  AppRoot.VersionUpdate = '';
  void popupUpdateVersion();
  AppRoot.VersionUpdate = 'F';
  closePopups();
  expect(openDialogs).toHaveLength(1);
  openDialogs[0]!.settle();
});

it('the buttons of a question stay in Thai when the company words them in English only', async () => {
  AppRoot.Lang = 'th-TH';
  await switchTable('th-TH');
  setServerTexts(new Map(['OK', 'Cancel'].map(key => [key, new Map([['en-US', 'English']])])));
  onTestFinished(async () => {
    AppRoot.Lang = 'en-US';
    setServerTexts(new Map());
    await switchTable('en-US');
  });
  void confirm('?');
  expect(openDialogs.at(-1)!.content).toMatchObject({ buttons: [{ text: 'ยกเลิก' }, { text: 'ตกลง' }] });
});
