import { current } from '@/core/screens/navigation';
import { masterList, type HelpSearch } from './helpSearch';

interface Preset extends HelpSearch {
  keepUnknown?: boolean;
}

/** The lookups that forms share, to be bound whole: `<LookupField v-bind="lookupOf('nationality')" v-model="…" />`. */
const presets = {
  titleLocal: { helpCode: 'HRML000001', onlyDesc: true },
  titleInternational: { helpCode: 'HRMI000001', onlyDesc: true },
  province: masterList('GGN0009'),
  nationality: { ...masterList('HRM0005'), onlyDesc: true },
  race: { helpCode: 'HRM0000115', onlyDesc: true },
  religion: { helpCode: 'HRM0000004', onlyDesc: true },
  disabilityStatus: { ...masterList('HRM0121'), onlyDesc: true },
  bloodGroup: { ...masterList('HRM0038'), onlyDesc: true },
  income: { ...masterList('HRM0156'), onlyDesc: true },
  employee: {
    url: 'HelpSearch/AutoCompleteEmployee.ashx',
    controlType: 'Employee',
    onlyDesc: true,
    // Without him, a screen would no longer know whose it is.
    keepUnknown: true,
  },
  referenceEmployee: { url: 'HelpSearch/AutoCompleteEmployee.ashx', controlType: 'Employee', screenType: 'ByOUAccess' },
} satisfies Record<string, Preset>;

export type LookupPreset = keyof typeof presets;

/** A preset's search on behalf of the screen shown now, or of another menu code. */
export function lookupOf(preset: LookupPreset, msc = current.value?.screenCode ?? ''): Preset {
  return { ...presets[preset], msc };
}
