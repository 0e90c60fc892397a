/*
 * Lets an employee spread a year's points over insurance lines and submits the result. The load
 * fills one reactive model, which the sheet edits through temporary values. Closing the sheet
 * either commits those values and charges the line again, or puts them back. The balance is
 * computed from the charged lines, so it moves only when they do, and submitting posts the whole
 * model.
 */
import { computed, reactive } from 'vue';
import { postJson } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { loadData } from '@/core/screens/loadData';
import { gotoPreviousScreen } from '@/core/screens/navigation';
import type { StateParams } from '@/core/screens/states';
import { flagOf, textOf } from '@/core/values/replies';
import { replaceTagbr } from '@/core/values/typedText';
import type { RequestButton } from '@/requests/buttons';
import { useCommands } from '@/requests/commands';
import { menuRights, menuTitle } from '@/requests/menuRights';
import { resourceText } from '@/texts';
import * as rules from './enrolment';
import type { Enrolment, FamilyRow, InsuranceLine } from './enrolment';
import { entryEmployee, flexiBenefitHandler, pointMenu } from './wire';

/** Spends a year's points on insurance. */
export function CtrlFlexiBenefitPointRequest(entry: StateParams) {
  const employee = entryEmployee(entry, pointMenu);
  // Starts empty so that the computed values can be read before the load has finished.
  const model = reactive<Enrolment>({ FlexiPointDetail: [], FlexiPointFamily: [] });
  const rootModel = reactive({
    isAcceptabled: false,
    isSummaryOpen: false,
    /** The line whose family or units the sheet shows; it stays while the sheet slides away. */
    line: null as InsuranceLine | null,
    isSheetOpen: false,
  });
  const { disableContent, run } = useCommands({ isTaken: (_, reply) => flagOf(reply.Success) });
  // Only an explicit false for SUB locks the screen; a right that is absent leaves it open.
  const DisableContent = computed(() => disableContent.value || menuRights(pointMenu).SUB === false);

  const loaded = useLoad(
    () => ({ EmployeeID: employee.given, MenuCode: pointMenu }),
    async (fields, signal) => {
      const path = `${flexiBenefitHandler}?mode=GetFlexiBenefit&EffectiveDateFrom=`;
      const data = await loadData(path, fields, rules.readEnrolment, signal);
      // Both arrays are replaced inside the same reactive object, so references to model stay
      // valid. Lines taken from it before a reload are no longer part of it.
      Object.assign(model, rules.enrolmentOf(data));
      return data;
    },
  );
  const master = computed(() => loaded.data.value?.master);

  // Unit lines commit or restore their number of units; any other line does so with its family
  // rows. The line stays in rootModel afterwards, and closing again without an edit changes
  // nothing.
  function closeSheet(isKept: boolean): void {
    const { line } = rootModel;
    rootModel.isSheetOpen = false;
    if (!line) return;
    if (rules.hasUnits(line)) {
      if (isKept) rules.setValueUnit(line);
      else rules.clearValueUnit(line);
    } else if (isKept) rules.setValue(model, line);
    else rules.clearValue(model, line);
  }

  return {
    model,
    rootModel,
    loaded,
    DisableContent,
    title: menuTitle(pointMenu),
    employeeBlock: employee.block,
    master,
    consent: computed(() => replaceTagbr(master.value?.TB08_ConsentMessage)),
    /** It may fall below zero: the back office judges that. */
    balance: computed(() => {
      if (!master.value) return 0;
      // With no lines there is nothing to subtract, so the balance the back office sent is shown.
      if (!model.FlexiPointDetail.length) return master.value.TB13_BalanceEnrollPoint;
      // An entitlement of 300.3 with 350.3 used gives -50. A remainder such as -0.001 rounds to
      // -0, which the final "|| 0" turns into a plain 0.
      const used = rules.sumOf(model.FlexiPointDetail.map(line => line.TB14_UsedPoint));
      // Rounded, or points spent to the last could show as a red "-0.00".
      return Math.round((master.value.TB13_EntitlementEnrollPoint - used) * 100) / 100 || 0;
    }),
    /** On the page it opens the summary, and there it submits. */
    buttons: computed((): RequestButton[] =>
      loaded.state.value === 'ready' && !DisableContent.value
        ? [
            {
              command: 'SUB',
              text: menuRights(pointMenu).SUBDesc ?? resourceText('BtnSubmit'),
              look: 'main',
              disabled: !rootModel.isAcceptabled,
            },
          ]
        : [],
    ),
    text: (key: string) => loaded.data.value?.Resource(key) ?? '',
    plansOf: (line: InsuranceLine) => rules.ofType(loaded.data.value?.FlexiBenefit_InsuranceMaster ?? [], line),
    relationOf: ({ HR09_RelationType }: FamilyRow) =>
      loaded.data.value?.RelationType.find(({ CM04_GeneralCode }) => CM04_GeneralCode === textOf(HR09_RelationType))
        ?.CM04_Description,
    // Line and open flag are set together, so the sheet does not open on the former line.
    openSheet: (line: InsuranceLine) => void Object.assign(rootModel, { line, isSheetOpen: true }),
    closeSheet,
    foldPlans: (line: InsuranceLine) => void (line.isShow = !line.isShow),
    /** Once the enrolment is saved, nothing is left to do behind the summary. */
    closeSummary(): void {
      rootModel.isSummaryOpen = false;
      // DisableContent is what tells a saved enrolment from an open one: while it is false,
      // closing the summary just returns to the page.
      if (DisableContent.value) void gotoPreviousScreen();
    },
    // The command travels as Action in the address, while the body is the model with its lines and
    // family rows, temporary fields included.
    btnCommand: (command: string) =>
      run(() =>
        postJson(
          `${flexiBenefitHandler}?mode=SubmitFlexiBenefit&menucode=${pointMenu}&Action=${command}&EmployeeID=${encodeURIComponent(employee.given)}`,
          { ...model },
        ),
      ),
  };
}

export type EnrolmentScreen = ReturnType<typeof CtrlFlexiBenefitPointRequest>;
