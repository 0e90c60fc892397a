import { shallowReactive } from 'vue';
import { AppRoot } from '@/AppRoot';
import { post, type Fields } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { confirm } from '@/core/screens/dialogs';
import { acGetExtra1 } from '@/core/values/lookupValues';
import { flagOf, shape, textOf } from '@/core/values/replies';
import type { Payslip } from './payslipList';

const path = 'Handler/PayslipAcknowledge.ashx';

const ackConfig = shape({
  AcknowledgeActive: flagOf,
  AcknowledgeMessage: textOf,
  /** The title of the question. */
  AckResource: textOf,
});

const withKey = (fields: Fields) => ({ ...fields, PASSKEY: AppRoot.Passkey, IsLocal: AppRoot.IsLocal });

/** Where the company wants it, employees acknowledge each of their own payslips before they see or export it. */
export function useAcknowledgement() {
  const ownCode = acGetExtra1(AppRoot.EmployeeCode);
  const { data: config } = useLoad(
    () => ownCode,
    async (EmployeeCode, signal) => ackConfig(await post(path, withKey({ mode: 'Get', EmployeeCode }), { signal })),
  );
  const acknowledged = shallowReactive(new Set<Payslip>());
  let isAsking = false;

  const isWaiting = (payslip: Payslip | undefined) =>
    !!payslip &&
    !!config.value?.AcknowledgeActive &&
    payslip.HR01_EmployeeCode === ownCode &&
    payslip.CM65_Acknowledge == null &&
    !acknowledged.has(payslip);

  function UpdACK(payslip: Payslip): void {
    const fields = withKey({
      mode: 'Update',
      EmployeeCode: payslip.HR01_EmployeeCode,
      PayrollCalendarCode: payslip.PY01_PayrollCalendarCode,
      OUCode: payslip.OU01_OUCode,
      Acknowledge: 1,
      PaidDate: payslip.PaidDateString,
      CompanyCode: payslip.CM01_CompanyCode,
      PayrollPeriod: payslip.PY03_PayrollPeriod,
    });
    // Should it get lost, the next load asks again.
    void post(path, fields, { raw: true, aside: true }).catch(() => undefined);
  }

  /** Asks for it, unless nothing waits. */
  async function Acknowledge(payslip: Payslip): Promise<void> {
    if (isAsking || !isWaiting(payslip)) return;
    isAsking = true;
    const { AcknowledgeMessage, AckResource } = config.value!;
    const agrees = await confirm(AcknowledgeMessage, { title: AckResource });
    isAsking = false;
    if (!agrees) return;
    acknowledged.add(payslip);
    UpdACK(payslip);
  }

  return { isWaiting, Acknowledge };
}
