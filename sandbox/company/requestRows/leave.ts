/*
 * Describes leave and off-site work in the request lists through one function, as both kinds store
 * their form alike once asLeave has read it.
 */
import type { Call } from '../../call';
import { asLeave } from '../absences';
import { rowName, type HelpRow } from '../helpList';
import { leaveReasons, leaveSubReasons } from '../helpLists/leave';
import { codeIn, findLeaveType, leaveUnit } from '../leaveTypes';
import type { RequestRows } from '../requestRow';
import type { CompanyRequest } from '../requests';

function absence(call: Call, { employeeId, record: sent }: CompanyRequest) {
  const record = asLeave(sent);
  // The code has to be among the leave or off-site types, or reading type.code below throws.
  const type = findLeaveType(codeIn(record.LVType))!;
  const { days, hours, total } = leaveUnit(call.company.employee(employeeId)!, record);
  const reasonOf = (list: HelpRow[], field: string) => rowName(call, list, codeIn(record[field]));
  // Unit is in days, while UnitDetail keeps the unit asked for: four hours give 0.5 and "4 hours",
  // and nothing counted reads "0 days".
  return {
    LeaveCode: type.code,
    LeaveDesc: call.say(type.nameI, type.nameL),
    Unit: total,
    UnitDetail: hours
      ? `${hours} ${call.say(hours === 1 ? 'hour' : 'hours', 'ชั่วโมง')}`
      : `${days} ${call.say(days === 1 ? 'day' : 'days', 'วัน')}`,
    ReasonDetail: reasonOf(leaveReasons, 'LVReason'),
    SubReason: reasonOf(leaveSubReasons, 'LVSubReason'),
    Remark: record.LVRemark ?? '',
  };
}

export default {
  LV: { name: ['Leave', 'ลา'], row: absence },
  OFFS: { name: ['Off-site work', 'ทำงานนอกสถานที่'], row: absence },
} satisfies RequestRows;
