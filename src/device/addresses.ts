/** An address as the web view reads it; null when it is none. */
export function readAddress(address: string, base?: string): URL | null {
  try {
    return new URL(address, base);
  } catch {
    return null;
  }
}

/** Whether an address leads to a page of the web, and not to a script, a file or another app. */
export function isWebAddress(address: string | null | undefined): address is string {
  return /^https?:$/.test(readAddress(address ?? '')?.protocol ?? '');
}
