/*
 * Supplies lists that put a lookup field to the test: one with several pages, one longer than a
 * reply, and one whose codes and names hold quotes, backslashes, tags and Thai script.
 */
import { rows, type HelpLists } from '../helpList';

/**
 * A comma and one whitespace character part the names, so a line break parts them too, and an
 * indented line would put spaces into a name. The order counts: codes, favourites and `Extra2` go
 * by position.
 */
const costCentres =
  `Board Office, Payroll, Recruiting, Training, Accounting, Treasury, Help Desk, Data Centre, Domestic Sales,
Export Sales, Online Shop, Advertising, Trade Fairs, Sauce Kitchen, Noodle Line, Packing Line, Maintenance, Laboratory,
Cold Store, Dry Store, Truck Fleet, Old Canteen, Old Pier`.split(/,\s/);

/**
 * Six subjects taken in turn make twelve parts of each: T101 is "Food Safety, part 1", T107 its
 * part 2.
 */
const subjects = ['Food Safety', 'First Aid', 'Forklift Driving', 'Spreadsheets', 'Business English', 'Leading a Team'];

export default {
  /** Three pages, with two favourites and two that are closed. */
  COSTCENTRE: costCentres.map((nameI, index) => ({
    code: `CC${String(index + 1).padStart(2, '0')}`,
    nameI,
    ActiveStatus: nameI.startsWith('Old') ? '0' : '1',
    Favorite: index === 1 || index === 8,
    Extra1: String(5100 + index * 10),
    Extra2: index < 13 ? 'BKK' : 'SKN',
  })),
  /** There are more courses than one reply holds. */
  COURSE: Array.from({ length: 72 }, (_, index) => ({
    code: `T${101 + index}`,
    nameI: `${subjects[index % subjects.length]}, part ${Math.floor(index / subjects.length) + 1}`,
  })),
  /** What people have managed to type into master data. */
  PROJECT: rows(
    ['R&D', 'Research & Development'],
    ['A 1.5', 'Sauce (extra hot)'],
    ["O'NEIL", 'The "Captain\'s" range'],
    ['C:\\NEW', 'Folder \\ move'],
    ['<b>X</b>', '<img src=x onerror="document.title=\'run\'">'],
    ['SCRIPT', "Relaunch<script>document.title='run'</script>"],
    ['ครัว', 'ครัวกลาง สมุทรสาคร'],
    ['EXPORT-2030-EUROPE', 'Export to Europe, with new labels in eleven languages and a longer shelf life'],
  ),
} satisfies HelpLists;
