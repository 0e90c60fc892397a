/*
 * Serves the landing page of probations to evaluators and administrators, who each have their own
 * tabs. A tab is a rule over a stored probation and its viewer. What it holds is searched, sorted
 * and grouped by groupsOf, and page turns a part of each group into rows through item. The first
 * request brings the tabs with the lists of one of them; later ones fetch the lists of a tab or
 * more people of a group. Every mode passes through allowed, which picks the tab and checks the
 * administrator's right before it answers.
 */
import { dayAfter, shownDay } from '../../company/days';
import { byMode, type Call, type Handlers } from '../../handler';
import { resources, results } from '../../probation/captions';
import type { Words } from '../../company/requests';
import { keyFields, matches, nameOf, notYours, pageOf, personFields, statusFields } from '../../probation/replies';
import {
  busyEvaluatorId,
  isAdministrator,
  namedIn,
  probations,
  resultOf,
  stageOf,
  type Probation,
} from '../../probation/store';
import { envelope } from '../../replies';

interface Tab {
  code: string;
  name: Words;
  holds(probation: Probation, viewerId: string): boolean;
}

/**
 * Both helpers return a rule that fits holds. This one ignores the viewer, while ownAt also wants
 * the viewer to be the evaluator.
 */
const at = (stage: ReturnType<typeof stageOf>) => (probation: Probation) => stageOf(probation) === stage;
const ownAt = (stage: ReturnType<typeof stageOf>) => (probation: Probation, viewerId: string) =>
  probation.evaluatorId === viewerId && at(stage)(probation);

const evaluatorTabs: Tab[] = [
  { code: 'TO_EVALUATE', name: ['To evaluate', 'รอประเมิน', 'အကဲဖြတ်ရန်', 'Untuk dinilai'], holds: ownAt('EVALUATING') },
  {
    code: 'FEEDBACK',
    name: ['Asked of you', 'ขอความเห็นจากคุณ', 'သင့်ထံ တောင်းခံထားသည်', 'Diminta daripada anda'],
    // Being asked is enough, at whichever stage the probation is, so it stays in this tab after
    // the feedback has been given.
    holds: ({ givers }, id) => givers.has(id),
  },
  { code: 'WITH_HR', name: ['With HR', 'รอฝ่ายบุคคล', 'HR ဌာနတွင်', 'Dengan HR'], holds: ownAt('SIGNING') },
  { code: 'COMPLETED', name: ['Completed', 'เสร็จสิ้น', 'ပြီးစီး', 'Selesai'], holds: ownAt('COMPLETED') },
];

const adminTabs: Tab[] = [
  { code: 'TO_SIGN', name: ['To sign', 'รอลงชื่อ', 'လက်မှတ်ထိုးရန်', 'Untuk ditandatangani'], holds: at('SIGNING') },
  { code: 'IN_PROGRESS', name: ['In progress', 'กำลังประเมิน', 'ဆောင်ရွက်ဆဲ', 'Sedang berjalan'], holds: at('EVALUATING') },
  { code: 'COMPLETED', name: ['Completed', 'เสร็จสิ้น', 'ပြီးစီး', 'Selesai'], holds: at('COMPLETED') },
];

/**
 * Tells only what the request asks for. Whether the caller may have it is decided in allowed.
 */
const isForAdmin = (call: Call) => call.field('Type') === 'Admin';
const tabsOf = (call: Call) => (isForAdmin(call) ? adminTabs : evaluatorTabs);
const heldBy = (call: Call, tab: Tab) => [...probations(call).values()].filter(one => tab.holds(one, call.employee.id));

const groupings = { DEPT: 'department', POSITION: 'position', SITE: 'site' } as const;
const optionNames: Record<string, Words> = {
  DEPT: ['Department', 'แผนก'],
  POSITION: ['Position', 'ตำแหน่ง'],
  SITE: ['Site', 'สถานที่'],
  END: ['End of probation', 'วันครบทดลองงาน'],
  NAME: ['Name', 'ชื่อ'],
  ASC: ['Rising', 'น้อยไปมาก'],
  DESC: ['Falling', 'มากไปน้อย'],
};
/**
 * The first code becomes the active one, so the order of the arguments sets the default. Each code
 * needs an entry in optionNames.
 */
const options = (call: Call, ...codes: string[]) =>
  codes.map((Code, index) => ({ Code, Name: call.say(...optionNames[Code]!), IsActive: index === 0 }));

