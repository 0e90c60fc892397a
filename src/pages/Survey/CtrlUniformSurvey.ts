import { computed, ref, watch } from 'vue';
import { flagOf, listOf, textOf } from '@/core/values/replies';
import { useSurvey } from './shared/useSurvey';
import {
  categoriesOf,
  haveAnswerType,
  isKind,
  leadingEntry,
  type SurveyOpenParams,
  type SurveyQuestion,
} from './shared/wire';

export type Category = ReturnType<typeof categoriesOf>[number];
const isSame = (one: unknown, other: unknown) => textOf(one).toLowerCase() === textOf(other).toLowerCase();

export function CtrlUniformSurvey(params: SurveyOpenParams = {}) {
  const survey = useSurvey(params, { withPackages: true });
  const { detail, allowEdit } = survey;
  /** The chosen answer, by category and question. */
  const model = ref<Record<string, Record<string, string>>>({});
  const SelectedPackageCode = ref('');
  const categories = computed(() => categoriesOf(detail.value));
  const packages = computed(() => listOf(detail.value?.PackageLists));
  const questions = computed(() =>
    categories.value.flatMap(category => listOf(category.Questions).map(question => [category, question] as const)),
  );
  const wasMissed = computed(() => !allowEdit.value && !flagOf(detail.value?.IsTakeSurvey));

  const choiceOf = ({ CategoryCode }: Category, { QuestionCode }: SurveyQuestion) =>
    model.value[textOf(CategoryCode)]?.[textOf(QuestionCode)] ?? '';
  const answerOf = (category: Category, question: SurveyQuestion) =>
    listOf(question.Answers).find(({ AnswerCode }) => textOf(AnswerCode) === choiceOf(category, question));
  function store({ CategoryCode }: Category, { QuestionCode }: SurveyQuestion, code: unknown): void {
    model.value[textOf(CategoryCode)] ??= {};
    model.value[textOf(CategoryCode)]![textOf(QuestionCode)] = textOf(code);
  }

  /** Whether the conditions hold that the question has in its category. */
  function applies(category: Category, { QuestionCode }: SurveyQuestion): boolean {
    const entry = listOf(detail.value?.QuestionDepends).find(
      one => one.QuestionCode === QuestionCode && one.CategoryCode === category.CategoryCode,
    );
    return listOf(entry?.DisplayConditions).every(condition =>
      listOf(condition.AnswerCodes).some(code => code && textOf(code) === choiceOf(category, condition)),
    );
  }
  const isVisible = (category: Category, question: SurveyQuestion) =>
    !packages.value.length || applies(category, question);

  /** An emptied choice may hide a further question. */
  function clearHidden(): void {
    const hidden = questions.value.find(pair => choiceOf(...pair) && !isVisible(...pair));
    if (!hidden) return;
    store(...hidden, '');
    clearHidden();
  }

  watch(
    detail,
    now => {
      model.value = {};
      if (!now) return;
      if (!wasMissed.value) for (const row of listOf(now.Models)) store(row, row, row.AnswerCode);
      const isFresh = allowEdit.value && !flagOf(now.IsTakeSurvey);
      for (const [category, question] of questions.value)
        store(
          category,
          question,
          choiceOf(category, question) ||
            (isFresh && isKind(question, 'AMOUNT') ? question.Answers?.[0]?.AnswerCode : ''),
        );
      clearHidden();
      const selected = survey.wantedPackage.value || textOf(now.SelectedPackageCode);
      SelectedPackageCode.value =
        packages.value.find(one => isSame(one.PackageCode, selected))?.PackageCode ?? selected;
    },
    { flush: 'sync' },
  );

  /** The picture that fits the most choices. */
  function pictureOf(category: Category) {
    const mappings = listOf(
      listOf(detail.value?.ImageMapping).find(one => one.CategoryCode === category.CategoryCode)?.Mapping,
    )
      .map(({ Image, AnswerCodeMapping }) => ({ Image, pairs: listOf(AnswerCodeMapping) }))
      .filter(({ pairs }) => pairs.length && pairs.every(pair => textOf(pair.AnswerCode) === choiceOf(category, pair)));
    return mappings.sort((one, other) => other.pairs.length - one.pairs.length)[0]?.Image ?? category.CategoryImage;
  }

  function itemOf(category: Category) {
    const own = listOf(category.Questions);
    const counter = own.find(question => isKind(question, 'AMOUNT'));
    const amount = counter ? textOf(answerOf(category, counter)?.AnswerDescription) : '1';
    const lines = own
      .filter(
        question => answerOf(category, question) && !isKind(question, 'COLOR_CIRBG') && !isKind(question, 'AMOUNT'),
      )
      .map(
        question =>
          `${textOf(question.QuestionDescription)} ${textOf(answerOf(category, question)?.AnswerDescription)}`,
      );
    return own.length && Number.parseInt(amount)
      ? [{ name: category.CategoryDescription, picture: pictureOf(category), lines, amount }]
      : [];
  }

  return {
    survey,
    categories,
    packages,
    SelectedPackageCode,
    choiceOf,
    pictureOf,
    shownOf: (category: Category) =>
      listOf(category.Questions).filter(question => question.Answers?.length && isVisible(category, question)),
    items: computed(() => (wasMissed.value ? [] : categories.value.flatMap(itemOf))),
    summaryTitle: computed(() =>
      packages.value.length && !wasMissed.value
        ? detail.value?.[survey.view.value === 'confirm' ? 'SummarySubmitTitle' : 'SummaryTitle']
        : '',
    ),
    isComplete: computed(() => {
      const canTap = questions.value.some(
        ([category, question]) =>
          question.Answers?.length && !flagOf(question.IsReadOnly) && isVisible(category, question),
      );
      return (
        (survey.isTouched.value || !canTap) &&
        questions.value.every(pair => !flagOf(pair[1].QuestionRequire) || choiceOf(...pair) || !applies(...pair))
      );
    }),

    updateValue(category: Category, question: SurveyQuestion, code: unknown): void {
      if (!allowEdit.value || flagOf(question.IsReadOnly)) return;
      store(category, question, code);
      survey.isTouched.value = true;
      clearHidden();
    },

    packageSelected(): void {
      if ([detail.value?.PackageCode, survey.wantedPackage.value].some(code => isSame(code, SelectedPackageCode.value)))
        survey.view.value = 'questions';
      else survey.wantedPackage.value = SelectedPackageCode.value;
    },

    btnCommand() {
      const more = haveAnswerType(detail.value) && { MultipleAnswer: [leadingEntry] };
      const rows = Object.entries(model.value).flatMap(([CategoryCode, choices]) =>
        Object.entries(choices).map(([QuestionCode, code]) => ({
          CategoryCode,
          QuestionCode,
          AnswerCode: code || null,
          ...more,
        })),
      );
      return survey.send(SelectedPackageCode.value || undefined, rows);
    },
  };
}
