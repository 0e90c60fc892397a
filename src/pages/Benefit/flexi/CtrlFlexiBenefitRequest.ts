import { computed, reactive } from 'vue';
import { useLoad } from '@/core/office/loads';
import type { StateParams } from '@/core/screens/states';
import { flagOf, listOf, textOf } from '@/core/values/replies';
import { approvalButtons, isDecision, type RequestButton } from '@/requests/buttons';
import { useCommands } from '@/requests/commands';
import type { ESSRequestParams } from '@/requests/handOver';
import { menuRights, menuTitle } from '@/requests/menuRights';
import { loadedData } from '../totalBenefit';
import { entryEmployee, postFlexiBenefit } from './wire';

const screenCode = 'EHRM000099';

interface Insurance {
  TransactionStatus: string;
  TransactionId: string;
  InsurancePlans: { Code: string; Name: string; Description: string; ImageUrl: string; IsSelected: boolean }[];
}

/** Asks for one insurance plan, takes that back, or decides on it. */
export function CtrlFlexiBenefitRequest(entry: StateParams) {
  const params = (entry.params ?? {}) as Partial<ESSRequestParams> & { AllowEditInRange?: boolean };
  const { modeGet: isModeGet, isEssApproval } = params;
  const TransactionID = textOf(params.transactionID);
  const employee = entryEmployee(entry, screenCode);
  const model = reactive({ SelectedItem: '' });

  const ask = <Data>(mode: string, fields: object, signal?: AbortSignal) =>
    postFlexiBenefit<Data>(`mode=${mode}&menucode=${screenCode}`, { ...fields, EmployeeID: employee.given }, signal);

  const loaded = useLoad(
    () => (TransactionID ? 'GETINSURANCEBYTRANS' : 'insurancelist'),
    async (mode, signal) => {
      const data = loadedData<Insurance>(await ask<Insurance>(mode, { TransactionID }, signal), signal);
      const plans = listOf(data.InsurancePlans);
      // Loaded again after a lost answer, a plan that was picked and has not arrived stays picked.
      if (!model.SelectedItem || data.TransactionStatus)
        model.SelectedItem = textOf((plans.find(plan => flagOf(plan.IsSelected)) ?? plans[0])?.Code);
      return { plans, status: textOf(data.TransactionStatus), id: TransactionID || textOf(data.TransactionId) };
    },
  );
  const commands = useCommands({
    isTaken: (_, reply) => flagOf(reply.Success),
    silentSuccess: true,
    reload: loaded.reload,
  });
  const DisableContent = computed(() => commands.disableContent.value || params.AllowEditInRange === false);
  const status = computed(() => loaded.data.value?.status ?? '');

  const buttons = computed((): RequestButton[] => {
    if (loaded.state.value !== 'ready' || DisableContent.value) return [];
    if (isEssApproval) return approvalButtons();
    const { RQC, RQCDesc, SUB, SUBDesc } = menuRights(screenCode);
    if (RQC && status.value === 'WA') return [{ command: 'INSURANCECANCEL', text: textOf(RQCDesc), look: 'danger' }];
    if (!SUB || status.value || isModeGet) return [];
    return [{ command: 'InsuranceSubmit', text: textOf(SUBDesc), look: 'main', disabled: !model.SelectedItem }];
  });

  return {
    model,
    loaded,
    /** Whoever decides on it sees only the plan that is asked for. */
    shownPlans: computed(() =>
      listOf(loaded.data.value?.plans).filter(({ Code }) => !isEssApproval || textOf(Code) === model.SelectedItem),
    ),
    buttons,
    title: menuTitle(screenCode),
    employeeBlock: employee.block,
    DisableContent,
    /** The request whose steps show. Of a locked screen only its viewer sees them, until he has cancelled it. */
    shownTransaction: computed(() => {
      const isViewed = isModeGet && (isEssApproval || !commands.disableContent.value);
      return !DisableContent.value || isViewed ? textOf(loaded.data.value?.id) : '';
    }),
    isReadonly: computed(
      () => DisableContent.value || !!isModeGet || !!isEssApproval || ['WA', 'FA'].includes(status.value),
    ),
    async btnCommand(command: string): Promise<void> {
      if (isDecision(command)) commands.decide(command, params.$callback);
      else {
        const danger = command === 'INSURANCECANCEL';
        await commands.run(() => ask(command, { InsuranceCode: model.SelectedItem }), { danger });
      }
    },
  };
}
