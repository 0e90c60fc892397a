import { reactive } from 'vue';
import { RequestFailure, post, postUnread, type Fields } from '@/core/office/backOffice';
import { millisecondsNow } from '@/core/office/commonFields';
import { isAnswerLost, showCommandFailure } from '@/core/screens/commandFailure';
import { flagOf, listOf, textOf, type Present, type Sent } from '@/core/values/replies';
import { catchUp, failureOf } from '@/requests/shown';
import type { Pictured } from '@/shell/linkPicture';
import { canOpenMenu, followLink, type LinkItem } from '@/shell/links';
import { wording } from '@/texts/wording';
import { useWidgetLoad } from './cache';

interface Marks {
  /** Comes up by itself, once. */
  AutoPopup: boolean;
  /** Pinned by the company; the user may take the pin off for himself. */
  ForcePin: boolean;
  UserUnpin: boolean;
  /** Saved by the user. */
  Fav: boolean;
}

export interface AnnouncementItem extends LinkItem, Pictured, Marks {
  ID: string;
  Detail?: Sent<string>;
}

const readAnnouncement = (sent: Present<AnnouncementItem>): AnnouncementItem => ({
  ...sent,
  ID: textOf(sent.ID),
  AutoPopup: flagOf(sent.AutoPopup),
  ForcePin: flagOf(sent.ForcePin),
  UserUnpin: flagOf(sent.UserUnpin),
  Fav: flagOf(sent.Fav),
});

const handler = 'K5/SysView/AnnounceHandler.ashx';
const common = (): Fields => ({ Date: millisecondsNow(), Mode: 'MB' });

async function askList(fields: Fields, signal?: AbortSignal): Promise<AnnouncementItem[]> {
  const reply = await post<Sent<AnnouncementItem[]>>(
    handler,
    { ...common(), IncludeSave: true, ...fields },
    { signal },
  );
  // Marks change while they are shown.
  return reactive(listOf(reply).map(readAnnouncement));
}

/** What home shows of the announcements; while there are none, each visit asks anew. */
export const useAnnouncements = (isWanted: () => boolean) =>
  useWidgetLoad('Announce', isWanted, async signal => {
    const list = await askList({ method: '', MBmethod: 'FirstAnnce' }, signal);
    if (!list.length) throw new RequestFailure('reply', 200, 'Nothing is announced');
    return list;
  });

const marksOf = ({ Fav, UserUnpin }: AnnouncementItem) => ({ Fav, UserUnpin });

/** The whole list. What home shows already stays the same item, so that a mark changes in both places. */
export async function askAllAnnouncements(
  known: readonly AnnouncementItem[],
  signal?: AbortSignal,
): Promise<AnnouncementItem[]> {
  const before = new Map(known.map(item => [item, marksOf(item)]));
  const all = await askList({ GetAll: true }, signal);
  return all.map(item => {
    const same = known.find(({ ID }) => ID === item.ID);
    if (!same) return item;
    // A mark that the user has changed since the question is newer than the answer.
    const isNewer = JSON.stringify(marksOf(same)) !== JSON.stringify(before.get(same));
    return Object.assign(same, item, { AutoPopup: same.AutoPopup }, isNewer && marksOf(same));
  });
}

const commands = {
  Fav: { on: 'AddFavAnnounce', off: 'DelFavAnnounce' },
  UserUnpin: { on: 'AddFavAnnounceUnpin', off: 'DelFavAnnounceUnpin' },
};

const failed = () =>
  wording({
    en: 'This could not be saved. Please try again.',
    th: 'บันทึกไม่สำเร็จ กรุณาลองอีกครั้ง',
    ms: 'Ini tidak dapat disimpan. Sila cuba lagi.',
    my: 'မသိမ်းဆည်းနိုင်ပါ။ ထပ်စမ်းကြည့်ပါ။',
  });

const command = (method: string, id: string) => postUnread(handler, { ...common(), method, id });

const underWay = new Set<string>();

/**
 * Saves an announcement or takes its pin off, and back. The mark changes at once, and changes back when the back office
 * has not taken it.
 */
export async function toggleMark(item: AnnouncementItem, mark: keyof typeof commands): Promise<void> {
  const key = `${mark} ${item.ID}`;
  if (underWay.has(key)) return;
  const isOn = !item[mark];
  underWay.add(key);
  item[mark] = isOn;
  try {
    await command(commands[mark][isOn ? 'on' : 'off'], item.ID);
  } catch (failure) {
    item[mark] = !isOn;
    const isLost = isAnswerLost(failure);
    if (isLost) void catchUp({ reload: () => failureOf(askAllAnnouncements([item])) });
    await showCommandFailure(failure, isLost ? {} : { what: failed() });
  } finally {
    underWay.delete(key);
  }
}

/** The user has closed the popup; `lastId` is the last announcement that came up by itself, if any did. */
export function tellSeen(lastId: string): void {
  void command('UpdateLastSeqAnnounce', lastId).catch(() => undefined);
}

const typeOf = ({ Type }: LinkItem) => textOf(Type).toUpperCase();

/** A tap on a card. A connected system opens from within the announcement only. */
export function openAnnouncement(item: AnnouncementItem, showPopup: () => unknown): unknown {
  return typeOf(item) === 'APPINTEG' ? showPopup() : followLink(item, showPopup);
}

export const isShowJoinHere = (item: AnnouncementItem) => (typeOf(item) === 'MENU' ? canOpenMenu(item) : !!item.Link);

/** The link within the announcement. */
export function joinHere(item: AnnouncementItem): unknown {
  return followLink(typeOf(item) === 'POPUP' ? { ...item, Type: 'LINK' } : item, () => undefined);
}
