import { isPhone } from './platform';

/** Texts in the phone's key store. */
export interface SecureStore {
  setValue(key: string, value: string): Promise<void>;
  /** Rejects when there is no such key. */
  getValue(key: string): Promise<string>;
  removeValue(key: string): Promise<void>;
  getAllKey(): Promise<string[]>;
  clearAllKey(): Promise<void>;
}

/** Rejects where there is no key store, as in a browser. */
export async function openSecureStore(namespace: string): Promise<SecureStore> {
  if (!isPhone()) throw new Error('No secure store here');
  const { SecureStorage } = await import('@aparajita/capacitor-secure-storage');
  const name = (key: string) => `${namespace}.${key}`;
  const keys = async () => (await SecureStorage.keys()).filter(key => key.startsWith(name('')));
  // A store that cannot be read must fail here, not when something was already entrusted to it.
  await keys();
  return {
    setValue: (key, value) => SecureStorage.setItem(name(key), value),
    async getValue(key) {
      const value = await SecureStorage.getItem(name(key));
      if (value === null) throw new Error(`Nothing stored under ${key}`);
      return value;
    },
    removeValue: key => SecureStorage.removeItem(name(key)),
    getAllKey: async () => (await keys()).map(key => key.slice(name('').length)),
    async clearAllKey() {
      for (const key of await keys()) await SecureStorage.removeItem(key);
    },
  };
}
