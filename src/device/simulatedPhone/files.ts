import { toBase64 } from '../base64';
import type { SimulatedPhone } from './phone';
import { refusal, type Service } from './bridge';

/** Contents in base64 by path; a folder has none. They outlive the app's runs. */
const store = (path: string, data: string) => localStorage.setItem(`file:${path}`, data);

function content(address: string): string {
  // Who reads a file is given an address, in which the name stands escaped.
  const found = localStorage.getItem(`file:${decodeURIComponent(address)}`);
  if (found === null) throw refusal('File does not exist.', 'OS-PLUG-FILE-0008');
  return found;
}

/** Its file system has room for 255 bytes in a name. */
function needName(phone: SimulatedPhone, path: string): void {
  const name = decodeURIComponent(path).split('/').at(-1)!;
  if (phone.kind !== 'ios' && new Blob([name]).size > 255) throw refusal('File name too long', 'OS-PLUG-FILE-0013');
}

export const files = (phone: SimulatedPhone): Service => ({
  checkPermissions: () => ({ publicStorage: 'granted' }),
  requestPermissions: () => ({ publicStorage: 'granted' }),
  getUri: ({ directory, path }) => ({ uri: `file:///${directory.toLowerCase()}/${path}` }),
  stat: ({ path }) => ({ uri: path, size: content(path).length }),
  mkdir: ({ path }) => store(decodeURIComponent(path), ''),
  readFile: ({ path }) => ({ data: content(path) }),
  deleteFile({ path }) {
    content(path);
    localStorage.removeItem(`file:${decodeURIComponent(path)}`);
  },
  writeFile({ path, data }) {
    needName(phone, path);
    store(decodeURIComponent(path), data);
    return { uri: path };
  },
});

export function fileTransfer(phone: SimulatedPhone): Service {
  return {
    async downloadFile({ url, path }) {
      const reply = phone.connection === 'none' ? null : await fetch(url, { credentials: 'include' });
      if (!reply?.ok) throw refusal('Download failed', 'OS-PLUG-FLTR-0010');
      needName(phone, encodeURIComponent(path));
      // An Android takes the name as it is written.
      store(phone.kind === 'ios' ? decodeURIComponent(path) : path, await toBase64(await reply.blob()));
      return { path };
    },
  };
}

export function fileOpener(phone: SimulatedPhone): Service {
  return {
    async open({ filePath }) {
      content(filePath);
      if (!phone.opensFiles) throw refusal('Activity not found', '8');
      if (phone.kind === 'ios' && phone.readsFiles) await new Promise<void>(resolve => (phone.closeFile = resolve));
    },
  };
}
