import type Axe from 'axe-core';
import { createRequire } from 'node:module';
import type { Page } from 'playwright-core';

declare const axe: typeof Axe;

/** Before the page loads: its policy lets no script in later. */
export async function bringAxe(page: Page): Promise<void> {
  await page.addInitScript({ path: createRequire(import.meta.url).resolve('axe-core/axe.min.js') });
}

/** What axe calls serious or critical in the page as it stands, a line for each element. */
export function barriers(page: Page): Promise<string[]> {
  return page.evaluate(async () => {
    // Half way through a fade no colour is what it will be. A spinner never ends.
    const ending = document.getAnimations().filter(({ effect }) => effect?.getTiming().iterations !== Infinity);
    await Promise.allSettled(ending.map(({ finished }) => finished));

    // A picker shows its value as tiles, or a hint where it has none: the rule takes both for its label.
    const isMistaken = (rule: string, element?: HTMLElement) =>
      rule === 'label-content-name-mismatch' && element?.matches('.date-tiles, :has(> .popup-placeholder)');
    // Framed pages are the company's own.
    const { violations } = await axe.run({
      resultTypes: ['violations'],
      iframes: false,
      preload: false,
      elementRef: true,
    });
    return violations.flatMap(({ id, nodes }) =>
      nodes
        .filter(({ impact }) => impact === 'serious' || impact === 'critical')
        .filter(({ element }) => !isMistaken(id, element))
        .map(({ html, failureSummary }) => `${id}: ${html.slice(0, 200)} ${failureSummary}`),
    );
  });
}
