import { toBase64 } from '@/device/base64';
import { dataPath, formerDataPaths, makeFolder, readFile, writeFile } from '@/device/files';
import type { PickedFile } from '@/device/pictures';
import { isPhone } from '@/device/platform';
import { post, postUnread, type Fields } from '../office/backOffice';
import { noteNewPhoto } from '../office/images';
import { safeFileName } from '../values/fileNames';
import { readFileDetail, type FileDetail } from './files';
import { readJson } from '../values/values';
import { flagOf, textOf, type Present } from '../values/replies';

type UploadReply = Present<{ IsSuccess: boolean; Message: string }>;

/** The back office did not take a file; the message is its own. */
export class UploadRefusal extends Error {}

function accepted<Reply extends UploadReply>(reply: Reply | null | undefined): Reply {
  if (!reply || !flagOf(reply.IsSuccess)) throw new UploadRefusal(textOf(reply?.Message));
  return reply;
}

/** A large file on a weak line takes its time: where the user can cancel, he alone decides when it is too long. */
const uploading = (signal?: AbortSignal) => (signal ? { signal, timeout: 0 } : {});

/** Stores a file at the back office. Forms keep its code and send that with their own commands. */
export async function uploadFile({ blob, name }: PickedFile, signal?: AbortSignal): Promise<FileDetail> {
  const fields = { mode: 'UploadFile', stringInBase64: await toBase64(blob), fileName: name };
  const reply = await post('K5/SysHandler/MobileUtility.ashx', fields, uploading(signal));
  // The record arrives as JSON within a JSON text.
  const detail = readFileDetail(accepted(readJson(reply) as (UploadReply & Present<FileDetail>) | undefined));
  if (!detail.FileCode) throw new UploadRefusal();
  return detail;
}

const clockHandler = 'Handler/UploadFileHandler.ashx';

/** Stores the photo of a clocking; resolves with its name at the back office. */
export async function uploadClockPhoto(
  { blob }: PickedFile,
  params: Fields = {},
  signal?: AbortSignal,
): Promise<string> {
  const fields = { ...params, mode: 'UploadFileTimeClock', fileBase64: await toBase64(blob) };
  const reply = await post<UploadReply & Present<{ Data: { FileName: string } }>>(
    clockHandler,
    fields,
    uploading(signal),
  );
  const name = reply?.Data?.FileName;
  if (!name || !flagOf(reply.IsSuccess ?? true)) throw new UploadRefusal(textOf(reply?.Message));
  return name;
}

/** Stores the picture of a place to clock in at; resolves with it as a data address. */
export async function uploadClockLocationPhoto(
  { blob }: PickedFile,
  params: Fields = {},
  signal?: AbortSignal,
): Promise<string> {
  const fields = { ...params, mode: 'UploadFileTimeClockLocationImage', fileBase64: await toBase64(blob) };
  const reply = readJson(await postUnread(clockHandler, fields, uploading(signal))) as UploadReply | undefined;
  // Any answer is a good one, unless it says otherwise.
  if (reply?.IsSuccess != null) accepted(reply);
  return `data:image/jpeg;base64,${fields.fileBase64}`;
}

/** Gives the signed-in employee a new photo; resolves with what the back office says to it. */
export async function uploadProfilePhoto({ blob }: PickedFile, signal?: AbortSignal): Promise<string> {
  const fields = { mode: 'UploadImageProfile', stringInBase64: await toBase64(blob) };
  const reply = accepted(await post<UploadReply>('K5/SysHandler/MobileEmpProfile.ashx', fields, uploading(signal)));
  noteNewPhoto();
  return reply.Message ?? '';
}

export async function dataAddress(blob: Blob): Promise<string> {
  return `data:${blob.type || 'application/octet-stream'};base64,${await toBase64(blob)}`;
}

/** The folder of the photos that wait for the back office's return, within the app's own data. */
const clockPhotoFolder = (data: string) => `${data}attendance_log/`;

/**
 * Keeps the photo of an offline clocking: on a phone as a file, whose name it resolves with; in a browser as the data
 * address that it resolves with. Rejects when it could not be written.
 */
export async function keepClockPhoto({ blob, name }: PickedFile): Promise<string> {
  if (!isPhone()) return dataAddress(blob);
  const folder = clockPhotoFolder(await dataPath());
  const safe = safeFileName(name, 'jpg');
  await makeFolder(folder);
  await writeFile(folder + encodeURIComponent(safe), blob);
  return safe;
}

/** The photo that a phone has kept under a name. Rejects when there is none. */
export async function readClockPhoto(name: string): Promise<Blob> {
  const readIn = (data: string) => readFile(clockPhotoFolder(data) + encodeURIComponent(name));
  return readIn(await dataPath()).catch(async () => Promise.any((await formerDataPaths()).map(readIn)));
}
