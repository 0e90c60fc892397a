/*
 * Checks how names and links from outside are turned into a file name, a content type or a file
 * code. The expected values show which part of the input decides.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { fileCodeOf, isFileLink } from '../files/fileLinks';
import { getContentType, getFileType, isKnownFileType, safeFileName } from './fileNames';

// A fixed clock would otherwise carry over into the tests that follow.
afterEach(() => vi.useRealTimers());

test.each([
  ['report.pdf', 'report.pdf'],
  ['50%.pdf', '50%.pdf'],
  ['ใบลา (1).pdf', 'ใบลา (1).pdf'],
  ['C:\\payslips\\2024\\May.pdf', 'May.pdf'],
  ['../../databases/settings.db', 'settings.db'],
  ['a..b...pdf', 'a.b.pdf'],
  ['May\u0000\n\u202Efdp.exe', 'Mayfdp.exe'],
  ['Payslip: May?.pdf', 'Payslip_ May_.pdf'],
])('%j becomes the file name %j', (name, safe) => {
  expect(safeFileName(name)).toBe(safe);
});

test('a file without a usable name gets the time and its type', () => {
  vi.useFakeTimers({ now: new Date(2024, 4, 9, 8, 7, 6) });
  // Cleaning leaves each of these empty or a single dot, so the time takes over; month 4 is May,
  // counted from 0.
  for (const name of ['', null, '..', 'folder/', ' . ']) expect(safeFileName(name, 'PDF')).toBe('20240509080706.PDF');
  expect(safeFileName('', '../x')).toBe('20240509080706.x');
  expect(safeFileName('')).toBe('20240509080706');
});

test('the extension decides the content type', () => {
  const typeOf = (name: string) => getContentType(getFileType(name));
  // Without a dot the whole name counts as the extension, and an ending in no table, such as tiff,
  // falls back to plain text.
  expect(['report.final.PDF', '100%.jpeg', 'notes', 'scan.tiff', 'film.mp4', 'IMG_1.HEIC'].map(typeOf)).toEqual([
    'application/pdf',
    'image/jpeg',
    'text/plain',
    'text/plain',
    'video/mp4',
    'image/heic',
  ]);
  expect(['PDF', 'mp4', 'HEIC', 'pptx'].map(isKnownFileType)).toEqual([true, false, false, false]);
});

// In the second row the code sits inside another parameter: decoded once it reads fileCODE=F+2,
// and the plus stays a plus. In the third the later FileCode wins.
test.each([
  ['~/Handler/FileUploadService.ashx?Mode=DOWNLOAD&FileCode=F1', 'F1'],
  ['https://a.b/x?rurl=1%26fileCODE%3DF%2B2%26c%3D3', 'F+2'],
  ['https://a.b/x?FILECODE=old&n=50%&FileCode=F3', 'F3'],
  ['https://a.b/FILECODE=no', ''],
  ['https://a.b/x?FileCode=', ''],
  ['', ''],
])('the link %j leads to the file %j', (link, code) => {
  expect(fileCodeOf(link)).toBe(code);
});

test('a link to a page is none to a file', () => {
  expect(
    ['~/handler/fileuploadservice.ashx?mode=VIEW', 'https://a.b/r?render=pdf', 'https://a.b/news.aspx'].map(isFileLink),
  ).toEqual([true, true, false]);
});

test('a name without an ending gets that of its type, by which the phone opens it', () => {
  // The 2 in 'Scan 1.2' is no known type, so the ending is added; pdf is known in either case and
  // stays.
  expect(['Scan', 'Scan 1.2', 'Scan.pdf'].map(name => safeFileName(name, 'PDF'))).toEqual([
    'Scan.PDF',
    'Scan 1.2.PDF',
    'Scan.pdf',
  ]);
});
