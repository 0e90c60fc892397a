import type { AppWindow, WindowOptions } from './window';
import { answerOf } from './answer';

/** Everything but leaving the frame: a foreign page must not take the app's place. */
const foreignPageRights = 'allow-scripts allow-same-origin allow-forms allow-popups allow-downloads allow-modals';

/** Null while the frame shows a page of another origin, or none. */
function inside(frame: HTMLIFrameElement): (Window & typeof globalThis) | null {
  try {
    const page = frame.contentWindow as (Window & typeof globalThis) | null;
    return page?.document ? page : null;
  } catch {
    return null;
  }
}

/** A frame never tells whether it holds a foreign page or the browser's note that there was none. */
function isReachable(address: string): Promise<boolean> {
  return fetch(address, { method: 'HEAD', mode: 'no-cors', credentials: 'omit', cache: 'no-store' }).then(
    () => true,
    () => false,
  );
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

/** Sends a frame where a form leads. */
function submitInto(frame: HTMLIFrameElement, address: string, fields: Record<string, string>): void {
  const form = document.createElement('form');
  Object.assign(form, { method: 'post', action: address, target: frame.name, hidden: true });
  for (const [name, value] of Object.entries(fields))
    form.append(Object.assign(document.createElement('input'), { type: 'hidden', name, value }));
  frame.after(form);
  form.submit();
  frame.addEventListener('load', () => form.remove(), { once: true });
}

/** A page in a frame that fills an element of the app's own. Scripts reach it only where it comes from the app's origin. */
export function openFrame(
  written: string,
  { over, form, ...options }: WindowOptions & { over: HTMLElement },
): AppWindow {
  const { href: address, origin } = new URL(written, location.href);
  const frame = document.createElement('iframe');
  frame.title = options.title ?? '';
  // A frame's name counts only when the frame is made.
  frame.name = 'page';
  if (origin !== location.origin) frame.setAttribute('sandbox', foreignPageRights);
  Object.assign(frame.style, {
    position: 'absolute',
    inset: '0',
    width: '100%',
    height: '100%',
    border: '0',
    background: '#fff',
    visibility: 'hidden',
  });

  const listen = ({ source, origin: sender, data }: MessageEvent) => {
    // Where the frame has gone on to another site, that one has nothing to say here.
    if (source !== frame.contentWindow || sender !== origin) return;
    const message = typeof data === 'string' ? parsed(data) : data;
    if (message && typeof message === 'object') options.message?.(message, sender);
  };
  const loaded = async () => {
    const now = inside(frame)?.location.href ?? '';
    if (now === 'about:blank') return;
    options.address?.(now);
    if (!now && frame.style.visibility && !(await isReachable(address))) return options.failed?.();
    frame.style.visibility = '';
    options.loaded?.();
  };
  addEventListener('message', listen);
  frame.addEventListener('load', () => void loaded());
  if (!form) frame.src = address;
  over.querySelector('iframe')?.remove();
  over.append(frame);
  if (form) submitInto(frame, address, form);

  return {
    async run(script, origin) {
      const page = inside(frame);
      // Before its first page, and between two, there is nothing to run it in.
      if (page?.origin !== origin || page.location.href === 'about:blank' || !page.document.documentElement) return;
      const element = page.document.createElement('script');
      element.textContent = script;
      page.document.documentElement.append(element);
      element.remove();
    },
    post: async (message, origin) => frame.contentWindow?.postMessage(message, origin),
    ask: name => answerOf(inside(frame), name),
    // It is a part of the page: whatever covers the page covers it as well.
    show: async () => undefined,
    /** The page stays in sight for as long as the element: it may be sliding out with its screen. */
    async close() {
      removeEventListener('message', listen);
      options.closed?.();
    },
  };
}
