import type { Component } from 'vue';

/**
 * A page's name begins in lower case and a component's in upper case, but for the few pages named here. Components
 * must stay out: each would be a file of its own, and weigh on the start.
 */
const pages = import.meta.glob<Component>(
  ['./**/[a-z]*.vue', './**/{BenefitRequest,OffsiteWork,ShiftExchange,PlanDayOff,Transfer}.vue'],
  { import: 'default' },
);

/** What fetches a page of the state table. */
export const loaderOf = (page: string): (() => Promise<Component>) => pages[`./${page}.vue`]!;

const fetched = new Map<string, Component>();

/** Even of what it has, `import()` answers only after the next frame: a page that is here comes in time for it. */
export async function loadPage(page: string): Promise<Component> {
  if (!fetched.has(page)) fetched.set(page, await loaderOf(page)());
  return fetched.get(page)!;
}
