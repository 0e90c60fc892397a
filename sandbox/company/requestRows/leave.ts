import helpLists from '../helpLists/leave';
import { codeIn, findLeaveType, leaveUnit } from '../leaveTypes';
import type { RequestRows } from '../requestRow';

export default {
  LV(call, { employeeId, record }) {
    const type = findLeaveType(codeIn(record.LVType))!;
    const { days, hours, total } = leaveUnit(call.company.employee(employeeId)!, record);
    const reasonOf = (list: 'LVMAS00002' | 'LVMAS00008', field: string) => {
      const reason = helpLists[list].find(({ code }) => code === codeIn(record[field]));
      return reason ? call.say(reason.nameI, reason.nameL ?? reason.nameI) : '';
    };
    return {
      LeaveCode: type.code,
      LeaveDesc: call.say(type.nameI, type.nameL),
      Unit: total,
      UnitDetail: hours
        ? `${hours} ${call.say(hours === 1 ? 'hour' : 'hours', 'ชั่วโมง')}`
        : `${days} ${call.say(days === 1 ? 'day' : 'days', 'วัน')}`,
      ReasonDetail: reasonOf('LVMAS00002', 'LVReason'),
      SubReason: reasonOf('LVMAS00008', 'LVSubReason'),
      Remark: record.LVRemark ?? '',
    };
  },
} satisfies RequestRows;
