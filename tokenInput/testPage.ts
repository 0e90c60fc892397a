/*
 * Sets up a page with one field for the tests and hands back the means to drive it. Timers are
 * faked and requests are caught, so nothing moves on until the test advances the clock or answers
 * a request. What the field reports to the page is gathered in one list, in order.
 */
import $ from 'jquery';
import { onTestFinished, vi } from 'vitest';
import type { TokenListMulti } from './multi/TokenListMulti';
import type { TokenList } from './single/TokenList';

// Set before the dynamic import below; a static import would run ahead of this assignment.
Object.assign(window, { jQuery: $, Resource: { DataHasBeenSel: 'selected' } });
await import('./main');

interface Sent {
  url: string;
  method?: string;
  fields: Record<string, string>;
  /** Without rows, the line breaks. */
  answer(rows?: unknown): Promise<unknown>;
}

export const wait = (milliseconds = 0) => vi.advanceTimersByTimeAsync(milliseconds);

/** A page with one field, on which the test holds the clock and answers each request itself. */
function open<Widget extends TokenList | TokenListMulti>(
  entry: string,
  options: object,
  value: string,
  source: unknown,
) {
  // The clock is replaced before the field exists, so that timers it starts are already the fake
  // ones.
  vi.useFakeTimers();
  const sent: Sent[] = [];
  const heard: string[] = [];
  vi.stubGlobal('fetch', (address: string, { method, body }: RequestInit) => {
    // A request for "/search?q=A" without a body is noted as "/search" with the fields { q: 'A' };
    // a body takes the place of the query.
    const [url = '', query] = address.split('?');
    const fields = Object.fromEntries(new URLSearchParams(String(body ?? query)));
    return new Promise((resolve, reject) => {
      const answer = (rows: unknown) => {
        // An empty array still counts as an answer, because it is truthy.
        if (rows) resolve({ ok: true, json: async () => rows });
        else reject(new TypeError('No network'));
        // Advancing by nothing lets the promise callbacks run, so a test that awaits the answer
        // sees their effect.
        return wait();
      };
      sent.push({ url, method, fields, answer });
    });
  });
  vi.stubGlobal('__doPostBack', () => heard.push('post-back'));
  // Registered before the field is built, so the page and the globals are restored even if
  // building it throws.
  onTestFinished(() => {
    document.body.replaceChildren();
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  const host = $<HTMLInputElement>('<input id="host">').val(value).appendTo(document.body);
  // Only a change triggered with an extra argument is noted; a plain one leaves the list alone.
  host.on('change', (_event, reason) => void (reason && heard.push(reason)));
  const call = (...given: unknown[]) =>
    (host as unknown as Record<string, (...given: unknown[]) => unknown>)[entry]!(...given);
  // The test's options come last, so one can turn the animation back on.
  call(source, { animateDropdown: false, ...options });
  const widget: Widget = host.data('lumoFieldObject');
  const box = widget.input_box;
  return {
    host,
    widget,
    box,
    sent,
    heard,
    call,
    /** The codes in the elements that fit, such as rows or tokens. */
    shown: (selector: string) => [...document.querySelectorAll(selector)].map(each => each.getAttribute('Code')),
    // Sends both key events but leaves the text of the box as it is.
    press: (keyCode: number) =>
      void $(box).trigger($.Event('keydown', { keyCode })).trigger($.Event('keyup', { keyCode })),
    // Sends no key events: the field learns of the text from the input event alone.
    type(text: string) {
      box.focus();
      box.value = text;
      box.dispatchEvent(new Event('input'));
    },
  };
}

export const openSingle = (options = {}, value = '', source: unknown = '/search') =>
  open<TokenList>('lumoField', options, value, source);

export const openMulti = (options = {}, value = '', source: unknown = '/search') =>
  open<TokenListMulti>('lumoFieldMulti', options, value, source);

/**
 * The extra fields come last, so they can replace the description or the status.
 */
export const row = (Code: string, more = {}) => ({ Code, Desc: `Name of ${Code}`, ActiveStatus: 'TRUE', ...more });
