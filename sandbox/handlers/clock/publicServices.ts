/*
 * Stands in for the public services that the app calls: reverse geocoding, the current time and
 * map tiles. Addresses and tiles are computed from the request alone, so the same place looks the
 * same each time. Two switches make geocoding and the time service answer 503.
 */
import { wallTime } from '../../clock/records';
import type { Call, Handlers } from '../../handler';

const down = () => new Response('Out of service', { status: 503 });

function address(call: Call) {
  // Gives a house number from 1 to 200: 13.75 and 100.5 add up to 114.25, so 114250 % 200 + 1 is
  // 51. Math.abs keeps the remainder from going negative in the south or west.
  const house = (Math.round(Math.abs(Number(call.field('lat')) + Number(call.field('lon'))) * 1000) % 200) + 1;
  const isThai = call.field('accept-language').startsWith('th');
  return { display_name: isThai ? `${house} ถนนโคมไฟ กรุงเทพมหานคร` : `${house} Lantern Road, Bangkok` };
}

/** Streets that meet those of the next tile, with a park here and there. */
function tile(call: Call): Response {
  // Kinds 0 to 2 pick the park's position and 3 and 4 have none: tile 2, 1 gives 27 % 5 = 2, a
  // park at x 12.
  const kind = (Number(call.field('x')) * 7 + Number(call.field('y')) * 13) % 5;
  const park =
    kind < 3 ? `<rect x="${[76, 140, 12][kind]}" y="76" width="44" height="104" rx="8" fill="#cfe8cc"/>` : '';
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256"><rect width="256" height="256" fill="#eceae4"/>${park}<path d="M64 0v256M192 0v256M0 64h256M0 192h256" stroke="#fff" stroke-width="5"/><path d="M128 0v256" stroke="#fbe3a6" stroke-width="9"/></svg>`;
  return new Response(svg, { headers: { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' } });
}

export default {
  '/public/geocoding/reverse': call => (call.switches.geocodingDown ? down() : address(call)),
  // The whole company lives by the sandbox's own clock.
  '/public/time/api/Time/current/coordinate': call =>
    call.switches.timeServiceDown
      ? down()
      : { dateTime: wallTime().replace(' ', 'T'), timeZone: Intl.DateTimeFormat().resolvedOptions().timeZone },
  '/public/tiles': tile,
} satisfies Handlers;
