import type { Call } from '../call';
import { daysText, jsonDate } from './days';
import type { CompanyRequest, Words } from './requests';
import { statusWords } from './transactionSteps';

interface KindInLists {
  name: Words;
  /** What its rows say beyond the fields that all kinds share. Without it the record itself has them. */
  row?: (call: Call, request: CompanyRequest) => object;
}

/** Kinds of requests by code. Each file in `requestRows/` brings its own as its default export. */
export type RequestRows = Record<string, KindInLists>;

const files = import.meta.glob<RequestRows>('./requestRows/*.ts', { import: 'default', eager: true });

export const requestKinds: RequestRows = Object.assign({}, ...Object.values(files));

export function kindName(call: Call, kind: string): string {
  if (!requestKinds[kind]) throw new Error(`No file in requestRows/ brings requests of the kind "${kind}"`);
  return call.say(...requestKinds[kind].name);
}

const isWords = (value: unknown): value is Words =>
  Array.isArray(value) && [2, 3, 4].includes(value.length) && value.every(text => typeof text === 'string');

/** The record with each pair of texts in the user's language. */
function said(call: Call, value: unknown): unknown {
  if (isWords(value)) return call.say(...value);
  if (Array.isArray(value)) return value.map(item => said(call, item));
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(Object.entries(value).map(([name, item]) => [name, said(call, item)]));
}

/** A request as the lists of approvals and of one's own requests get it. */
export function requestRow(call: Call, request: CompanyRequest): object {
  const { id, kind, employeeId, dates, status, steps, version } = request;
  const employee = call.company.employee(employeeId)!;
  const [first = ''] = dates;
  const statusText = call.say(...statusWords(status));
  return {
    ESSType: kind,
    ESSTypeDesc: kindName(call, kind),
    TransactionID: id,
    Versioning: String(version),
    CM01_CompanyCode: call.company.clientDetail.ClientCode,
    HR01_EmployeeID: employee.id,
    HR01_EmployeeCode: employee.code,
    HR01_EmployeeName: call.say(employee.nameI, employee.nameL),
    EmployeeImageCode: employee.imageCode,
    CreateByUserID: request.createdBy,
    CreateByRoleID: request.createdAs,
    EffectiveDate: jsonDate(first),
    EffectiveDateString: first,
    DateDetail: daysText(dates),
    // The lists know no status of its own for what waits for its filer.
    Status: status === 'RV' ? 'W' : status,
    StatusDesc: statusText,
    ProcessStatus: 'S',
    ProcessStatusDesc: statusText,
    ApproverRemark: steps.findLast(step => step.remark)?.remark ?? '',
    DisableCancel: !['P', 'RV', 'A', 'QR'].includes(status),
    Disabled: false,
    // Whoever asks for money back is told why he gets none.
    IsRequiredRemark: kind === 'TC',
    ...(requestKinds[kind]!.row?.(call, request) ?? (said(call, request.record) as object)),
  };
}
