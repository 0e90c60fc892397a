import { reactive } from 'vue';
import type { StateParams } from '@/core/screens/states';
import { copy } from '@/core/values/copy';
import { flagOf, listOf, textOf } from '@/core/values/replies';
import type { OpenRecord } from '@/requests/fields/descriptor';
import { localText } from '@/texts';
import { ctrlProfileEditor, type Opened, type ProfileEditorReply } from './editor/ctrlProfileEditor';
import { genderChoices } from './editor/fields';
import type { EditorForm } from './editor/useEditor';
import type { EmployeeAddresses } from './editor/values';
import { familyForm } from './family/familyForm';

interface Group {
  key: string;
  value?: OpenRecord[] | null;
  param1?: string | null;
}

type Reply = ProfileEditorReply<{ HR09_EmployeeFamily?: Group[] | null }> & {
  colconfig?: OpenRecord | null;
  defaultValue?: OpenRecord | null;
  LiveStatus?: OpenRecord[] | null;
  employeeAddr?: EmployeeAddresses | null;
};

const categoryOf: Record<string, [code: string, caption: string]> = {
  parent: ['P', 'Parent'],
  sibling: ['SB', 'Sibling'],
  spouse: ['SP', 'Spouse'],
  child: ['C', 'Child'],
  other: ['OTH', 'Other'],
};

function open(reply: Reply, opened: Opened): EditorForm {
  const { kit } = opened;
  const transaction = reactive(copy(listOf(reply.transaction)[0] ?? {}));
  const template = reply.defaultValue ?? {};

  const { members, ...form } = familyForm({
    ...opened,
    menucode: opened.screenCode,
    linkFlag: 'refEmp',
    number: { kind: 'number' },
    blanksBy: 'app',
    showsAttachment: kit.isListed,
    columns: reply.colconfig ?? {},
    addresses: reply.employeeAddr ?? {},
    genders: genderChoices(),
    liveStatuses: listOf(reply.LiveStatus).map(row => ({
      value: textOf(row.CM04_GeneralCode),
      text: localText(row, 'CM04_Description'),
    })),
    template: {
      ...template,
      IsSameEmpAddressType: flagOf(template.IsSameEmpAddressType),
      HR09_IsStudy: flagOf(template.HR09_IsStudy),
    },
    categories: listOf(reply.data.HR09_EmployeeFamily).map(({ key, value, param1 }) => {
      const [code, caption] = categoryOf[key] ?? [key, key];
      return { code, title: kit.text(caption), relations: textOf(param1), members: listOf(value), isShown: true };
    }),
  });

  return {
    ...form,
    acknowledgement: {
      record: transaction,
      name: 'HR60_isAcknowledgement',
      text: textOf(kit.entry('Actknowledge').Information),
    },
    body: () => ({ trans: [copy(transaction)], data: members() }),
  };
}

export const CtrlFamilyEditor = ({ params = {} }: StateParams = {}) =>
  ctrlProfileEditor(params, 'EmpProfileFamily', open);
