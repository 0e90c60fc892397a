/*
 * Shows the insurance plans on offer, or those of an existing request, and sends what the user
 * does with them. Whether a transaction ID was handed over decides which of the two is loaded. The
 * reply gives the picked plan and a status, and from status, menu rights and entry parameters
 * follow the buttons. Those buttons in turn decide whether the screen is read-only. Submitting and
 * cancelling are posted here, while an approver's decisions are handed to the shared commands.
 */
import { computed, reactive } from 'vue';
import { postJson } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { loadData } from '@/core/screens/loadData';
import type { StateParams } from '@/core/screens/states';
import { flagOf, list, shape, textOf } from '@/core/values/replies';
import { approvalButtons, isDecision, type RequestButton } from '@/requests/buttons';
import { useCommands } from '@/requests/commands';
import type { ESSRequestParams } from '@/requests/handOver';
import { menuRights, menuTitle } from '@/requests/menuRights';
import { entryEmployee, flexiBenefitHandler } from './wire';

const screenCode = 'EHRM000099';

const insurance = shape({
  TransactionStatus: textOf,
  TransactionId: textOf,
  InsurancePlans: list(
    shape({ Code: textOf, Name: textOf, Description: textOf, ImageUrl: textOf, IsSelected: flagOf }),
  ),
});

/** Asks for one insurance plan, takes that back, or decides on it. */
export function CtrlFlexiBenefitRequest(entry: StateParams) {
  const params = (entry.params ?? {}) as Partial<ESSRequestParams> & { AllowEditInRange?: boolean };
  const { modeGet: isModeGet, isEssApproval } = params;
  const TransactionID = textOf(params.transactionID);
  const employee = entryEmployee(entry, screenCode);
  const model = reactive({ SelectedItem: '' });

  // The mode is a load or a command: btnCommand puts the command's own name here.
  const path = (mode: string) => `${flexiBenefitHandler}?mode=${mode}&menucode=${screenCode}`;
  const EmployeeID = employee.given;

  const loaded = useLoad(
    () => (TransactionID ? 'GETINSURANCEBYTRANS' : 'insurancelist'),
    async (mode, signal) => {
      const data = await loadData(path(mode), { TransactionID, EmployeeID }, insurance, signal);
      const plans = data.InsurancePlans;
      // Loaded again after a lost answer, a plan that was picked and has not arrived stays picked.
      if (!model.SelectedItem || data.TransactionStatus) {
        // The first plan is preselected only for a new request. With a transaction or a status
        // nothing is assumed, so when no plan comes marked as selected, SelectedItem stays empty
        // instead of naming a plan nobody asked for.
        const assumed = TransactionID || data.TransactionStatus ? undefined : plans[0];
        model.SelectedItem = (plans.find(plan => plan.IsSelected) ?? assumed)?.Code ?? '';
      }
      // A request found through the list has no ID in the parameters, so the one in the reply
      // stands in.
      return { plans, status: data.TransactionStatus, id: TransactionID || data.TransactionId };
    },
  );
  const commands = useCommands({
    isTaken: (_, reply) => flagOf(reply.Success),
    silentSuccess: true,
    reload: loaded.reload,
    // Must stay a function: status is declared further down, and reading it here at once would
    // throw.
    standing: () => status.value,
  });
  if (isEssApproval) commands.review(loaded);
  // Only an explicit false locks the screen; without the parameter it stays open.
  const DisableContent = computed(() => commands.disableContent.value || params.AllowEditInRange === false);
  const status = computed(() => loaded.data.value?.status ?? '');

  const buttons = computed((): RequestButton[] => {
    // The order matters. An approver gets the decision buttons whatever the menu rights say, and a
    // waiting request ("WA") offers cancelling before submitting is considered. Any other status,
    // or mere viewing, leaves no button.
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
      loaded.data.value?.plans.filter(({ Code }) => !isEssApproval || Code === model.SelectedItem),
    ),
    /** The row that led here names a plan that is no longer offered. */
    nameless: computed(() => (loaded.data.value && !model.SelectedItem ? params.item : undefined)),
    buttons,
    title: menuTitle(screenCode),
    employeeBlock: employee.block,
    DisableContent,
    /** The request whose steps show. Of a locked screen only its viewer sees them, until he has cancelled it. */
    shownTransaction: computed(() => {
      // With modeGet set and AllowEditInRange false the screen is locked, yet the commands' own
      // lock is still off, so the steps show. Once a command sets that lock, only an approver who
      // is viewing keeps them.
      const isViewed = isModeGet && (isEssApproval || !commands.disableContent.value);
      return !DisableContent.value || isViewed ? (loaded.data.value?.id ?? '') : '';
    }),
    /** No button would send what is picked. */
    isReadonly: computed(() => !buttons.value.some(({ command }) => command === 'InsuranceSubmit')),
    // Decisions go with the caller's callback and are not awaited here. Anything else posts the
    // picked plan, and cancelling is flagged as dangerous.
    async btnCommand(command: string): Promise<void> {
      if (isDecision(command)) commands.decide(command, params.$callback);
      else {
        const danger = command === 'INSURANCECANCEL';
        await commands.run(() => postJson(path(command), { InsuranceCode: model.SelectedItem, EmployeeID }), {
          danger,
        });
      }
    },
  };
}
