import { toBase64 } from './base64';
import { platform } from './platform';

/** Lies in `public/`, since it can only help a page that lies beside it or below. */
const helper = 'strangersPictures.js';

const isHelped = () => !!navigator.serviceWorker.controller?.scriptURL.endsWith(`/${helper}`);

/** How long the browser may take to give the page its helper. */
const patience = 5000;

async function callHelper(): Promise<void> {
  if (isHelped()) return;
  const { serviceWorker } = navigator;
  const given = new Promise(resolve => serviceWorker.addEventListener('controllerchange', resolve, { once: true }));
  await serviceWorker.register(helper);
  const registration = await serviceWorker.ready;
  registration.active!.postMessage('help');
  await Promise.race([given, new Promise(resolve => setTimeout(resolve, patience))]);
  // It goes on helping this page, and the next start is free of it. Only Firefox would not wake it again once it rests.
  if (!navigator.userAgent.includes('Firefox')) await registration.unregister();
}

async function needHelper(): Promise<boolean> {
  if (!('serviceWorker' in navigator)) return false;
  // One after the other, also among tabs: none may send the helper away before it has come to the next.
  if (!isHelped()) await navigator.locks.request(helper, callHelper);
  return isHelped();
}

/**
 * The address by which the page shows a stranger's picture without sending cookies. His server may lead on to the back
 * office, which does what it is asked in the name of whoever the cookies belong to. Empty when there is no such way.
 */
export async function strangersPicture(address: string, signal: AbortSignal): Promise<string> {
  if (await needHelper().catch(() => false)) return `strangersPicture/${encodeURIComponent(new URL(address).href)}`;
  // An iPhone's web view has no such helpers, but sends cookies to no other site either.
  if (platform() === 'ios') return address;
  // A page that came without https has none either. It can only read the picture, which few servers allow.
  try {
    const picture = await (await fetch(address, { credentials: 'omit', signal })).blob();
    return `data:${picture.type};base64,${await toBase64(picture)}`;
  } catch {
    return '';
  }
}
