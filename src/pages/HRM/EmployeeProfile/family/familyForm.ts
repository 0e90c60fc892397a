import { copy } from '@/core/values/copy';
import { withCodes } from '@/core/values/lookupValues';
import { flagOf, textOf } from '@/core/values/replies';
import { canFill, type OpenRecord } from '@/requests/fields/descriptor';
import { eitherText, firstGap, type EditorField } from '../editor/fields';
import { rowList } from '../editor/rows';
import { gapInLists, type RequestState } from '../editor/useEditor';
import { isBlank } from '../editor/values';
import { memberGroups, type Category, type MemberForm } from './memberFields';
import { memberRules, type RuleSources } from './rules';

/** A family as either handler's reply describes it. */
interface Family extends MemberForm, RuleSources {
  request: RequestState;
  categories: (Category & { title: string; members: OpenRecord[]; isShown: boolean })[];
  /** The entry in the configuration of each column. */
  columns: OpenRecord;
  template: OpenRecord;
  /** Who offers the blank member of an empty category. */
  blanksBy: 'app' | 'office';
}

/** The marriage date fills the start of a marriage, which is itself read-only. */
const isFillable = (field: EditorField, member: OpenRecord) =>
  field.name === 'HR09_RelationStartDate' || canFill(field, member);

/** The categories as tabs, with their check and their rows to send: all that the two family editors share. */
export function familyForm(family: Family) {
  const { kit, request, columns, linkFlag } = family;
  const rules = memberRules(family);

  const gapOf = (member: OpenRecord, fields: EditorField[]) =>
    firstGap(
      member,
      fields,
      ({ name }, label) => {
        const key = textOf(columns[name]);
        return kit.isRequired(key) && isBlank(member[name]) && kit.text(key, label);
      },
      isFillable,
    );

  const lists = family.categories.map(category => {
    const list = rowList({
      loaded: category.members,
      isPending: request.isPending,
      loadsBlanks: family.blanksBy === 'office',
      groups: memberGroups(family, rules, category),
      blank: () => ({ ...copy(family.template), CatagoryCode: category.code }),
      titleOf: row =>
        `${eitherText(row, 'HR09_FirstName')} ${eitherText(row, 'HR09_LastName')}`.trim() || category.title,
      gapOf,
      read(member) {
        const status = member.HR09_LiveStatus;
        // The choices go by codes, while the status may come as a flag or a number.
        if (['boolean', 'number'].includes(typeof status) && !flagOf(member[linkFlag]))
          member.HR09_LiveStatus = String(Number(status));
      },
      derive(member) {
        if (!category.isShown) return;
        if (!request.isPending) rules.derive(member);
        rules.age.fill(member);
      },
    });
    if (family.blanksBy === 'app' && !list.entries.length && !request.isPending) list.addItem();
    return { key: category.code, title: category.title, list, isShown: category.isShown && list.entries.length > 0 };
  });
  const tabs = lists.filter(({ isShown }) => isShown);

  return {
    request,
    text: kit.text,
    tabs,
    findGap: () => gapInLists(tabs),
    isChanged: () => lists.some(({ list }) => list.isChanged()),
    members: () => lists.flatMap(({ list }) => list.toSend().map(withCodes)),
  };
}
