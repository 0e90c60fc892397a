/*
 * Runs the inbox list against a simulated office, signed in as a manager, and checks both what the
 * list shows and what it sends. The list tests start from `openInbox`, which hands back the office
 * together with a list that is ready; `posted` then looks at the command sent last. Failures and
 * unusual replies come from switching the network off or from answering the path by hand. The two
 * tests at the end need no list: one calls the picture function directly, the other mounts a
 * single message.
 */
import { createApp } from 'vue';
import { expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { environmentUrl } from '@/core/known/company';
import { closePopups } from '@/core/screens/popups';
import { requestStore } from '@sandbox/company/requests';
import { openList } from '../../../tests/unit/lists';
import { connectOffice, type Office } from '../../../tests/unit/office';
import { CtrlInbox, GetImageAnnouncement, type ESSInboxItem } from './CtrlInbox';
import InboxMessage from './InboxMessage.vue';

const path = 'K5/SysHandler/MobileESSApproval.ashx';
/**
 * Takes the latest command, so that those sent earlier in the same test do not disturb. The field
 * is JSON text holding an array with one record for each message of the command.
 */
const posted = (office: Office) =>
  JSON.parse(
    office
      .sent(path)
      .findLast(call => call.field('mode') === 'SetListInboxMobile')!
      .field('param'),
  );

/**
 * The extra notes are stored before the list opens, so its first load already counts them. Five
 * messages are there without them: 20 more make 25.
 */
async function openInbox(more = 0) {
  const office = await connectOffice({ signedInAs: 'manager' });
  const requests = requestStore(office);
  for (let number = 0; number < more; number++) requests.notify('manager', [`Note ${number}`, ''], ['', '']);
  const { list } = await openList('goTabMenu.inbox', CtrlInbox);
  await vi.waitFor(() => expect(list.state.value).toBe('ready'));
  return { office, list };
}

test('pages end when all messages are there', async () => {
  const { list } = await openInbox(20);
  await list.loadMore();
  // One more page is not enough for the 25 messages, the next one is. `hasMore` has to turn false
  // together with the last row, not one empty page later.
  expect(list.hasMore.value).toBe(true);
  await list.loadMore();
  expect([list.rows.value.length, list.hasMore.value]).toEqual([25, false]);
});

test('a message read far down the list keeps its place', async () => {
  const { list } = await openInbox(20);
  await list.loadMore();
  const before = list.rows.value.map(({ TransactionID }) => TransactionID);
  // Two pages hold fewer than 25 rows, so with pages of equal size the first has at most 12, and
  // row 15 comes from a later one. A refresh that brought back only the first page would lose it.
  await list.readMessages([list.rows.value[15]!]);
  expect(list.rows.value.map(({ TransactionID }) => TransactionID)).toEqual(before);
  expect(list.rows.value[15]!.Unread).toBe(false);
});

test('each action is about its own messages, whatever failed before', async () => {
  const { office, list } = await openInbox();
  const [first, second, third] = list.rows.value;
  // The read of the first message fails here, and its popup is put away before the network
  // returns. The delete that follows must carry the second message alone.
  office.switches.noNetwork = true;
  await list.readMessages([first!]);
  closePopups();
  office.switches.noNetwork = false;

  await list.deleteMessage([second!]);
  // A command carries the whole state of a message: `IsRead` is false because the second one is
  // still unread, not because the delete changes it.
  expect(posted(office)).toEqual([
    { IsPin: false, IsDelete: true, IsRead: false, TransactionID: second!.TransactionID },
  ]);
  expect([list.rows.value.length, list.total.value]).toEqual([4, 4]);
  await list.pinMessage([third!]);
  expect(list.rows.value[0]).toMatchObject({ TransactionID: third!.TransactionID, PIN: true, Unread: true });
  // Pinning is a toggle. The message now has `PIN` true, so the same call sends `IsPin` false.
  await list.pinMessage([list.rows.value[0]!]);
  expect(posted(office)[0].IsPin).toBe(false);

  list.selectRows(true);
  list.selectAll(true);
  // Four of five are left after the delete, and all are unread, the first one included, since its
  // read never got through.
  expect(list.selectedToRead.value).toHaveLength(4);
  await list.readMessages([...list.selected]);
  expect(list.rows.value.some(message => message.Unread)).toBe(false);
  await vi.waitFor(() => expect(AppRoot.notificationAmount.notiAmountInbox).toBe(4));
});

test('a reply without any message is a yes: the selection ends, and list and counts are asked for again', async () => {
  const { office, list } = await openInbox();
  // Flags come as text here, and the list holds a null beside the message. Further down the row
  // must have real booleans, and the null must be gone.
  const message = { TransactionID: 7, Title: 'Sent since', Description: null, Unread: 'False', PIN: '0' };
  office.answer(path, call =>
    call.field('mode') === 'SetListInboxMobile'
      ? { ErrorList: null }
      : { TableInbox: [{ TotalALL: '1' }], InboxList: [message, null] },
  );
  // Taken before the command, so that only a request for the counts made after it lets the test
  // pass.
  const counts = office.sent('Notification.ashx').length;
  list.selectRows(true);
  list.selectAll(true);
  await list.readMessages([...list.selected]);
  expect(list.isSelecting.value).toBe(false);
  expect(list.rows.value).toEqual([{ ...message, Unread: false, PIN: false }]);
  await vi.waitFor(() => expect(office.sent('Notification.ashx').length).toBeGreaterThan(counts));
});

test('an inbox in which nothing lies may come without a count', async () => {
  const { office, list } = await openInbox();
  // No count and no rows are accepted because `InboxList` itself is there. Without that member the
  // same reply would be a failure.
  office.answer(path, () => ({ TableInbox: [], InboxList: [] }));
  await list.reload();
  expect([list.state.value, list.rows.value]).toEqual(['ready', []]);
});

test('opening a message reads it, and shows it when it leads nowhere', async () => {
  const { office, list } = await openInbox();
  const parking = list.rows.value.find(({ Title }) => Title === 'Parking')!;
  // Arrives after the list has loaded. The sixth row can therefore appear only if reading the
  // message also reloads the list.
  requestStore(office).notify('manager', ['Meanwhile', ''], ['', '']);
  await list.readMessage(parking);
  // The popup holds the very object that was passed in, while the row in the list is replaced
  // later. That is why `Unread` is looked up in the rows again, and waited for.
  expect(list.currPopupContent.value).toBe(parking);
  await vi.waitFor(() => expect(list.rows.value.find(({ Title }) => Title === 'Parking')!.Unread).toBe(false));
  expect(posted(office)).toHaveLength(1);
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(6));

  // Neither mail nor anything else but pages.
  const letter = { ...parking, Unread: false, OptionsType: 'LINK', OptionsValue: 'mailto:all@lanternbay.example' };
  // The type begins with LINK, but a mail address is neither a file nor a web page, so the message
  // itself is shown.
  await list.readMessage(letter);
  expect(list.currPopupContent.value).toBe(letter);
});

