import type { Page } from 'playwright-core';

interface Point {
  x: number;
  y: number;
}

/** Waits until nothing on the page scrolls any more, and what it shows has been drawn. */
const standsStill = (page: Page) =>
  page.evaluate(async () => {
    let quietFrames = 0;
    const moved = () => (quietFrames = 0);
    addEventListener('scroll', moved, true);
    while (quietFrames++ < 4) await new Promise(requestAnimationFrame);
    removeEventListener('scroll', moved, true);
  });

const steps = 8;
const secondsPerStep = 0.025;

/**
 * Draws a finger from one point to another, and waits for what it has set gliding. Each touch says when it happened:
 * the browser reckons the swing from that, so a busy machine changes nothing in it.
 */
export async function stroke(page: Page, from: Point, to: Point): Promise<void> {
  await standsStill(page);
  const finger = await page.context().newCDPSession(page);
  const began = Date.now() / 1000 - steps * secondsPerStep;
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', step: number) => {
    const between = (axis: keyof Point) => from[axis] + ((to[axis] - from[axis]) * step) / steps;
    const touchPoints = type === 'touchEnd' ? [] : [{ x: between('x'), y: between('y') }];
    return finger.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: began + step * secondsPerStep });
  };
  await touch('touchStart', 0);
  for (let step = 1; step <= steps; step++) await touch('touchMove', step);
  await touch('touchEnd', steps);
  await standsStill(page);
}
