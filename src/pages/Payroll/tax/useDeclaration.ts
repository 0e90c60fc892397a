import { ref, watch, type Ref } from 'vue';
import { isLocked, isShown } from '@/controls/forms/dynamicForm';
import { plainText } from '@/core/known/markup';
import { showSystemMessage } from '@/core/screens/dialogs';
import { listOf } from '@/core/values/replies';
import { missingText } from '@/requests/requiredItems';
import { builtInText } from '@/texts';
import { reckoned } from './amounts';
import {
  buildDeclaration,
  contentOf,
  controlsOf,
  followMaritalStatus,
  groupsOf,
  isDeclared,
  isFilled,
  isSelfBlock,
  selfControls,
  transactionOf,
  type Declaration,
} from './declaration';
import type { DeductItem, TaxAllowanceINI } from './records';

/**
 * The first mandatory control that says nothing, or zero. One that cannot be filled in stops no command, and an item
 * in which nothing is declared, or no longer, needs nothing.
 */
function firstMissing(item: DeductItem) {
  const controls = listOf(item.ControlList);
  if (!isDeclared(controls)) return undefined;
  return controls.find(
    (control, index) =>
      control.isMandatory && isShown(controls, index) && !isLocked(controls, index) && !isFilled(control),
  );
}

/** The declaration of a setup while the user changes it, or only reads it. */
export function useDeclaration(setup: Readonly<Ref<TaxAllowanceINI | undefined>>, isReadonly: boolean) {
  const model = ref<Declaration>();
  const isModify = ref(false);
  const contents = () => (model.value ? groupsOf(model.value).map(contentOf) : []);
  /** What each group held when it was loaded. */
  let backupModel: string[] = [];

  watch(
    setup,
    reply => {
      model.value = reply && buildDeclaration(reply, isReadonly);
      backupModel = contents();
      isModify.value = false;
    },
    { flush: 'sync' },
  );

  watch(
    [model, contents],
    ([declaration, now], [former, before]) => {
      if (!declaration || declaration !== former || declaration.isLocked) return;
      for (const group of groupsOf(declaration).filter((_, index) => now[index] !== before[index])) {
        isModify.value = true;
        for (const item of group.DeductList) if (item.ControlList?.length) item.isModify = true;
      }
    },
    { flush: 'sync' },
  );

  watch(
    () => model.value?.selfBlock && selfControls(model.value.selfBlock)[0].ControlValue,
    (status, former) => {
      const block = model.value?.selfBlock;
      if (!block) return;
      // Everybody has a marital status.
      if (!status) selfControls(block)[0].ControlValue = former;
      else followMaritalStatus(block);
    },
    { flush: 'sync' },
  );

  const itemsToSend = (declaration: Declaration) =>
    groupsOf(declaration)
      .filter(group => !isSelfBlock(group))
      .flatMap(group => group.DeductList.filter(item => item.isModify).map(item => ({ group, item })));

  return {
    model,
    isModify,

    /** Whether anything differs from what was loaded; a change that was taken back is none. */
    hasChanges: () => contents().some((content, index) => content !== backupModel[index]),

    /** Says what is still missing; false when nothing is. */
    validateData(): boolean {
      for (const { group, item } of itemsToSend(model.value!)) {
        const control = firstMissing(item);
        if (!control) continue;
        const name =
          control.ControlType?.toUpperCase() === 'ATTACHFILE' ? builtInText('DocumentAttach') : control.Description;
        const label = [group.Description, name].map(text => plainText(text).replaceAll('\n', ' ')).filter(Boolean);
        const lines = [builtInText('PleaseInsertMandatory'), missingText(label.join(': '))];
        void showSystemMessage(
          'E',
          lines.map(Description => ({ Description })),
        );
        return true;
      }
      return false;
    },

    commandFields: () => ({
      ParamModel: JSON.stringify(itemsToSend(model.value!).map(({ item }) => reckoned(item))),
      ParamTransaction: JSON.stringify(transactionOf(model.value!)),
    }),

    lock(): void {
      if (!model.value) return;
      model.value.isLocked = true;
      for (const control of groupsOf(model.value).flatMap(controlsOf)) control.isReadonly = true;
      isModify.value = false;
    },
  };
}
