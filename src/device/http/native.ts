import { CapacitorCookies, CapacitorHttp } from '@capacitor/core';
import { toBase64 } from '../base64';
import type { HttpReply, HttpRequest } from '../http';
import { platform } from '../platform';
import { HttpFailure } from './failure';
import { pinnedMark } from './pinnedMark';

type Body = { data?: unknown; dataType?: 'file' | 'formData'; type?: string };

async function nativeBody(body: HttpRequest['body']): Promise<Body> {
  if (body === undefined || typeof body === 'string') return { data: body };
  if (body instanceof Blob) return { data: await toBase64(body), dataType: 'file', type: body.type };
  const entries = [...body].map(async ([key, value]) =>
    typeof value === 'string'
      ? { key, value, type: 'string' }
      : {
          key,
          value: await toBase64(value),
          type: 'base64File',
          contentType: value.type || 'application/octet-stream',
          fileName: value.name,
        },
  );
  return { data: await Promise.all(entries), dataType: 'formData', type: 'multipart/form-data' };
}

/** The client parses what calls itself JSON; this gives the text back. */
function textOf(data: unknown, headers: Record<string, string>): string {
  const isJson = headers['content-type']?.toLowerCase().includes('json');
  if (typeof data !== 'string') return data === undefined ? '' : JSON.stringify(data);
  if (!isJson || data === '' || headers['content-length'] === '0') return isJson ? '' : data;
  if (platform() === 'ios') return JSON.stringify(data);
  try {
    JSON.parse(data);
    return data;
  } catch {
    // Android takes the quotes off a text, and leaves the rest of it as it was written.
    return `"${data}"`;
  }
}

function failureOf(cause: unknown): HttpFailure {
  const { code = '', message = '' } = cause as { code?: string; message?: string };
  if (/SSL|Certificate/i.test(code) || /\bSSL\b|certificate/i.test(message))
    return new HttpFailure('certificate', cause);
  return new HttpFailure(/Timeout/i.test(code) ? 'timeout' : 'network', cause);
}

export const setCookie = (url: string, key: string, value: string) => CapacitorCookies.setCookie({ url, key, value });

/** On iOS our native part sees the whole call, and the client would send a "#" as part of the path. */
function pinnedAddress(url: string): { url: string; pinned?: true } {
  return platform() === 'ios' ? { url, pinned: true } : { url: url.replace(/(#.*)?$/s, pinnedMark) };
}

export async function sendByPhone(request: HttpRequest, signal: AbortSignal): Promise<HttpReply> {
  signal.throwIfAborted();
  const { type, ...body } = await nativeBody(request.body);
  const headers = { ...request.headers };
  const named = Object.keys(headers).some(name => name.toLowerCase() === 'content-type');
  // Without a type the client sends no body at all.
  if (!named && body.data !== undefined) headers['Content-Type'] = type || 'text/plain;charset=UTF-8';

  // The client cannot be called back: an aborted request runs on, and its reply is dropped.
  const aborted = new Promise<never>((_, reject) =>
    signal.addEventListener('abort', () => reject(signal.reason), { once: true }),
  );
  const reply = CapacitorHttp.request({
    ...(request.pinned ? pinnedAddress(request.url) : { url: request.url }),
    method: request.method,
    headers,
    ...body,
    responseType: request.isFile ? 'blob' : 'text',
    // Without a limit of its own the client would run on past ours, and the reply still set cookies.
    ...(request.timeout && { connectTimeout: request.timeout, readTimeout: request.timeout }),
  });
  aborted.catch(() => request.runsOn?.(reply.catch(() => undefined)));
  const answer = await Promise.race([reply.catch(cause => Promise.reject(failureOf(cause))), aborted]);
  const replyHeaders = Object.fromEntries(
    Object.entries(answer.headers).map(([name, value]) => [name.toLowerCase(), value]),
  );
  return {
    status: answer.status,
    url: answer.url,
    headers: replyHeaders,
    text: textOf(answer.data, replyHeaders),
  };
}
