import type { Rolldown } from 'vite';

/**
 * Which modules travel together, worked out from the imports. Each line imports only from those above it, so that no
 * two files wait for each other, and style sheets arrive in the order in which they build on each other:
 *
 *   start                            what every start needs
 *   register, login                  the rest of a first screen
 *   leaflet, chart.js …              a library
 *   core, controls, shell, requests  what is shared in a layer; apart from it, what needs a library
 *   Attendance, HRM …                what the screens of an area share
 *
 * What only one screen, or one other `import()`, needs is left to the bundler, which puts it into that one's file.
 */
const firstScreens = { register: '/src/pages/SignIn/register.vue', login: '/src/pages/SignIn/login.vue' };

const libraryOf = (id: string) =>
  id.includes('/@tabler/icons/') ? undefined : /.*\/node_modules\/((?:@[^/]+\/)?[^/]+)/.exec(id)?.[1];
const areaOf = (id: string) => /\/src\/pages\/([^/]+)\//.exec(id)?.[1];
const layerOf = (id: string) => /\/src\/(controls|shell|requests|pages)\//.exec(id)?.[1] ?? 'core';
const isOurs = (id: string) => !libraryOf(id);
const listed = (names: (string | undefined)[]) => [...new Set(names.filter(name => name !== undefined))].sort();

function chunkOf(id: string, graph: Rolldown.ChunkingContext): string | null {
  const follow = (from: string, way: 'importers' | 'importedIds') => {
    const reached = new Set([from]);
    for (const one of reached) for (const next of graph.getModuleInfo(one)?.[way] ?? []) reached.add(next);
    return [...reached];
  };
  const first = (one: string) => {
    const users = follow(one, 'importers');
    const screens = Object.entries(firstScreens).filter(([, file]) => users.some(user => user.endsWith(file)));
    return screens.length > 1 || users.some(user => user.endsWith('/src/main.ts')) ? 'start' : screens[0]?.[0];
  };

  // The app's own script stays apart: it waits for modules that could never load from a file that is still waiting.
  if (graph.getModuleInfo(id)?.isEntry || id.endsWith('/src/main.ts')) return null;
  const early = first(id);
  if (early) return early;

  const users = follow(id, 'importers');
  const askedFor = users.filter(user => graph.getModuleInfo(user)?.dynamicImporters.length);
  if (!isOurs(id)) {
    // A service of the device is fetched for the sake of its library, and needs no second file.
    const isOneService = askedFor.length === 1 && askedFor[0]!.includes('/src/device/');
    return users.some(isOurs) && !isOneService ? libraryOf(id)! : null;
  }
  // A language stays a file of its own, though another may build on it.
  if (askedFor.length < 2 || id.includes('/src/texts/tables/')) return null;
  const libraries = follow(id, 'importedIds').filter(one => !isOurs(one) && !first(one));
  const home = layerOf(id) === 'pages' ? listed(askedFor.map(areaOf)) : [layerOf(id)];
  return [...home, ...listed(libraries.map(libraryOf))].join('+');
}

export const codeSplitting = {
  groups: [
    {
      debugName: 'by imports',
      name: (id: string, graph: Rolldown.ChunkingContext) => chunkOf(id, graph)?.replace(/@|\//g, '') ?? null,
      includeDependenciesRecursively: false,
    },
  ],
};
