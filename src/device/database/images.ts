/** The stored image of one database, while no other tab can touch it. */
export interface Images {
  version(): Promise<number>;
  image(): Promise<Uint8Array | undefined>;
  /** Gives back the new version. */
  replace(image: Uint8Array): Promise<number>;
}

interface ImageStore {
  isLasting: boolean;
  use<T>(mode: 'readonly' | 'readwrite', run: (images: Images) => Promise<T>): Promise<T>;
}

function answer<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

const table = 'images';

async function openStore(name: string): Promise<IDBDatabase> {
  const opening = indexedDB.open(name, 1);
  opening.onupgradeneeded = () => opening.result.createObjectStore(table);
  return answer(opening);
}

export async function openImages(name: string): Promise<ImageStore> {
  // A browser that keeps nothing still runs the app, for one visit.
  const store = await openStore(name).catch(() => null);
  if (!store) return inMemory();
  return {
    isLasting: true,
    async use(mode, run) {
      // The store's own transaction keeps other tabs out from the first look to the last byte.
      const transaction = store.transaction(table, mode);
      const done = new Promise<void>((resolve, reject) => {
        transaction.oncomplete = () => resolve();
        transaction.onabort = () => reject(transaction.error ?? new Error('Not stored'));
      });
      done.catch(() => undefined);
      const rows = transaction.objectStore(table);
      const version = async () => Number((await answer(rows.get('version'))) ?? 0);
      try {
        const result = await run({
          version,
          image: () => answer(rows.get('image')),
          async replace(image) {
            const next = (await version()) + 1;
            rows.put(image, 'image');
            rows.put(next, 'version');
            return next;
          },
        });
        await done;
        return result;
      } catch (failure) {
        if (mode === 'readwrite') abort(transaction);
        throw failure;
      }
    },
  };
}

function abort(transaction: IDBTransaction): void {
  try {
    transaction.abort();
  } catch {
    // The transaction has ended by itself.
  }
}

/** A store that lasts as long as its handle, also for tests outside a browser. */
function inMemory(): ImageStore {
  let image: Uint8Array | undefined;
  let version = 0;
  return {
    isLasting: false,
    use: (_, run) =>
      run({
        version: async () => version,
        image: async () => image,
        async replace(next) {
          image = next;
          return ++version;
        },
      }),
  };
}
