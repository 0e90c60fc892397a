import { AppRoot } from '@/AppRoot';
import {
  addToGallery,
  beginningOf,
  deleteFile,
  downloadFile,
  downloadPinnedFile,
  fileExists,
  makeFolder,
  openFile,
  storagePath,
  writeFile,
} from '@/device/files';
import { HttpFailure } from '@/device/http';
import { deviceInfo, isPhone, platform } from '@/device/platform';
import { builtInText, resourceText, type TextKey } from '@/texts';
import { isPinned, post, RequestFailure } from '../office/backOffice';
import { environmentUrl, isBackOfficeAddress } from '../known/company';
import { checkInternetAccess, isExplained } from '../screens/connection';
import { showSystemMessage } from '../screens/dialogs';
import { getContentType, getFileType, isPictureType, safeFileName } from '../values/fileNames';
import { textOf, type Present, type Sent } from '../values/replies';
import { whileLoading } from '../screens/overlays';
import { afterPermissionAsked, checkPermission } from '../screens/permissions';
import { openInTab } from '../screens/browserTab';
import { hasFSSID, withQuery } from '../office/sessionId';

/** A stored file as the back office knows it. */
export interface FileDetail {
  FileCode: string;
  FileName: string;
  /** The extension, in any case. */
  FileType: string;
}

export const readFileDetail = ({ FileCode, FileName, FileType }: Present<FileDetail>): FileDetail => ({
  FileCode: textOf(FileCode),
  FileName: textOf(FileName),
  FileType: textOf(FileType),
});

export interface RemoteFile {
  address: string;
  name: string;
}

/** The name that a file is to be saved under; without one, its type and the time make it. */
type NamedFile = Partial<FileDetail>;

/** The folder, and on an iPhone the album, that the app keeps its files in. */
const appFolder = () => (AppRoot.AppConfig?.application === 'VeltroColleagues' ? 'VeltroColleagues' : 'Plenara');

/** Paths are addresses, in which a name stands escaped. */
const inFolder = (folder: string, name: string) => folder + encodeURIComponent(name);

/** Where saved files go. Rejects when there is no room for them. */
export async function savedFiles(): Promise<string> {
  const folder = `${await storagePath()}${appFolder()}/`;
  await makeFolder(folder);
  return folder;
}

const counter = /_\((\d)\)(?=\.|$)/;

function nextName(name: string): string {
  if (counter.test(name)) return name.replace(counter, (_, count) => `_(${Number(count) + 1})`);
  return name.replace(/(\.[^.]*)?$/, '_(0)$1');
}

/** Since version 11, Android keeps an app from writing over a file that an earlier installation left. */
async function freeName(folder: string, name: string): Promise<string> {
  if (platform() !== 'android' || parseFloat((await deviceInfo()).version ?? '') < 11) return name;
  let free = name;
  while (await fileExists(inFolder(folder, free))) free = nextName(free);
  return free;
}

/** Spreadsheets and letters of the older types are often written as pages, too. */
const mayBePage = (name: string) => /\.(x?html?|mht|xls|doc)$/i.test(name);
const mayBeRecord = (name: string) => /\.(txt|csv|json)$/i.test(name);

/**
 * In place of a file comes a page, a script, a record or nothing, with success, when the session is over, the file is
 * gone or something stands between.
 */
