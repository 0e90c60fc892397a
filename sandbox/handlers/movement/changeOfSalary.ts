/*
 * Shows and files a change of salary with its allowances. GET offers the present pay,
 * GetByTransactionId lays the changes of a filed request over what was sent, and commandsOf does
 * the filing with the objection and question that a change of assignment also uses.
 */
import { byMode, type Handlers } from '../../handler';
import {
  aboutEmployee,
  aboutRequest,
  askAboutRaise,
  commandsOf,
  heading,
  lacksSalary,
  noReason,
  withAllowances,
} from '../../movement/desk';
import { allowancesOf, employmentOf, movementOf, only, withJsonDates } from '../../movement/employment';
import { envelope } from '../../replies';

/**
 * These columns are both shown and filed, so a new one added here reaches the form and the request
 * alike.
 */
const pay = ['HR05_Salary', 'CM25_CurrencyCode', 'HR05_RateFrequency'];

export default {
  'HRM/Handler/Movement/ChangeOfSalaryHandler.ashx': byMode({
    GET: call =>
      aboutEmployee(call, call.field('HR01_EmployeeId'), employee => {
        const now = only(employmentOf(call.office, employee), [...pay, 'HR05_EffectiveDateFrom']);
        const record = {
          ...heading(call, employee),
          ...noReason,
          ...now,
          NewEffectiveDate: null,
          HR05_Sequence: 1,
          HR05_IsEdit: false,
        };
        return envelope({ ChangeOfSalary: [withJsonDates(record)], ...allowancesOf(call.office, employee) });
      }),

    GetByTransactionId: call =>
      aboutRequest(call, call.field('HR61_TransactionID'), (request, employee) => {
        const { sent, changes, allowances } = movementOf(request);
        // The changes cover what was sent whether or not the request is in force. NewEffectiveDate
        // is emptied after both, so the day sent under that name does not return to the form's
        // input.
        const record = { ...sent, ...changes, NewEffectiveDate: null, ...heading(call, employee, request) };
        return envelope({ ChangeOfSalary: [withJsonDates(record)], ...allowances });
      }),

    ...commandsOf({
      route: 'goTabMenu.changeSalary',
      read: call =>
        withAllowances(call, 'ChangeOfSalary', sent => ({
          ...only(sent, pay),
          HR05_EffectiveDateFrom: sent.NewEffectiveDate,
        })),
      objection: lacksSalary,
      question: askAboutRaise,
    }),
  }),
} satisfies Handlers;
