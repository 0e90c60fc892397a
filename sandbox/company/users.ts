import type { Employee } from './employees';
import { withheldFrom } from './menus';

export type RoleId = 'EMP' | 'MGR' | 'ADM';

export const roles: { id: RoleId; nameL: string; nameI: string }[] = [
  { id: 'EMP', nameI: 'Employee', nameL: 'พนักงาน' },
  { id: 'MGR', nameI: 'Manager', nameL: 'ผู้จัดการ' },
  { id: 'ADM', nameI: 'HR administrator', nameL: 'ผู้ดูแลระบบทรัพยากรบุคคล' },
];

export interface User {
  id: string;
  employeeId: string;
  password: string;
  /** The second password, in front of payslips and documents. */
  pin: string;
  /** Empty until one is set on a phone. */
  passcode: string;
  isPasscodeDisabled: boolean;
  roles: RoleId[];
  /** Codes of menus that this user lacks, whatever the roles say. */
  withheldMenus: string[];
  mustChangePassword: boolean;
  secondFactor: 'none' | 'code' | 'questions';
  hasAcceptedPolicy: boolean;
  hasPendingConsents: boolean;
  /** Wrong passwords or passcodes since the last right one. */
  failures: number;
}

export const demoPassword = 'lantern';
export const demoPin = '123456';
/** To every security question. */
export const demoAnswer = 'bay';

/** One user for each road into the app; everybody else signs in with the badge number. */
export const demoUsers: { id: string; employeeId: string; road: string; roles?: RoleId[]; traits?: Partial<User> }[] = [
  { id: 'employee', employeeId: '10010', road: 'an employee' },
  { id: 'manager', employeeId: '10005', road: 'a manager with a team and approvals' },
  { id: 'admin', employeeId: '10004', road: 'an HR administrator', roles: ['EMP', 'MGR', 'ADM'] },
  { id: 'newpassword', employeeId: '10011', road: 'must choose a new password', traits: { mustChangePassword: true } },
  { id: 'code', employeeId: '10012', road: 'gets a one-time code (see the console)', traits: { secondFactor: 'code' } },
  {
    id: 'questions',
    employeeId: '10013',
    road: `answers security questions (with "${demoAnswer}")`,
    traits: { secondFactor: 'questions' },
  },
  {
    id: 'policy',
    employeeId: '10014',
    road: 'must accept the acceptable-use policy',
    traits: { hasAcceptedPolicy: false },
  },
  { id: 'consent', employeeId: '10015', road: 'has consents to answer', traits: { hasPendingConsents: true } },
];

export function createUsers(employees: Employee[]): User[] {
  const managers = new Set(employees.map(employee => employee.managerId));
  return employees.map(employee => {
    const demo = demoUsers.find(user => user.employeeId === employee.id);
    const id = demo?.id ?? employee.code.toLowerCase();
    return {
      id,
      employeeId: employee.id,
      password: demoPassword,
      pin: demoPin,
      passcode: '',
      isPasscodeDisabled: false,
      roles: [...(demo?.roles ?? (managers.has(employee.id) ? (['EMP', 'MGR'] as const) : (['EMP'] as const)))],
      withheldMenus: withheldFrom(id),
      mustChangePassword: false,
      secondFactor: 'none',
      hasAcceptedPolicy: true,
      hasPendingConsents: false,
      failures: 0,
      ...demo?.traits,
    };
  });
}
