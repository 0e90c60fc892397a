/*
 * Supplies the lists for manpower planning: units, positions and employee categories, cut down to
 * code and names by `plain`.
 */
import { employeeCategories, otherCategories, unitsOf } from '../../manpower/plan';
import { rows, type HelpLists } from '../helpList';
import { positions, type Named } from '../organisation';

const plain = ({ code, nameI, nameL }: Named) => ({ code, nameI, nameL });

export default {
  MPOBJS002: rows(['POS', 'Position', 'ตำแหน่ง'], ['LVL', 'Job level', 'ระดับงาน']),
  MPOBJS003: call => {
    // "SAL" keeps the units of the sales department; any other value, even an empty one, keeps
    // them all. The value goes back in `Extra3` of each row.
    const ou = call.field('Param2');
    return unitsOf(call)
      .filter(({ department }) => ou !== 'SAL' || department === 'SAL')
      .map(unit => ({ ...plain(unit), Extra1: String(unit.level), Extra2: 'MAIN', Extra3: ou }));
  },
  MPOBJS004: Object.values(positions).map(plain),
  MPOBJS005: call => (call.field('Param3') === '1' ? otherCategories : employeeCategories).map(plain),
  MPOBJS006: [
    { code: 'EXE', nameI: 'Head office', nameL: 'สำนักงานใหญ่', Extra1: 'DEPT' },
    { code: 'SAL', nameI: 'Sales organisation', nameL: 'องค์กรขาย', Extra1: 'SAL' },
  ],
} satisfies HelpLists;
