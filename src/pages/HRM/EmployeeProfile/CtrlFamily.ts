import { reactive } from 'vue';
import { postJson } from '@/core/office/backOffice';
import { missingIn } from '@/core/office/missing';
import type { StateParams } from '@/core/screens/states';
import { copy } from '@/core/values/copy';
import { flagOf, listOf, textOf } from '@/core/values/replies';
import { isUnderWay } from '@/requests/codes';
import type { OpenRecord } from '@/requests/fields/descriptor';
import { fieldKit, type FieldConfig } from './editor/fields';
import { editorMenus, type HandOver } from './editor/handOver';
import { useEditor, type EditorContext, type EditorForm } from './editor/useEditor';
import type { EmployeeAddresses } from './editor/values';
import { familyForm } from './family/familyForm';

interface FamilyEditorData {
  Transaction?: OpenRecord | null;
  FamilyCategory?: { Code?: string | null; Active?: unknown; FamilyData?: OpenRecord[] | null }[] | null;
  FieldConfig?: FieldConfig;
  ColumnConfig?: OpenRecord | null;
  Resource?: OpenRecord | null;
  DefaultFamily?: OpenRecord[] | null;
  EmployeeAddress?: EmployeeAddresses | null;
  LiveStatusList?: OpenRecord[] | null;
  GenderList?: OpenRecord[] | null;
}

const path = 'HRM/Handler/FamilyHandler.ashx';

const choicesOf = (rows: OpenRecord[] | null | undefined) =>
  listOf(rows).map(row => ({ value: textOf(row.Code), text: textOf(row.Description) }));

function open(data: FamilyEditorData, context: EditorContext, menucode: string, isApproval: boolean): EditorForm {
  const kit = fieldKit(data.FieldConfig, data.Resource, context.screenCode);
  const transaction = reactive(copy(data.Transaction ?? {}));
  const status = textOf(transaction.Status);

  const { members, ...form } = familyForm({
    ...context,
    kit,
    menucode,
    request: {
      id: textOf(transaction.TransactionID),
      status,
      isPending: isApproval || isUnderWay(status),
      canCancel: status === 'WA',
      canSubmit: !status,
    },
    linkFlag: 'IsRefEmp',
    number: {
      kind: 'masked',
      settings: { mask: '9999', placeholder: '' },
      shownIf: () => kit.isVisible('RelationType'),
    },
    blanksBy: 'office',
    showsAttachment: kit.isVisible,
    columns: data.ColumnConfig ?? {},
    addresses: data.EmployeeAddress ?? {},
    genders: choicesOf(data.GenderList),
    liveStatuses: choicesOf(data.LiveStatusList),
    template: listOf(data.DefaultFamily)[0] ?? {},
    categories: listOf(data.FamilyCategory).map(({ Code, Active, FamilyData }) => {
      const code = textOf(Code);
      return { code, title: kit.text(code), relations: code, members: listOf(FamilyData), isShown: flagOf(Active) };
    }),
  });

  return {
    ...form,
    acknowledgement: {
      record: transaction,
      name: 'IsAcknowledgement',
      text: textOf(kit.entry('Actknowledge').Information),
      isMarkup: true,
      readonly: kit.isReadonly('Actknowledge'),
    },
    body: () => ({ Transaction: copy(transaction), FamilyData: members(), ScreenCode: editorMenus.EmpProfileFamily }),
  };
}

/** The family editor of companies with `IsNewFamilyPage`. */
export function CtrlFamily({ params = {} }: StateParams = {}) {
  const handOver: HandOver = params;
  /** The list of approvals names none. */
  const ScreenCode = handOver.screencode || handOver.screenCode;

  return useEditor(handOver, {
    type: 'EmpProfileFamily',

    async load({ EmpID }, signal) {
      const reply = await postJson(
        `${path}?mode=GET&IsApproval=${!!handOver.isEssApproval}`,
        { TransactionID: handOver.transactionID, EID: EmpID, ScreenCode },
        signal,
      );
      if (!flagOf(reply?.Success)) throw missingIn(reply);
      return (reply?.Data ?? null) as FamilyEditorData | null;
    },

    open: (data, context) => open(data, context, ScreenCode ?? '', !!handOver.isEssApproval),
    send: (command, body) => postJson(`${path}?mode=${command}`, body),
  });
}
