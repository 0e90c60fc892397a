import type { AppWindow, WindowOptions, WindowPlace } from '../windows';

function lay(frame: HTMLElement, place: WindowPlace): void {
  Object.assign(frame.style, { left: `${place.x}px`, top: `${place.y}px`, width: `${place.width}px`, height: `${place.height}px` });
}

/** A page in a frame over the app's own. Scripts reach it only where it comes from the app's own origin. */
export function openFrame(address: string, options: WindowOptions & { place: WindowPlace }): AppWindow {
  const frame = document.createElement('iframe');
  frame.title = options.title ?? address;
  if (new URL(address, location.href).origin !== location.origin) {
    // Everything but leaving the frame: a foreign page must not take the app's place.
    frame.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-forms allow-popups allow-downloads allow-modals');
  }
  Object.assign(frame.style, { position: 'fixed', border: '0', background: '#fff', zIndex: '900' });
  lay(frame, options.place);
  const listen = ({ source, data }: MessageEvent) => {
    if (source !== frame.contentWindow) return;
    const message = typeof data === 'string' ? parsed(data) : data;
    if (message && typeof message === 'object') options.message?.(message);
  };
  const loaded = () => {
    const now = inside(frame)?.location.href;
    if (now && now !== 'about:blank') options.address?.(now);
  };
  addEventListener('message', listen);
  frame.addEventListener('load', loaded);
  frame.src = address;
  document.body.append(frame);

  const run = async (script: string) => {
    const page = inside(frame)?.document;
    if (!page) return;
    const element = page.createElement('script');
    element.textContent = script;
    page.documentElement.append(element);
    element.remove();
  };
  return {
    run,
    async ask(expression) {
      const page = inside(frame) as (Window & { appAnswer?: unknown }) | null;
      if (!page) return undefined;
      delete page.appAnswer;
      await run(`try { window.appAnswer = (${expression}); } catch {}`);
      return page.appAnswer;
    },
    async move(place) {
      lay(frame, place);
    },
    async close() {
      if (!frame.isConnected) return;
      removeEventListener('message', listen);
      frame.remove();
      options.closed?.();
    },
  };
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

/** Null while the frame shows a page of another origin. */
function inside(frame: HTMLIFrameElement): Window | null {
  try {
    return frame.contentWindow?.document ? frame.contentWindow : null;
  } catch {
    return null;
  }
}
