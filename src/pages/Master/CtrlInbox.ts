/*
 * Loads the user's messages page by page and sends what the user does with them. Rows get real
 * booleans on arrival, and reading, pinning and deleting share one command that carries a
 * message's whole state. Actions from the list go through `list.act`, with a change to the rows
 * where one is known beforehand. Opening a message takes another way: it is marked as read in the
 * background while its link is followed, and `currPopupContent` receives it when the link leads
 * nowhere.
 */
import { computed, shallowRef } from 'vue';
import { RequestFailure } from '@/core/office/backOffice';
import { isFileLink } from '@/core/files/fileLinks';
import { storedFileAddress } from '@/core/files/files';
import { pictureAddress, resolveAddress } from '@/core/known/markup';
import { getNotificationAmount } from '@/core/session/notificationCounts';
import { isFailure, type MessageList } from '@/core/values/outcome';
import type { StateParams } from '@/core/screens/states';
import { flagOf, listOf, numberOf, type Present } from '@/core/values/replies';
import { listOutcomeOf } from '@/requests/lists/listOutcome';
import { usePagedList } from '@/requests/lists/pagedList';
import type { ListRow } from '@/requests/lists/row';
import { openVisit } from '@/requests/lists/visits';
import { askPage, postCommand } from '@/requests/lists/wire';
import type { Pictured } from '@/shell/linkPicture';
import { followLink, type Link } from '@/shell/links';
import { resourceText } from '@/texts';

/**
 * A message as the reply has it. `Unread` and `PIN` may still be text such as "False" or "0" at
 * this point, so they are not to be tested directly before `ask` has converted them.
 */
type SentMessage = ListRow &
  Pictured &
  Present<{
    Title: string;
    /** Markup. */
    Description: string;
    NotifiedDate: string;
    CreatedDate: string;
    Unread: boolean;
    PIN: boolean;
    /** "LINK", "LINKNEWTAB", "MENU" or "POPUP". */
    OptionsType: string;
    /** An address, a menu's code, or the code or address of a picture. */
    OptionsValue: string;
    DynamicValue: string;
    AdditionalParams: string;
    ReferenceType: string;
    ReferenceCode: string;
  }>;

/** One message to the user, and where it leads. */
export type ESSInboxItem = SentMessage & { Unread: boolean; PIN: boolean };

/**
 * The count lies apart from the messages, in the first record of `TableInbox`.
 */
type InboxReply = Present<{ TableInbox: { TotalALL: number }[]; InboxList: SentMessage[] }>;

type Deed = 'read' | 'pin' | 'delete';

/**
 * These names match the keys of the records built in `send`; a change to one needs the other.
 */
const command = { mode: 'SetListInboxMobile', fields: ['IsPin', 'IsDelete', 'IsRead', 'TransactionID'] };

/**
 * States all three flags for each message, with only the deed's own flag changed. Pinning a
 * message that is read and unpinned sends `IsPin` true, `IsRead` true and `IsDelete` false;
 * leaving out the others' present values would lose them. In the reply, `{ ErrorList: null }`
 * gains an empty `Summary`, while a reply with no members goes back untouched.
 */
async function send(messages: readonly ESSInboxItem[], deed: Deed): Promise<MessageList> {
  const reply = await postCommand(
    command,
    messages.map(({ TransactionID, PIN, Unread }) => ({
      TransactionID,
      IsPin: deed === 'pin' ? !PIN : PIN,
      IsRead: deed === 'read' || !Unread,
      IsDelete: deed === 'delete',
    })),
  );
  // Here a record without any message is a yes, too; `data` is how a session refuses.
  return Object.keys(reply).length && !('data' in reply) ? { Summary: null, ...reply } : reply;
}

