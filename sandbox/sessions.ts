import type { RoleId, User } from './company';

/** What may stand between a right password and the signed-in session, in the order in which it is met. */
export type Gate = 'newPassword' | 'code' | 'questions' | 'policy';

export interface Session {
  id: string;
  /** The signed-in user, once all gates are passed. */
  user: User | null;
  /** Who has shown a password or passcode and stands at the first of these gates. */
  entering: { user: User; gates: Gate[] } | null;
  roleId: RoleId;
  /** The user chose the company's language. */
  isLocal: boolean;
  lastUse: number;
  /** What handlers remember for this session. */
  notes: Record<string, unknown>;
}

const idleLimit = 30 * 60_000;

function gatesOf(user: User): Gate[] {
  const gates: Gate[] = [];
  if (user.mustChangePassword) gates.push('newPassword');
  if (user.secondFactor !== 'none') gates.push(user.secondFactor);
  if (!user.hasAcceptedPolicy) gates.push('policy');
  return gates;
}

/** Lets a user through one gate; behind the last one the session is signed in. */
export function passGate({ entering }: Session, gate: Gate): void {
  if (entering) entering.gates = entering.gates.filter(other => other !== gate);
}

export class Sessions {
  private readonly all = new Map<string, Session>();

  find(id: string | undefined): Session | undefined {
    return id ? this.all.get(id) : undefined;
  }

  create(): Session {
    const session: Session = {
      id: crypto.randomUUID().replaceAll('-', ''),
      get user() {
        return this.entering?.gates.length === 0 ? this.entering.user : null;
      },
      entering: null,
      roleId: 'EMP',
      isLocal: false,
      lastUse: Date.now(),
      notes: {},
    };
    this.all.set(session.id, session);
    return session;
  }

  /** A session for a user whose password or passcode was right. */
  admit(user: User): Session {
    const session = this.create();
    session.entering = { user, gates: gatesOf(user) };
    session.roleId = user.roles.at(-1)!;
    return session;
  }

  isExpired(session: Session): boolean {
    return !session.entering || Date.now() - session.lastUse > idleLimit;
  }

  end(session: Session): void {
    this.all.delete(session.id);
  }

  /** Ends every session, as a restart of the back office would. */
  endAll(): void {
    this.all.clear();
  }
}
