/*
 * Keeps a secure-storage plugin's entries in localStorage under a `keyStore:` prefix of its own,
 * so that listing them leaves the page's other entries out.
 */
import type { Service } from './bridge';

/** In the browser's own storage, since a key store outlives the app's runs. */
export function keyStore(): Service {
  const place = (key: string) => `keyStore:${key}`;
  return {
    setSynchronizeKeychain: () => undefined,
    internalGetItem: ({ prefixedKey }) => ({ data: localStorage.getItem(place(prefixedKey)) }),
    internalSetItem: ({ prefixedKey, data }) => localStorage.setItem(place(prefixedKey), data),
    internalRemoveItem({ prefixedKey }) {
      // Looked up before the removal, since `removeItem` does not tell whether anything was there.
      const success = localStorage.getItem(place(prefixedKey)) !== null;
      localStorage.removeItem(place(prefixedKey));
      return { success };
    },
    // Only the store's own mark is cut off: with prefix `app_`, `keyStore:app_token` comes back as
    // `app_token`.
    internalGetPrefixedKeys: ({ prefix }) => ({
      keys: Object.keys(localStorage)
        .filter(key => key.startsWith(place(prefix)))
        .map(key => key.slice(place('').length)),
    }),
  };
}