function linkOf(message: ESSInboxItem): Link {
  const {
    Title,
    OptionsType: Type,
    OptionsValue,
    DynamicValue,
    AdditionalParams,
    ReferenceType,
    ReferenceCode,
  } = message;
  // LINKNEWTAB matches too, in any case of letters. Only a stored file or an address that resolves
  // to http or https counts as a page; for `mailto:` the `Link` stays null, though `Value` still
  // carries it.
  const isPage =
    /^LINK/i.test(Type ?? '') && (isFileLink(OptionsValue ?? '') || /^https?:/i.test(resolveAddress(OptionsValue)));
  return {
    Title,
    Type,
    Link: isPage ? OptionsValue : null,
    Value: OptionsValue,
    DynamicValue,
    AdditionalParams,
    ReferenceType,
    ReferenceCode,
    fNotification: true,
  };
}

/** The picture of a message that is shown itself; empty when it has none. */
export function GetImageAnnouncement({ Img, PictureContent, OptionsValue, isImgURL }: ESSInboxItem): string {
  // `OptionsValue` alone proves no picture, since it can also be a menu's code or a link.
  if (!Img && !PictureContent) return '';
  // An address is used as it is, before any file code is considered; otherwise it would be taken
  // for the code of a stored file.
  if (flagOf(isImgURL) && OptionsValue) return pictureAddress(OptionsValue);
  const fileCode = PictureContent || OptionsValue;
  return fileCode ? storedFileAddress(fileCode, 'VIEW') : '';
}

/** What the company has written to the user. */
export function CtrlInbox(params: StateParams = {}) {
  const visit = openVisit(params);
  const list = usePagedList<ESSInboxItem>({
    visit,
    isQuiet: true,
    async ask(keys, signal) {
      const { TableInbox, InboxList } = await askPage<InboxReply>({ mode: 'GetListInboxMobile', ...keys }, signal);
      const totals = listOf(TableInbox)[0];
      // Converted once here, because the code below tests and negates both flags as booleans.
      const rows = listOf(InboxList).map(row => ({ ...row, Unread: flagOf(row.Unread), PIN: flagOf(row.PIN) }));
      // An empty inbox may come without a count.
      if (!totals && (rows.length || InboxList === undefined)) throw new RequestFailure('reply', 200);
      return { rows, total: numberOf(totals?.TotalALL) };
    },
  });
  const { menuDescription = resourceText('Inbox'), subMenuDescription = '' } = visit.params;

  /** The message that is shown itself. */
  const currPopupContent = shallowRef<ESSInboxItem | null>(null);

  /** Opening a message reads it. Nobody waits for that, and one that stays unread needs no word. */
  async function markRead(message: ESSInboxItem): Promise<void> {
    // A lost connection and a refusal end the same way: the row stays unread and no message
    // appears.
    const reply = await send([message], 'read').catch(() => null);
    if (!reply || isFailure(listOutcomeOf(reply))) return;
    // The row changes before the reload, so it need not wait for the new list, which also brings
    // what has arrived since.
    list.replace(message, { ...message, Unread: false });
    void getNotificationAmount();
    await list.reload();
  }

  // Fixes the deed first and takes the messages later. `change` has to agree with what `send` asks
  // for, as with the negated `PIN` in both; a delete passes none.
  const act = (deed: Deed, change?: (message: ESSInboxItem) => ESSInboxItem) => (messages: readonly ESSInboxItem[]) =>
    list.act(messages, () => send(messages, deed), change);

  return {
    ...list,
    title: menuDescription,
    subtitle: subMenuDescription,
    selectedToRead: computed(() => [...list.selected].filter(message => message.Unread)),
    currPopupContent,
    readMessages: act('read', message => ({ ...message, Unread: false })),
    pinMessage: act('pin', message => ({ ...message, PIN: !message.PIN })),
    deleteMessage: act('delete'),

    async readMessage(message: ESSInboxItem): Promise<void> {
      // Not awaited, so that a slow office does not hold up the link. A message already read sends
      // nothing.
      if (message.Unread) void markRead(message);
      await followLink(linkOf(message), () => (currPopupContent.value = message));
    },
  };
}
