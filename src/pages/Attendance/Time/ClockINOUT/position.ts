/*
 * Measures the metres between two points, words such a distance for the user, and asks the device
 * where it is. The texts build on one another: outOfRangeText calls distanceFrom, which calls
 * distanceText, and a distance of zero or less counts as none, so that the place is named without
 * it. A wait that a signal can cut short stands apart from these.
 */
import { showSystemMessage } from '@/core/screens/dialogs';
import { currentPosition } from '@/device/position';
import { resourceText } from '@/texts';
import { wording } from '@/texts/wording';

export interface Point {
  latitude: number;
  longitude: number;
}

const radians = Math.PI / 180;
const earthDiameter = 12_742_000;

/** Along the surface of a round earth. */
export function metresBetween(one: Point, other: Point): number {
  // Equals sin² of half the angle: 0 degrees gives 0, 180 degrees gives 1.
  const haversine = (degrees: number) => (1 - Math.cos(degrees * radians)) / 2;
  const across = Math.cos(one.latitude * radians) * Math.cos(other.latitude * radians);
  const share = haversine(other.latitude - one.latitude) + across * haversine(other.longitude - one.longitude);
  // For points on opposite sides of the earth, rounding can lift the share just above 1, and the
  // arcsine would then be NaN.
  return earthDiameter * Math.asin(Math.sqrt(Math.min(share, 1)));
}

export function distanceText(metres: number): string {
  if (metres >= 1000) return `${(metres / 1000).toFixed(2)} ${resourceText('Kilometer')}`;
  return metres > 0 ? `${metres.toFixed(2)} ${resourceText('Meter')}` : '';
}

/** "12.50 M. From Head Office"; without a distance, the place alone. */
export function distanceFrom(metres: number, place: string): string {
  return metres > 0 ? `${distanceText(metres)} ${resourceText('MBFrom')} ${place}`.trim() : place;
}

export function outOfRangeText(metres: number, place: string): string {
  const verdict = resourceText('OutofRange');
  return metres > 0 ? `${distanceFrom(metres, place)} (${verdict})` : `${place} ${verdict}`.trim();
}

/** Never a remembered one: a clock says where the phone is now. */
export const fetchLocation = () => currentPosition({ timeout: 30_000, maximumAge: 0 });

export function showNoPosition(): void {
  const text = wording({
    en: 'Your position could not be found. Check that location is switched on, and try again.',
    th: 'ไม่พบตำแหน่งของคุณ กรุณาตรวจสอบว่าเปิดบริการตำแหน่งแล้ว และลองอีกครั้ง',
    ms: 'Kedudukan anda tidak dapat dikesan. Pastikan lokasi dihidupkan, dan cuba lagi.',
    my: 'သင့်တည်နေရာကို ရှာမတွေ့ပါ။ တည်နေရာစနစ် ဖွင့်ထားကြောင်း စစ်ဆေးပြီး ထပ်ကြိုးစားပါ။',
  });
  void showSystemMessage('E', text, resourceText('Error'));
}

/** Waits, but no longer than the signal lasts. */
export function pause(milliseconds: number, signal: AbortSignal): Promise<void> {
  return new Promise(resolve => {
    const end = () => {
      clearTimeout(timer);
      signal.removeEventListener('abort', end);
      resolve();
    };
    // Has to be set before the check below, since end() reads it at once when the signal is
    // already aborted.
    const timer = setTimeout(end, milliseconds);
    // An aborted signal fires no second event, so listening alone would sit out the full time. The
    // promise resolves either way: a caller must look at the signal to tell the two apart.
    if (signal.aborted) end();
    else signal.addEventListener('abort', end);
  });
}
