import { askAbove } from '@/controls/popup/askAbove';
import { RequestFailure } from '@/core/office/backOffice';
import { showConnectionFailure } from '@/core/screens/connection';
import { showSystemMessage } from '@/core/screens/dialogs';
import { UploadRefusal } from '@/core/files/uploads';
import type { PickedFile } from '@/device/pictures';
import { builtInText, resourceText } from '@/texts';
import UploadNotice, { type Upload } from './UploadNotice.vue';

/** A server refuses so what it finds too large, before any handler sees it. */
const isTooLarge = (failure: unknown) =>
  failure instanceof RangeError || (failure instanceof RequestFailure && [404, 413].includes(failure.status));

/** Says why a file did not arrive; true when the user wants to send it again. */
async function asksAgain(failure: unknown): Promise<boolean> {
  const refusal = isTooLarge(failure)
    ? resourceText('ExceedMaxLength')
    : failure instanceof UploadRefusal && (failure.message || resourceText('Error'));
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
    if (!(await asksAgain(upload.failure))) return undefined;
  }
}
