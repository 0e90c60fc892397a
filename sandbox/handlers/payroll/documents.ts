/*
 * Answers requests for the report files of an employee and for the lists that show them. A fixed
 * table says which kinds exist; for one kind, the approved requests in the request store are
 * joined with documents of past years, and each file is registered through `offer`, whose result
 * goes out as the item's code. That one step feeds two replies: a report of a single kind for an
 * employee the viewer may see, and the year list of the viewer's own documents. Payslips take
 * their own path, from payments instead of requests.
 */
import type { Employee } from '../../company';
import { shownDay, thisYear } from '../../company/days';
import { documentTypes } from '../../company/helpLists/documents';
import { isApproved, requestStore, type Words } from '../../company/requests';
import { byMode, type Call, type Handlers } from '../../handler';
import {
  endSession,
  hasKey,
  myDocumentsMenu,
  offer,
  ownersCode,
  renderGuarded,
  visibleEmployee,
} from '../../payroll/guardedFiles';
import { money, netOf, paymentsOf } from '../../payroll/payments';
import { renderedFiles } from '../common/files';

interface ReportKind {
  name: Words;
  isProtected: boolean;
  /** How many years ago each of its documents was made. */
  ages: number[];
}

/** The requested documents that everybody has from the start: how many years ago each was made. */
const earlier: Record<string, number[]> = { SALARY: [0, 1], WORK: [0] };

/**
 * Built from the shared list of document types, so a type added there gets its kind here too. A
 * type without an entry in `earlier` has no ages and shows just the approved requests. SALARY
 * becomes the key "DOCUMENT SALARY", protected, with one document of this year and one of last
 * year.
 */
const requested = Object.fromEntries(
  documentTypes.map(({ code, nameI, nameL }): [string, ReportKind] => [
    `DOCUMENT ${code}`,
    { name: [nameI, nameL], isProtected: code === 'SALARY', ages: earlier[code] ?? [] },
  ]),
);

/** By `SubType`, and for requested documents by "DOCUMENT" and their type. */
const kinds: Record<string, ReportKind> = {
  ...requested,
  YearEnd: { name: ['Form 50', 'แบบ 50'], isProtected: true, ages: [1, 2, 3] },
  PFStatement: { name: ['Fund statement', 'ใบแจ้งยอดกองทุน'], isProtected: true, ages: [0, 1] },
  BenefitSheet: { name: ['Benefit sheet', 'ใบสรุปสวัสดิการ'], isProtected: false, ages: [0] },
  Contract: { name: ['Employment contract', 'สัญญาจ้างงาน'], isProtected: true, ages: [1] },
};

/** The oldest tax certificate is listed, but its file is lost. */
const lostYear = () => String(thisYear() - 3);

/** An employee's documents of one kind: those that were asked for and approved here, then the earlier ones. */
function itemsOf(call: Call, owner: Employee, key: string) {
  // The key must exist in `kinds`, or this line throws. `staticReport` tests it first, and
  // `listOfYear` takes its keys from `categories`.
  const { name, isProtected, ages } = kinds[key]!;
  const ordered = requestStore(call.office)
    .requestsOf(owner.id, 'DOC')
    .filter(request => isApproved(request) && key === `DOCUMENT ${request.record.HR46_DocumentType}`)
    .map(({ id, steps }) => {
      // Relies on an approved request having a step with status A; the day of the first such step
      // dates the document.
      const day = steps.find(({ status }) => status === 'A')!.on;
      return { year: Number(day.slice(0, 4)), made: shownDay(call, day), number: id };
    });
  // The Thai text counts years 543 higher, so 2024 is shown as 2567, while `year` itself stays
  // 2024 for the filter in `listOfYear`.
  const former = ages.map(age => {
    const year = thisYear() - age;
    return { year, made: call.say(`${year}`, `${year + 543}`), number: year };
  });
  // Requested documents come first, and the index runs over the joined list, so `Extra2` numbers
  // both sorts in one sequence from 1.
  return [...ordered, ...former].map(({ year, made, number }, index) => {
    const title = `${name[0]} ${number}`;
    const file = { owner, name: `${title}.pdf`, title, lines: [], isProtected };
    // The key is split back into its two halves: "DOCUMENT SALARY" gives DOCUMENT and SALARY,
    // while "YearEnd" has no second half and gets an empty group. The lost certificate gets a
    // fixed code and is not passed to `offer`; it is the one with age 3 in `kinds`, so that table
    // and `lostYear` must change together.
    return {
      SubType: key.split(' ')[0],
      GroupSubCode: key.split(' ')[1] ?? '',
      ItemCode: key === 'YearEnd' && String(year) === lostYear() ? 'lost' : offer(call, file),
      ItemDesc: `${call.say(...name)}/${made}`,
      Extra1: `D:\\Reports\\${file.name}`,
      Extra2: String(index + 1),
      EmployeeID: owner.id,
      PayrollPeriod: String(year),
    };
  });
}

