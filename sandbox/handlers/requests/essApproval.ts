/*
 * Answers the modes for deciding on requests, for following one's own and for the inbox. Both
 * request lists go through listReply and differ only in the requests they hand to it; both
 * commands on requests go through onEach, which applies a rule to each one and gathers the
 * refusals. The inbox has a list and a command of its own. Apart from the fixed time sheet, all
 * work on the request store of the caller's office, so what a command changes shows in the next
 * list.
 */
import { fileCrewRequests } from '../../company/busyApprover';
import { dayFirst, jsonDate } from '../../company/days';
import { requestKinds, requestRow } from '../../company/requestRow';
import { requestStore, type CompanyRequest, type Words } from '../../company/requests';
import type { LinkedMessage } from '../../company/sampleRequests/messages';
import { pdf } from '../../drawings';
import { byMode, type Call, type Handlers } from '../../handler';
import { messageList, refusalText } from '../../replies';
import { storedFiles } from '../common/files';

const pageSize = 10;

/** The page after the rows that the app has already; it names them. */
function pageOf<Item extends { id: string }>(call: Call, items: Item[]) {
  // An empty field splits into a single empty text, which equals no real id, so the first page
  // starts at the top.
  const loaded = new Set(call.field('TransactionID').split(','));
  const rest = items.filter(({ id }) => !loaded.has(id));
  // With 25 items and 10 loaded, 15 are left: 10 are sent and hasMore is true. With exactly 10
  // left it is false.
  return { items: rest.slice(0, pageSize), hasMore: rest.length > pageSize };
}

function listReply(call: Call, requestsOf: (kind: string) => CompanyRequest[]) {
  const asked = call.field('ESSType');
  const all = requestsOf(asked);
  const page = pageOf(call, all);
  // Each kind gets its total, but only the kind asked for can have more to load, as no other was
  // paged. The total of FLEXI goes by a shorter name, while its IsLoadMore key keeps the full one.
  const totals = Object.keys(requestKinds).flatMap(kind => [
    [kind === 'FLEXI' ? 'TotalFLX' : `Total${kind}`, requestsOf(kind).length],
    [`IsLoadMore${kind}`, kind === asked && page.hasMore],
  ]);
  // RowNo is the place in the whole list, not in the page, so the numbers run on from page to
  // page.
  return {
    checkSpecialChar: true,
    TableTotal: [Object.fromEntries(totals)],
    ESSApproval: page.items.map(request => ({ RowNo: all.indexOf(request) + 1, ...requestRow(call, request) })),
  };
}

/** The records of a command, which may arrive encoded. */
function records<Record>(call: Call): Record[] {
  // Plain JSON is recognised by its opening bracket and must not be decoded, since a percent sign
  // in a remark would make decodeURIComponent throw or change the text.
  const param = call.field('param');
  return JSON.parse(param.startsWith('[') ? param : decodeURIComponent(param));
}

/** Carries a command out on each of its requests, and tells by day which were refused. */
function onEach<Item extends { TransactionID: string }>(
  call: Call,
  done: Words,
  run: (request: CompanyRequest | undefined, item: Item) => Words | null,
) {
  // A refusal by switch comes before the records are read, so nothing is changed.
  if (call.switches.refusal) return messageList('E', refusalText(call));
  const requests = requestStore(call.office);
  const items = records<Item>(call);
  // The items run one after another, and run returns null for success. A refused item undoes none
  // of the others. An unknown id reaches run as undefined, so each rule has to deal with it.
  const problems = items.flatMap(item => {
    const request = requests.find(item.TransactionID);
    const problem = run(request, item);
    return problem
      ? [{ EffectiveDate: dayFirst(request?.dates[0] ?? ''), ErrorDetailMessage: call.say(...problem) }]
      : [];
  });
  // With 3 items and 1 problem the count is 2: the reply is a W that ends in 2/3. If all are
  // refused it is an E with the words of the first problem. A single item gets no fraction.
  const count = items.length - problems.length;
  const says = `${call.say(...done)}${items.length > 1 ? `: ${count}/${items.length}` : ''}`;
  if (!problems.length) return messageList('S', says);
  return {
    ...messageList(count ? 'W' : 'E', count ? says : problems[0]!.ErrorDetailMessage),
    ErrorDetail: [
      { MessageTypeText: 'WARNING', ErrorListDetail: null },
      { MessageTypeText: 'ERROR', ErrorListDetail: problems },
    ],
  };
}

/**
 * With IsApprove false, IsRevise tells a request that is sent back from one that is rejected.
 */
interface Decided {
  TransactionID: string;
  IsApprove: boolean;
  IsRevise?: boolean | null;
  ApproverRemark: string | null;
  ReviseRemark?: string | null;
}

function decisionWords(decided?: Decided): Words {
  if (decided?.IsApprove) return ['Approved', 'อนุมัติแล้ว'];
  return decided?.IsRevise ? ['Sent back to be revised', 'ส่งกลับให้แก้ไขแล้ว'] : ['Rejected', 'ไม่อนุมัติ'];
}

function decide(call: Call) {
  const requests = requestStore(call.office);
  // The words for success are taken from the first record and stand for the whole batch.
  return onEach<Decided>(call, decisionWords(records<Decided>(call)[0]), (request, decided) => {
    // A request that was not found has no approver and so fails here too, which also lets the
    // lines below rely on it being there.
    if (request?.approverId !== call.employee.id) return ['This request is not yours to decide.', 'คุณไม่มีสิทธิ์อนุมัติคำขอนี้'];
    if (decided.IsRevise && request.status === 'QC')
      return ['A cancellation cannot be sent back.', 'ไม่สามารถส่งคำขอยกเลิกกลับให้แก้ไขได้'];
    const isDone = decided.IsRevise
      ? requests.revise(request, decided.ReviseRemark ?? '')
      : requests.decide(request, decided.IsApprove, decided.ApproverRemark ?? '');
    return isDone ? null : ['Somebody has decided on this request already.', 'คำขอนี้ได้รับการพิจารณาแล้ว'];
  });
}

