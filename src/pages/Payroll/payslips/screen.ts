import { AppRoot } from '@/AppRoot';
import { post, type Fields } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { endSessionOnLeaving } from '@/core/session/secondPassword';
import { flagOf } from '@/core/values/replies';
import { menuTitle } from '@/requests/menuRights';
import { useShownEmployee } from '@/requests/shownEmployee';
import { computed, ref, watch } from 'vue';

export const payslipPath = 'K5/SysHandler/MobilePaySlip.ashx';

/** One earning or deduction, as it is shown. */
export interface PayLine {
  text: string;
  amount: string;
}

/** What was paid on one day. */
export interface Payment {
  /** The day, where a slide may hold several. */
  title?: string;
  Income: PayLine[];
  totalIncome: string;
  Deduct: PayLine[];
  totalDeduct: string;
}

/**
 * What both payslip screens do alike: an employee's slides, opened on the last, within one session of the second
 * password. `fields` tell the handler which of the two is asking.
 */
export function usePayslipScreen<Slide>(screenCode: string, fields: Fields, slidesOf: (reply: unknown) => Slide[]) {
  const employee = useShownEmployee(screenCode);
  const list = useLoad(
    () => employee.empCode.value || null,
    async (EmployeeCode, signal) => {
      const asked = { mode: 'GetMobilePaySlip', EmployeeCode, PASSKEY: AppRoot.Passkey, IsLocal: AppRoot.IsLocal };
      const reply = await post<{ IsAuthen?: unknown } | null>(payslipPath, { ...asked, ...fields }, { signal });
      return flagOf(reply?.IsAuthen) ? slidesOf(reply) : [];
    },
  );
  const slides = computed(() => list.data.value ?? []);
  const active = ref(0);
  watch(slides, now => (active.value = Math.max(0, now.length - 1)), { flush: 'sync' });

  endSessionOnLeaving(payslipPath, { mode: 'ClearSession2ndPassword', ...fields });

  return {
    ...employee,
    MenuDescription: computed(() => menuTitle(screenCode)),
    list,
    slides,
    active,
    CurrentEPayslipInfo: computed<Slide | undefined>(() => slides.value[active.value]),
  };
}
