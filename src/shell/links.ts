import { AppRoot } from '@/AppRoot';
import { postTo } from '@/core/office/backOffice';
import { showConnectionFailure } from '@/core/screens/connection';
import { fileCodeOf, isFileLink } from '@/core/files/fileLinks';
import { downloadFileCode } from '@/core/files/files';
import { isBackOfficeAddress } from '@/core/known/company';
import { linkAddress, resolveAddress, signsIn, writtenAddress } from '@/core/known/markup';
import { goto } from '@/core/screens/navigation';
import { registerPopup } from '@/core/screens/popups';
import type { StateName, StateParams } from '@/core/screens/states';
import { whileLoading } from '@/core/screens/overlays';
import { doubtSession } from '@/core/session/sessionCookies';
import { openInTab } from '@/core/screens/browserTab';
import { hasFSSID } from '@/core/office/sessionId';
import { flagOf, textOf, type Present, type Sent } from '@/core/values/replies';
import { isPhone } from '@/device/platform';
import { openSystemBrowser, openWindow, type AppWindow } from '@/device/windows';
import { wording } from '@/texts/wording';
import './menus';
import { firstLine } from './preview';

/** Where an announcement, an open-space card or an inbox message leads. */
export type LinkItem = Present<{
  Title: string;
  /** "MENU", "LINK", "LINKNEWTAB", "APPINTEG" or "POPUP", in any case; without one, a link is a page. */
  Type: string;
  /** A page or a stored file; "~/" stands for the back office. */
  Link: string;
  /** A menu code. */
  Value: string;
  /** The page that a menu's screen is to open. */
  DynamicValue: string;
  /** For a menu's screen. "UNIFORM" in it means the uniform survey, whose code stands beside it. */
  AdditionalParams: string;
  ReferenceType: string;
  ReferenceCode: string;
}>;

export type Link = LinkItem & {
  /** An inbox message: it names the survey's code by reference, screens are told where the user comes from, and pages get a window. */
  fNotification?: boolean;
};

/** Opens a page in a window above the app. The page closes it by going to an address made for that. */
export async function openPageWindow(address: string): Promise<void> {
  const page: Promise<AppWindow> = openWindow(address, {
    isForeign: !isBackOfficeAddress(address),
    address: reached => void (reached.includes('mobile/close') && close()),
    closed: () => end(),
    failed: isGone => void (isGone && unregister?.()),
  });
  function end(): void {
    unregister?.();
    // Its links may have led anywhere.
    doubtSession();
  }
  const close = () => {
    // The phone's word that it is gone comes late, or never when its user has closed it in the same moment.
    end();
    void page.then(opened => opened.close()).catch(() => undefined);
  };
  // On a phone it lies above the app, and would hide the screen to which a tapped push message leads.
  const unregister = isPhone() ? registerPopup({ kind: 'sheet', close }) : undefined;
  await page;
}

/** Opens the file, page, mail or telephone number behind a link; false when there is none. */
export async function openAddress(
  link: string | null | undefined,
  { title = '', inWindow = false } = {},
): Promise<boolean> {
  // A file is fetched by its code alone, however the link begins.
  const fileCode = isFileLink(link ?? '') && fileCodeOf(link);
  const address = linkAddress(link);
  if (fileCode) await downloadFileCode(fileCode);
  else if (!address) return false;
  else if (!/^http/i.test(address)) await openSystemBrowser(address);
  else if (inWindow) await openPageWindow(hasFSSID(address));
  else await goto('goTabMenu.pageViewer', { params: { title: firstLine(title), url: hasFSSID(address) } });
  return true;
}

/** A text such as "AdditionalParams=UNIFORM&ReferenceCode=U1", its names in any case and its values as written. */
function readParameters(text: string): Record<string, string | undefined> {
  const pairs = text.split('&').map(pair => /^([^=]*)=?(.*)$/s.exec(pair)!);
  return Object.fromEntries(pairs.map(([, name, value]) => [name!.trim().toLowerCase(), value]));
}

/** The code of the uniform survey that an item means; undefined when it means another menu. */
function surveyCodeOf({ AdditionalParams, fNotification, ReferenceType, ReferenceCode }: Link): string | undefined {
  if (fNotification) {
    if (AdditionalParams !== 'UNIFORM') return undefined;
    return (ReferenceType === 'SERVEYCODE' && ReferenceCode) || '';
  }
  const { additionalparams, referencecode } = readParameters(textOf(AdditionalParams));
  return (additionalparams?.toUpperCase() === 'UNIFORM' && referencecode) || undefined;
}

/** The screen behind a menu, with what the item adds for it; nothing when the user lacks the menu. */
function menuTarget(item: Link): { state: StateName; params: StateParams } | undefined {
  const { fNotification, DynamicValue, AdditionalParams: additionalParams } = item;
  const url = linkAddress(DynamicValue);
  const from = fNotification ? { fNotification } : {};
  const surveyCode = surveyCodeOf(item);
  if (surveyCode !== undefined && AppRoot.hMenuAccess.SURVEY0001) {
    return { state: 'goTabMenu.uniformSurvey', params: { params: { ...from, surveyCode } } };
  }
  const menu = AppRoot.hashAllMenuAccess[textOf(item.Value)];
  if (!menu?.state) return undefined;
  // A message adds its own to any menu, a card to the coupons alone.
  const added =
    fNotification || menu.menuCode === 'TBSPCP0001' ? { ...from, ...(url && { url }), additionalParams } : {};
  return { state: menu.state, params: { params: { ...menu.params.params, ...added } } };
}

export const canOpenMenu = (item: Link) => !!menuTarget(item);

async function openMenu(item: Link): Promise<boolean> {
  const target = menuTarget(item);
  if (target) await goto(target.state, target.params);
  return !!target;
}

/** A connected system tells at which address it lets the user in. */
async function openIntegration({ Link: link, Title }: Link): Promise<boolean> {
  const address = writtenAddress(link);
  if (!address || signsIn(address)) return false;
  try {
    const reply = await whileLoading(postTo<Sent<{ IsSucces: boolean; URL: string }>>(address, {}, { method: 'GET' }));
    const read = isBackOfficeAddress(address) ? resolveAddress : linkAddress;
    const entrance = flagOf(reply?.IsSucces) ? read(reply?.URL) : '';
    const open = wording({ en: 'Open', th: 'เปิด', ms: 'Buka', my: 'ဖွင့်ရန်' });
    if (entrance) await openInTab(entrance, firstLine(textOf(Title)), open);
  } catch (failure) {
    void showConnectionFailure(failure);
  }
  return true;
}

async function follow(item: Link): Promise<boolean> {
  switch (textOf(item.Type).toUpperCase()) {
    case 'MENU':
      return openMenu(item);
    case 'APPINTEG':
      return openIntegration(item);
    case 'LINK':
    case 'LINKNEWTAB':
    case '':
      return openAddress(item.Link, { title: textOf(item.Title), inWindow: item.fNotification });
    default:
      return false;
  }
}

/** Follows an item to its menu, page, file or survey. One that leads nowhere, or nowhere for this user, is shown itself. */
export async function followLink(item: Link, showPopup: () => unknown): Promise<void> {
  if (!(await follow(item))) await showPopup();
}
