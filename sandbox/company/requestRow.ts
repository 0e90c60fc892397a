import type { Call } from '../call';
import { daysText, jsonDate } from './days';
import type { CompanyRequest, Words } from './requests';
import { statusWords } from './transactionSteps';

/**
 * What a request's row says beyond the fields that all kinds share, by kind. Each file in `requestRows/` brings its own
 * as its default export. Of other kinds, the record itself has the row's fields.
 */
export type RequestRows = Record<string, (call: Call, request: CompanyRequest) => object>;

const files = import.meta.glob<RequestRows>('./requestRows/*.ts', { import: 'default', eager: true });
const rows: RequestRows = Object.assign({}, ...Object.values(files));

/** Kinds of requests, in the order in which the company lists them. */
export const kindWords: Record<string, Words> = {
  LV: ['Leave', 'ลา'],
  OFFS: ['Off-site work', 'ทำงานนอกสถานที่'],
  TE: ['Time entry', 'บันทึกเวลา'],
  EDT: ['Adjust time', 'ปรับเวลา'],
  OT: ['Overtime', 'ล่วงเวลา'],
  CSH: ['Change of shift', 'เปลี่ยนกะ'],
  EXCHG: ['Shift exchange', 'แลกกะ'],
  CHDO: ['Planned day off', 'วางแผนวันหยุด'],
  TS: ['Time sheet', 'ใบบันทึกงาน'],
  TC: ['Claims', 'เบิกค่าใช้จ่าย'],
  FLEXI: ['Insurance plan', 'แผนประกัน'],
  PF: ['Provident fund', 'กองทุนสำรองเลี้ยงชีพ'],
  DOC: ['Documents', 'เอกสาร'],
  TAX: ['Tax allowance', 'ลดหย่อนภาษี'],
  INF: ['Employee information', 'ข้อมูลพนักงาน'],
  MP: ['Manpower', 'อัตรากำลัง'],
  MM: ['Employee movement', 'การเปลี่ยนแปลงสถานภาพ'],
};

const isWords = (value: unknown): value is Words =>
  Array.isArray(value) && [2, 3].includes(value.length) && value.every(text => typeof text === 'string');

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
    ESSTypeDesc: call.say(...kindWords[kind]!),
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
    ...(rows[kind]?.(call, request) ?? (said(call, request.record) as object)),
  };
}
