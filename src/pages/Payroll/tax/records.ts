import type { DynamicControl, DynamicControlGroup } from '@/controls/forms/dynamicForm';
import type { GeneralCode } from '@/core/values/lookupValues';
import type { Sent } from '@/core/values/replies';

/* Records that travel back keep whatever else the back office put into them. */

export interface TaxControl extends DynamicControl {
  ControlValuePrev?: unknown;
  OrderNo?: number;
}

interface ChildCard {
  Sequence?: number;
  CardNumber?: string | null;
  CtrlModified?: boolean;
}

/** One thing that can be declared. Its first control holds its value. */
export interface DeductItem extends DynamicControlGroup {
  ControlList?: TaxControl[] | null;
  /** The amount for each unit of the value. */
  RateBaseValue?: number | string | null;
  /** "CI" for a tick, "NI" for a number of persons with a card each. */
  TypeCode?: string | null;
  /** Of the self items: "SELF", "SPOUSE" or another allowance. */
  EmployeeDeductCode?: string | null;
  Description?: string | null;
  /** The cards of this declaration, of the one before, and on the employee's record. */
  ChildList?: ChildCard[] | null;
  ChildPrev?: ChildCard[] | null;
  ChildSystem?: ChildCard[] | null;
}

/** One tile. */
export interface TaxDeductGroup {
  GroupCode?: string | null;
  Classification?: string | null;
  Description?: string | null;
  /** Its title in the summary. */
  DescriptionMaster?: string | null;
  GroupInfo?: string | null;
  GroupRemark?: string | null;
  DeductList: DeductItem[];
  metadata?: object | null;
}

export interface DeductionTransaction {
  HR01_MaritalStatus?: string | number | null;
  TX25_MaritalStatusPrev?: string | number | null;
  HR01_SpouseIncome?: unknown;
  TX25_SpouseIncomePrev?: unknown;
  TX25_IDNSpouse?: string | null;
  TX25_IDNSpousePrev?: string | null;
  /** "P" while it can be deleted, then "F". */
  TX25_Status?: string | null;
  TX25_TransactionID?: string | null;
  Disable?: unknown;
}

export interface TaxAllowanceINI {
  Model?: TaxDeductGroup[] | null;
  DeductionTransaction?: DeductionTransaction[] | null;
  MetaData?: Sent<{
    TaxDeductClassification: GeneralCode[];
    MaritalStatusMaster: GeneralCode[];
    Configuration: { PY13_ParameterCode: string; PY13_ParameterUse: boolean }[];
    Version: { Web: boolean }[];
  }>;
  TotalAmount?: Sent<{ SelfDeduct: number; SpouseDeduct: number }[]>;
  DownloadFile?: Sent<{ isVisibleDownload: boolean; SSIDTax: string }>;
  Resource?: Sent<{ SpouseIncome: string }>;
}
