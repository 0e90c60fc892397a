import { capturePhoto, type CameraOptions } from '@/controls/camera';
import { askAbove } from '@/controls/popup/askAbove';
import { showSystemMessage } from '@/core/screens/dialogs';
import { getFileType, isKnownFileType } from '@/core/values/fileNames';
import { whileLoading } from '@/core/screens/overlays';
import { checkPermission } from '@/core/screens/permissions';
import { pickFile, pickPicture, type PickedFile } from '@/device/pictures';
import { isPhone, platform } from '@/device/platform';
import { builtInText, resourceText } from '@/texts';
import { wording } from '@/texts/wording';
import { shrinkPhoto, toJpeg } from './shrink';
import SourceSheet, { type Source } from './SourceSheet.vue';

export type { Source };

const largest = 20 * 1024 * 1024;

const endings: Record<string, string> = { 'image/jpeg': '.jpg', 'image/png': '.png', 'image/gif': '.gif' };

/** A phone's gallery may name a picture by its number alone, or keep it in a format of its own. */
async function asKnownPicture(file: PickedFile): Promise<PickedFile> {
  if (isKnownFileType(getFileType(file.name))) return file;
  const ending = endings[file.blob.type];
  return ending ? { ...file, name: file.name + ending } : toJpeg(file).catch(() => file);
}

function refuse(reason: string): null {
  void showSystemMessage('E', reason, builtInText('Result'));
  return null;
}

const emptyText = () =>
  wording({ en: 'This file is empty.', th: 'ไฟล์นี้ว่างเปล่า', ms: 'Fail ini kosong.', my: 'ဤဖိုင်တွင် ဘာမျှ မပါပါ။' });

/** On a phone, what is too large or of no use to the back office stays there. */
async function checked(file: PickedFile): Promise<PickedFile | null> {
  // A cloud's file, for instance, that the device has not fetched yet.
  if (!file.blob.size) return refuse(emptyText());
  if (!isPhone()) return file;
  if (!isKnownFileType(getFileType(file.name))) return refuse(resourceText('InvalidFileExtension'));
  if (file.blob.size > largest) return refuse(resourceText('ExceedMaxLength'));
  return shrinkPhoto(file);
}

const pick: Record<Source, (options: CameraOptions) => Promise<PickedFile | null>> = {
  camera: capturePhoto,
  // An iPhone's own picker shows the app only what is picked, and asks nobody.
  picture: async () => (platform() === 'ios' || (await checkPermission('photos')) ? pickPicture() : null),
  file: async () => ((await checkPermission('storage')) ? pickFile() : null),
};

/** One file from one source, fit to be sent; null when the user picks none or has been told what is wrong with it. */
export async function pickFrom(source: Source, options: CameraOptions = {}): Promise<PickedFile | null> {
  try {
    const file = await pick[source](options);
    // A large photo keeps a slow phone busy for seconds.
    return file && (await whileLoading(async () => checked(source === 'picture' ? await asKnownPicture(file) : file)));
  } catch {
    return refuse(resourceText('Error'));
  }
}

/** Lets the user choose the source first, where there are several. */
export async function pickAttachment(
  sources: readonly Source[] = ['camera', 'picture', 'file'],
  options?: CameraOptions,
): Promise<PickedFile | null> {
  if (sources.length === 1) return pickFrom(sources[0]!, options);
  const source = await askAbove<Source>(SourceSheet, { sources });
  return source ? pickFrom(source, options) : null;
}
