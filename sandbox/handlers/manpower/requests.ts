/*
 * Files, cancels and shows requests for more manpower, and keeps a list of workers who are not
 * employees. The writing commands pass through command, which handles refusal and parsing, and
 * they answer with one message row of type S or E. Budget requests go into the office's request
 * store, where transaction and cancel find them by their id. The list of non-employees is a Map
 * kept through call.keep, which saveResources changes in place and the last handler reads. Figures
 * for the summary come from the manpower plan, not from these requests directly.
 */
import { jsonDate, readDay } from '../../company/days';
import { positions } from '../../company/organisation';
import { requestStore, statusCode } from '../../company/requests';
import { day } from '../../company/sampleRequest';
import { byMode, type Call, type Handlers } from '../../handler';
import { figuresOf, postsOf, unitOf, type BudgetRecord } from '../../manpower/plan';
import { refusalText } from '../../replies';

type Row = Record<
  'OU01_OUCode' | 'OU08_HierarchyCode' | 'OU03_FunctionCode' | 'MP02_ObjectCode' | 'OU05_CategoryCode',
  string
>;
type BudgetRow = Row &
  Record<'MP02_DisplayType' | 'MP05_EffectiveDateFrom' | 'MP05_Remark' | 'MP05_TransactionID', string> & {
    MP05_Amount: number;
  };
type ResourceRow = Row & { MP06_ExpectedDate: string; MP06_Budget: number; MP06_Actual: number; SDataState?: string };

const told = (MessageType: 'S' | 'E', Description: string) => ({ Table1: [{ MessageType, Description }] });
const incomplete = (call: Call) => told('E', call.say('A row is incomplete.', 'ข้อมูลไม่ครบถ้วน'));

/**
 * Wraps a command so that the refusal switch is tested before the rows are parsed. An empty data
 * field becomes an empty list, which each command must cope with; text that is not JSON throws.
 */
const command =
  <Sent extends Row>(run: (call: Call, rows: Sent[]) => object) =>
  (call: Call) =>
    call.switches.refusal ? told('E', refusalText(call)) : run(call, JSON.parse(call.field('data') || '[]'));

/**
 * Gives a truthy value when the unit and the position exist and a category is named. The non-null
 * assertions in file depend on this test having passed.
 */
const isPlaced = (call: Call, row: Row) =>
  unitOf(call, row.OU03_FunctionCode) && positions[row.MP02_ObjectCode] && row.OU05_CategoryCode;

function file(call: Call, rows: BudgetRow[]) {
  // All rows are checked before the first is submitted, so one bad row means that nothing is
  // filed. An empty list and an amount of 0 count as incomplete too.
  if (!rows.length || !rows.every(row => isPlaced(call, row) && row.MP05_EffectiveDateFrom && row.MP05_Amount))
    return incomplete(call);
  for (const row of rows) {
    const [unit, position] = [unitOf(call, row.OU03_FunctionCode)!, positions[row.MP02_ObjectCode]!];
    const from = readDay(row.MP05_EffectiveDateFrom);
    // The names cross over here: MP02_DisplayType becomes ObjectCode, while MP02_ObjectCode gives
    // PositionCode. The function transaction turns them back, so change both together.
    const record: BudgetRecord = {
      BUCode: unit.code,
      HierarchyCode: row.OU08_HierarchyCode,
      ObjectCode: row.MP02_DisplayType,
      OUCode: row.OU01_OUCode,
      PositionCode: position.code,
      CategoryCode: row.OU05_CategoryCode,
      NoOfVacant: row.MP05_Amount,
      EffectiveDateFrom: jsonDate(from),
      Remark: row.MP05_Remark,
    };
    requestStore(call.office).submit({
      kind: 'MP',
      employeeId: call.employee.id,
      dates: [from],
      title: ['Manpower', 'อัตรากำลัง'],
      record: { ...record, BusinessUnitDesc: [unit.nameI, unit.nameL], PositionDesc: [position.nameI, position.nameL] },
    });
  }
  return told('S', call.say('Your request has been sent.', 'ส่งคำขอเรียบร้อยแล้ว'));
}

function cancel(call: Call, [row]: BudgetRow[]) {
  const requests = requestStore(call.office);
  const request = requests.find(row?.MP05_TransactionID ?? '');
  // An unknown id leaves request undefined, which fails the comparison with the filer and gets the
  // same answer as somebody else's request. Of the rows sent, just the first is looked at.
  if (request?.filerId !== call.employee.id || request.status !== 'P')
    return told('E', call.say('This request cannot be cancelled.', 'ไม่สามารถยกเลิกคำขอนี้ได้'));
  requests.cancel(request);
  return told('S', call.say('Your request has been cancelled.', 'ยกเลิกคำขอแล้ว'));
}

