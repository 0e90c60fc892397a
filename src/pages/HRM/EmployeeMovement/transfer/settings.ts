import { codeOf } from '@/core/values/lookupValues';
import { flagOf, listOf, numberOf, textOf, type Sent } from '@/core/values/replies';

interface InitData {
  EmpType: { Code: string; HR28_SalaryRateType: string }[];
  Probpolicy: { OU01_OUCode: string; ParameterCode: string; ParameterValue: number }[];
  Bank: { PY20_BankCode: string; PY20_BankAccountFormat: string }[];
  OutboundCode: {
    PY24_CompanyOBCode: string;
    PY22_BankOBOption: string;
    PY20_BankCode: string;
    PY21_BranchCode: string;
  }[];
  DisplayAllOU: boolean;
}

export type SentSettings = Sent<InitData>;

export interface ProbationPolicy {
  counts: 'Months' | 'Days';
  period: number;
}

const policyKinds: Partial<Record<string, ProbationPolicy['counts']>> = { PROBA_M: 'Months', PROBA_D: 'Days' };

/** What the company has laid down for transfers. Each question takes a lookup's value or a code. */
export function transferSettings(data?: SentSettings) {
  const is = (code: unknown, value: unknown) => !!codeOf(value) && textOf(code) === codeOf(value);
  return {
    displaysAllUnits: flagOf(data?.DisplayAllOU),

    rateFrequencyOf: (employeeType: unknown) =>
      textOf(listOf(data?.EmpType).findLast(row => is(row.Code, employeeType))?.HR28_SalaryRateType).toUpperCase(),

    policyOf(unit: unknown): ProbationPolicy | undefined {
      const row = listOf(data?.Probpolicy).find(
        ({ OU01_OUCode, ParameterCode }) => is(OU01_OUCode, unit) && policyKinds[textOf(ParameterCode)],
      );
      return row && { counts: policyKinds[textOf(row.ParameterCode)]!, period: numberOf(row.ParameterValue) };
    },

    /** "9" stands for a digit; empty for a bank without a format. */
    maskOf(bank: unknown): string {
      const row = listOf(data?.Bank).findLast(({ PY20_BankCode }) => is(PY20_BankCode, bank));
      return textOf(row?.PY20_BankAccountFormat).replaceAll('#', '9');
    },

    outboundOf: (code: unknown) => listOf(data?.OutboundCode).findLast(row => is(row.PY24_CompanyOBCode, code)),
  };
}

export type TransferSettings = ReturnType<typeof transferSettings>;
