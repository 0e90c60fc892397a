import type { Row } from '../values/text';

/** The rows of earlier searches of one field. */
export class Cache {
  /** Grows at each emptying, by which a reply knows that it was asked for under another filter. */
  generation = 0;
  readonly max_size: number;
  private readonly entries = new Map<string, Row[]>();

  constructor(options?: { max_size?: number }) {
    this.max_size = options?.max_size ?? 500;
  }

  add(key: string, rows: Row[]): void {
    if (this.entries.size > this.max_size) this.clear();
    this.entries.set(key, rows);
  }

  get(key: string): Row[] | undefined {
    return this.entries.get(key);
  }

  clear(): void {
    this.entries.clear();
    this.generation++;
  }
}