function transaction(call: Call) {
  const request = requestStore(call.office).find(call.field('MP05_TransactionID'));
  // Shown to the filer and the approver alone; anybody else gets an empty list, as for an unknown
  // id or another kind of request.
  if (request?.kind !== 'MP' || ![request.filerId, request.approverId].includes(call.employee.id)) return [];
  const record = request.record as BudgetRecord;
  return [
    {
      OU01_OUCode: record.OUCode,
      OU08_HierarchyCode: record.HierarchyCode,
      OU03_FunctionCode: record.BUCode,
      MP02_ObjectCode: record.PositionCode,
      MP02_DisplayType: record.ObjectCode,
      OU05_CategoryCode: record.CategoryCode,
      MP05_EffectiveDateFrom: record.EffectiveDateFrom,
      MP05_Amount: String(record.NoOfVacant),
      MP05_Status: statusCode(request),
      MP05_Remark: record.Remark,
    },
  ];
}

function summary(call: Call) {
  const category = call.field('MP02_ViewCode');
  // An empty category counts the posts of all categories, but the position must always match.
  const { Budget, Actual, Pending } = figuresOf(
    postsOf(call, unitOf(call, call.field('OU03_FunctionCode'))).filter(
      post => post.position.code === call.field('MP02_ObjectCode') && (!category || post.category === category),
    ),
  );
  return { Budget, Actual, Pending };
}

/**
 * Names a row by unit, position and category. The other two codes are left out, so rows that
 * differ only in those replace one another in the Map.
 */
const keyOf = (row: Row) => [row.OU03_FunctionCode, row.MP02_ObjectCode, row.OU05_CategoryCode].join();

const resources = (call: Call) =>
  call.keep('nonEmployees', () => {
    const drivers = {
      OU01_OUCode: 'EXE',
      OU08_HierarchyCode: 'MAIN',
      OU03_FunctionCode: 'DEPT',
      MP02_ObjectCode: 'DRV',
    };
    const rows: ResourceRow[] = [
      { ...drivers, OU05_CategoryCode: 'OUTS', MP06_ExpectedDate: day(-30), MP06_Budget: 4, MP06_Actual: 3 },
      { ...drivers, OU05_CategoryCode: 'STUD', MP06_ExpectedDate: day(20), MP06_Budget: 1, MP06_Actual: 0 },
    ];
    return new Map(rows.map(row => [keyOf(row), row]));
  });

function saveResources(call: Call, rows: ResourceRow[]) {
  if (!rows.every(row => isPlaced(call, row) && row.MP06_ExpectedDate)) return incomplete(call);
  const stored = resources(call);
  const standing = rows.filter(row => row.SDataState !== 'D');
  // Rows marked D do not count as duplicates. A row deleted and listed again under the same key is
  // therefore accepted.
  if (new Set(standing.map(keyOf)).size < standing.length)
    return told('E', call.say('A category may be listed only once.', 'ระบุแต่ละประเภทได้เพียงครั้งเดียว'));
  // Deletions come first. In the other order, a row removed and entered again with the same key
  // would be stored and then lost.
  for (const row of rows) if (row.SDataState === 'D') stored.delete(keyOf(row));
  for (const row of standing) stored.set(keyOf(row), row);
  return told('S', call.say('The resources have been saved.', 'บันทึกเรียบร้อยแล้ว'));
}

/**
 * The variance is worked out on reading and not stored: 3 present against a budget of 4 gives -1.
 */
export default {
  'Handler/Localization/GetLocalization.ashx': () => ({}),
  'Handler/WM/ManPower/GetTransactionManpowerRequest.ashx': transaction,
  'Handler/WM/ManPower/GetManpowerRequestSummaryData.ashx': summary,
  'Handler/WM/ManPower/AddOrUpdateTransactionManpowerRequest.ashx': byMode({
    SUB: command(file),
    DEL: command(cancel),
  }),
  'Handler/WM/ManPower/AddOrUpdateManpowerNonEmployee.ashx': byMode({ SUB: command(saveResources) }),
  'Handler/WM/ManPower/GetManpowerNonEmployee.ashx': call =>
    [...resources(call).values()]
      .filter(
        row =>
          row.OU03_FunctionCode === call.field('OU03_FunctionCode') &&
          row.MP02_ObjectCode === call.field('MP02_ObjectCode'),
      )
      .map(row => ({
        ...row,
        MP06_ExpectedDate: jsonDate(readDay(row.MP06_ExpectedDate)),
        MP06_Variance: row.MP06_Actual - row.MP06_Budget,
      })),
} satisfies Handlers;
