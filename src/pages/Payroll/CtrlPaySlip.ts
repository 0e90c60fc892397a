/*
 * Joins the payslip list, its acknowledgement and its export into one screen. Each list reply also
 * sets UsePIN, which the export shares as a ref.
 */
import { computed, ref } from 'vue';
import { useAcknowledgement } from './payslips/acknowledgement';
import { usePayslipExport } from './payslips/payslipExport';
import { paidDateChoices, payslipList, payslipsOf } from './payslips/payslipList';
import { usePayslipScreen } from './payslips/screen';

const screenCode = 'EPY0000001';

export function CtrlPaySlip() {
  const UsePIN = ref<unknown>(false);
  const screen = usePayslipScreen(screenCode, {}, sent => {
    const reply = payslipList(sent);
    UsePIN.value = reply.UsePIN;
    return payslipsOf(reply);
  });
  const { isWaiting, Acknowledge } = useAcknowledgement();
  const { exportPayslip, ...sheet } = usePayslipExport(screenCode, screen.accEmpID, UsePIN);

  async function download(): Promise<void> {
    const payslip = screen.CurrentEPayslipInfo.value;
    if (!payslip) return;
    await Acknowledge(payslip);
    // Acknowledge also returns after Cancel; the payslip is then still waiting, and must not be
    // exported. An acknowledged one goes straight on.
    if (!isWaiting(payslip)) await exportPayslip(payslip);
  }

  return {
    ...screen,
    ...sheet,
    ddlSourceGroup: computed(() => paidDateChoices(screen.slides.value)),
    isWaiting,
    Acknowledge,
    download,
  };
}
