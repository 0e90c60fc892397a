import type { Page } from 'playwright-core';

/** All that a page leaves behind outside of its memory: what is stored, databases included, and what the address line tells. */
export async function storedBy(page: Page): Promise<string> {
  return page.evaluate(async () => {
    const finished = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve, reject) =>
        Object.assign(request, { onsuccess: () => resolve(request.result), onerror: () => reject(request.error) }),
      );
    const found = [
      JSON.stringify([localStorage, sessionStorage]),
      document.cookie,
      location.href,
      JSON.stringify(history.state),
    ];
    for (const { name } of await indexedDB.databases()) {
      const database = await finished(indexedDB.open(name!));
      for (const store of database.objectStoreNames) {
        const values = await finished(database.transaction(store).objectStore(store).getAll());
        found.push(
          ...values.map(value =>
            value instanceof Uint8Array ? new TextDecoder('latin1').decode(value) : JSON.stringify(value),
          ),
        );
      }
      database.close();
    }
    return found.join('\n');
  });
}

/** Every text that the page's scripts can still reach. */
export async function heldBy(page: Page): Promise<string> {
  const session = await page.context().newCDPSession(page);
  const chunks: string[] = [];
  session.on('HeapProfiler.addHeapSnapshotChunk', ({ chunk }) => chunks.push(chunk));
  await session.send('HeapProfiler.collectGarbage');
  await session.send('HeapProfiler.takeHeapSnapshot');
  await session.detach();
  return chunks.join('');
}
