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

    // The tiles of a date picker are its value, which the rule takes for its label.
    axe.configure({ rules: [{ id: 'label-content-name-mismatch', selector: ':not(.date-tiles)' }] });
    // Framed pages are the company's own.
    const { violations } = await axe.run({ resultTypes: ['violations'], iframes: false, preload: false });
    return violations.flatMap(({ id, nodes }) =>
      nodes
        .filter(({ impact }) => impact === 'serious' || impact === 'critical')
        .map(({ html, failureSummary }) => `${id}: ${html.slice(0, 200)} ${failureSummary}`),
    );
  });
}
