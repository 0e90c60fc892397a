import { ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import { isPhone, platform } from '@/device/platform';
import { post } from './backOffice';
import { environmentUrl } from '../known/company';
import '../known/user';
import { sessionId, hasFSSID } from './sessionId';

/** Encodes what may not stand in an address, and leaves the escapes it already has. */
export function encodeOnce(text: string): string {
  return text
    .split(/(%[\da-f]{2})/i)
    .map((part, index) => (index % 2 ? part : encodeURIComponent(part)))
    .join('');
}

/** The address of a picture that the back office names by its path. */
export function getImage(path: string | null | undefined): string {
  return path ? hasFSSID(environmentUrl() + path.replace(/^~?\//, '')) : '';
}

const photoTime = ref('');

/** The user has a new photo: the former one, which the phone keeps under its address, shall not show any more. */
export function noteNewPhoto(): void {
  photoTime.value = `&date=${Date.now()}`;
}

/** Belongs to each lasting address of the user's own photo. */
export const ownPhotoTime = () => photoTime.value;

/** The address of an employee's photo; with an empty `size`, of the small one. */
export function getEmpImage(code: string | null | undefined, size = '&Ori=1'): string {
  if (!code) return '';
  const time = code === AppRoot.SecurityDetail?.EmployeeImageCode ? ownPhotoTime() : '';
  return hasFSSID(`${environmentUrl()}Handler/EmpImageHandler.ashx?FileName=${encodeOnce(code)}${size}${time}`);
}

/** The address of the user's own photo, new each time so that a changed photo shows. */
export function getMyProfileImage(size = ''): string {
  return hasFSSID(`${environmentUrl()}Handler/EmpImageHandler.ashx?MYPROFILE=true&d=${Date.now()}${size}`);
}

interface PictureOptions {
  /** Asks for the picture as data where the company allows it. */
  forceGet?: boolean;
  /** A captcha counts only within the session that asked for it. */
  captcha?: boolean;
}

/** Some companies hand out pictures as data only: on iPhones all of them, elsewhere those that ask for it. */
export function comesAsData({ forceGet, captcha }: PictureOptions): boolean {
  return !!AppRoot.ClientDetail?.GetImgBase64 && isPhone() && (platform() === 'ios' || !!captcha || !!forceGet);
}

interface FetchOptions extends Pick<PictureOptions, 'captcha'> {
  signal?: AbortSignal;
}

/** Fetches a picture as a data address. */
export async function fetchPicture(address: string, { captcha, signal }: FetchOptions = {}): Promise<string> {
  // The back office fetches a captcha by its address alone, which must keep the session that it names.
  const fields = captcha ? { Path: address, fssid: sessionId() } : { Path: address };
  const options = { bare: captcha, raw: true, signal, aside: true };
  const data = await post<string>('Handler/ImageHandler.ashx', fields, options);
  return data.startsWith('data:image/') ? data : '';
}
