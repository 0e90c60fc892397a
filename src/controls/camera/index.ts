import { askAbove } from '@/controls/popup/askAbove';
import { checkPermission } from '@/core/screens/permissions';
import type { PickedFile } from '@/device/pictures';
import CameraSheet from './CameraSheet.vue';

export interface CameraOptions {
  /** Begins with the camera that faces the user. */
  front?: boolean;
  square?: boolean;
}

/** Lets the user take a photo; null when he takes none. */
export async function capturePhoto(options: CameraOptions = {}): Promise<PickedFile | null> {
  if (!(await checkPermission('camera'))) return null;
  return (await askAbove<PickedFile>(CameraSheet, { ...options })) ?? null;
}
