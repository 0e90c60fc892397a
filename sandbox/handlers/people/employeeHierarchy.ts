/*
 * Answers two modes of one profile endpoint: a flat list of the people around an employee, and the
 * upload of a photo. The list puts the delegators first, marked DLG, then the team, marked DIR. An
 * upload goes into the photo store under the image code of the calling employee.
 */
import type { Employee } from '../../company';
import { byMode, type Call, type Handlers } from '../../handler';
import { newPhotos } from '../../pictures/newPhotos';
import { refusalText } from '../../replies';

const row = (call: Call, employee: Employee, HierarchyType: 'DIR' | 'DLG') => ({
  EmployeeCode: employee.code,
  EmployeeID: employee.id,
  EmployeeName: call.say(employee.nameI, employee.nameL),
  EmployeeImageCode: employee.imageCode,
  HierarchyType,
});

function hierarchy(call: Call) {
  const employee = call.company.employee(call.field('HR01_EmployeeID'));
  // An unknown id gives an empty list, so the reply keeps its shape.
  if (!employee) return { EmployeeHierarchy: [] };
  return {
    EmployeeHierarchy: [
      ...call.company.delegatorsOf(employee).map(other => row(call, other, 'DLG')),
      ...call.company.teamOf(employee).map(other => row(call, other, 'DIR')),
    ],
  };
}

function takePhoto(call: Call) {
  if (call.switches.refusal) return { IsSuccess: false, Message: refusalText(call) };
  // The key comes from the call's own employee, so no field of the request chooses whose photo
  // changes.
  newPhotos(call).set(call.employee.imageCode, Buffer.from(call.field('stringInBase64'), 'base64'));
  return { IsSuccess: true, Message: call.say('Your photo has been changed.', 'เปลี่ยนรูปของคุณแล้ว') };
}

export default {
  'K5/SysHandler/MobileEmpProfile.ashx': byMode({ GetMobileEmpsHierarchy: hierarchy, UploadImageProfile: takePhoto }),
} satisfies Handlers;