function item(call: Call, probation: Probation, tabCode: string) {
  const { person, form, period, givers, evaluatorId } = probation;
  const isFeedback = tabCode === 'FEEDBACK';
  // Someone asked for feedback is done once their own is submitted, whatever the stage. Otherwise
  // a probation counts as evaluated as soon as it has left EVALUATING.
  const IsEvaluated = isFeedback ? !!givers.get(call.employee.id)?.submittedOn : stageOf(probation) !== 'EVALUATING';
  const result = results[resultOf(probation)];
  // Periods count from 1: in a form with days 60 and 90, period 2 reads index 1 and is due by the
  // 90.
  const day = form.days[period - 1]!;
  const due = shownDay(call, dayAfter(person.joinDate, day));
  const isOwnTurn = isForAdmin(call) ? tabCode === 'TO_SIGN' : !IsEvaluated;
  // Where results has no entry for the outcome, its name and colour are empty and ShowEmpInfo5 is
  // set instead of ShowEmpInfo7.
  return {
    ...personFields(call, person),
    ...keyFields(probation),
    ...statusFields(call, probation),
    CurrentPeriod: call.say(`Day ${day}, due ${due}`, `รอบ ${day} วัน ครบกำหนด ${due}`),
    EvaluateStatus: `${call.say('Evaluator', 'ผู้ประเมิน')}: ${nameOf(call, call.company.employee(evaluatorId))}`,
    ProbationResultDate: shownDay(call, person.probationEnd),
    ProbationResult: result ? call.say(...result.name) : '',
    ProbationResultColor: result?.color ?? '',
    IsInEvaluate: isOwnTurn,
    IsEvaluated,
    EvaluateType: isFeedback ? 'FEEDBACK' : 'PROB',
    ShowEmpInfo1: true,
    ShowEmpInfo2: true,
    ShowEmpInfo3: true,
    ShowEmpInfo4: evaluatorId !== call.employee.id,
    ShowEmpInfo5: !result,
    ShowEmpInfo6: evaluatorId !== call.employee.id,
    ShowEmpInfo7: !!result,
  };
}

/** The groups of a tab under the request's options and search text, the largest first. */
function groupsOf(call: Call, tab: Tab, without: Probation[] = []) {
  // An unknown or empty GroupBy falls back to the department.
  const named = (code: string, { person }: Probation) =>
    person[groupings[code as keyof typeof groupings] ?? 'department'];
  const sortBy = call.field('SortBy');
  // Everything is compared as text, the end of probation too, so that date must be kept in a form
  // whose text order is its day order, such as year-month-day.
  const sortText = (one: Probation) =>
    sortBy === 'NAME'
      ? nameOf(call, one.person)
      : sortBy === 'POSITION'
        ? nameOf(call, one.person.position)
        : one.person.probationEnd;
  const found = heldBy(call, tab)
    .filter(one => matches(one.person, call.field('SearchText')) && !without.includes(one))
    .sort((one, other) => sortText(one).localeCompare(sortText(other)) * (call.field('OrderBy') === 'DESC' ? -1 : 1));
  // The map keeps the order of insertion, so the members of a group stay sorted as found. The
  // later sort by size is stable: groups of equal size keep the order in which their first members
  // came up.
  const groups = new Map<string, { title: string; members: Probation[] }>();
  for (const one of found) {
    const unit = named(call.field('GroupBy'), one);
    if (!groups.has(unit.code)) groups.set(unit.code, { title: nameOf(call, unit), members: [] });
    groups.get(unit.code)!.members.push(one);
  }
  return [...groups]
    .map(([code, group]) => ({ code, ...group }))
    .sort((one, other) => other.members.length - one.members.length);
}

const pageSize = (call: Call) => (call.employee.id === busyEvaluatorId ? 1000 : 5);

function page(call: Call, tab: Tab, members: Probation[], lastId?: string) {
  const { page, paging } = pageOf(members, ({ person }) => person.id, pageSize(call), lastId);
  return { ...paging, Details: page.map(one => item(call, one, tab.code)) };
}

