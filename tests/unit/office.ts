import { AppRoot, resetUser } from '@/AppRoot';
import type { ClientDetail } from '@/core/known/company';
import { findMenuAccess } from '@/core/known/menuAccess';
import type { SecurityDetail } from '@/core/known/user';
import '@/core/office/sessionId';
import '@/texts';
import { createSandbox } from '@sandbox/index';
import type { Call } from '@sandbox/call';
import { onTestFinished } from 'vitest';

export const officeAddress = 'http://office.test/office/';

export interface OfficeOptions {
  /** The app knows the environment and the company; false for the first start of a phone. */
  registered?: boolean;
  /** A user of the sandbox who is signed in already: "employee", "manager", "admin" … */
  signedInAs?: string;
  lang?: string;
}

/**
 * Connects the code under test to a back office of its own, until the test ends. What it returns is that sandbox
 * (`company`, `switches`, `messages`, `answer(path, handler)`), with the requests it got:
 *
 *   const office = await connectOffice({ signedInAs: 'manager' });
 *   office.switches.noNetwork = true;
 *   expect(office.sent('K5/welcome.aspx').at(-1)?.field('user')).toBe('manager');
 */
export async function connectOffice({ registered = true, signedInAs, lang = 'en-US' }: OfficeOptions = {}) {
  const calls: Call[] = [];
  const sandbox = createSandbox(call => calls.push(call));
  const cookies = new Map<string, string>();

  const request = async (input: RequestInfo | URL, init: RequestInit = {}): Promise<Response> => {
    const { signal, ...rest } = init;
    const address = new URL(input instanceof Request ? input.url : input, location.href);
    signal?.throwIfAborted();
    if (sandbox.isCutOff(address.href)) throw new TypeError('Failed to fetch');
    const aborted = new Promise<never>((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason)));
    return Promise.race([
      sandbox.fetch(new Request(input instanceof Request ? input : address, rest), cookies),
      aborted,
    ]);
  };

  const before = globalThis.fetch;
  globalThis.fetch = request;
  onTestFinished(() => {
    globalThis.fetch = before;
    resetUser();
    Object.assign(AppRoot, {
      EnvironmentURL: '',
      ClientDetail: null,
      fssid: '',
      Cookie: '',
      Lang: 'en-US',
      Languages: null,
      LocalLanguageKey: 'en-US',
    });
  });

  async function ask<T>(path: string, fields: Record<string, string>): Promise<T> {
    const reply = await request(officeAddress + path, { method: 'POST', body: new URLSearchParams(fields) });
    const { data } = await reply.json();
    return data;
  }

  AppRoot.Lang = lang;
  if (registered) {
    const company = await ask<ClientDetail>('K5/syshandler/MMhandler.ashx', { cmd: 'GetClientDetail' });
    Object.assign(AppRoot, {
      EnvironmentURL: officeAddress,
      ClientDetail: company,
      Languages: company.Languages,
      LocalLanguageKey: company.LocalLanguageKey,
    });
  }
  if (signedInAs) {
    const user = sandbox.company.user(signedInAs);
    if (!user) throw new Error(`The sandbox knows no user "${signedInAs}"`);
    const { fssid } = await ask<{ fssid: string }>('K5/welcome.aspx', {
      cmd: 'Login',
      user: user.id,
      pass: user.password,
    });
    AppRoot.fssid = fssid;
    AppRoot.SecurityDetail = await ask<SecurityDetail>('K5/syshandler/MMhandler.ashx', { cmd: 'GetSecurityDetail' });
  }
  calls.length = 0;

  return {
    ...sandbox,
    address: officeAddress,
    /** The requests that reached a path, oldest first. */
    sent: (path: string) =>
      calls.filter(call => new URL(call.request.url).pathname.toLowerCase().endsWith(`/${path.toLowerCase()}`)),
  };
}

export type Office = Awaited<ReturnType<typeof connectOffice>>;

/** The company lets the signed-in user look at a menu's screen, and no more. */
export function letOnlyView(menuCode: string): void {
  findMenuAccess(AppRoot.SecurityDetail!.MenuAccess, menuCode)!.ModeAccess = '00010000000000';
}
