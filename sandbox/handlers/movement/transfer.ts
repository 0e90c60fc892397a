/*
 * Moves an employee to another company. INIT hands out the settings that the form needs, GET the
 * present employment, and GETBYTRANSACTIONID a filed transfer beside what was there before. Old
 * and new values share one flat record, which works because asPrevious renames the old ones. The
 * filing commands come from commandsOf; read picks the changes and objection turns down a transfer
 * to the present company.
 */
import { byMode, type Call, type Handlers } from '../../handler';
import { aboutEmployee, aboutRequest, commandsOf, decoded, heading, lacksSalary } from '../../movement/desk';
import { employmentOf, movementOf, only, withJsonDates, type Values } from '../../movement/employment';
import { movementKinds } from '../../movement/kinds';
import { namesFor } from '../../movement/masterData';
import { banks, mainBranchOf, outboundCodes, rateFrequencies, units } from '../../movement/structure';
import { envelope } from '../../replies';

/**
 * Leaves out the columns starting with HR01_ or HR61_, so the employee's own data and the details
 * of the movement do not count as changes to the employment.
 */
const columns = movementKinds.TRF!.rows.map(([, column]) => column).filter(column => !/^HR[06]1_/.test(column));

/**
 * Units without a probation policy are dropped by the empty list in flatMap. The digits of an
 * account are counted from the # signs of its format: '###-#-##' gives 6, and a bank without a
 * format gives null.
 */
const settings = (call: Call) =>
  envelope({
    EmpType: Object.entries(rateFrequencies).map(([Code, type]) => ({ Code, HR28_SalaryRateType: type.toLowerCase() })),
    Probpolicy: units.flatMap(({ code, probation }) => (probation ? { OU01_OUCode: code, ...probation } : [])),
    Bank: banks.map(({ code, format }) => ({
      PY20_BankCode: code,
      PY20_BankAccountFormat: format,
      PY20_BankAccountDigit: format?.replace(/[^#]/g, '').length ?? null,
    })),
    OutboundCode: outboundCodes.map(({ code, option, bank }) => ({
      PY24_CompanyOBCode: code,
      PY22_BankOBOption: option,
      PY20_BankCode: bank,
      PY21_BranchCode: mainBranchOf(bank),
    })),
    DisplayAllOU: call.switches.displayAllOU,
  });

/**
 * Puts Prev after the first underscore, so HR05_Salary becomes HR05_PrevSalary. A name without an
 * underscore stays as it is and could then clash with a new value.
 */
const asPrevious = (values: Values) =>
  Object.fromEntries(Object.entries(values).map(([name, value]) => [name.replace('_', '_Prev'), value]));

/**
 * The keys are the values of DateType that the form sends. Any other value falls back to Days when
 * a filed transfer is shown.
 */
const periodTypes: Partial<Record<string, [string, string]>> = { Months: ['Months', 'เดือน'], Days: ['Days', 'วัน'] };

export default {
  'HRM/Handler/Movement/TransferHandler.ashx': byMode({
    INIT: settings,

    GET: call =>
      aboutEmployee(call, call.field('HR01_EmployeeID'), employee => {
        // The employee code is added before the renaming, so it goes out as HR01_PrevEmployeeCode.
        // The fields after it are already in their final form and must stay outside asPrevious.
        const previous = {
          ...asPrevious({ ...employmentOf(call.office, employee), HR01_EmployeeCode: employee.code }),
          HR38_PrevPeriodType: 'D',
          HR38_PrevPeriodTypeDesc: call.say(...periodTypes.Days!),
          EmployeeImageCode: employee.imageCode,
          HR61_MovementReason: 'REORG',
          HR61_MovementSubReason: null,
        };
        return envelope({ EmployeeTransfer: [withJsonDates(previous)] });
      }),

    GETBYTRANSACTIONID: call =>
      aboutRequest(call, call.field('HR61_TransactionID'), (request, employee) => {
        const { sent, before } = movementOf(request);
        // The old values come from the request and not from the present employment, which may have
        // changed since the filing. Descriptions are looked up for the values sent, so they name
        // the new place.
        const record = {
          ...asPrevious(before),
          ...sent,
          ...heading(call, employee, request),
          HR38_PrevPeriodTypeDesc: call.say(...(periodTypes[String(sent.DateType)] ?? periodTypes.Days!)),
          ...namesFor(call, sent, {
            OU01_OUName: ['units', 'OU01_OUCode'],
            OU03_Description: ['functions', 'OU03_FunctionCode'],
            OU04_Description: ['positions', 'OU04_PositionCode'],
            OU27_JobTitle: ['jobs', 'OU27_JobCode'],
            OU05_Description: ['categories', 'OU05_CategoryCode'],
            OU07_Description: ['levels', 'OU07_LevelCode'],
            OU06_Description: ['grades', 'OU06_GradeCode'],
            HR02_SupervisorName: ['people', 'HR02_SupervisorID'],
            OU11_Description: ['locations', 'OU11_LocationCode'],
            PY20_BankName: ['banks', 'PY20_BankCode'],
          }),
        };
        return envelope({ EmployeeTransfer: [withJsonDates(record)] });
      }),

    ...commandsOf({
      route: 'goTabMenu.transfer',
      read(call) {
        const sent = decoded(call, 'TransferData');
        const from = sent.HR61_EffectiveDateFrom;
        // The starting day is set by hand, because the form sends it as HR61_EffectiveDateFrom and
        // columns leaves that name out.
        return { sent, from, changes: { ...only(sent, columns), HR02_EffectiveDateFrom: from } };
      },
      // The company is compared first; the salary check, which gets the same three arguments, runs
      // only for a real change of company.
      objection: (call, filing, now) =>
        filing.sent.OU01_OUCode === now.OU01_OUCode
          ? call.say('The employee works for this company already.', 'พนักงานสังกัดบริษัทนี้อยู่แล้ว')
          : lacksSalary!(call, filing, now),
    }),
  }),
} satisfies Handlers;
