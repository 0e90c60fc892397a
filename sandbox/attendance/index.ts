import type { Call, Handler } from '../handler';

/**
 * The commands of the attendance requests, by kind ("LV") and command ("get", "SUB"). Each file in `kinds/` brings its
 * own as its default export.
 */
export type AttendanceKinds = Record<string, Record<string, Handler>>;

/** Whose days and requests the signed-in user may look at and file: their own, those of everybody below or handed to them, and in People all. */
export function maySee(call: Call, employeeId: string): boolean {
  if (employeeId === call.employee.id || call.user.roles.includes('ADM')) return true;
  const managerId = call.company.employee(employeeId)?.managerId;
  return (
    call.company.delegatorsOf(call.employee).some(({ id }) => id === employeeId) ||
    (!!managerId && maySee(call, managerId))
  );
}
