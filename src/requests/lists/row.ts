/** What every list pages by. */
export interface ListRow {
  TransactionID: string;
  /** Rises with each change. */
  Versioning?: string | number | null;
}

/** One request in a list. What it carries besides depends on its kind. */
export interface ESSListItem extends ListRow {
  ESSType: string;
  HR01_EmployeeID: string;
  HR01_EmployeeCode: string;
  HR01_EmployeeName: string;
  EmployeeImageCode: string;
  CreateByUserID: string;
  CreateByRoleID: string;
  /** It cannot be looked at. */
  Disabled?: boolean | null;
  /** It cannot be rejected without saying why. */
  IsRequiredRemark?: boolean | null;
  /** It cannot be cancelled any more. */
  DisableCancel?: boolean | null;
  [field: string]: unknown;
}
