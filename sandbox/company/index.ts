import { createClientDetail } from './clientDetail';
import { createEmployees, type Employee } from './employees';
import { createUsers, type User } from './users';

export type { Employee } from './employees';
export type { Named, Site } from './organisation';
export type { RoleId, User } from './users';

/** Who has handed their team to whom for a while: by the deputy's number. */
const delegations: Record<string, string[]> = { '10005': ['10006'] };

/** Lantern Bay Foods: one company's people and users, which handlers may change as they like. */
export function createCompany() {
  const employees = createEmployees();
  const users = createUsers(employees);
  return {
    clientDetail: createClientDetail(),
    nameI: 'Lantern Bay Foods',
    nameL: 'แลนเทิร์น เบย์ ฟู้ดส์',
    employees,
    users,
    employee: (id: string) => employees.find(employee => employee.id === id),
    managerOf: (employee: Employee) => employees.find(other => other.id === employee.managerId),
    /** Those who report to somebody directly. */
    teamOf: (employee: Employee) => employees.filter(other => other.managerId === employee.id),
    /** Those whose deputy somebody is. */
    delegatorsOf: (employee: Employee) => employees.filter(other => delegations[employee.id]?.includes(other.id)),
    /** A user by id or badge number, in any letter case, or by the employee's number. */
    user(id: string): User | undefined {
      const employeeId = employees.find(({ code }) => code === id.trim().toUpperCase())?.id ?? id;
      return users.find(user => user.id === id.trim().toLowerCase() || user.employeeId === employeeId);
    },
  };
}

export type Company = ReturnType<typeof createCompany>;