test.each<[string, Partial<ESSInboxItem>, string]>([
  ['none', { OptionsValue: 'A' }, ''],
  [
    'an address',
    { Img: 'x', isImgURL: true, OptionsValue: 'https://pictures.example/a.png', PictureContent: 'B' },
    'https://pictures.example/a.png',
  ],
  [
    'the large one',
    { Img: 'x', OptionsValue: 'A', PictureContent: 'B' },
    'Handler/FileUploadService.ashx?Mode=VIEW&fileCode=B',
  ],
  ['the only one', { Img: 'x', OptionsValue: 'A' }, 'Handler/FileUploadService.ashx?Mode=VIEW&fileCode=A'],
])('the picture of a message: %s', (_, message, expected) => {
  // The environment's address is cut off to compare only the rest. In the first case
  // `OptionsValue` alone makes no picture; in the third, B from `PictureContent` goes before A.
  expect(GetImageAnnouncement({ Unread: false, PIN: false, ...message }).replace(environmentUrl(), '')).toBe(expected);
});

test('a message that was sent at no date shows when it was written', () => {
  // The milliseconds count back from 1970 to the first day of the year 1, which is taken as no
  // date. `CreatedDate` steps in and is shown as 05.03.2024.
  const message = { Title: 'Canteen', NotifiedDate: '/Date(-62135596800000)/', CreatedDate: '2024-03-05' };
  const page = document.createElement('div');
  createApp(InboxMessage, { message, selecting: false, selected: false }).mount(page);
  expect(page.querySelector('.inbox-date')?.textContent).toBe('05.03.2024');
});