/** A bonus comes with a letter. */
function payslipItems(call: Call, owner: Employee) {
  // Day, period and calendar must all match, because one period can hold a salary and a bonus.
  const payment = paymentsOf(owner).find(
    ({ day, period, calendar }) =>
      day === call.field('PaidDate') && period === call.field('Period') && calendar === call.field('CalendarCode'),
  );
  if (!payment) return [];
  const titles = payment.calendar === 'BONUS' ? ['Bonus', 'Bonus letter'] : ['Payslip'];
  return titles.map((title, index) => {
    // Without a language, `join` leaves a space at the end, and `trim` removes it before the
    // extension is added.
    const name = `${[title, payment.period, call.field('SelectedLanguage')].join(' ').trim()}.pdf`;
    const lines = [`Net: ${money(netOf(payment))}`];
    return {
      SubType: 'Payslip',
      GroupSubCode: payment.calendar,
      ItemCode: offer(call, { owner, name, title, lines, isProtected: true }),
      ItemDesc: title,
      Extra1: `D:\\Reports\\Payslip\\${name}`,
      Extra2: String(index + 1),
    };
  });
}

const navigation = (call: Call) => ({ Index: 'R1', HshNavigator: `h+${call.employee.id}/=` });

function staticReport(call: Call) {
  const owner = visibleEmployee(call, call.field('EmployeeID'));
  // From a tile of "My documents", the viewer asks only after the session of the second password has ended.
  if (!owner || !(hasKey(call) || call.field('MenuCode') === myDocumentsMenu)) return { Items: [] };
  // Rebuilds a key of `kinds` from two fields: DOCUMENT and SALARY give "DOCUMENT SALARY", and
  // YearEnd with an empty type is trimmed to "YearEnd".
  const key = `${call.field('SubType')} ${call.field('DOCTYPE')}`.trim();
  // Payslip is no key of `kinds`, so it is tested first. `Object.hasOwn` keeps inherited names
  // such as "toString" from passing as a kind; an unknown key gets an empty list. `UsePIN` is the
  // text "False" just for kinds known to be unprotected, and true for the rest, payslips included.
  return {
    ...navigation(call),
    Items: key === 'Payslip' ? payslipItems(call, owner) : Object.hasOwn(kinds, key) ? itemsOf(call, owner, key) : [],
    UsePIN: kinds[key]?.isProtected === false ? 'False' : true,
    PIN: ownersCode(owner),
    ReferCode: 'RF1',
    TokenParam: 'a+b==',
  };
}

/**
 * The order matters, since `tiles` takes the first entry as DOCREQ and the second as DOCOTH. A
 * kind that is left out, as YearEnd is, appears in neither form of the landing page and is reached
 * through `staticReport`.
 */
const categories: [name: Words, keys: string[]][] = [
  [['Requested documents', 'เอกสารที่ขอ', 'တောင်းဆိုထားသော စာရွက်စာတမ်းများ', 'Dokumen yang diminta'], Object.keys(requested)],
  [
    ['Other documents', 'เอกสารอื่น', 'အခြား စာရွက်စာတမ်းများ', 'Dokumen lain'],
    ['Contract', 'PFStatement', 'BenefitSheet'],
  ],
];

function tiles(call: Call) {
  const [DOCREQ, DOCOTH] = categories.map(([name, keys]) => ({
    Category: call.say(...name),
    Documents: keys.map((key, index) => ({
      DocumentName: call.say(...kinds[key]!.name),
      DocumentType: key.split(' ').at(-1),
      Order: index + 1,
    })),
  }));
  return { Dymanic: 'N', DOCREQ, DOCOTH };
}

/**
 * `itemsOf` builds the documents of all years before the filter picks one, so `Extra2` keeps its
 * place in the full list: last year's salary document, with no requested ones before it, has
 * number 2 even when it stands alone. Categories left without documents are dropped.
 */
function listOfYear(call: Call) {
  const documentsOf = (key: string) =>
    itemsOf(call, call.employee, key)
      .filter(item => item.PayrollPeriod === call.field('Year'))
      .map(({ ItemDesc, SubType, GroupSubCode, ItemCode, Extra2 }) => ({
        Desc: ItemDesc,
        SubType,
        SubGroup: GroupSubCode,
        Code: ItemCode,
        Extra2,
        Index: navigation(call).Index,
        UsePIN: kinds[key]!.isProtected,
        PIN: ownersCode(call.employee),
      }));
  const Data = categories.map(([name, keys]) => ({
    Category: call.say(...name),
    Documents: keys.flatMap(documentsOf),
  }));
  return { Dymanic: 'Y', Data: Data.filter(({ Documents }) => Documents.length) };
}

/**
 * For rendering, the keys of `kinds` are cut to their first word, so all requested types share the
 * one DOCUMENT entry.
 */
export default {
  'Handler/HierarchyNavigator.ashx': byMode({ Get: staticReport, ClearSession2ndPassword: endSession }),
  'Handler/MyDocument.ashx': byMode({
    LandingPage: call =>
      hasKey(call) ? { ...navigation(call), ...(call.switches.documentTiles ? tiles : listOfYear)(call) } : {},
    ClearSession2ndPassword: endSession,
  }),
  'K5/SysHandler/MobilePaySlip.ashx': byMode({
    // `Period` holds a year here, and the answer must agree with the lost certificate in
    // `itemsOf`.
    CheckFileExist: call => ({ isFileExists: hasKey(call) && call.field('Period') !== lostYear() }),
  }),
  ...renderedFiles(Object.fromEntries(Object.keys(kinds).map(key => [key.split(' ')[0], renderGuarded]))),
} satisfies Handlers;
