import type { Company } from '.';
import { keep, type Office } from '../call';
import { dayAfter, today } from './days';
import type { RoleId } from './users';

/** A text in the international and in the company's language, and maybe in Burmese and Malay, for `call.say(...words)`. */
export type Words = readonly [international: string, local: string, burmese?: string, malay?: string];

/** Waiting, approved, rejected, sent back to be revised; waiting for its cancellation, cancellation refused (so it stands), cancelled. */
export type RequestStatus = 'P' | 'A' | 'R' | 'RV' | 'QC' | 'QR' | 'C';

/** What somebody did with a request, or with its cancellation ("RQC"). */
export interface RequestStep {
  action: 'REQ' | 'RQC';
  /** Where the request stood afterwards. */
  status: RequestStatus;
  /** The employee who did it. */
  by: string;
  on: string;
  remark: string;
}

export interface NewRequest {
  /** As the request lists name it: "LV" leave, "OFFS" off-site work, "TC" claim … */
  kind: string;
  employeeId: string;
  /** Its days, such as "2024-12-31", rising; none for a request without a date. */
  dates: string[];
  /** What it is about, for lists and messages: "Annual leave, 2 days". */
  title: Words;
  /** What the request's screen sent, in that screen's own field names. */
  record: Record<string, unknown>;
  /** The employee whose request it is, where it is only about `employeeId`, as a transfer is: lists, cancelling and the answer are the filer's. */
  filerId?: string;
  /** The employee who decides, if not the filer's manager. */
  approverId?: string;
  /** Who entered it, if not the filer's own user, and in which role. */
  createdBy?: string;
  createdAs?: RoleId;
  id?: string;
}

export interface CompanyRequest extends Required<NewRequest> {
  status: RequestStatus;
  steps: RequestStep[];
  /** Rises with every change of any request: lists page by it. */
  version: number;
}

export interface InboxMessage {
  id: string;
  userId: string;
  title: Words;
  text: Words;
  on: string;
  isUnread: boolean;
  isPinned: boolean;
  version: number;
}

const decisions = {
  P: { action: 'REQ', yes: 'A', no: 'R' },
  QC: { action: 'RQC', yes: 'C', no: 'QR' },
} as const;

const answers: Partial<Record<RequestStatus, Words>> = {
  A: ['has been approved', 'ได้รับอนุมัติแล้ว'],
  R: ['has been rejected', 'ไม่ได้รับอนุมัติ'],
  RV: ['has been sent back to be revised', 'ถูกส่งกลับให้แก้ไข'],
  C: ['has been cancelled', 'ถูกยกเลิกแล้ว'],
  QR: ['stays as approved', 'ยังคงได้รับอนุมัติ'],
};

/** Whether somebody has to decide on it. */
export const isWaiting = ({ status }: CompanyRequest) => status === 'P' || status === 'QC';

/** Whether its days count as taken: it stands, or may yet. */
export const isTaken = ({ status }: CompanyRequest) => status !== 'R' && status !== 'C';

/** Whether it has been approved, and still holds. */
export const isApproved = ({ status }: CompanyRequest) => status === 'A' || status === 'QC' || status === 'QR';

/** The status as most request handlers word it: "WA" while it waits, "RJ" when rejected. `own` is where one differs. */
export const statusCode = ({ status }: CompanyRequest, own: Partial<Record<RequestStatus, string>> = {}): string =>
  ({ P: 'WA', R: 'RJ', ...own })[status] ?? status;

/** Who decides where the filer's manager cannot: the head of People, then the directors. */
const lastResorts = ['10004', '10001', '10003'];