/** After a group that fills a page, the last one comes without its people, unless they were searched for. */
function lists(call: Call, tab: Tab, without?: Probation[]) {
  const groups = groupsOf(call, tab, without);
  const isSearch = !!call.field('SearchText');
  const GroupDetails = groups.map(({ code, title, members }, index) => {
    const first = { Title: `${title} (${members.length})`, GroupCode: code, PageIndex: 1, ...page(call, tab, members) };
    // With pages of 5 and groups of 6 and 2, the second comes with PageIndex 0, no people and
    // IsNextPageEnable set, so its people are had from LandingPageData. With groups of 5 and 2
    // both come filled, as the first must exceed a page. It is enough to look at groups[0] because
    // groupsOf puts the largest first.
    const comesEmpty =
      !isSearch && index > 0 && index === groups.length - 1 && groups[0]!.members.length > pageSize(call);
    return comesEmpty ? { ...first, PageIndex: 0, LastEmployeeID: '', IsNextPageEnable: true, Details: [] } : first;
  });
  const GroupTitle = isSearch ? call.say('Search results', 'ผลการค้นหา') : '';
  return groups.length ? [{ GroupTitle, GroupDisplay: isSearch ? 'ADVANCESEARCH' : '', GroupDetails }] : [];
}

const massActions = (call: Call) => ({
  MassiveConfigs: [
    { Code: 'SIGN', Title: call.say('Sign', 'ลงชื่อ') },
    { Code: 'CHG_EVA', Title: call.say('Change evaluators', 'เปลี่ยนผู้ประเมิน') },
    { Code: 'REP_EVA', Title: call.say('Replace an evaluator', 'แทนที่ผู้ประเมิน') },
  ],
  ChangeEvaluatorConfigs: [
    {
      Type: 'EVALUATOR',
      Title: call.say('Evaluator', 'ผู้ประเมิน'),
      Actions: [{ Value: 'NO_ACTION' }, { Value: 'CHANGE', IsDefault: true }, { Value: 'RESET' }],
    },
    {
      Type: 'FINAL_APPROVER',
      Title: call.say('Final approver', 'ผู้อนุมัติขั้นสุดท้าย'),
      Actions: [{ Value: 'NO_ACTION' }, { Value: 'CHANGE' }],
    },
  ],
});

function landingPageInit(call: Call) {
  // The first tab that holds anything is opened, and it alone comes with lists; the others are
  // left for LandingPageFetch. If no tab holds anything, TabCode and Tabs are both empty.
  const first = tabsOf(call).find(tab => heldBy(call, tab).length);
  const own = probations(call).get(call.employee.id);
  return envelope({
    TabCode: first?.code ?? '',
    Tabs: (first ? tabsOf(call) : []).map(tab => ({
      TabCode: tab.code,
      TabName: call.say(...tab.name),
      IsActive: tab === first,
      Groups: options(call, 'DEPT', 'POSITION', 'SITE'),
      Sorts: options(call, 'END', 'NAME', 'POSITION'),
      Orders: options(call, 'ASC', 'DESC'),
      Lists: tab === first ? lists(call, tab) : [],
    })),
    Self: own ? item(call, own, '') : null,
    Resources: resources(call),
    ...(isForAdmin(call) && massActions(call)),
  });
}

function landingPageFetch(call: Call, tab: Tab) {
  // Of the probations named by the request, those that the tab still holds are returned as keys
  // and left out of the lists. The others are forgotten, so they can't linger after changing
  // stage.
  const kept = namedIn(call, 'FilterLists').filter(one => tab.holds(one, call.employee.id));
  return envelope({
    TabCode: tab.code,
    Mode: 'Fetch',
    SearchText: call.field('SearchText'),
    FilterLists: kept.map(keyFields),
    Lists: lists(call, tab, kept),
  });
}

function landingPageData(call: Call, tab: Tab) {
  const GroupCode = call.field('GroupCode');
  // The groups are built anew, so the request must repeat the GroupBy and SearchText under which
  // it got the GroupCode. A group that no longer exists gives an empty page.
  const members = groupsOf(call, tab).find(({ code }) => code === GroupCode)?.members ?? [];
  const PageIndex = Number(call.field('PageIndex'));
  return envelope({ GroupCode, PageIndex, ...page(call, tab, members, call.field('LastEmployeeID')) });
}

const allowed = (answer: (call: Call, tab: Tab) => object) => (call: Call) => {
  // An unknown or missing TabCode means the first tab of the audience.
  const tab = tabsOf(call).find(({ code }) => code === call.field('TabCode')) ?? tabsOf(call)[0]!;
  return isForAdmin(call) && !isAdministrator(call) ? notYours(call) : answer(call, tab);
};

export default {
  'K5/SysView/ProbationHandler.ashx': byMode({
    LandingPageInit: allowed(landingPageInit),
    LandingPageFetch: allowed(landingPageFetch),
    LandingPageData: allowed(landingPageData),
  }),
} satisfies Handlers;
