import { askAbove } from '@/controls/popup/askAbove';
import { post, type Fields } from '@/core/office/backOffice';
import { checkPermission } from '@/core/screens/permissions';
import { flagOf, type Sent } from '@/core/values/replies';
import { toBase64 } from '@/device/base64';
import type { PickedFile } from '@/device/pictures';
import FaceSheet from './FaceSheet.vue';

export interface FaceCheckOptions {
  /** The employee's photo at the back office, as a data address. */
  reference?: string;
  /** The time that the check is for, as the screen shows it. */
  runTime?: string;
  /** What the back office wants to know besides, such as the place. */
  params?: Fields;
}

/**
 * Takes the user's photo and lets the back office compare the face. Resolves with the photo once the user goes on with
 * it, also after a failed comparison; with null when he leaves.
 */
export async function checkFace({ params, ...shown }: FaceCheckOptions = {}): Promise<PickedFile | null> {
  if (!(await checkPermission('camera'))) return null;
  const compare = async (photo: Blob): Promise<boolean> => {
    const fields = { ...params, mode: 'ValidateFace', unknowImageBase64: await toBase64(photo) };
    const reply = await post<Sent<{ IsSuccess: boolean; IsMatch: boolean }>>(
      'Handler/ValidateFaceRecognition.ashx',
      fields,
    );
    return flagOf(reply?.IsSuccess) && flagOf(reply?.IsMatch);
  };
  return (await askAbove<PickedFile>(FaceSheet, { ...shown, compare })) ?? null;
}
