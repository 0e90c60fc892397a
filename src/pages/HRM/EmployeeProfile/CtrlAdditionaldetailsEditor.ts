import { reactive } from 'vue';
import type { StateParams } from '@/core/screens/states';
import { copy } from '@/core/values/copy';
import { lastDayOfAll } from '@/controls/dates/days';
import { flagOf, listOf, textOf } from '@/core/values/replies';
import type { OpenRecord } from '@/requests/fields/descriptor';
import type { FieldKind } from '@/requests/fields/meaning';
import { ctrlProfileEditor, type Opened, type ProfileEditorReply } from './editor/ctrlProfileEditor';
import { fieldsIn, type FieldGroup, type FieldKit } from './editor/fields';
import type { EditorForm } from './editor/useEditor';
import { differs } from './editor/values';

type Reply = ProfileEditorReply<{ HR08_EmployeeAdditiondetails?: OpenRecord[] | null }> & {
  fieldconfig?: { FieldConfig?: OpenRecord[] | null } | null;
};

/** One of the fields that the company has defined. */
function groupOf({ field, master }: FieldKit, row: OpenRecord): FieldGroup {
  const controls: Record<string, [FieldKind, object?]> = {
    STRING: ['area', { maxlength: 150, rows: 1 }],
    GENERAL: ['lookup', master(textOf(row.GMC))],
    // It may be the day on which something expires.
    DATETIME: ['date', { max: lastDayOfAll }],
    NUMERIC: ['generated', { type: 'decimal' }],
  };
  const label = textOf(row.ResourceKeyDesc);
  const [kind, settings] = controls[textOf(row.FieldType).toUpperCase()] ?? [];
  if (!kind) return { title: label, fields: [] };
  const options = { key: null, settings, lockedIf: () => !flagOf(row.IsEdit) };
  return { fields: [{ ...field(textOf(row.ColumnName), kind, '', options), label }] };
}

function open({ data, fieldconfig }: Reply, { kit, request }: Opened): EditorForm {
  const [loaded, ...others] = listOf(data.HR08_EmployeeAdditiondetails);
  const record = reactive(copy(loaded ?? {}));
  const groups = listOf(fieldconfig?.FieldConfig).map(row => groupOf(kit, row));
  const isShown = loaded && groups.length && kit.isVisible('GeneralInfo');

  return {
    request,
    text: kit.text,
    tabs: isShown ? [{ key: 'GeneralInfo', title: '', part: { record, groups } }] : [],
    findGap: () => undefined,
    isChanged: () => differs(record, loaded ?? {}, fieldsIn(groups)),
    body: () =>
      copy(
        request.isPending
          ? data
          : { ...data, HR08_EmployeeAdditiondetails: [{ ...record, SDataState: 'E' }, ...others] },
      ),
  };
}

export const CtrlAdditionaldetailsEditor = ({ params = {} }: StateParams = {}) =>
  ctrlProfileEditor(params, 'EmpProfileAdditionalDetails', open);
