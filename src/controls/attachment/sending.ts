import { askAbove } from '@/controls/popup/askAbove';
import { RequestFailure } from '@/core/office/backOffice';
import { showConnectionFailure } from '@/core/screens/connection';
import { showSystemMessage } from '@/core/screens/dialogs';
import { UploadRefusal } from '@/core/files/uploads';
import type { PickedFile } from '@/device/pictures';
import { builtInText, resourceText } from '@/texts';
import { wording } from '@/texts/wording';
import UploadNotice, { type Upload } from './UploadNotice.vue';

/** The server answers 404 or 413 to a file above its own limit, before any handler sees it. */
const isTooLarge = (failure: unknown) =>
  failure instanceof RangeError || (failure instanceof RequestFailure && [404, 413].includes(failure.status));

/** A file that has been deleted or saved anew since it was picked can never be read again. */
const isReadable = ({ blob }: PickedFile) =>
  blob
    .slice(0, 1)
    .arrayBuffer()
    .then(
      () => true,
      () => false,
    );

const unreadableText = () =>
  wording({
    en: 'This file has been moved or changed. Please choose it again.',
    th: 'ไฟล์นี้ถูกย้ายหรือแก้ไขแล้ว กรุณาเลือกไฟล์อีกครั้ง',
    ms: 'Fail ini telah dialihkan atau diubah. Sila pilih sekali lagi.',
    my: 'ဤဖိုင်ကို ရွှေ့ထား သို့မဟုတ် ပြင်ထားပါသည်။ ကျေးဇူးပြု၍ ထပ်ရွေးပါ။',
  });

async function refusalOf(failure: unknown, file: PickedFile): Promise<string> {
  if (isTooLarge(failure)) return resourceText('ExceedMaxLength');
  if (failure instanceof UploadRefusal) return failure.message || resourceText('Error');
  return (await isReadable(file)) ? '' : unreadableText();
}

/** Says why a file did not arrive; true when the user wants to send it again. */
async function asksAgain(failure: unknown, file: PickedFile): Promise<boolean> {
  const refusal = await refusalOf(failure, file);
  if (!refusal) return showConnectionFailure(failure, { button: resourceText('TryAgain'), exit: true });
  void showSystemMessage('E', refusal, builtInText('Result'));
  return false;
}

/**
 * Sends a file and shows that it is on its way. When the line breaks the user may send it again, and need not pick it
 * or take the photo anew. Resolves with what came of it, or with nothing when it was refused or given up.
 */
export async function sendFile<T>(
  file: PickedFile,
  send: (file: PickedFile, signal: AbortSignal) => Promise<T>,
): Promise<T | undefined> {
  for (;;) {
    const upload = await askAbove<Upload>(UploadNotice, { file, send: (signal: AbortSignal) => send(file, signal) });
    if (!upload) return undefined;
    if (upload.failure === undefined) return upload.value as T;
    if (!(await asksAgain(upload.failure, file))) return undefined;
  }
}
