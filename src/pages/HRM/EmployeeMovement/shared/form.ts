import { computed, ref, shallowRef } from 'vue';
import type { Fields } from '@/core/office/backOffice';
import { codeOf } from '@/core/values/lookupValues';
import { textOf } from '@/core/values/replies';
import { useCommands } from '@/requests/commands';
import type { ESSRequestParams } from '@/requests/handOver';
import { menuRights } from '@/requests/menuRights';
import { noConfiguration } from './configuration';
import { columnOf, useDefaults, wholeReply, withoutPositionTerms } from './defaults';
import { isPending, type MovementRecord } from './record';
import { createRules } from './rules';
import { useSalary } from './salary';

/** With what the movement menu, or a request list, opens a movement screen. */
export interface MovementScreenParams extends Partial<ESSRequestParams> {
  MovementType?: string | null;
  ESSMenuCode?: string | null;
  /** Title and sub-title, from the menu … */
  MenuDescription?: string;
  SubMenuDescription?: string;
  /** … and from the lists. */
  ESSMenuName?: string | null;
  ESSSubMenuName?: string | null;
  EffectiveDateFrom?: string;
}

export interface MovementVisit {
  params?: MovementScreenParams;
}

export const movementMenuCode = 'EHRM000081';

/** The state of one movement screen, on which its fields, its rules and its summary work. */
export function useMovementForm({ params = {} }: MovementVisit, lookupMenuCode?: string) {
  const record = ref<MovementRecord>({});
  /** The employee as he is now, for the summary to compare with. */
  const old = shallowRef<MovementRecord>({});
  const configuration = shallowRef(noConfiguration);
  const rules = createRules(record);
  const defaults = useDefaults(record, rules);
  const settleSalary = useSalary(record, old, rules);
  const commands = useCommands();
  const menuCode = params.ESSMenuCode || lookupMenuCode || '';
  const isView = !!(params.modeGet || params.transactionID);

  /** Nobody can change it: it was opened from a list, it waits for its approval, or a command has just been taken. */
  const isFixed = computed(() => isView || isPending(record.value) || commands.disableContent.value);
  /** The user may not submit. He can pick any employee, but only read that one's present data. */
  const isLookOnly = computed(() => !isView && !menuRights(menuCode).SUB);

  const rowOf = (fieldName: string) => configuration.value.configByFieldNames[fieldName];
  const isVisible = (fieldName: string) => !!rowOf(fieldName)?.IsVisible;

  return {
    params,
    type: textOf(params.MovementType),
    menuCode,
    /** On behalf of which menu its lookups search. */
    lookupMenuCode: lookupMenuCode ?? menuCode,
    /** Opened from a request list. */
    isView,
    isApproval: !!params.isEssApproval,
    record,
    old,
    configuration,
    rules,
    defaults,
    commands,
    /** The employee lookup's own value: a loaded record holds the bare id. */
    choice: ref<MovementRecord>({ HR01_EmployeeID: '' }),
    showAllDetail: ref(false),
    isFixed,
    isLookOnly,
    isReadonly: computed(() => isFixed.value || isLookOnly.value),
    rowOf,
    isVisible,
    labelOf: (fieldName: string) => rowOf(fieldName)?.Description ?? '',

    askDefaultSalary(fields: (record: MovementRecord) => Fields): void {
      if (isVisible('Salary')) defaults.ask('DEFAULTSALRY', ({ dfsalary }) => settleSalary(dfsalary), fields);
      else settleSalary();
    },

    /** Asks which function and position fit a new location. If no position does, what the former one brought goes. */
    askPlace(then: () => void, emptyPosition = () => void rules.set(withoutPositionTerms())): void {
      defaults.ask('LOCATIONCHANGE', reply => {
        rules.set(wholeReply('LOCATIONCHANGE', reply));
        if (!codeOf(record.value[columnOf('positioncode')])) emptyPosition();
        then();
      });
    },
  };
}

export type MovementForm = ReturnType<typeof useMovementForm>;
