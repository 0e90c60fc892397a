import { computed, markRaw, ref, shallowRef } from 'vue';
import { AppRoot } from '@/AppRoot';
import { monthOf, readDay } from '@/controls/dates/days';
import { writeMonth } from '@/controls/dates/monthValue';
import { useHierarchy } from '@/controls/employees/hierarchy';
import { post, RequestFailure } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { acGetCode } from '@/core/values/lookupValues';
import { keptForBack } from '@/core/screens/navigation';
import type { StateParams } from '@/core/screens/states';
import '@/core/known/user';
import { convertYear } from '@/core/values/dates';
import { listOf, type Sent } from '@/core/values/replies';
import { readJson } from '@/core/values/values';
import { menuTitle } from '@/requests/menuRights';
import { byLeaveType, combineSharedLeave, type LeaveBalance, type LeaveBalanceRow } from './balance/rows';

/** Months as their pickers hold them: first and last day, in the years that the user reads. */
interface Period {
  effDateFrom: string;
  effDateTo: string;
}

interface Balance {
  rows: LeaveBalance[];
  period: Period;
}

declare module '@/core/known/user' {
  interface WorkSpace {
    /** The balances seen since the sign-in, by language and employee, for the company's own period. */
    leavebalance: Map<string, Balance>;
  }
}

interface BalanceReply {
  /** Both are JSON texts. */
  TbLeaveBalance: string;
  defaultEffectiveDate: string;
}

function thisYear(): Period {
  const year = new Date().getFullYear();
  return { effDateFrom: writeMonth(`${year}-01`), effDateTo: writeMonth(`${year}-12`, true) };
}

/** A day in the years that the user reads, as the pickers write the other end. */
function inOwnEra(text: string | undefined): string {
  const [year, ...rest] = readDay(text).split('-');
  return [convertYear(year), ...rest].join('-');
}

function defaultPeriod(text: string | null | undefined): Period {
  const [first] = listOf(readJson(text) as { EffectiveDateFrom?: string; EffectiveDateTo?: string }[]);
  const { effDateFrom, effDateTo } = thisYear();
  return {
    effDateFrom: inOwnEra(first?.EffectiveDateFrom) || effDateFrom,
    effDateTo: inOwnEra(first?.EffectiveDateTo) || effDateTo,
  };
}

const admin = 'LV00000009';

export function CtrlLeavebalance({ params = {} }: StateParams = {}) {
  const screenCode = String(params.screenCode || 'ELV0000003');
  const isAdmin = screenCode === admin;

  /** People in charge look anybody up; all others choose from their team. */
  const accEmpID = keptForBack('employee', () => ref(String(params.HR01_EmployeeID || AppRoot.EmployeeID)));
  const hierarchy = isAdmin ? null : useHierarchy({ menuCode: screenCode, withAll: true });
  const empID = computed(() => hierarchy?.active.value.EmployeeID ?? acGetCode(accEmpID.value));

  /** None until the user has chosen one. */
  const chosen = keptForBack('period', () => shallowRef<Period | null>(null));
  /** What the back office took when it was first asked, for none. It stays when another employee is looked at. */
  const offered = shallowRef<Period>();
  const seen = (AppRoot.WorkSpace.leavebalance ??= markRaw(new Map<string, Balance>()));
  const keyOf = (EmployeeID: string) => `${AppRoot.Lang} ${EmployeeID}`;

  const load = useLoad(
    () => (empID.value ? { EmployeeID: empID.value, own: chosen.value } : null),
    async ({ EmployeeID, own }, signal): Promise<Balance> => {
      const period = own ?? offered.value;
      const reply = await post<Sent<BalanceReply>>(
        'K5/SysView/LeaveBalanceHandler.ashx',
        {
          UserID: AppRoot.UserID,
          EmployeeID,
          tempCallDataEmp: Date.now(),
          effDateFrom: period ? `${period.effDateFrom} 00:00:00` : '',
          effDateTo: period ? `${period.effDateTo} 00:00:00` : '',
          Mode: 'MB',
          ScreenCode: screenCode,
        },
        { signal },
      );
      const sent = reply && readJson(reply.TbLeaveBalance || '[]');
      if (!sent) throw new RequestFailure('reply');
      const rows = combineSharedLeave(listOf(sent as LeaveBalanceRow[]));
      const balance = { rows, period: period ?? defaultPeriod(reply.defaultEffectiveDate) };
      if (!own) seen.set(keyOf(EmployeeID), balance);
      return balance;
    },
    answer => (offered.value ??= answer?.period),
  );

  /** What was seen before of the same period shows at once, until the answer replaces it. */
  const balance = computed(() => {
    if (load.data.value || load.state.value !== 'loading' || chosen.value) return load.data.value;
    const before = seen.get(keyOf(empID.value));
    return !offered.value || JSON.stringify(before?.period) === JSON.stringify(offered.value) ? before : undefined;
  });
  const period = computed(() => chosen.value ?? offered.value ?? balance.value?.period ?? thisYear());

  const isAll = computed(() => !!hierarchy?.isAllProfile.value);
  return {
    title: menuTitle(screenCode),
    screenCode,
    accEmpID,
    hierarchy,
    load,
    period,
    measure: ref<'Balance' | 'Usage'>('Balance'),
    isKnown: computed(() => balance.value !== undefined),
    listLeaveBalance: computed(() => (isAll.value ? [] : (balance.value?.rows ?? []))),
    listLeaveBalanceAll: computed(() => (isAll.value ? byLeaveType(balance.value?.rows ?? []) : [])),

    /** A month beyond the other end takes that end along. */
    changePeriod(change: Partial<Period>): void {
      const next = { ...period.value, ...change };
      const [first, last] = [readDay(next.effDateFrom), readDay(next.effDateTo)];
      if (first > last && change.effDateFrom) next.effDateTo = writeMonth(monthOf(first), true);
      else if (first > last) next.effDateFrom = writeMonth(monthOf(last));
      chosen.value = next;
    },
  };
}
