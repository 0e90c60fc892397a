const fileServices = [
  'HANDLER/FILEUPLOADSERVICE.ASHX?MODE=',
  'HANDLER%2FFILEUPLOADSERVICE.ASHX%3FMODE%3DRENDER%',
  'RENDER=PDF',
  'RENDER%3DPDF',
];

/** Whether a link of the back office leads to a stored file, to be downloaded, and not to a page. */
export function isFileLink(link: string): boolean {
  const address = link.toUpperCase();
  return fileServices.some(service => address.includes(service));
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** The code of the file that a link leads to; empty when it names none. */
export function fileCodeOf(link: string | null | undefined): string {
  const query = (link ?? '').split('?').slice(1).join('?');
  const codes = decoded(query)
    .split('&')
    .map(part => /FILECODE=(.*)/is.exec(part)?.[1]);
  return codes.findLast(code => code !== undefined) ?? '';
}
