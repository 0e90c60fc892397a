/*
 * Prepares the simulated phone for the clock journeys. `openClockPhone` opens a phone, gives its
 * page a camera and a position, and returns it with helpers for moving it, opening a state and
 * taking photos. The camera lives in the page itself, so a journey that reloads the page has to
 * call `giveCamera` again before it takes a photo.
 */
import type { Page } from 'playwright-core';
import type { SimulatedPhone } from '@/device/simulatedPhone';
import { openPhone, type PhoneOptions } from '../../browser/phone';
import { openState } from '../../browser/steps';

export const headOffice = { latitude: 13.7237, longitude: 100.5285, accuracy: 8 };

/** A camera that sees one colour. */
export function giveCamera(page: Page): Promise<void> {
  return page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 320, height: 240 });
    const pen = Object.assign(canvas.getContext('2d')!, { fillStyle: 'teal' });
    // A canvas stream delivers a frame only when something is drawn, so the same colour is painted
    // again ten times a second.
    setInterval(() => pen.fillRect(0, 0, 320, 240), 100);
    navigator.mediaDevices.getUserMedia = async () => canvas.captureStream();
  });
}

/** A simulated phone with a camera, four kilometres from the head office. */
export async function openClockPhone(options: PhoneOptions) {
  // Android is only the default: a `phone` in the options replaces it.
  const phone = await openPhone({ phone: 'android', ...options });
  const { page, tap } = phone;
  await giveCamera(page);
  const set = (facts: Partial<SimulatedPhone>) =>
    page.evaluate(facts => void Object.assign(window.simulatedPhone!, facts), facts);
  // About 3.6 km north and 2.9 km west of `headOffice`.
  await set({ position: { latitude: 13.7563, longitude: 100.5018, accuracy: 8 } });
  return {
    ...phone,
    open: (state: string) => openState(phone, state),
    set,
    async takePhoto() {
      await tap('Take photo');
      await tap('Use Photo');
    },
    async picture(name: string) {
      // The extra wait is spent only on runs that have PICTURES set.
      if (process.env.PICTURES) await page.waitForTimeout(600);
      await phone.picture(name);
    },
  };
}
