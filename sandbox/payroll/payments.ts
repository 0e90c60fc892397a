/*
 * Computes an employee's payroll history from today's date and the employee's number, without
 * storing it. paidPeriods lists the months, paymentsOf fills them with lines, and totalOf and
 * netOf add those lines up.
 */
import type { Employee } from '../company';
import { today } from '../company/days';
import type { Words } from '../company/requests';

export interface PayLine {
  code: string;
  /** An earning, or a deduction. */
  kind: 'ER' | 'OD';
  name: Words;
  /**
   * Positive for deductions too; netOf does the subtracting by kind.
   */
  amount: number;
}

/** What one run of the payroll paid an employee. */
export interface Payment {
  day: string;
  /** "2024-12" */
  period: string;
  calendar: 'MONTHLY' | 'BONUS';
  lines: PayLine[];
}

export const money = (amount: number) =>
  amount.toLocaleString('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

export const totalOf = ({ lines }: Payment, kind: PayLine['kind']) =>
  lines.reduce((sum, line) => (line.kind === kind ? sum + line.amount : sum), 0);

export const netOf = (payment: Payment) => totalOf(payment, 'ER') - totalOf(payment, 'OD');

export const monthName = (period: string): Words => {
  // The middle of the month keeps the date in the same month in whatever time zone it is
  // formatted.
  const name = (culture: string) =>
    new Date(`${period}-15`).toLocaleDateString(culture, { month: 'long', year: 'numeric' });
  return [name('en-GB'), name('th-TH')];
};

const payday = 25;

/** The last fourteen months whose payday has come, newest first. */
export function paidPeriods(): string[] {
  const [year, month, day] = today().split('-').map(Number) as [number, number, number];
  // Date.UTC counts months from 0, so month - 1 is the current one. On 10 March this is 3 - 2 = 1,
  // February; values below 0 roll back into the previous year.
  const latest = month - (day < payday ? 2 : 1);
  return Array.from({ length: 14 }, (_, back) => new Date(Date.UTC(year, latest - back)).toISOString().slice(0, 7));
}

const line = (code: string, kind: PayLine['kind'], name: Words, amount: number) => ({ code, kind, name, amount });
const tax = (amount: number) => line('TAX', 'OD', ['Income tax', 'ภาษีเงินได้'], amount);

/** Newest first. The month before the last brought a bonus on the same day; nothing was paid five months ago. */
export function paymentsOf(employee: Employee): Payment[] {
  // The remainder is 0 to 16, so salaries run from 24,000 to 48,000; number 20 gives 28,500.
  const salary = 24_000 + (Number(employee.id) % 17) * 1500;
  return paidPeriods().flatMap((period, back): Payment[] => {
    const day = `${period}-${payday}`;
    // Compared as text, which is date order for days written year first.
    if (day < employee.joinDate || back === 5) return [];
    const lines = [
      line('SAL', 'ER', ['Salary', 'เงินเดือน'], salary),
      line('OT', 'ER', ['Overtime', 'ค่าล่วงเวลา'], 1212.5 + back * 137.25),
      line('TRV', 'ER', ['Travel allowance', 'ค่าเดินทาง'], 1500),
      tax(salary * 0.04),
      line('SSO', 'OD', ['Social security', 'ประกันสังคม'], 750),
      line('PF', 'OD', ['Provident fund', 'กองทุนสำรองเลี้ยงชีพ'], salary * 0.05),
    ];
    const bonus = [line('BON', 'ER', ['Bonus', 'โบนัส'], salary * 1.5), tax(salary * 0.15)];
    return [
      { day, period, calendar: 'MONTHLY', lines },
      ...(back === 1 ? [{ day, period, calendar: 'BONUS', lines: bonus } as const] : []),
    ];
  });
}
