/*
 * Counts what waits for the caller, in one place for two replies of different shape. The counts
 * are read afresh from the request store of the office at each call: requests to decide, requests
 * filed, and messages. The badges report every kind, even at zero, while the hub leaves out what
 * is empty.
 */
import { fileCrewRequests } from '../../company/busyApprover';
import { kindName, requestKinds } from '../../company/requestRow';
import { isWaiting, requestStore } from '../../company/requests';
import { byMode, type Call, type Handlers } from '../../handler';
import { envelope } from '../../replies';

function counts(call: Call) {
  // Comes before the store is read, so that the requests it files are counted.
  fileCrewRequests(call);
  const requests = requestStore(call.office);
  const toDecide = requests.waitingFor(call.employee.id);
  const own = requests.filedBy(call.employee.id);
  const inbox = requests.inboxOf(call.user.id);
  // Together with those that nobody has named: they shall fail instead of being missing.
  const kinds = new Set([...Object.keys(requestKinds), ...[...toDecide, ...own].map(({ kind }) => kind)]);
  // Known kinds come first, in the order of requestKinds, then any others found among the
  // requests. Kinds without requests stay in with zeros, and each reply decides whether to show
  // them.
  const byKind = [...kinds].map(kind => ({
    kind,
    toDecide: toDecide.filter(request => request.kind === kind).length,
    own: own.filter(request => request.kind === kind).length,
  }));
  // Two measures of one's own requests: ownWaiting takes only those still waiting, while own in
  // byKind takes all that were filed.
  return {
    byKind,
    ownWaiting: own.filter(isWaiting).length,
    inbox: inbox.length,
    unread: inbox.filter(({ isUnread }) => isUnread).length,
  };
}

/** For the badges. One of the kinds is called otherwise here. */
function badges(call: Call) {
  const { byKind, ownWaiting, inbox, unread } = counts(call);
  const row = (Mode: string, TransactionAmout: number, MenuCode: string) => ({ Mode, TransactionAmout, MenuCode });
  return {
    data: [
      ...byKind.map(({ kind, toDecide }) => row(kind === 'FLEXI' ? 'FLX' : kind, toDecide, 'ME00000004')),
      row('MYREQUEST', ownWaiting, 'ME00000005'),
      row('INBOX', inbox, ''),
      row('INBOXUNREAD', unread, ''),
    ],
  };
}

/** For the hub: what there is to decide and to read, which the bell counts, and then to follow. */
function groups(call: Call) {
  const { byKind, unread } = counts(call);
  const entry = (ESSType: string, Total: number) => ({ ESSType, ESSTypeDesc: kindName(call, ESSType), Total });
  // The groups of requests vanish when they have no entries. The inbox has its one entry in any
  // case, so it stays even with nothing unread, and its Total is the unread messages, not all of
  // them.
  return envelope(
    [
      {
        Type: 'Approval',
        Description: call.say('To approve', 'รออนุมัติ', 'အတည်ပြုရန်', 'Untuk diluluskan'),
        List: byKind.filter(({ toDecide }) => toDecide).map(({ kind, toDecide }) => entry(kind, toDecide)),
      },
      {
        Type: 'Inbox',
        Description: call.say('Messages', 'ข้อความ', 'မက်ဆေ့ချ်များ', 'Mesej'),
        List: [
          { ESSType: 'INBOX', ESSTypeDesc: call.say('Inbox', 'กล่องข้อความ', 'ဝင်စာများ', 'Peti masuk'), Total: unread },
        ],
      },
      {
        Type: 'MyRequest',
        Description: call.say('My requests', 'คำขอของฉัน', 'ကျွန်ုပ်၏ တောင်းဆိုမှုများ', 'Permohonan saya'),
        List: byKind.filter(({ own }) => own).map(({ kind, own }) => entry(kind, own)),
      },
    ].filter(({ List }) => List.length),
  );
}

export default {
  'K5/SysHandler/Notification.ashx': byMode({ ListNotification: groups, GetNTD: badges }),
  // Where older apps ask for the badges.
  'K5/SysHandler/MMHandler.ashx': byMode({ GetNTD: badges }),
} satisfies Handlers;
