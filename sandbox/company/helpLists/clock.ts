/*
 * Offers time zones, clock groups and clock locations to the help search. The first two are built
 * once on loading, while the locations are read from the call's store each time, so a changed
 * location shows at the next search.
 */
import { clockGroups, locationStore } from '../../clock/locations';
import { rows, type HelpLists } from '../helpList';

export default {
  'CMGMC00001 GGN0190': rows(
    ['UTC+0630', '(UTC+06:30) Yangon', '(UTC+06:30) ย่างกุ้ง'],
    ['UTC+0700', '(UTC+07:00) Bangkok', '(UTC+07:00) กรุงเทพฯ'],
    ['UTC+0800', '(UTC+08:00) Kuala Lumpur', '(UTC+08:00) กัวลาลัมเปอร์'],
  ),
  'HELPGRPING': clockGroups.map(group => ({ ...group })),
  'TMA0000001': call =>
    [...locationStore(call).locations.values()].map(location => ({
      code: location.TMA13_LocationCode,
      nameI: location.TMA13_DescriptionI,
      nameL: location.TMA13_DescriptionL,
    })),
} satisfies HelpLists;
