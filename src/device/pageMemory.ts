/** What a browser could not keep, because it is full or was told to keep nothing, lasts for this visit. */
const unkept = new Map<string, string>();

/** A short text that the page left for its next visit. */
export function recall(name: string): string | null {
  try {
    return localStorage.getItem(name) ?? unkept.get(name) ?? null;
  } catch {
    return unkept.get(name) ?? null;
  }
}

export function remember(name: string, text: string): void {
  try {
    localStorage.setItem(name, text);
  } catch {
    unkept.set(name, text);
  }
}
