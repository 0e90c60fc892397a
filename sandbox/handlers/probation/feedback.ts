/*
 * Answers the three modes in which an evaluator settles who is asked for feedback on employees
 * under probation. The list and its further pages are both built from candidates, which applies
 * the pending inclusions and exclusions of the request without storing them. Only submit writes,
 * into the givers of the stored probations, and later lists start from there.
 */
import { byMode, type Call, type Handlers } from '../../handler';
import { done, matches, notYours, pageOf, personFields, refusal } from '../../probation/replies';
import { busyEvaluatorId, namedIn, plantStaff, probations, type Person } from '../../probation/store';
import { envelope } from '../../replies';

const ids = (call: Call, field: string) => (call.body[field] ?? []) as string[];

/** Who could be asked about the employees of the request, as if its pending changes were made. */
function candidates(call: Call) {
  // Unknown ids drop out here. That is why isAsked checks the length: every is true for an empty
  // list and would mark everybody as asked.
  const about = ids(call, 'EmployeeID').flatMap(id => probations(call).get(id) ?? []);
  const [included, excluded] = [ids(call, 'IncludeFeedbackRequest'), ids(call, 'ExcludeFeedbackRequest')];
  const isAsked = (id: string) => about.length > 0 && about.every(({ givers }) => givers.has(id));
  const people: Person[] = [
    ...call.company.employees,
    ...(call.employee.id === busyEvaluatorId ? plantStaff(40_001) : []),
  ];
  // An exclusion clears IsSelected but not isChosen, so somebody who was asked and is now unticked
  // stays in the SELECTED group.
  return people
    .filter(({ id }) => id !== call.employee.id && !about.some(({ person }) => person.id === id))
    .map(person => ({
      person,
      isChosen: isAsked(person.id) || included.includes(person.id),
      row: {
        ...personFields(call, person),
        IsSelected: (isAsked(person.id) || included.includes(person.id)) && !excluded.includes(person.id),
        // What has been said stays said.
        CanRemove: !about.some(({ givers }) => givers.get(person.id)?.submittedOn),
        IsInEvaluate: false,
      },
    }));
}

/**
 * The totals count the whole group, not what is left after lastId: 45 members at 20 a page make 3
 * pages in each reply.
 */
function page(call: Call, GroupCode: string, members: ReturnType<typeof candidates>, lastId?: string) {
  const size = call.employee.id === busyEvaluatorId ? 2000 : 20;
  const { page, paging } = pageOf(members, ({ person }) => person.id, size, lastId);
  const totals = { TotalRecords: members.length, TotalPages: Math.ceil(members.length / size) };
  return { GroupCode, ...paging, ...totals, Details: page.map(({ row }) => row) };
}

function list(call: Call) {
  const SearchText = call.field('SearchText');
  const all = candidates(call);
  const group = (code: string, GroupName: string, members: typeof all) => ({
    GroupName,
    IsDisplayGroupName: true,
    PageIndex: 1,
    ...page(call, code, members),
  });
  const chosen = all.filter(({ isChosen }) => isChosen);
  // The search text narrows only the colleagues; those already chosen stay listed whatever is
  // searched for.
  const found = all.filter(({ isChosen, person }) => !isChosen && matches(person, SearchText));
  return envelope({
    SearchText,
    Lists: [
      { ...group('SELECTED', call.say('Asked', 'ขอแล้ว'), chosen), hide: !chosen.length },
      group('COLLEAGUES', call.say('Colleagues', 'เพื่อนร่วมงาน'), found),
    ],
  });
}

function nextPage(call: Call) {
  const code = call.field('GroupCode');
  const members = candidates(call).filter(({ isChosen }) => isChosen === (code === 'SELECTED'));
  return envelope({ SeaerchText: '', ...page(call, code, members, call.field('LastEmployeeID')) });
}

function submit(call: Call) {
  const about = namedIn(call, 'EmployeeLists');
  if (!about.length || about.some(({ evaluatorId }) => evaluatorId !== call.employee.id)) return notYours(call);
  if (call.switches.refusal) return refusal(call, about);
  for (const { givers } of about) {
    // The key alone means asked, and its value holds what was said. Setting the value that is
    // already there keeps submitted feedback and gives a new id undefined. Exclusions run second,
    // so an id in both lists ends up removed, unless its feedback is submitted.
    for (const id of ids(call, 'IncludeFeedbackRequest')) givers.set(id, givers.get(id));
    for (const id of ids(call, 'ExcludeFeedbackRequest')) if (!givers.get(id)?.submittedOn) givers.delete(id);
  }
  return done(call, 'The feedback request has been updated.', 'ปรับปรุงการขอความคิดเห็นแล้ว');
}

export default {
  'K5/SysView/ProbationHandler.ashx': byMode({
    GetRequestFeedbackList: list,
    GetRequestFeedbackListData: nextPage,
    SubmitFeedbackRequest: submit,
  }),
} satisfies Handlers;
