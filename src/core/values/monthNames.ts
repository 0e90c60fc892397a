import { builtInText } from '@/texts';

const months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'] as const;
const days = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'] as const;

// Functions, not lists: the names follow a switch of the language.

export function _MONTH_NAMES(): string[] {
  return months.map(month => builtInText(`C${month}Long`));
}

export function _MONTH_SHORT_NAMES(): string[] {
  return months.map(month => builtInText(`C${month}`));
}

/** Sunday first. */
export function _DAY_NAMES_SHORT(): string[] {
  return days.map(day => builtInText(`C${day}`));
}

/** Long names by month number, "01" to "12". */
export function _H_MONTH_NAMES(): Record<string, string> {
  return Object.fromEntries(_MONTH_NAMES().map((name, index) => [String(index + 1).padStart(2, '0'), name]));
}