async function refuseOther(path: string): Promise<void> {
  const beginning = await beginningOf(path, 200).catch(() => 'unknown');
  const isPage = /^\s*<(!doctype html|html|script)\b/i.test(beginning) && !mayBePage(path);
  const isRecord = /^\s*(\{\s*["}]|\[\s*["{\]])/.test(beginning) && !mayBeRecord(path);
  if (beginning && !isPage && !isRecord) return;
  await deleteFile(path);
  throw new RequestFailure('reply', 200);
}

async function download(address: string, path: string, pinned: boolean): Promise<void> {
  const marked = /IsMobile/i.test(address) ? address : withQuery(address, 'IsMobile=1');
  const ownCookies = AppRoot.Cookie && isBackOfficeAddress(address);
  await (pinned ? downloadPinnedFile : downloadFile)(
    hasFSSID(marked),
    path,
    ownCookies ? { Cookie: AppRoot.Cookie } : {},
  );
  await refuseOther(path);
}

/** Does what `saveFile` does, under a name that is safe already. */
async function saveAs(
  content: Blob | string,
  name: string,
  pinned = typeof content === 'string' && isPinned(content),
): Promise<string> {
  const path = inFolder(await savedFiles(), name);
  await (typeof content === 'string' ? download(content, path, pinned) : writeFile(path, content));
  // An iPhone's album takes nothing but pictures, and would ask for its permission first.
  if (platform() === 'android' || isPictureType(getFileType(name)))
    await addToGallery(path, appFolder()).catch(() => undefined);
  return path;
}

/**
 * Saves a file, or what an address leads to, among the app's own on the phone, in place of one of that name, and
 * pictures in the gallery too. Resolves with its path; rejects when it could not be written.
 */
export const saveFile = (content: Blob | string, name: string) => saveAs(content, safeFileName(name));

async function openSaved(path: string, name: string): Promise<boolean> {
  const failure = await openFile(path, getContentType(getFileType(name)));
  if (!failure) return true;
  void showSystemMessage(
    'E',
    failure === 'noApp' ? builtInText('ErrorCanNotOpenFile') : '',
    builtInText('CanNotOpenFile') + name,
  );
  return false;
}

/**
 * Says why files could not be had. `address`: where they were to come from, if they are not the app's own; `names` tell
 * them from others that could.
 */
export async function showDownloadError(failure: unknown, address?: string, names: string[] = []): Promise<void> {
  const say = (level: 'E' | 'W', reason: TextKey, title?: string) =>
    void showSystemMessage(
      level,
      [resourceText(reason), ...names].map(Description => ({ Description })),
      title,
    );
  const isKnown = failure instanceof HttpFailure || failure instanceof RequestFailure;
  if (isKnown && failure.kind === 'certificate') return say('W', 'SslPinningWarning');
  const isOnline = await checkInternetAccess();
  // The phone's reason for a failed download tells nothing of the session, so the back office is asked.
  if (isOnline && address && isBackOfficeAddress(address) && (await isExplained(new RequestFailure('reply')))) return;
  say('E', isOnline ? 'Downloaderror' : 'NoAccessInternet', builtInText('Result'));
}

async function saveAndOpen(content: Blob | string, file: NamedFile): Promise<boolean> {
  const wanted = safeFileName(file.FileName, file.FileType);
  // A picture that the app has made is meant for the gallery.
  const isForGallery = typeof content !== 'string' && isPictureType(getFileType(wanted));
  if (!(await checkPermission(isForGallery ? 'photos' : 'storage'))) return false;
  const saved = await whileLoading(async () => {
    try {
      const name = await freeName(await savedFiles(), wanted);
      return { name, path: await saveAs(content, name) };
    } catch (failure) {
      await showDownloadError(failure, typeof content === 'string' ? content : undefined);
      return null;
    }
  }, wanted);
  return !!saved && openSaved(saved.path, saved.name);
}

/** A browser fetches a file by itself. */
const fetchInTab = ({ address, name }: RemoteFile) => openInTab(hasFSSID(address), name, resourceText('MBDownload'));

const underWay = new Map<string, Promise<boolean>>();

/** A second tap joins the download of the first. */
function once(file: string, fetch: () => Promise<boolean>): Promise<boolean> {
  const running = underWay.get(file) ?? fetch().finally(() => underWay.delete(file));
  underWay.set(file, running);
  return running;
}

/**
 * Downloads a file and opens it in the phone's app for its type; a browser opens the address in a tab. False when it
 * could not be had or opened: the user has been told.
 */
export function fnDownloadFileURL(address: string, file: NamedFile): Promise<boolean> {
  return once(address.replace(/&DATE=\d+/, ''), async () => {
    return isPhone() ? saveAndOpen(address, file) : fetchInTab({ address, name: file.FileName ?? '' });
  });
}

/**
 * The same for files behind the second password, whose screen has asked for the storage permission. Opening one pauses
 * the app and so ends their session: all are saved first, and none is opened while a pause would not lock the screen.
 * One that fails keeps no other from the user.
 */
export async function downloadGuardedFiles(files: RemoteFile[]): Promise<boolean> {
  if (!isPhone()) {
    let areOpen = true;
    // Signing out shuts an offer, and makes no other.
    for (const file of files) areOpen = AppRoot.IsAuthen && (await fetchInTab(file)) && areOpen;
    return areOpen;
  }
  // Settled now, since the screen may be left before the last one is fetched.
  const pinned = files.map(({ address }) => isPinned(address));
  const saved: [path: string, name: string][] = [];
  let areOpen = await whileLoading(async () => {
    const lost: [name: string, failure: unknown][] = [];
    for (const [index, file] of files.entries()) {
      try {
        let name = await freeName(await savedFiles(), safeFileName(file.name));
        while (saved.some(([, taken]) => taken === name)) name = await freeName(await savedFiles(), nextName(name));
        saved.push([await saveAs(file.address, name, pinned[index]), name]);
      } catch (failure) {
        lost.push([file.name, failure]);
      }
    }
    if (lost[0])
      await showDownloadError(lost[0][1], files[0]?.address, files.length > 1 ? lost.map(([name]) => name) : []);
    if (saved.length) await afterPermissionAsked();
    return !lost.length;
  }, files[0]?.name);
  for (const [path, name] of saved) areOpen = (await openSaved(path, name)) && areOpen;
  return areOpen;
}

function saveByPage(content: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(content);
  link.download = name;
  link.click();
  // The browser reads it after the click.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

/** Saves a file that the app has made, and opens it on a phone. False likewise. */
export function fnDownloadFileBlob(content: Blob, file: NamedFile): Promise<boolean> {
  return once(`${file.FileName} ${content.size}`, async () => {
    if (isPhone()) return saveAndOpen(content, file);
    saveByPage(content, safeFileName(file.FileName, file.FileType));
    return true;
  });
}

/** The address at which the back office hands out a stored file: to be saved, or to be shown as a picture. */
export function storedFileAddress(fileCode: string, mode: 'DOWNLOAD' | 'VIEW' = 'DOWNLOAD'): string {
  const code = encodeURIComponent(fileCode);
  if (mode === 'VIEW') return `${environmentUrl()}Handler/FileUploadService.ashx?Mode=VIEW&fileCode=${code}`;
  // The time keeps caches out of it.
  return `${environmentUrl()}handler/FileUploadService.ashx?Mode=DOWNLOAD&Device=MOBILE&FileCode=${code}&DATE=${Date.now()}`;
}

/** Downloads and opens a stored file whose name is known. */
export function openFileCode(file: NamedFile & Pick<FileDetail, 'FileCode'>): Promise<boolean> {
  return fnDownloadFileURL(storedFileAddress(file.FileCode), file);
}

/** What the back office knows of a stored file. Rejects when it knows nothing. */
export async function getDetailFileCode(fileCode: string, signal?: AbortSignal): Promise<FileDetail> {
  const fields = { Mode: 'GetDetail', FileCode: fileCode };
  const reply = await post<Sent<FileDetail>>('K5/SysHandler/MobileUtility.ashx', fields, { signal });
  if (!reply) throw new RequestFailure('reply', 200);
  return readFileDetail(reply);
}

/** Downloads and opens a stored file of which only the code is known, for instance from a link. */
export async function downloadFileCode(fileCode: string): Promise<boolean> {
  if (!fileCode) return false;
  // A browser learns the name with the file, and opens a tab only straight after a tap.
  if (!isPhone()) return openFileCode({ FileCode: fileCode });
  try {
    const detail = await whileLoading(getDetailFileCode(fileCode));
    return openFileCode({ ...detail, FileCode: fileCode });
  } catch (failure) {
    await showDownloadError(failure, environmentUrl());
    return false;
  }
}
