/*
 * Offers the company, its departments, positions and sites to the help search.
 */
import type { HelpLists, HelpRow } from '../helpList';
import { departments, positions, sites, type Named } from '../organisation';

/**
 * The fields are picked one by one because whatever else a row holds would go out with it.
 */
const named = (items: Record<string, Named>): HelpRow[] =>
  Object.values(items).map(({ code, nameI, nameL }) => ({ code, nameI, nameL }));

export default {
  OU00000001: [{ code: 'LBF', nameI: 'Lantern Bay Foods', nameL: 'แลนเทิร์น เบย์ ฟู้ดส์' }],
  FUNCHRCHY1: named(departments),
  OUFUN00099: named(departments),
  OUPOS00099: named(positions),
  OULOC00002: named(sites),
  OULOC00099: named(sites),
} satisfies HelpLists;
