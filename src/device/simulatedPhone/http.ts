import { fromBase64, toBase64 } from '../base64';
import { pinnedMark } from '../http/pinnedMark';
import type { PhoneKind, SimulatedPhone } from './phone';
import { refusal, type Service } from './bridge';

interface Entry {
  key: string;
  value: string;
  type: string;
  contentType?: string;
  fileName?: string;
}

function pageBody(data: string | Entry[] | undefined, dataType?: string): BodyInit | undefined {
  if (typeof data === 'string') return dataType === 'file' ? fromBase64(data) : data;
  if (!data) return undefined;
  const form = new FormData();
  for (const { key, value, type, contentType, fileName } of data) {
    if (type === 'string') form.append(key, value);
    else form.append(key, new File([fromBase64(value)], fileName ?? key, { type: contentType }));
  }
  return form;
}

/** The native client, by way of the page's. What stands in its way on a phone stands here too. */
export function http(phone: SimulatedPhone): Service {
  return {
    async request({ url, method, headers, data, dataType, responseType, pinned }) {
      if (phone.connection === 'none') throw refusal('Unable to resolve host', 'UnknownHostException');
      const isMarked = phone.kind === 'ios' ? pinned : url.endsWith(pinnedMark);
      if (isMarked && phone.serverTrust.mode === 'pinned' && !phone.certificateIsPackaged)
        throw refusal('Not packaged', 'SSLHandshakeException');
      const sent = new Headers(headers);
      // The page writes the boundary between the parts by itself.
      if (dataType === 'formData') sent.delete('content-type');
      const reply = await fetch(url, { method, headers: sent, body: pageBody(data, dataType), credentials: 'include' });
      const text = responseType === 'blob' ? await toBase64(await reply.blob()) : await reply.text();
      return {
        status: reply.status,
        url: reply.url || url,
        headers: Object.fromEntries(reply.headers),
        data: reply.headers.get('content-type')?.includes('application/json') ? parsed(text, phone.kind) : text,
      };
    },
  };
}

/**
 * As the clients do it: Android's takes the quotes off a text, hands on what is no JSON, and fails over a bare whole
 * number of more than 31 bits.
 */
function parsed(text: string, kind: PhoneKind): unknown {
  if (kind !== 'ios' && /^\s*-?\d+\s*$/.test(text) && Number(text) !== (Number(text) | 0))
    throw refusal(`For input string: "${text}"`, 'NumberFormatException');
  try {
    const value = JSON.parse(text);
    return typeof value === 'string' && kind !== 'ios' ? text.trim().slice(1, -1) : value;
  } catch {
    return kind === 'ios' ? 'The data is not in the correct format.' : text;
  }
}

export const cookies: Service = {
  /** Those that are not hidden from pages. */
  getCookies: () =>
    Object.fromEntries(document.cookie.split(';').map(pair => pair.split('=').map(part => part.trim()))),
  /** A page may replace none that is hidden from it, but a server may. */
  setCookie: async ({ key, value }) => {
    await fetch(`/sandbox/setCookie?${new URLSearchParams({ key, value })}`, { credentials: 'include' });
  },
  clearCookies() {
    for (const pair of document.cookie.split(';'))
      document.cookie = `${pair.replace(/=.*/, '').trim()}=; max-age=0; path=/`;
  },
};
