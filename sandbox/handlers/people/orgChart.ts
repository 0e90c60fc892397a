/*
 * Draws the organisation chart around one employee: the manager above, the employee in the middle,
 * the team below and the manager's team alongside. All of these places are filled with the same
 * kind of node.
 */
import type { Employee } from '../../company';
import { byMode, type Call, type Handlers } from '../../handler';

function hierarchy(call: Call) {
  const { company } = call;
  const employee = company.employee(call.field('HR01_EmployeeID'));
  if (!employee) return {};
  // Total is the size of that person's own team, so it is looked up again for each node.
  const node = (one: Employee) => ({
    EmployeeID: one.id,
    EmployeeCode: one.code,
    EmployeeName: call.say(one.nameI, one.nameL),
    EmployeeImageCode: one.imageCode,
    Position: call.say(one.position.nameI, one.position.nameL),
    BusinessUnit: call.say(one.department.nameI, one.department.nameL),
    Total: company.teamOf(one).length,
  });
  // At the top of the company there is no manager, and both the supervisor and the team alongside
  // become empty lists.
  const head = company.managerOf(employee);
  return {
    Supervisor: head ? [node(head)] : [],
    EmpInfo: { Information: [{ ...node(employee), HR01_EmployeeID: employee.id }] },
    TotalEmployeeHierarchy: [],
    EmployeeHierarchy: company.teamOf(employee).map(node),
    CurrentEmployeeHierarchy: head ? company.teamOf(head).map(node) : [],
  };
}

export default {
  'K5/SysHandler/MobileEmpProfile.ashx': byMode({ GetMobileEmpsHierarchyOrgChart: hierarchy }),
} satisfies Handlers;
