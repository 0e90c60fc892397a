/*
 * Runs the screen on which one user acts on several probation employees at once. chooseAction
 * offers the actions that the landing data configures: the code SIGN is sent straight away, and
 * another one opens the form. submitMassive turns that form into fields, has maySend put them to
 * the checking twin of the mode, and sends the same fields once the check passes or the user
 * agrees. Both paths end in send, which closes the form and refreshes the list. The selection is
 * held by the list, so the form only describes the change and not whom it is for.
 */
import { computed, ref } from 'vue';
import { postJson, type Fields } from '@/core/office/backOffice';
import { isExplained } from '@/core/screens/connection';
import { choose, confirm } from '@/core/screens/dialogs';
import { whileLoading } from '@/core/screens/overlays';
import type { StateParams } from '@/core/screens/states';
import { acGetCode } from '@/core/values/lookupValues';
import { flagOf, textOf } from '@/core/values/replies';
import { hasProp } from '@/core/values/values';
import { escapeXml } from '@/core/values/xmlParam';
import { builtInText, resourceText } from '@/texts';
import type { ChangeEvaluatorConfig } from './list/landing';
import { useProbationList } from './list/useProbationList';
import { adminMenu, probationHandler } from './shared/handler';

/** What is to become of one role. */
interface RoleChange {
  Type: string;
  Title: string;
  Action: string;
  /** Who takes it over. */
  Value: string;
}

/** The form of a mass action. Its lookups hold a code or a lookup's value. */
interface MassForm {
  code: string;
  title: string;
  changes: RoleChange[];
  currentEvaluator: string;
  newEvaluator: string;
  /** Names the selected employees to the lookups of evaluators. */
  xmlParam: string;
}

/**
 * Where several actions are marked as default, the last one wins. With none marked the role starts
 * at NO_ACTION, which asks for no successor.
 */
const getDefaultAction = ({ Actions }: ChangeEvaluatorConfig) =>
  Actions.findLast(action => action.IsDefault)?.Value ?? 'NO_ACTION';

export const takesEmployee = (change: RoleChange) => acGetCode(change.Action) === 'CHANGE';

/**
 * A successor that was picked before the action was switched away from CHANGE stays in the form,
 * but goes out as an empty text.
 */
const getChangeDetails = ({ changes }: MassForm) =>
  changes.map(change => ({
    Type: change.Type,
    Action: acGetCode(change.Action),
    Value: takesEmployee(change) ? acGetCode(change.Value) : '',
  }));

/** The actions that have a form. Each mode has a twin, with "Validate" before it, that only checks. */
const massChanges: Record<string, { mode: string; fields(form: MassForm): Fields } | undefined> = {
  CHG_EVA: { mode: 'SubmitChangeEvaluator', fields: form => ({ ChangeDetails: getChangeDetails(form) }) },
  REP_EVA: {
    mode: 'SubmitReplaceEvaluator',
    fields: form => ({ FromEvaluator: acGetCode(form.currentEvaluator), ToEvaluator: acGetCode(form.newEvaluator) }),
  },
};

/** The change has passed its check, or the user sends it all the same. A check that fails has not passed. */
async function maySend(mode: string, fields: Fields): Promise<boolean> {
  let warning = resourceText('SomethingWrong');
  try {
    const reply = await whileLoading(postJson(`${probationHandler}?mode=Validate${mode}`, fields));
    // A reply that is no object, such as null or a bare text, has not passed and leads to the
    // question with the general warning.
    if (reply && typeof reply === 'object') {
      if (!hasProp(reply) || flagOf(reply.Success)) return true;
      warning = textOf(reply.Messages?.Description);
    }
  } catch (failure) {
    // A failure that counts as explained ends here without a question. Another one falls through,
    // and the user decides on the general warning.
    if (await whileLoading(isExplained(failure))) return false;
  }
  return confirm(warning, { title: builtInText('Warning') });
}

/** Everybody on probation. HR signs for several at once, or gives them other evaluators. */
export function CtrlProbationViewAdmin(params: StateParams) {
  const list = useProbationList({ screenCode: adminMenu, typeGet: 'Admin', ableTab: 'TO_SIGN' }, params);
  const landing = list.structure.data;
  const form = ref<MassForm>();
  const actions = computed(() =>
    (landing.value?.MassiveConfigs ?? []).map(({ Code, Title }) => ({ value: Code, text: Title })),
  );
  const actionsCaption = computed(() => list.text('Actions') || 'Actions');
  // Held from the start of the check to its end, question included, so that a second submit in
  // that time does nothing.
  let isChecking = false;

  const send = (mode: string, fields: Fields) =>
    list.command(
      () => postJson(`${probationHandler}?mode=${mode}`, fields),
      isDone => {
        // The form closes whichever way isDone turns out. Only the refresh differs: a full reload,
        // or just leaving the multiple selection.
        form.value = undefined;
        return isDone ? list.reloadAll() : list.turnOffMulti();
      },
      { reload: list.checkSelection, standing: () => list.selected.size },
    );

  function showForm(code: string, title: string): void {
    // The rows are built anew at each opening, so choices from an earlier form are not carried
    // over.
    const changes = (landing.value?.ChangeEvaluatorConfigs ?? []).map(config => ({
      Type: config.Type,
      Title: config.Title,
      Action: getDefaultAction(config),
      Value: '',
    }));
    // The keys stand inside an attribute and must be escaped. Keys 7 and 9 give EmployeeID="7,9".
    // The text is fixed when the form opens, while submitMassive reads the selection when it runs.
    const xmlParam = `<Params><Param EmployeeID="${escapeXml([...list.selected.keys()].join(','))}"/></Params>`;
    form.value = { code, title, changes, currentEvaluator: '', newEvaluator: '', xmlParam };
  }

  return {
    list,
    form,
    actionsCaption,
    canAct: computed(() => actions.value.length > 0),
    canSubmit: computed(() => !!form.value && !!massChanges[form.value.code]),
    hideForm: () => (form.value = undefined),

    async chooseAction(): Promise<void> {
      const code = await choose(actions.value, { title: actionsCaption.value });
      const action = actions.value.find(({ value }) => value === code);
      // Signing skips both the form and the check. Another action opens the form even when
      // massChanges has no entry for it, and canSubmit then stays false.
      if (code === 'SIGN') await send('SubmitProbationSign', { Data: list.selectedEmployeeKeys() });
      else if (action) showForm(action.value, action.text);
    },

    async submitMassive(): Promise<void> {
      const change = form.value && massChanges[form.value.code];
      if (!change || isChecking) return;
      // Built once, before the check, so that the object that was checked is also the one that is
      // sent.
      const fields = { ...change.fields(form.value!), EmployeeLists: list.selectedEmployeeKeys() };
      list.errorData.value = [];
      isChecking = true;
      const isAgreed = await maySend(change.mode, fields);
      isChecking = false;
      if (isAgreed) await send(change.mode, fields);
    },
  };
}