function createRequestStore(office: Office) {
  const { company } = office;
  const all: CompanyRequest[] = [];
  const inbox: InboxMessage[] = [];
  let version = 0;

  const newestFirst = <Item extends { version: number }>(items: Item[]) =>
    items.sort((one, other) => other.version - one.version);

  function step(
    request: CompanyRequest,
    action: RequestStep['action'],
    status: RequestStatus,
    by: string,
    remark = '',
  ): void {
    request.status = status;
    request.version = ++version;
    request.steps.push({ action, status, by, on: today(), remark });
  }

  function tellFiler(request: CompanyRequest, remark: string): void {
    const [international, local] = answers[request.status]!;
    const [title, titleL] = request.title;
    store.notify(company.user(request.filerId)!.id, request.title, [
      `${title} ${international}. ${remark}`.trim(),
      `${titleL}${local} ${remark}`.trim(),
    ]);
  }

  const store = {
    find: (id: string) => all.find(request => request.id === id),

    /** The requests about an employee, newest first. */
    requestsOf: (employeeId: string, kind?: string) =>
      newestFirst(all.filter(request => request.employeeId === employeeId && (!kind || request.kind === kind))),

    /** The requests that take an employee's day, newest first. */
    takenOn: (employeeId: string, day: string, kind?: string) =>
      store.requestsOf(employeeId, kind).filter(request => isTaken(request) && request.dates.includes(day)),

    /** What an employee finds under "My requests", newest first. */
    filedBy: (filerId: string, kind?: string) =>
      newestFirst(all.filter(request => request.filerId === filerId && (!kind || request.kind === kind))),

    /** What waits for an employee's decision, newest first. */
    waitingFor: (approverId: string, kind?: string) =>
      newestFirst(
        all.filter(
          request => request.approverId === approverId && isWaiting(request) && (!kind || request.kind === kind),
        ),
      ),

    inboxOf: (userId: string) => newestFirst(inbox.filter(message => message.userId === userId)),

    notify(userId: string, title: Words, text: Words): InboxMessage {
      const message = {
        id: `M${++version}`,
        userId,
        title,
        text,
        on: today(),
        isUnread: true,
        isPinned: false,
        version,
      };
      inbox.push(message);
      return message;
    },

    deleteMessage: (message: InboxMessage) => void inbox.splice(inbox.indexOf(message), 1),

    /** Files a request: from now on it waits for somebody who is neither its filer nor its employee. */
    submit(filed: NewRequest): CompanyRequest {
      const { employeeId, filerId = employeeId } = filed;
      const user = company.user(filerId)!;
      const approvers = [company.employee(filerId)!.managerId, ...lastResorts];
      const request: CompanyRequest = {
        id: `T${String(all.length + 1).padStart(8, '0')}`,
        createdBy: user.id,
        createdAs: filerId === employeeId ? 'EMP' : user.roles.at(-1)!,
        approverId: approvers.find(id => id && id !== filerId && id !== employeeId)!,
        ...filed,
        filerId,
        status: 'P',
        steps: [],
        version: 0,
      };
      step(request, 'REQ', 'P', filerId);
      all.push(request);
      return request;
    },

    /** Approves or rejects what waits, be it the request or its cancellation, and tells the filer; false when nothing waits. */
    decide(request: CompanyRequest, isApproved: boolean, remark = ''): boolean {
      if (request.status !== 'P' && request.status !== 'QC') return false;
      const { action, yes, no } = decisions[request.status];
      step(request, action, isApproved ? yes : no, request.approverId, remark);
      tellFiler(request, remark);
      const effect = action === 'REQ' ? 'approved' : 'revoked';
      if (isApproved)
        for (const file of Object.values(effects)) file.default[request.kind]?.[effect]?.(office, request);
      return true;
    },

    /** Sends a waiting request back to its filer, who may change it and send it again; false when it does not wait. */
    revise(request: CompanyRequest, remark = ''): boolean {
      if (request.status !== 'P') return false;
      step(request, 'REQ', 'RV', request.approverId, remark);
      tellFiler(request, remark);
      return true;
    },

    /** Lets a request wait again that was sent back or cancelled; false for any other. */
    resubmit(request: CompanyRequest): boolean {
      if (request.status !== 'RV' && request.status !== 'C') return false;
      step(request, 'REQ', 'P', request.filerId);
      return true;
    },

    /** Takes a waiting request back, asks to cancel an approved one, or takes that back; false when it is over. */
    cancel(request: CompanyRequest): boolean {
      const next = ({ P: 'C', RV: 'C', A: 'QC', QR: 'QC', QC: 'A' } as const)[request.status as 'P'];
      if (!next) return false;
      step(request, 'RQC', next, request.filerId);
      return true;
    },

    /** Changes what a request says, not where it stands. */
    change(request: CompanyRequest, record: Record<string, unknown>): void {
      Object.assign(request.record, record);
      request.version = ++version;
    },
  };
  return store;
}

export type RequestStore = ReturnType<typeof createRequestStore>;

/** Requests that the company has from the start: each file in `sampleRequests/` files its own, and decides on them. */
export type SampleRequests = (requests: RequestStore, company: Company, office: Office) => void;

type Effect = (office: Office, request: CompanyRequest) => void;

/**
 * What a request changes in the company, by kind: once it is `approved`, and once its cancellation is (`revoked`). Each
 * file in `requestEffects/` brings its own as its default export, and finds its area's data by `keep(office, …)`.
 */
export type RequestEffects = Record<string, { approved?: Effect; revoked?: Effect }>;

// Whole modules, read late: these files may import this one in turn.
const samples = import.meta.glob<{ default: SampleRequests }>('./sampleRequests/*.ts', { eager: true });
const effects = import.meta.glob<{ default: RequestEffects }>('./requestEffects/*.ts', { eager: true });

/**
 * The company's requests of every kind, as one store: the calendar, the request lists and their counts, the inbox, the
 * status strip and the balances all read from it. `requestStore(call.office)` in a handler, `requestStore(office)` in a test.
 */
export const requestStore = (office: Office): RequestStore =>
  keep(office, 'requests', () => createRequestStore(office));

/** Spreads what was filed and said in one moment over the past weeks. */
function backdate({ company }: Office, store: RequestStore): void {
  const ago = (days: number) => dayAfter(today(), -days);
  const earlier = (one: string, other: string) => (one < other ? one : other);
  for (const { id, employeeId } of company.users) {
    const inbox = store.inboxOf(id);
    inbox.forEach((message, place) => (message.on = ago(place * 2)));
    store.filedBy(employeeId).forEach(({ title, dates, steps, record }, place) => {
      const recently = ago(steps.length + (place % 3));
      const last = dates.at(-1) ?? '';
      // A holiday is asked for beforehand; all else that lies behind was sent on its day.
      const due = record.LVType === 'ANN' ? dayAfter(dates[0]!, -10) : last;
      const sent = last < today() && last > ago(60) ? due : recently;
      steps.forEach((step, index) => (step.on = earlier(dayAfter(sent, index), today())));
      const answer = inbox.find(message => message.title === title);
      if (answer) answer.on = steps[1]!.on;
    });
    const versions = inbox.map(({ version }) => version);
    inbox.sort((one, other) => other.on.localeCompare(one.on));
    inbox.forEach((message, place) => (message.version = versions[place]!));
  }
}

/** Runs as the office opens, so that what an approved sample changes is there for whoever looks first. */
export function fileSampleRequests(office: Office): void {
  for (const file of Object.values(samples)) file.default(requestStore(office), office.company, office);
  backdate(office, requestStore(office));
}
