/*
 * Keeps one chosen answer code per category and question, and derives from these codes what is
 * visible, what is still missing, the summary items and the rows to post. The detail comes from
 * useSurvey; a synchronous watcher turns each new detail into the model. After a tap the order is
 * store, clearHidden, startAmounts, because the visibility of one question may rest on the answer
 * to another. Another package is not loaded here: packageSelected sets wantedPackage, from which
 * useSurvey loads, and the new detail rebuilds the model.
 */
import { computed, ref, watch } from 'vue';
import { plainText } from '@/core/known/markup';
import { menuRights } from '@/requests/menuRights';
import { useSurvey } from './shared/useSurvey';
import {
  categoriesOf,
  findClosest,
  findOwn,
  haveAnswerType,
  isAmong,
  isKind,
  leadingEntry,
  surveyMenu,
  type SurveyAnswer,
  type SurveyCategory as Category,
  type SurveyOpenParams,
  type SurveyQuestion,
} from './shared/wire';

/**
 * The order decides where a question carries two kinds: AnswerType TEXT_CIRBG with AnswerOption
 * AMOUNT gives AMOUNT. A question with none of these has no style, and hasChoices then leaves it
 * out.
 */
const styles = ['AMOUNT', 'TEXT_RRBG', 'TEXT_UNDERLINE', 'COLOR_CIRBG', 'TEXT_CIRBG'] as const;
export const styleOf = (question: SurveyQuestion) => styles.find(style => isKind(question, style));
export const descriptionOf = (answer?: SurveyAnswer) => plainText(answer?.AnswerDescription ?? '');

type InCategory = Pick<Category, 'CategoryCode'>;
type OfQuestion = Pick<SurveyQuestion, 'QuestionCode'>;

/**
 * Package codes match whatever their case, so pk1 and PK1 are the same package.
 */
const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();

