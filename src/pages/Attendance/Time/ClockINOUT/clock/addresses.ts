/*
 * Finds address texts for a position, in two languages, and falls back on places known from
 * before. A failed lookup or an unreadable memory is swallowed so that the next source gets its
 * turn. `isAPIFail` is true only when a fallback has supplied addresses; with nothing found at all
 * it stays false.
 */
import { AppRoot } from '@/AppRoot';
import { deployment } from '@/core/known/deployment';
import { postTo, RequestFailure } from '@/core/office/backOffice';
import { listOf, textOf, type Sent } from '@/core/values/replies';
import { metresBetween, type Point } from '../position';
import type { Address, ClockData } from './wire';
import { addressesAt } from './placeMemory';

const patience = 10_000;
const nearby = 500;

/** Rejects when the service knows the address in neither language, or not in time. */
async function fetchDecriptionArea({ latitude, longitude }: Point): Promise<Address> {
  const first = textOf(AppRoot.ClientDetail?.LocalLanguage);
  const second = listOf(AppRoot.ClientDetail?.Languages).find(({ Language }) => Language !== first)?.Language;
  // Both languages share these ten seconds: if the first answer takes seven, the second has three
  // left.
  const deadline = Date.now() + patience;

  async function ask(language: string): Promise<string> {
    const query = {
      'format': 'json',
      'lat': latitude,
      'lon': longitude,
      'addressdetails': 1,
      'accept-language': language,
    };
    const options = { method: 'GET', timeout: Math.max(1, deadline - Date.now()) } as const;
    try {
      const reply = await postTo<Sent<{ display_name: string }>>(`${deployment.geocoding}reverse`, query, options);
      return textOf(reply?.display_name);
    } catch (failure) {
      // An error status counts as no address in this language, so the other one can still be used.
      // Any other failure, such as a timeout, ends the whole lookup.
      if (failure instanceof RequestFailure && failure.kind === 'status') return '';
      throw failure;
    }
  }

  // The second question starts after the first has ended. One address is enough; the other text
  // may stay empty.
  const address = { local: await ask(first), global: await ask(second ?? 'en-US') };
  if (!address.local && !address.global) throw new RequestFailure('reply');
  return address;
}

/**
 * What a position may be called, the likeliest first: its looked-up address; else those that the phone remembers of
 * the spot; else those of earlier clocks nearby; else none.
 */
export async function addressesFor(
  position: Point,
  earlierPlaces: ClockData['earlierPlaces'],
): Promise<{ addresses: Address[]; isAPIFail: boolean }> {
  const found = await fetchDecriptionArea(position).catch(() => undefined);
  if (found) return { addresses: [found], isAPIFail: false };
  const remembered = await addressesAt(position).catch(() => []);
  if (remembered.length) return { addresses: remembered, isAPIFail: true };
  // Places at 600, 120 and 80 metres come out as 80, then 120: the limit of 500 drops the first,
  // and the nearest leads.
  const addresses = earlierPlaces
    .map(place => ({ local: place.local, global: place.global, metres: metresBetween(position, place) }))
    .filter(({ metres }) => metres <= nearby)
    .sort((one, other) => one.metres - other.metres);
  return { addresses, isAPIFail: addresses.length > 0 };
}
