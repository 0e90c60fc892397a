import type { Component } from 'vue';

/** Only these are listed here: the list of all other pages would be a twentieth of what the start fetches. */
const signInPages = import.meta.glob<Component>('./SignIn/[a-z]*.vue', { import: 'default' });

export const loadSignedIn = () => import('./signedIn');

/** What fetches a page of the state table. */
export async function loaderOf(page: string): Promise<() => Promise<Component>> {
  const file = `./${page}.vue`;
  return signInPages[file] ?? (await loadSignedIn()).pages[file]!;
}

const fetched = new Map<string, Component>();

/** A page fetched before comes at once: `import()` would answer only after a frame that is drawn without it. */
export async function loadPage(page: string): Promise<Component> {
  if (!fetched.has(page)) fetched.set(page, await (await loaderOf(page))());
  return fetched.get(page)!;
}