export function CtrlUniformSurvey(params: SurveyOpenParams = {}) {
  const { SUB, SUBDesc } = menuRights(surveyMenu);
  const survey = useSurvey(params, { withPackages: true, canSubmit: !!SUB });
  const { detail, allowEdit, isTaken, packages } = survey;
  /** The chosen answer, by category and question. */
  const model = ref<Record<string, Record<string, string>>>({});
  const SelectedPackageCode = ref('');
  const categories = computed(() => categoriesOf(detail.value));
  const questions = computed(() =>
    categories.value.flatMap(category => category.Questions.map(question => [category, question] as const)),
  );
  /** Closed, and never taken. */
  const wasMissed = computed(() => !allowEdit.value && !isTaken.value);

  // Gives the empty text both for a question never stored and for an emptied one. It needs the two
  // codes alone, so rows of Models and conditions can be passed as well as categories and
  // questions.
  const choiceOf = ({ CategoryCode }: InCategory, { QuestionCode }: OfQuestion) =>
    model.value[CategoryCode]?.[QuestionCode] ?? '';
  const answerOf = (category: Category, question: SurveyQuestion) =>
    question.Answers.find(({ AnswerCode }) => AnswerCode === choiceOf(category, question));
  function store({ CategoryCode }: InCategory, { QuestionCode }: OfQuestion, code: string): void {
    model.value[CategoryCode] ??= {};
    model.value[CategoryCode]![QuestionCode] = code;
  }

  const conditions = computed(() => detail.value?.QuestionDepends ?? []);
  // Without an entry nothing is asked. Otherwise every condition must hold, each looked up in the
  // category of the entry: with A among 1 or 2 and B being 3, the choices A=2 and B empty do not
  // meet it, since isAmong skips empty codes.
  const areMet = (entry?: (typeof conditions.value)[number]) =>
    !entry || entry.DisplayConditions.every(condition => isAmong([choiceOf(entry, condition)], condition));

  // Without packages each question is visible, whatever its conditions say.
  const isVisible = (category: Category, question: SurveyQuestion) =>
    !packages.value.length || areMet(findOwn(conditions.value, category, question));
  const hasChoices = (question: SurveyQuestion) => !!styleOf(question) && question.Answers.length > 0;
  const canChoose = (question: SurveyQuestion) => hasChoices(question) && !question.IsReadOnly;
  const isShown = (category: Category, question: SurveyQuestion) =>
    hasChoices(question) && isVisible(category, question);

  /**
   * Only what can be chosen is missed. Conditions count here also without packages, and also those filed under another
   * category.
   */
  const isMissing = (category: Category, question: SurveyQuestion) =>
    question.QuestionRequire &&
    !choiceOf(category, question) &&
    canChoose(question) &&
    areMet(findClosest(conditions.value, category, question));

  // A stepper whose single amount is already chosen offers nothing to tap. requiredCheck waits for
  // a first tap only while some question passes here.
  function canTap(category: Category, question: SurveyQuestion): boolean {
    const isOnlyAmount =
      styleOf(question) === 'AMOUNT' && question.Answers.length === 1 && answerOf(category, question);
    return canChoose(question) && isVisible(category, question) && !isOnlyAmount;
  }

  /** An emptied choice may hide a further question. */
  function clearHidden(): void {
    // One choice is emptied per pass, because that may hide the next: if C depends on B and B on
    // A, a change of A empties B first and then C. It ends because each pass leaves one choice
    // fewer.
    const hidden = questions.value.find(pair => choiceOf(...pair) && !isVisible(...pair));
    if (!hidden) return;
    store(...hidden, '');
    clearHidden();
  }

  const firstAmount = (question: SurveyQuestion) =>
    isKind(question, 'AMOUNT') ? (question.Answers[0]?.AnswerCode ?? '') : '';

  /** A stepper that comes into view begins on its first amount, unless the stored order has none. */
  function startAmounts(wereVisible: typeof questions.value = []): void {
    // Pairs are compared by identity, which works because the computed list keeps the same pairs
    // until the detail changes. Each pass fills one empty choice, so the recursion ends.
    const started = questions.value.find(
      pair =>
        firstAmount(pair[1]) &&
        !choiceOf(...pair) &&
        isVisible(...pair) &&
        !wereVisible.includes(pair) &&
        !findOwn(detail.value?.Models ?? [], ...pair),
    );
    if (!started) return;
    store(...started, firstAmount(started[1]));
    startAmounts(wereVisible);
  }

  watch(
    detail,
    now => {
      model.value = {};
      if (!now) return;
      if (!wasMissed.value) for (const row of now.Models) store(row, row, row.AnswerCode);
      // Gives every question a key, so that btnCommand also sends a row for one without an answer.
      for (const pair of questions.value) store(...pair, choiceOf(...pair));
      // Runs after all rows are stored, since a condition may look at a question that comes later
      // in the list.
      clearHidden();
      // A taken survey opened again keeps its stored order as it is; amounts start there only when
      // a package was asked for.
      if (allowEdit.value && (!isTaken.value || survey.wantedPackage.value)) startAmounts();
      const selected = survey.wantedPackage.value || now.SelectedPackageCode;
      // Takes the spelling of the package list, or the code as it came if the list does not have
      // it.
      SelectedPackageCode.value =
        packages.value.find(one => isSame(one.PackageCode, selected))?.PackageCode ?? selected;
    },
    { flush: 'sync' },
  );

  /** The picture that fits the most choices. */
  function pictureOf(category: Category) {
    const mappings = detail.value?.ImageMapping.find(one => one.CategoryCode === category.CategoryCode)?.Mapping ?? [];
    // With the choices Q1=a and Q2=b, a mapping of both wins over one of Q1=a alone, as 2 pairs
    // beat 1. A mapping without pairs does not fit, and at equal length the earlier one stays
    // first.
    const fitting = mappings
      .filter(
        ({ AnswerCodeMapping: pairs }) =>
          pairs.length && pairs.every(pair => pair.AnswerCode === choiceOf(category, pair)),
      )
      .sort((one, other) => other.AnswerCodeMapping.length - one.AnswerCodeMapping.length);
    return fitting[0]?.Image || category.CategoryImage;
  }

  function itemOf(category: Category) {
    const own = category.Questions;
    const counter = own.find(question => isKind(question, 'AMOUNT'));
    // A category without a stepper counts as one. A stepper without a choice gives an empty text,
    // which parses to NaN, so the item drops out below just as it does for 0.
    const amount = counter ? descriptionOf(answerOf(category, counter)) : '1';
    const lines = own.flatMap(question => {
      const answer = !isKind(question, 'COLOR_CIRBG') && !isKind(question, 'AMOUNT') && answerOf(category, question);
      return answer ? `${question.QuestionDescription} ${descriptionOf(answer)}` : [];
    });
    return own.length && Number.parseInt(amount)
      ? [{ name: category.CategoryDescription, picture: pictureOf(category), lines, amount }]
      : [];
  }

  const missing = computed(() => {
    // The first missing question in display order. Were both descriptions empty, the result would
    // be an empty text and still count as missing, since requiredCheck compares with undefined.
    const [category, question] = questions.value.find(pair => isMissing(...pair)) ?? [];
    return question && [category?.CategoryDescription, question.QuestionDescription].filter(Boolean).join(': ');
  });

  return {
    survey,
    submitText: SUBDesc,
    categories,
    SelectedPackageCode,
    answerOf,
    pictureOf,
    shownOf: (category: Category) => category.Questions.filter(question => isShown(category, question)),
    noSelection: computed(() => detail.value?.Resource('NoSelection') ?? ''),
    items: computed(() => (wasMissed.value ? [] : categories.value.flatMap(itemOf))),
    summaryTitle: computed(() =>
      packages.value.length && !wasMissed.value
        ? detail.value?.[survey.view.value === 'confirm' ? 'SummarySubmitTitle' : 'SummaryTitle']
        : '',
    ),
    ...survey.requiredCheck(missing, () => questions.value.some(pair => canTap(...pair))),

    updateValue(category: Category, question: SurveyQuestion, answer: SurveyAnswer): void {
      if (!allowEdit.value || question.IsReadOnly) return;
      // Must be taken before the store: startAmounts fills a stepper that has just come into view,
      // but leaves alone one that was visible and empty.
      const wereVisible = questions.value.filter(pair => isVisible(...pair));
      store(category, question, answer.AnswerCode);
      survey.isTouched.value = true;
      clearHidden();
      startAmounts(wereVisible);
    },

    // A package already loaded or asked for just opens its questions. For another one the watcher
    // in useSurvey turns the view once its detail has come.
    packageSelected(): void {
      if (
        [detail.value?.PackageCode ?? '', survey.wantedPackage.value].some(code =>
          isSame(code, SelectedPackageCode.value),
        )
      )
        survey.view.value = 'questions';
      else survey.wantedPackage.value = SelectedPackageCode.value;
    },

    btnCommand() {
      // False spreads to nothing, so rows carry MultipleAnswer only where some question has an
      // AnswerType.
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

export type UniformSurvey = ReturnType<typeof CtrlUniformSurvey>;
