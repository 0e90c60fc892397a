import { recall, remember } from '../pageMemory';
import { isPhone } from '../platform';

const mark = (name: string) => `stored:${name}`;

/**
 * Whether a browser may hold rows from an earlier visit; a phone always may. Answers at once, so that a first
 * visit need not wait for the database engine.
 */
export function hasStoredDatabase(name: string): boolean {
  return isPhone() || recall(mark(name)) !== null;
}

export function markStored(name: string): void {
  remember(mark(name), '1');
}
