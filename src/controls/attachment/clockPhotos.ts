import { checkFace, type FaceCheckOptions } from '@/controls/camera/faceCheck';
import { photoName } from '@/controls/camera/photoName';
import type { Fields } from '@/core/office/backOffice';
import { showNoRoom } from '@/core/screens/noRoom';
import { keepClockPhoto, uploadClockLocationPhoto, uploadClockPhoto } from '@/core/files/uploads';
import { sendFile } from './sending';
import { pickAttachment, pickFrom } from './sources';

/* The photos of the time clock. Each function resolves with nothing when there is none, after saying why. */

const ofOneself = { front: true, square: true };

/** Takes the employee's photo for a clock and sends it; resolves with its name at the back office. */
export async function sendClockPhoto(params: Fields): Promise<string | undefined> {
  const photo = await pickFrom('camera', ofOneself);
  return photo ? sendFile(photo, (file, signal) => uploadClockPhoto(file, params, signal)) : undefined;
}

/** The same, with a look at the face before it is sent. */
export async function sendCheckedClockPhoto(options: FaceCheckOptions): Promise<string | undefined> {
  const photo = await checkFace(options);
  return photo ? sendFile(photo, (file, signal) => uploadClockPhoto(file, options.params, signal)) : undefined;
}

/** Takes it and keeps it on the phone until the back office is there again; resolves with what the record names it by. */
export async function keepOfflineClockPhoto(): Promise<string | undefined> {
  const photo = await pickFrom('camera', ofOneself);
  try {
    // The phone's own camera app may give every photo the same name.
    return photo ? await keepClockPhoto({ ...photo, name: photoName() }) : undefined;
  } catch {
    showNoRoom();
    return undefined;
  }
}

/** Lets the user show a place to clock in at, and sends the picture; resolves with it as a data address. */
export async function sendClockLocationPhoto(params: Fields): Promise<string | undefined> {
  const picture = await pickAttachment(['camera', 'picture'], { front: true });
  return picture ? sendFile(picture, (file, signal) => uploadClockLocationPhoto(file, params, signal)) : undefined;
}
