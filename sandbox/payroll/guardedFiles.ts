import { maySee } from '../access';
import type { Call } from '../call';
import type { Employee } from '../company';
import { pdf } from '../drawings';
import type { StoredFile } from '../handlers/common/files';

export const myDocumentsMenu = 'ESS0000H21';

/** Whether the request brings the key of the second password's session. */
export const hasKey = (call: Call) =>
  !!call.session.notes.passkey && call.field('PASSKEY') === call.session.notes.passkey;

export function endSession(call: Call) {
  delete call.session.notes.passkey;
  return { IsSuccess: true };
}

/** An employee by number or badge, if the user may see their documents. */
export function visibleEmployee(call: Call, name: string): Employee | undefined {
  const employee = call.company.employees.find(({ id, code }) => id === name || code === name);
  return employee && maySee(call, employee.id) ? employee : undefined;
}

/** What an employee's own files are encrypted with. It does not survive an address that is not encoded. */
export const ownersCode = (employee: Employee) => `k+${employee.id}&/=`;

/** A file that has been listed for a session, and can then be fetched. */
interface GuardedFile {
  owner: Employee;
  name: string;
  title: string;
  lines: string[];
  isProtected: boolean;
}

const listed = (call: Call) => (call.session.notes.guardedFiles ??= new Map()) as Map<string, GuardedFile>;

/** Lists a file, and gives the code that it is fetched by. */
export function offer(call: Call, file: GuardedFile): string {
  const code = `${file.owner.id}/${file.name}`;
  listed(call).set(code, file);
  return code;
}

const refuse = (reason: string) => new Response(reason, { status: 403 });

/** The file says how it would be protected; nothing is really encrypted. */
export function renderGuarded(call: Call): StoredFile | Response | undefined {
  const file = listed(call).get(call.field('CDE'));
  if (!file) return undefined;
  if (!call.session.notes.passkey && call.field('MN') !== myDocumentsMenu) return refuse('The PIN is needed');
  const password = call.field('PASSWORD');
  let protection = 'Not encrypted';
  if (call.field('UP').toLowerCase() === 'true') {
    if (!password && call.field('PN') !== ownersCode(file.owner)) return refuse('Wrong code');
    protection = password
      ? `Encrypted with a password of ${password.length} characters`
      : "Encrypted with its owner's code";
  } else if (file.isProtected && call.switches.mustEncrypt) return refuse('Handed out encrypted only');
  const lines = [call.company.nameI, `${file.owner.code} ${file.owner.nameI}`, ...file.lines, '', protection];
  return { name: file.name, bytes: pdf(file.title, lines) };
}
