import { AppRoot } from '@/AppRoot';
import { isBackOfficeOrigin, isBackOfficeAddress } from '@/core/known/company';
import { confirm, showSystemMessage } from '@/core/screens/dialogs';
import { safeFileName, getContentType, getFileType } from '@/core/values/fileNames';
import { fnDownloadFileBlob, fnDownloadFileURL } from '@/core/files/files';
import { goto } from '@/core/screens/navigation';
import { textOf } from '@/core/values/replies';
import { fromBase64 } from '@/device/base64';
import { readAddress } from '@/device/addresses';
import { resourceText } from '@/texts';
import { wording } from '@/texts/wording';
import '../menus';

export type Fields = Record<string, unknown>;

/**
 * Opens a menu that the user has. What guards its screen stays the menu's own. A stranger's page has no say in what the
 * screen loads with the user's session: its arguments stay behind.
 */
export async function redirectMenuCode({ menuCode, args }: Fields, origin = ''): Promise<boolean> {
  const menu = AppRoot.hashAllMenuAccess[textOf(menuCode)];
  if (!menu?.state) return false;
  const { params = {} } = menu.params;
  const guards = 'stateTo' in params ? { stateTo: params.stateTo, menuCode: params.menuCode } : {};
  const given = isBackOfficeOrigin(origin) ? Object(args) : {};
  return goto(menu.state, { params: { ...params, ...given, ...guards } });
}

/** The session goes along: only to the back office, and only at the word of one of its own pages. */
export async function downloadFile({ url, fileName }: Fields, origin: string): Promise<boolean> {
  const address = textOf(url);
  return (
    isBackOfficeOrigin(origin) &&
    isBackOfficeAddress(address) &&
    fnDownloadFileURL(address, { FileName: textOf(fileName) })
  );
}

/** One question at a time; and one Cancel holds until the viewer is left, however often the page insists. */
let isSilenced = false;
export const allowQuestions = () => void (isSilenced = false);

/** A stranger's file needs the user's word. */
async function maySave(name: string, origin: string): Promise<boolean> {
  if (isSilenced) return false;
  isSilenced = true;
  const question = wording({
    en: `This page wants to save "${name}" on your device and open it. Do you allow it?`,
    th: `หน้านี้ต้องการบันทึกและเปิดไฟล์ "${name}" ในอุปกรณ์ของคุณ อนุญาตหรือไม่`,
    ms: `Halaman ini mahu menyimpan dan membuka "${name}" pada peranti anda. Benarkan?`,
    my: `ဤစာမျက်နှာက "${name}" ကို သင့်စက်တွင် သိမ်းပြီး ဖွင့်လိုပါသည်။ ခွင့်ပြုမလား။`,
  });
  const isAllowed = await confirm(question, { title: readAddress(origin)?.host });
  if (isAllowed) allowQuestions();
  return isAllowed;
}

/** Saves a file that the page has made; `base64` is its data address. */
export async function downloadFileWithBase64({ fileName, base64 }: Fields, origin: string): Promise<boolean> {
  const FileName = textOf(fileName);
  if (!isBackOfficeOrigin(origin) && !(await maySave(safeFileName(FileName), origin))) return false;
  let bytes: Uint8Array<ArrayBuffer>;
  try {
    bytes = fromBase64(textOf(base64).replace(/^[^,]*,/, ''));
  } catch {
    void showSystemMessage('E', resourceText('Downloaderror'), resourceText('Result'));
    return false;
  }
  return fnDownloadFileBlob(new Blob([bytes], { type: getContentType(getFileType(FileName)) }), { FileName });
}
