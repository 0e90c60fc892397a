import type { Call, Handler } from '../handler';

/**
 * The commands of the attendance requests, by kind ("LV") and command ("get", "SUB"). Each file in `kinds/` brings its
 * own as its default export.
 */
export type AttendanceKinds = Record<string, Record<string, Handler>>;

/** Whose days and requests the signed-in user may look at and file: their own, their team's, and in People everybody's. */
export const maySee = (call: Call, employeeId: string) =>
  employeeId === call.employee.id || call.user.roles.includes('ADM') || call.company.employee(employeeId)?.managerId === call.employee.id;
