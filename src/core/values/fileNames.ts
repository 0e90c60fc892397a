import { platform } from '@/device/platform';
import { formatDate } from './dateFormats';

/** Content types by extension. Only these kinds of files are attached to requests. */
const contentTypes: Record<string, string> = {
  'PNG': 'image/png',
  'JPG': 'image/jpeg',
  'JPEG': 'image/jpeg',
  'GIF': 'image/gif',
  'BMP': 'image/bmp',
  'TIF': 'image/tiff',
  'CSV': 'text/csv',
  'TXT': 'text/plain',
  'PDF': 'application/pdf',
  'ZIP': 'application/zip',
  'RAR': 'application/zip',
  '7Z': 'application/zip',
  'DOC': 'application/msword',
  'XLS': 'application/vnd.ms-excel',
  'DOCX': 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  'XLSX': 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
};

/** What is stored from elsewhere, at a desk for instance. A phone opens it, and attaches none. */
const furtherTypes: Record<string, string> = {
  HEIC: 'image/heic',
  WEBP: 'image/webp',
  MP4: 'video/mp4',
  PPT: 'application/vnd.ms-powerpoint',
  PPTX: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
};

/** Android's office apps offer themselves for the older types only, its archive apps for the exact ones. */
const androidTypes: Record<string, string> = {
  'RAR': 'application/rar',
  '7Z': 'application/x-7z-compressed',
  'DOCX': 'application/msword',
  'XLSX': 'application/vnd.ms-excel',
  'PPTX': 'application/vnd.ms-powerpoint',
};

/** A name's extension; the whole name when it has none. */
export function getFileType(name: string | null | undefined): string {
  return (name ?? '').split('.').at(-1)!;
}

export function isKnownFileType(extension: string): boolean {
  return Object.hasOwn(contentTypes, extension.toUpperCase());
}

export function isPictureType(extension: string): boolean {
  return getContentType(extension).startsWith('image/');
}

/** By what the phone finds the app for a file. */
export function getContentType(extension: string): string {
  const key = extension.toUpperCase();
  const known = (platform() === 'android' && androidTypes[key]) || contentTypes[key] || furtherTypes[key];
  return known ?? 'text/plain';
}

/** A file system takes 255 bytes, which are 85 Thai or Burmese letters. Some are left for a counter. */
const mostBytes = 240;

/** Cuts a name that is too long, but not its ending. */
function shortened(name: string): string {
  const ending = /\.[^.]{1,10}$/.exec(name)?.[0] ?? '';
  const start = name.slice(0, name.length - ending.length);
  const encoder = new TextEncoder();
  // It takes whole letters, as many as there is room for.
  const { read } = encoder.encodeInto(start, new Uint8Array(mostBytes - encoder.encode(ending).length));
  return start.slice(0, read) + ending;
}

/**
 * A name from outside, made fit to be part of a path: its last segment, without what leads out of the folder or what
 * a file system refuses. A file without a name gets the time, one without an ending that of its type.
 */
export function safeFileName(name: string | null | undefined, fileType: string | null | undefined = ''): string {
  const segment = (name ?? '').split(/[\\/]/).at(-1)!;
  const safe = segment
    .replace(/\p{C}/gu, '')
    .replace(/[:*?"<>|]/g, '_')
    .replace(/\.{2,}/g, '.')
    .trim();
  const extension = (fileType ?? '').replace(/\W/g, '');
  const named = safe && safe !== '.' ? safe : formatDate(new Date(), 'yyyyMMddHHmmss');
  const lacksEnding =
    extension && !isKnownFileType(getFileType(named)) && !named.toLowerCase().endsWith(`.${extension.toLowerCase()}`);
  return shortened(lacksEnding ? `${named}.${extension}` : named);
}
