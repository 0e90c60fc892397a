import { AppRoot } from '@/AppRoot';
import { isBackOfficeAddress } from '@/core/known/company';
import { showSystemMessage } from '@/core/screens/dialogs';
import { getContentType, getFileType } from '@/core/values/fileNames';
import { fnDownloadFileBlob, fnDownloadFileURL } from '@/core/files/files';
import { goto } from '@/core/screens/navigation';
import { textOf } from '@/core/values/replies';
import { fromBase64 } from '@/device/base64';
import { resourceText } from '@/texts';
import '../menus';

export type Fields = Record<string, unknown>;

/** Opens a menu that the user has. What guards its screen stays the menu's own. */
export async function redirectMenuCode({ menuCode, args }: Fields): Promise<boolean> {
  const menu = AppRoot.hashAllMenuAccess[textOf(menuCode)];
  if (!menu?.state) return false;
  const { params = {} } = menu.params;
  const guards = 'stateTo' in params ? { stateTo: params.stateTo, menuCode: params.menuCode } : {};
  return goto(menu.state, { params: { ...params, ...Object(args), ...guards } });
}

/** Only what the back office itself hands out: the session goes along. */
export async function downloadFile({ url, fileName }: Fields): Promise<boolean> {
  const address = textOf(url);
  return isBackOfficeAddress(address) && fnDownloadFileURL(address, { FileName: textOf(fileName) });
}

/** Saves a file that the page has made; `base64` is its data address. */
export async function downloadFileWithBase64({ fileName, base64 }: Fields): Promise<boolean> {
  const FileName = textOf(fileName);
  let bytes: Uint8Array<ArrayBuffer>;
  try {
    bytes = fromBase64(textOf(base64).replace(/^[^,]*,/, ''));
  } catch {
    void showSystemMessage('E', resourceText('Downloaderror'), resourceText('Result'));
    return false;
  }
  return fnDownloadFileBlob(new Blob([bytes], { type: getContentType(getFileType(FileName)) }), { FileName });
}
