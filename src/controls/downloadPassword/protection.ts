import { AppRoot } from '@/AppRoot';
import { downloadGuardedFiles, type RemoteFile } from '@/core/files/files';
import { encodeOnce } from '@/core/office/images';
import { choose, type Choice } from '@/core/screens/dialogs';
import { checkPermission } from '@/core/screens/permissions';
import '@/core/session/sessionSettings';
import { getFileType, isKnownFileType, safeFileName } from '@/core/values/fileNames';
import { codeOf } from '@/core/values/lookupValues';
import { textOf } from '@/core/values/replies';
import { resourceText } from '@/texts';
import { askDownloadPassword } from '.';

/** "1" is with encryption, "2" without. */
export type EncryptionChoice = '1' | '2';

export interface GuardedDocument {
  /** The document is protected: true, or that word in any case. */
  UsePIN: unknown;
  /** For a screen that reads `UsePIN` in a way of its own. */
  isProtected?: boolean;
  /** The code that its owner's file is encrypted with. Left out for an address that holds its `UP` and `PN` already. */
  PIN?: string | null;
  /** Whose it is: an employee's id, or a lookup's value. */
  owner: string;
  /** Where the screen has a question of its own, what the user answered to it. */
  choice?: EncryptionChoice;
}

/** How a file is to be fetched: as the back office keeps it, without encryption, or under a password. */
export type Protection = 'own' | 'none' | { password: string };

export const isProtected = (UsePIN: unknown) => /^true$/i.test(textOf(UsePIN));

export const downloadOption = (): Choice[] => [
  { value: '1', text: resourceText('DownloadWithEncrypt') },
  { value: '2', text: resourceText('DownloadWithoutEncrypt') },
];

/**
 * Asks what must be known before a document is fetched: whether to encrypt it, where the company leaves the choice, and
 * a password for somebody else's. Null when the user gives up.
 */
export async function askProtection(document: GuardedDocument): Promise<Protection | null> {
  const { UsePIN, owner, choice } = document;
  if (!(document.isProtected ?? isProtected(UsePIN))) return 'own';
  if (AppRoot.isNotEncrypt) {
    const chosen = choice ?? (await choose(downloadOption(), { title: resourceText('MBDownload') }));
    if (chosen !== '1') return chosen === '2' ? 'none' : null;
  }
  if (codeOf(owner) === codeOf(AppRoot.EmployeeID)) return 'own';
  const password = await askDownloadPassword();
  return password ? { password } : null;
}

/** Sets fields of an address's query, or takes out those that are undefined. The rest stays letter for letter. */
function withEncoded(address: string, fields: Record<string, string | undefined>): string {
  const [, path = '', query = '', fragment = ''] = /^([^?#]*)\??([^#]*)(.*)$/s.exec(address) ?? [];
  const names = Object.keys(fields).map(name => name.toUpperCase());
  const kept = query.split('&').filter(pair => pair && !names.includes(pair.split('=')[0]!.toUpperCase()));
  const added = Object.entries(fields).flatMap(([name, value]) => (value === undefined ? [] : `${name}=${value}`));
  return `${path}?${[...kept, ...added].join('&')}${fragment}`;
}

/** An address with values that came from the back office. Nothing is added, and empty ones stay. */
export function withFields(address: string, fields: Record<string, unknown>): string {
  const encoded = Object.entries(fields).map(([name, value]) => [name, encodeOnce(textOf(value))]);
  return withEncoded(address, Object.fromEntries(encoded));
}

/** The address with the `UP`, and the `PN` or `PASSWORD`, that give its file the protection. Never log or store it. */
export function protectedAddress(address: string, document: GuardedDocument, protection: Protection): string {
  const isLink = !('PIN' in document);
  if (protection === 'none') return withFields(address, isLink ? { UP: 'False' } : { UP: 'False', PN: '' });
  if (protection === 'own' && !isLink) return withFields(address, { UP: document.UsePIN ?? false, PN: document.PIN });
  if (protection === 'own')
    return isProtected(document.UsePIN) && AppRoot.isNotEncrypt ? withFields(address, { UP: 'True' }) : address;
  // What looks like an escape in a password is none.
  const PASSWORD = encodeURIComponent(protection.password);
  return withEncoded(address, { UP: isLink ? 'True' : textOf(document.UsePIN), PN: undefined, PASSWORD });
}

/** A name of a kind that no app is known for, or none, is that of a PDF. */
function documentName(name: string): string {
  const safe = safeFileName(name, 'pdf');
  return safe.includes('.') && isKnownFileType(getFileType(safe)) ? safe : `${safe}.pdf`;
}

/** Asks for the protection, then saves and opens the files of one document. The caller has the storage permission. */
export async function downloadDocuments(document: GuardedDocument, files: RemoteFile[]): Promise<boolean> {
  const protection = await askProtection(document);
  if (!protection) return false;
  return downloadGuardedFiles(
    files.map(({ address, name }) => ({
      // The time keeps caches out of it.
      address: withFields(protectedAddress(address, document, protection), { DATE: new Date().toTimeString() }),
      name: documentName(name),
    })),
  );
}

/** What a download button runs: its steps once the storage permission is there, and nothing while those still run. */
export function downloadAction<Args extends unknown[]>(steps: (...args: Args) => Promise<unknown>) {
  let isRunning = false;
  return async (...args: Args): Promise<void> => {
    if (isRunning) return;
    isRunning = true;
    try {
      if (await checkPermission('storage')) await steps(...args);
    } finally {
      isRunning = false;
    }
  };
}
