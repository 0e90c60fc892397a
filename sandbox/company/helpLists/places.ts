/*
 * Supplies the places of an address step by step, each list keyed by the code chosen in the one
 * before. For example TH leads to C, C to Bangkok (10), 10 to Bang Rak (BKR), BKR to Si Lom (SLM)
 * and SLM to Sala Daeng.
 */
import type { Call } from '../../call';
import { needing, rows, type HelpLists, type HelpRow } from '../helpList';

/** Places by what they lie in: a list for each country, province, city or district. */
const states = {
  TH: rows(['C', 'Central', 'ภาคกลาง'], ['N', 'North', 'ภาคเหนือ'], ['S', 'South', 'ภาคใต้']),
  MY: rows(['PNG', 'Penang', 'ปีนัง']),
};
const provinces = {
  C: rows(['10', 'Bangkok', 'กรุงเทพมหานคร'], ['74', 'Samut Sakhon', 'สมุทรสาคร']),
  N: rows(['50', 'Chiang Mai', 'เชียงใหม่']),
  S: rows(['83', 'Phuket', 'ภูเก็ต']),
};
/**
 * The keys are province codes. Written as numbers they are still strings to JavaScript, so the
 * field's "10" finds its list.
 */
const cities = {
  10: rows(['BKR', 'Bang Rak', 'บางรัก'], ['STN', 'Sathon', 'สาทร']),
  74: rows(['KTB', 'Krathum Baen', 'กระทุ่มแบน']),
};
const districts = {
  BKR: rows(['SLM', 'Si Lom', 'สีลม'], ['SRW', 'Suriyawong', 'สุริยวงศ์']),
  STN: rows(['YNW', 'Yan Nawa', 'ยานนาวา']),
};
const areas = { SLM: rows(['1', 'Sala Daeng', 'ศาลาแดง'], ['2', 'Patpong', 'พัฒน์พงศ์']) };

/** All places that an address is written with, the smallest first. */
export const placeLists = {
  District: Object.values(districts).flat(),
  City: Object.values(cities).flat(),
  Province: Object.values(provinces).flat(),
};

/**
 * A place without a list of its own, such as Phuket (83) among the cities, gives an empty list,
 * and so does an empty field.
 */
const within = (lists: Record<string, HelpRow[]>, field: string) => (call: Call) => lists[call.field(field)] ?? [];

/**
 * The provinces of Thailand are offered in full until a region is chosen in `Param2`.
 */
export default {
  'CMADR00001': within(states, 'Param1'),
  'CMGMC00001 TH': call => (call.field('Param2') ? within(provinces, 'Param2')(call) : Object.values(provinces).flat()),
  'CMADR00002': needing(['Param1'], within(provinces, 'Param2')),
  'CMADR00003': needing(['Param1'], within(cities, 'Param2')),
  'CMADR00004': needing(['Param1'], within(districts, 'Param2')),
  'CMADR00005': needing(['Param1'], within(areas, 'Param2')),
} satisfies HelpLists;
