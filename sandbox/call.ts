import type { Body } from './body';
import type { Company, Employee, User } from './company';
import type { Session, Sessions } from './sessions';
import type { Switches } from './switches';

/** What one sandbox holds. */
export interface Office {
  company: Company;
  sessions: Sessions;
  switches: Switches;
  /** Codes and notes that would go out by mail or SMS. */
  messages: { to: string; text: string }[];
  kept: Map<string, unknown>;
}

/** What an area remembers for as long as a sandbox lives. */
export function keep<T>(office: Pick<Office, 'kept'>, name: string, create: () => T): T {
  if (!office.kept.has(name)) office.kept.set(name, create());
  return office.kept.get(name) as T;
}

/** One request to the back office, read without regard to letter case, as the real one does. */
export class Call {
  session: Session;
  private readonly values = new Map<string, string[]>();

  constructor(
    readonly request: Request,
    private readonly sent: Body,
    readonly office: Office,
    session: (call: Call) => Session,
  ) {
    for (const [name, value] of [...sent.flat, ...new URL(request.url).searchParams]) {
      const key = name.toLowerCase();
      this.values.set(key, [...(this.values.get(key) ?? []), value]);
    }
    this.session = session(this);
  }

  /** A value by name: from the body, else from the query; empty when neither has it. */
  field(name: string): string {
    return this.fields(name)[0] ?? '';
  }

  /** All values of a name, those of the body first. */
  fields(name: string): string[] {
    return this.values.get(name.toLowerCase()) ?? [];
  }

  /** The JSON body, or the form as a record. */
  get body(): Record<string, unknown> {
    return this.sent.record;
  }

  /** An uploaded file by its field's name; without a name, the first one. */
  file(name = ''): File | null {
    return (name ? this.sent.files.get(name.toLowerCase()) : this.sent.files.values().next().value) ?? null;
  }

  get company(): Company {
    return this.office.company;
  }

  get switches(): Switches {
    return this.office.switches;
  }

  /** The signed-in user. Handlers that strangers may call read `session.user` instead. */
  get user(): User {
    if (!this.session.user) throw new Error('Nobody is signed in');
    return this.session.user;
  }

  get employee(): Employee {
    return this.company.employee(this.user.employeeId)!;
  }

  /** What a handler family remembers for as long as this sandbox lives. */
  keep<T>(name: string, create: () => T): T {
    return keep(this.office, name, create);
  }

  /** The wording for the user's language: the company's own is Thai; some things it also words in Burmese and Malay. */
  say(international: string, local: string, burmese = international, malay = international): string {
    const language = this.field('lang') || this.field('MobileLanguage');
    if (language === 'my-MM') return burmese;
    if (language === 'ms-MY') return malay;
    return language === 'th-TH' ? local : international;
  }

  /** Sends by "mail" or "SMS": to the console, and to tests. */
  sendMessage(to: string, text: string): void {
    this.office.messages.push({ to, text });
    if (!import.meta.env.VITEST) console.log(`\n  Message to ${to}: ${text}\n`);
  }

  /** The full address of a path below the back office's. */
  url(path: string): string {
    return new URL(`/office/${path}`, this.request.url).href;
  }
}
