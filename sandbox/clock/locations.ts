/*
 * Keeps the places where employees may clock in and out, and works out which of them are open to
 * the one who is signed in. The link runs through groups: an employee belongs to groups,
 * assignments tie groups to locations, and allowedPlaces follows that path to the active ones. All
 * of it lives in one store per sandbox, created on first use, so changes last until the sandbox
 * goes.
 */
import { keep, type Call, type Office } from '../call';
import type { Employee, Named, Site } from '../company';
import { departments, sites } from '../company/organisation';

export interface ClockLocation {
  TMA13_LocationCode: string;
  OU01_OUCode: string;
  TMA13_DescriptionL: string;
  TMA13_DescriptionI: string;
  TMA13_Country: string;
  TMA13_UTC: string;
  OU11_LocationCode: string;
  /**
   * The radius around the point; null where none is set, as for HOME.
   */
  TMA13_Distance: number | null;
  TMA13_Latitude: number | null;
  TMA13_Longitude: number | null;
  TMA13_Active: boolean;
}

/**
 * Joins a group's code to a TMA13_LocationCode. The location must exist in the store, since
 * allowedPlaces looks it up without a check.
 */
export interface Assignment {
  group: string;
  location: string;
  createdBy: string;
  createdDate: string;
}

/** Everybody belongs to the group of their department, and some to one more. */
const specialGroups = [
  { code: 'FIELD', nameI: 'Field sales', nameL: 'พนักงานขายภาคสนาม', members: ['LB0018'] },
  { code: 'SHOW', nameI: 'Showroom crew', nameL: 'ทีมโชว์รูม', members: ['LB0020'] },
  { code: 'REMOTE', nameI: 'Remote workers', nameL: 'พนักงานทำงานทางไกล', members: ['LB0017'] },
];

export const clockGroups: Named[] = [...Object.values(departments), ...specialGroups].map(({ code, nameI, nameL }) => ({
  code,
  nameI,
  nameL,
}));

/**
 * Special groups list the employee's code (LB0018), not the id.
 */
const groupsOf = ({ code, department }: Employee) => [
  department.code,
  ...specialGroups.filter(group => group.members.includes(code)).map(group => group.code),
];

/**
 * Sites not named here count as Thai, at UTC+0700.
 */
const regions: Record<string, [country: string, zone: string]> = { PEN: ['MY', 'UTC+0800'], YGN: ['MM', 'UTC+0630'] };

/**
 * OU11_LocationCode is filled only for the company's own sites and stays empty for shops, SHOWROOM
 * and HOME.
 */
function locationAt({ code, nameI, nameL, latitude, longitude }: Site, radius: number | null): ClockLocation {
  const [country, zone] = regions[code] ?? ['TH', 'UTC+0700'];
  return {
    TMA13_LocationCode: code,
    OU01_OUCode: 'LBF',
    TMA13_DescriptionL: nameL,
    TMA13_DescriptionI: nameI,
    TMA13_Country: country,
    TMA13_UTC: zone,
    OU11_LocationCode: code in sites ? code : '',
    TMA13_Distance: radius,
    TMA13_Latitude: latitude,
    TMA13_Longitude: longitude,
    TMA13_Active: true,
  };
}

/**
 * Spreads the shops over a grid by number: 250 becomes SHOP0250 at latitude (1400 + 50 × 4) / 100
 * = 16 and longitude (9900 + 2 × 8) / 100 = 99.16.
 */
function shop(number: number): ClockLocation {
  const site = {
    code: `SHOP${String(number).padStart(4, '0')}`,
    nameI: `Lantern Bay shop ${number}`,
    nameL: `ร้านแลนเทิร์น เบย์ สาขา ${number}`,
    latitude: (1400 + (number % 100) * 4) / 100,
    longitude: (9900 + Math.floor(number / 100) * 8) / 100,
  };
  // Each ninth shop is inactive; the override must follow the spread.
  return { ...locationAt(site, 80), TMA13_Active: number % 9 !== 0 };
}

function createStore() {
  const own = [
    ...Object.values(sites).map(site => locationAt(site, 200)),
    // Next door to the head office, so that the two overlap.
    locationAt({ code: 'SHOWROOM', nameI: 'Showroom', nameL: 'โชว์รูม', latitude: 13.7241, longitude: 100.529 }, 150),
    locationAt({ code: 'HOME', nameI: 'Home office', nameL: 'ทำงานที่บ้าน', latitude: 13.8, longitude: 100.55 }, null),
  ];
  // Shops fill the list up to 5,000 in total, however many sites there are.
  const all = [...own, ...Array.from({ length: 5000 - own.length }, (_, index) => shop(index + 1))];
  // Each department starts with all sites. Shops get no assignment here.
  const pairs = Object.keys(departments).flatMap(group => Object.keys(sites).map(location => ({ group, location })));
  pairs.push({ group: 'SHOW', location: 'SHOWROOM' }, { group: 'REMOTE', location: 'HOME' });
  return {
    locations: new Map(all.map(location => [location.TMA13_LocationCode, location])),
    assignments: pairs.map((pair): Assignment => ({ ...pair, createdBy: '10004', createdDate: '06.01.2025 09:30' })),
    /** The groups that may clock anywhere. */
    anywhere: new Set(['FIELD']),
    photos: new Map<string, Buffer>(),
    /** By user: a photo that is uploaded, and not yet saved with its location. */
    waitingPhotos: new Map<string, Buffer>(),
  };
}

/**
 * Takes a call or an office; only a call has the property office, which tells them apart.
 */
export const locationStore = (from: Call | Pick<Office, 'kept'>) =>
  keep('office' in from ? from.office : from, 'clockLocations', createStore);

export const nameOf = (call: Call, location: ClockLocation) =>
  call.say(location.TMA13_DescriptionI, location.TMA13_DescriptionL);

/** Where the signed-in employee may clock. */
export function allowedPlaces(call: Call) {
  const { locations, assignments, anywhere } = locationStore(call);
  const groups = groupsOf(call.employee);
  // A set, because two groups may share a location.
  const codes = new Set(assignments.filter(({ group }) => groups.includes(group)).map(({ location }) => location));
  return {
    locations: [...codes].map(code => locations.get(code)!).filter(location => location.TMA13_Active),
    isAnywhere: groups.some(group => anywhere.has(group)),
  };
}
