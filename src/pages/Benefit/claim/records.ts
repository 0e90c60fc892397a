import { acGetCode } from '@/core/values/lookupValues';
import { filledWith } from '@/core/values/records';

/** A master or an item. Open, since a claim type's policy adds fields of its own. */
export type ClaimRecord = Record<string, unknown>;

const numbered = (name: string, count = 5) => Array.from({ length: count }, (_, index) => `${name}${index + 1}`);
const additional = ['Bit', 'Code', 'Date', 'FileCode', 'Decimal', 'Number'].flatMap(kind =>
  numbered(`Additional${kind}`),
);

// prettier-ignore
const masterNames = [
  'RefID', 'TransactionID', 'ReferenceNo', 'ReferenceDate', 'StatusDetail', 'MaritalStatus',
  ...additional, ...numbered('AdditionalString', 10),
  'ApprovedAmount', 'ApprovedBy', 'ApprovedDate', 'ApproverRemark', 'BalanceAmount', 'TB17_ChargeInfo', 'TB17_ChargeTo',
  'ClaimableAmount', 'ClaimableItem', 'OU02_CostCenterCode', 'CM25_CurrencyCode', 'HR01_EmployeeID', 'TMA2_CustomerCode',
  'TB16_EducationClass', 'TB16_EducationLevel', 'TB16_EducationSession', 'TB16_EducationYear', 'TB01_EffectiveDateFrom',
  'EmployeeTax', 'HR09_FamilyCode', 'CM57_FileCode', 'TB16_Institute', 'TB16_InstituteType', 'LimitAmount', 'MaxTime',
  'NotifiedBy', 'NotifiedDate', 'PaidBy', 'PaidDate', 'PayableAmount', 'PaymentCalendar', 'PaymentMethod',
  'PaymentPeriod', 'PaymentStatus', 'CM26_Payrate', 'PercentOfReceiptPerClaim', 'PreviousStatus', 'TM55_ProjectCode',
  'ReceiptAmount', 'ReceiptDate', 'RecordStatus', 'TB02_ReimbursementCategory', 'TB02_ReimbursementGroup',
  'TB02_ReimbursementType', 'RequestPerPeriod', 'RequestRemark', 'ReviseBy', 'ReviseDate', 'ReviseRemark', 'Status',
  'TaxAmount', 'isRevise',
];

// prettier-ignore
const itemNames = [
  'isModelDetail', ...additional, ...numbered('AdditionalString'),
  'Amount', 'ClaimableAmount', 'CM25_CurrencyCode', 'CM57_FileCode', 'TB04_ItemCode', 'LimitAmount',
  'LimitAmountPerUnit', 'LimitUnit', 'CM26_Payrate', 'Quantity', 'ReceiptDate', 'Remark', 'RequestPerPeriod', 'UnitPrice',
];

const emptyRecord = (names: string[]): ClaimRecord => filledWith(names, null);

let lastRefID = 0;

/** Replies name a transaction by it, so two made in the same moment must differ. */
export function newRefID(): number {
  lastRefID = Math.max(lastRefID + 1, Math.round(Date.now() + Math.random() * 100));
  return lastRefID;
}

export const ClassModelMaster = (): ClaimRecord => emptyRecord(masterNames);

export const ClassModelDetail = (): ClaimRecord => ({
  ...emptyRecord(itemNames),
  isModelDetail: true,
  TB04_ItemCode: '',
});

/** A lookup's value as its first code; every other value as it is. */
export const plainValue = (value: unknown) =>
  (typeof value === 'string' && value.includes('{') && acGetCode(value)) || value;

function deserialize(record: ClaimRecord, names: string[], policy: ClaimRecord): ClaimRecord {
  return Object.fromEntries([
    ...names.map(name => [name, plainValue(record[name]) ?? null]),
    ...Object.keys(policy)
      .filter(key => key !== 'RowNo')
      .map(key => [key, acGetCode(record[key])]),
  ]);
}

/** A master as the back office takes it: its own fields, and the keys of the policy. */
export const DeserializeObjectMaster = (master: ClaimRecord, policy: ClaimRecord) =>
  deserialize(master, masterNames, policy);

export const DeserializeObjectDetail = (item: ClaimRecord, policy: ClaimRecord, isCalVAT: boolean) =>
  deserialize({ ...item, isModelDetail: true }, isCalVAT ? [...itemNames, 'VATPercent'] : itemNames, policy);
