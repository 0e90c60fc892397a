import { textOf, type Present } from '@/core/values/replies';

/** What every list pages by. */
export type ListRow = Present<{
  TransactionID: string | number;
  /** Rises with each change. */
  Versioning: number;
}>;

/** One request in a list, as it came: it travels back with a decision. What it carries besides depends on its kind. */
export type ESSListItem = ListRow &
  Present<{
    ESSType: string;
    HR01_EmployeeID: string;
    HR01_EmployeeCode: string;
    HR01_EmployeeName: string;
    EmployeeImageCode: string;
    CreateByUserID: string;
    CreateByRoleID: string;
    /** It cannot be looked at. */
    Disabled: boolean;
    /** It cannot be rejected without saying why. */
    IsRequiredRemark: boolean;
    /** It cannot be cancelled any more. */
    DisableCancel: boolean;
  }> &
  Record<string, unknown>;

export const idOf = (row: ListRow) => textOf(row.TransactionID);
