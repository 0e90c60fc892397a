/*
 * Builds the form that edits an employee's career lists, with one row list for each list in the
 * load reply that careerLists knows. ctrlProfileEditor loads the reply and hands it to open, which
 * fills the lists map once; tabs, gap search and request body then work from that map. The tabs
 * hold just the lists on view, while the body also carries those without a tab.
 */
import { AppRoot } from '@/AppRoot';
import type { StateParams } from '@/core/screens/states';
import { copy } from '@/core/values/copy';
import { withCodes } from '@/core/values/lookupValues';
import { flagOf, listOf } from '@/core/values/replies';
import { canFill, type OpenRecord } from '@/requests/fields/descriptor';
import { builtInText } from '@/texts';
import { ctrlProfileEditor, type Opened, type ProfileEditorReply } from './editor/ctrlProfileEditor';
import { captionKey, fieldsIn, firstGap, type EditorField } from './editor/fields';
import type { HandOver } from './editor/handOver';
import { rowList, type RowList } from './editor/rows';
import { gapInLists, type EditorForm } from './editor/useEditor';
import { careerLists, highest, isDemanded } from './professional/lists';

type Reply = ProfileEditorReply<Record<string, OpenRecord[] | null | undefined>>;

function open({ data }: Reply, { kit, request, EmpID }: Opened, { resource }: HandOver): EditorForm {
  const lists = new Map<string, RowList>();
  // The last argument is a callback because the map is still empty here; it must not run before
  // the Education list is set.
  const kinds = careerLists(kit, resource?.SkillLevel, () => lists.get('Education')!.rows());

  /** A rating of 0 and a box without a tick are answers too. */
  const gapOf = (row: OpenRecord, fields: EditorField[]) =>
    firstGap(row, fields, ({ name }, label) => {
      if (!isDemanded(kit, name) || (withCodes(row)[name] ?? '') !== '') return undefined;
      return /_(From|To)Date$/.test(name) ? builtInText('RangeDate') : kit.text(captionKey(name), label);
    });

  for (const name of Object.keys(data)) {
    const kind = kinds.find(one => one.name === name);
    if (!kind) continue;
    const list = rowList({
      ...kind,
      loaded: listOf(data[name]),
      isPending: request.isPending,
      blank: () => ({ CM01_CompanyCode: AppRoot.CompanyCode, HR01_EmployeeID: EmpID, ...kind.blank }),
      gapOf,
    });
    // An untouched blank is not sent unless sendsBlanks is set. A pending request gets none, since
    // toSend then returns every entry.
    if (!list.entries.length && !request.isPending) list.addItem();
    lists.set(name, list);
  }

  const tabs = kinds.flatMap(({ name, entry, caption }) => {
    const list = lists.get(name);
    return list?.entries.length && kit.isListed(entry) ? [{ key: name, title: kit.text(caption), list }] : [];
  });
  const isChanged = () => [...lists.values()].some(list => list.isChanged());

  // Deleted rows and untouched blanks do not count: with two staying rows and the tick on a
  // deleted third, the tick is lacking, provided the box can be filled in one of the two.
  function lacksHighest(): boolean {
    const list = tabs.find(({ key }) => key === 'Education')?.list;
    if (!list || !isChanged()) return false;
    const box = fieldsIn(list.groups).find(({ name }) => name === highest)!;
    const rows = list.staying();
    return rows.some(row => canFill(box, row)) && !rows.some(row => flagOf(row[highest]));
  }

  const ofEmployee = (row: OpenRecord) => (request.isPending ? row : { ...row, HR01_EmployeeID: EmpID });

  return {
    request,
    text: kit.text,
    tabs,
    isChanged,
    // Gaps come in the order of the reply's keys, which can differ from that of the tabs; a list
    // without a tab is not checked.
    findGap: () =>
      gapInLists([...lists.keys()].flatMap(name => tabs.filter(({ key }) => key === name))) ??
      (lacksHighest() ? { label: kit.text('isHighest'), tab: 'Education' } : undefined),
    body: () => ({
      ...Object.fromEntries([...lists].map(([name, list]) => [name, list.toSend().map(ofEmployee)])),
      Information: copy(data.Information),
    }),
  };
}

export const CtrlProfessionalEditor = ({ params = {} }: StateParams = {}) =>
  ctrlProfileEditor(params, 'EmpProfileProfessional', (reply: Reply, opened) => open(reply, opened, params));