const cancel = (call: Call) =>
  onEach(call, ['Cancellation received', 'รับคำขอยกเลิกแล้ว'], request => {
    // The store is asked to cancel only if the caller filed the request. A missing request,
    // somebody else's and one that the store turns down all get the same answer.
    const isDone = request?.filerId === call.employee.id && requestStore(call.office).cancel(request);
    return isDone ? null : ['This request cannot be cancelled any more.', 'ไม่สามารถยกเลิกคำขอนี้ได้'];
  });

/**
 * The same sample for every request. The items add up to their projects, 8 and 24 to the 32 of
 * PIER, and the meeting belongs to none. The items of PIER stand out of sequence, so TM78_Sequence
 * and not the place in the array gives their order.
 */
const timeSheetDetail = (call: Call) => ({
  TbProjectMasterNew: [
    {
      TM55_ProjectCode: 'PIER',
      TM55_Description: call.say('Shop at the pier', 'ร้านที่ท่าเรือ'),
      TM55_Chargeable: 'CHARGE',
      ProjectOrder: 1,
      TM78_Unit: 32,
    },
    {
      TM55_ProjectCode: 'TRAIN',
      TM55_Description: call.say('Training', 'ฝึกอบรม'),
      TM55_Chargeable: 'NonCharge',
      ProjectOrder: 2,
      TM78_Unit: 6,
    },
  ],
  TbItemDetail: [
    {
      TM55_ProjectCode: 'PIER',
      TM72_Description: call.say('Opening', 'เปิดร้าน'),
      TM72_Chargeable: 'CHARGE',
      TM78_Sequence: 2,
      TM78_Unit: 8,
    },
    {
      TM55_ProjectCode: 'PIER',
      TM72_Description: call.say('Tasting', 'ชิมอาหาร'),
      TM72_Chargeable: 'CHARGE',
      TM78_Sequence: 1,
      TM78_Unit: 24,
    },
    {
      TM55_ProjectCode: 'TRAIN',
      TM72_Description: call.say('First aid', 'ปฐมพยาบาล'),
      TM72_Chargeable: 'NONCHARGE',
      TM78_Sequence: 1,
      TM78_Unit: 6,
    },
    {
      TM55_ProjectCode: '',
      TM72_Description: call.say('Team meeting', 'ประชุมทีม'),
      TM72_Chargeable: 'NONCHARGE',
      TM78_Sequence: 1,
      TM78_Unit: 2,
    },
  ],
});

const inboxOf = (call: Call) => requestStore(call.office).inboxOf(call.user.id) as LinkedMessage[];

function inbox(call: Call) {
  // Put in place at each call under the same key, so the file is there once the inbox has been
  // listed and is not doubled.
  storedFiles(call).set('CANTEEN', {
    name: 'Canteen menu.pdf',
    bytes: pdf('Canteen menu', ['Monday  Noodles', 'Tuesday  Green curry', 'Wednesday  Fried rice']),
  });
  // Pinned messages come first. They are sorted before paging so that they reach the first page,
  // and the sort is stable, so the rest keep their order.
  const messages = inboxOf(call).sort((one, other) => Number(other.isPinned) - Number(one.isPinned));
  // The totals count all messages, not only the page. The link is spread last in each row, so its
  // fields win over those set above it.
  return {
    TableInbox: [{ TotalALL: messages.length, TotalUNREAD: messages.filter(({ isUnread }) => isUnread).length }],
    InboxList: pageOf(call, messages).items.map(({ id, title, text, on, isUnread, isPinned, version, link }) => ({
      TransactionID: id,
      Versioning: version,
      Title: call.say(...title),
      Description: call.say(...text),
      NotifiedDate: jsonDate(on),
      CreatedDate: jsonDate(on),
      Unread: isUnread,
      PIN: isPinned,
      OptionsType: 'POPUP',
      ...link,
    })),
  };
}

interface InboxDeed {
  TransactionID: string;
  IsPin: boolean;
  IsDelete: boolean;
  IsRead: boolean;
}

function changeInbox(call: Call) {
  if (call.switches.refusal) return messageList('E', refusalText(call));
  const messages = inboxOf(call);
  for (const { TransactionID, IsPin, IsDelete, IsRead } of records<InboxDeed>(call)) {
    const message = messages.find(({ id }) => id === TransactionID);
    if (!message) continue;
    // Deletion wins over the flags. Otherwise both flags are overwritten, so a record must carry
    // the full state: marking a pinned message as read with IsPin false also unpins it.
    if (IsDelete) requestStore(call.office).deleteMessage(message);
    else Object.assign(message, { isPinned: IsPin, isUnread: !IsRead });
  }
  return messageList('S', call.say('Done', 'เรียบร้อยแล้ว'));
}

export default {
  'K5/SysHandler/MobileESSApproval.ashx': byMode({
    GetListPendingMobile: call => {
      // Has to run before the list is read, or the requests it files would be absent from this
      // reply.
      fileCrewRequests(call);
      return listReply(call, kind => requestStore(call.office).waitingFor(call.employee.id, kind));
    },
    SetListPendingMobile: decide,
    GetListMyRequestMobile: call => listReply(call, kind => requestStore(call.office).filedBy(call.employee.id, kind)),
    SetListMyRequestMobile: cancel,
    GetTimeSheetDetail: timeSheetDetail,
    GetListInboxMobile: inbox,
    SetListInboxMobile: changeInbox,
  }),
} satisfies Handlers;
