import { deviceInfo, platform } from './platform';
import { hasPlugin } from './plugins';

type OpenFailure = 'noApp' | 'other';

/** The folder for saved files, as an address that ends in "/". Phones only, like all of this module. */
export async function storagePath(): Promise<string> {
  const { Directory, Filesystem } = await import('@capacitor/filesystem');
  if (platform() === 'ios') return folder((await Filesystem.getUri({ directory: Directory.Documents, path: '' })).uri);
  const root = folder((await Filesystem.getUri({ directory: Directory.ExternalStorage, path: '' })).uri);
  // From version 11 on an app may write only into the shared folders.
  return parseFloat((await deviceInfo()).version ?? '') >= 11 ? `${root}Download/` : root;
}

/** The folder for what only the app reads, likewise. */
export async function dataPath(): Promise<string> {
  const { Directory, Filesystem } = await import('@capacitor/filesystem');
  return folder((await Filesystem.getUri({ directory: Directory.Library, path: '' })).uri);
}

/** Where earlier versions kept such files on an iPhone. */
export async function formerDataPaths(): Promise<string[]> {
  if (platform() !== 'ios') return [];
  const { Directory, Filesystem } = await import('@capacitor/filesystem');
  const uris = [Directory.LibraryNoCloud, Directory.Documents].map(directory =>
    Filesystem.getUri({ directory, path: '' }),
  );
  return (await Promise.all(uris)).map(({ uri }) => folder(uri));
}

function folder(address: string): string {
  return address.endsWith('/') ? address : `${address}/`;
}

export async function fileExists(path: string): Promise<boolean> {
  const { Filesystem } = await import('@capacitor/filesystem');
  return Filesystem.stat({ path }).then(
    () => true,
    () => false,
  );
}

export async function makeFolder(path: string): Promise<void> {
  if (await fileExists(path)) return;
  const { Filesystem } = await import('@capacitor/filesystem');
  await Filesystem.mkdir({ path, recursive: true });
}

/** Writes a file, in place of one of that name. */
export async function writeFile(path: string, content: Blob): Promise<void> {
  const [{ Filesystem }, { toBase64 }] = await Promise.all([import('@capacitor/filesystem'), import('./base64')]);
  await Filesystem.writeFile({ path, data: await toBase64(content), recursive: true });
}

export async function readFile(path: string): Promise<Blob> {
  const [{ Filesystem }, { fromBase64 }] = await Promise.all([import('@capacitor/filesystem'), import('./base64')]);
  const { data } = await Filesystem.readFile({ path });
  return typeof data === 'string' ? new Blob([fromBase64(data)]) : data;
}

/** The first bytes of a file, as text. */
export async function beginningOf(path: string, length: number): Promise<string> {
  const [{ Filesystem }, { fromBase64 }] = await Promise.all([import('@capacitor/filesystem'), import('./base64')]);
  const { data } = await Filesystem.readFile({ path, offset: 0, length });
  return typeof data === 'string' ? new TextDecoder().decode(fromBase64(data)) : data.slice(0, length).text();
}

export async function deleteFile(path: string): Promise<void> {
  const { Filesystem } = await import('@capacitor/filesystem');
  await Filesystem.deleteFile({ path });
}

/** Fetches an address straight into a file, without passing through the page. */
export async function downloadFile(url: string, path: string, headers: Record<string, string> = {}): Promise<void> {
  const { FileTransfer } = await import('@capacitor/file-transfer');
  await FileTransfer.downloadFile({
    url,
    // An Android would escape the name in the folder itself, where nobody finds it.
    path: platform() === 'android' ? decodeURIComponent(path) : path,
    headers,
    // Both count the time without a byte, so a large file may take as long as it needs.
    connectTimeout: 60_000,
    readTimeout: 60_000,
  });
}

/** The same by way of the native client, the only one that can insist on the certificates packaged with the app. */
export async function downloadPinnedFile(url: string, path: string, headers: Record<string, string>): Promise<void> {
  const [{ Filesystem }, { sendByPhone }] = await Promise.all([
    import('@capacitor/filesystem'),
    import('./http/native'),
  ]);
  const request = { url, method: 'GET', headers, timeout: 60_000, pinned: true, isFile: true };
  const reply = await sendByPhone(request, new AbortController().signal);
  // The client takes JSON apart whatever it was asked for; no document is of that type.
  if (reply.status !== 200 || /json/i.test(reply.headers['content-type'] ?? ''))
    throw new Error(`No file came: ${reply.status}`);
  await Filesystem.writeFile({ path, data: reply.text, recursive: true });
}

let lastFile: Promise<unknown> = Promise.resolve();

/** Hands a file to the phone's app for its type. Null when one took it, on an iPhone after the user has closed it. */
export async function openFile(path: string, contentType: string): Promise<OpenFailure | null> {
  const { FileOpener } = await import('@capacitor-community/file-opener');
  const open = (): Promise<OpenFailure | null> =>
    FileOpener.open({ filePath: path, contentType }).then(
      () => null,
      (failure: { code?: string }) => (failure.code === '8' ? 'noApp' : 'other'),
    );
  if (platform() !== 'ios') return open();
  // It shows one file at a time, and would refuse the next as if there were no app for it.
  const opened = lastFile.then(open);
  lastFile = opened;
  return opened;
}

/** The identifier of an iPhone's album, which is made when it is not there. Rejects unless the app may see all photos. */
async function makeAlbum(album: string): Promise<string | undefined> {
  const { Media } = await import('@capacitor-community/media');
  const find = async () => (await Media.getAlbums()).albums.find(({ name }) => name === album);
  if (!(await find())) await Media.createAlbum({ name: album });
  return (await find())?.identifier;
}

/** Makes the phone's gallery see a saved file; on iOS it goes into the app's album, where the user allows albums. */
export async function addToGallery(path: string, album: string): Promise<void> {
  if (platform() === 'android') {
    if (!hasPlugin('PhoneServices', 'indexFile')) return;
    const { PhoneServices } = await import('./phoneServices');
    await PhoneServices.indexFile({ path });
    return;
  }
  const { Media } = await import('@capacitor-community/media');
  await Media.savePhoto({ path, albumIdentifier: await makeAlbum(album).catch(() => undefined) });
}
