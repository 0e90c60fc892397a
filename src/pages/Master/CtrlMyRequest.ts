/*
 * Adds cancelling to the shared request list, restricted to the user's own requests. The rows
 * decide by `DisableCancel` whether they can be cancelled, and `canEdit` follows them as the list
 * changes. A cancel sends the row back with `IsCancel` set, through `list.act`.
 */
import { computed, ref } from 'vue';
import type { StateParams } from '@/core/screens/states';
import { flagOf } from '@/core/values/replies';
import type { ESSListItem } from '@/requests/lists/row';
import { useRequestList } from '@/requests/lists/useRequestList';
import { postCommand } from '@/requests/lists/wire';

/**
 * The names handed to `postCommand` with each cancel. The nested lists in the middle add 16 of
 * them, slot by slot: `NewActualIN1`, `NewActualOUT1`, `NewActualTimeIN1`, `NewActualTimeOUT1`,
 * then the same with 2, 3 and 4.
 */
const fields = [
  'RowNo',
  'IsCancel',
  'DisableCancel',
  'ESSType',
  'ESSTypeDesc',
  'MenuCode',
  'CM01_CompanyCode',
  'HR01_EmployeeCode',
  'HR01_EmployeeID',
  'HR01_EmployeeName',
  'EffectiveDate',
  'EffectiveDateFrom',
  'EffectiveDateTo',
  'TX25_Year',
  'TimeFrom',
  'TimeTo',
  ...[1, 2, 3, 4].flatMap(slot =>
    ['NewActualIN', 'NewActualOUT', 'NewActualTimeIN', 'NewActualTimeOUT'].map(name => name + slot),
  ),
  'Sequence',
  'TransactionID',
  'Status',
  'StatusDesc',
  'ProcessStatus',
  'ProcessStatusDesc',
  'PreviousStatus',
  'ModifiedDate',
  'ModifiedBy',
  'NotifiedDate',
  'NotifiedBy',
  'TransactionType',
  'Type',
  'ApproverRemark',
  'Remark',
  'Remark1',
  'Remark2',
  'RemarkDetail',
  'EntitlementDate',
  'Reason',
  'ReasonDetail',
  'Unit',
  'DayType',
  'LeaveCode',
  'LeaveDesc',
  'ShiftCode',
  'ShiftCodeDesc',
  'ShiftCode2',
  'ShiftCodeDesc2',
  'ShiftCodeDev',
  'ShiftCodeDevDesc',
  'ShiftCodeDev2',
  'ShiftCodeDevDesc2',
  'TypeDesc',
  'ReasonCSH',
  'ReasonEDT1',
  'ReasonEDT2',
  'ReasonEDT3',
  'ReasonEDT4',
  'ReasonOT',
  'DayTypeDev',
  'UnitDetail',
  'Charge',
  'NonCharge',
  'DateDetail',
  'BenefitClaimType',
  'HR46_DocumentType',
  'UniqueID',
  'HR46_RequestedRemark',
  'HR46_DocumentLanguage',
  'SwapDate',
  'SwapEmployeeCode',
  'SwapShift',
];

/**
 * A row that does not say `DisableCancel` at all cannot be cancelled; only an explicit no allows
 * it.
 */
const canCancel = ({ DisableCancel }: ESSListItem) => DisableCancel != null && !flagOf(DisableCancel);

/** The user's own requests of one kind. */
export function CtrlMyRequest(params: StateParams = {}) {
  const list = useRequestList(params, { mode: 'GetListMyRequestMobile', isOwn: true });
  return {
    ...list,
    canCancel,
    canEdit: computed(() => list.rows.value.some(canCancel)),
    /** Each request that can be cancelled has a button for it. */
    isEditMode: ref(false),
    // The flag is set on a copy, so a cancel that fails leaves the shown row as it was. No change
    // to the row is given to `act`, so its new status has to come from the office. `isEncoded` is
    // asked when the command is sent, not when the screen opens.
    cancel: (row: ESSListItem) =>
      list.act([row], () =>
        postCommand({ mode: 'SetListMyRequestMobile', fields, isEncoded: list.isEncoded() }, [
          { ...row, IsCancel: true } as ESSListItem,
        ]),
      ),
  };
}
