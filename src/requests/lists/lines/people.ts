/*
 * Builds the lines for documents, employee data, movements and manpower budgets, leaving `false`
 * or empty texts for the caller to drop.
 */
import { flagOf } from '@/core/values/replies';
import { resourceText } from '@/texts';
import { answer, date, joined, main, reason, remarks, text, type Lines } from './line';

export const documentRequest: Lines = row => [main(row.DocumentTypeDesc), date(row), ...remarks(row)];

export const employeeInformation: Lines = row => [main(row.DataDetail), date(row), answer(row)];

export const movement: Lines = row => [
  main(row.TypeDesc),
  !!row.EffectiveDateFrom && date(row, 'EffectiveDate'),
  reason(row),
  text(row.DataDetail),
  reason(row, 'SubReasonDetail'),
  ...remarks(row),
];

/**
 * The number of vacancies shows even when it is 0, since `joined` drops only null, undefined and
 * empty strings. The category needs both a code and its flag.
 */
export const manpowerBudget: Lines = row => [
  main(row.PositionDesc),
  text(joined([resourceText('NoOfVacant'), row.NoOfVacant], ': ')),
  date(row, 'EffectiveDateFrom'),
  text(row.BusinessUnitDesc),
  !!row.CategoryCode && flagOf(row.IsCategory) && text(row.CategoryDesc),
  ...remarks(row),
];
