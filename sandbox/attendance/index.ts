import type { Handler } from '../handler';

/**
 * The commands of the attendance requests, by kind ("LV") and command ("get", "SUB"). Each file in `kinds/` brings its
 * own as its default export.
 */
export type AttendanceKinds = Record<string, Record<string, Handler>>;
