import { computed, reactive, shallowRef, watch } from 'vue';
import { useSurvey } from './shared/useSurvey';
import {
  categoriesOf,
  findByQuestion,
  findClosest,
  findOwn,
  haveAnswerType,
  isAmong,
  isKind,
  leadingEntry,
  type SurveyAnswer,
  type SurveyCategory,
  type SurveyDetail,
  type SurveyOpenParams,
  type SurveyQuestion,
} from './shared/wire';

export const hasBox = (answer: SurveyAnswer) => isKind(answer, 'TEXT');

const unanswered = () => ({
  UserAnswer: '',
  UserAnswerQuestion: '',
  /** Answer codes, in the order of the taps. */
  ticked: [] as string[],
  /** What stands in the boxes, by answer code. */
  texts: {} as Record<string, string>,
  /** The answer from whose box `UserAnswerQuestion` came. */
  textFrom: '',
});

function kindOf(question: SurveyQuestion) {
  if (isKind(question, 'MULTIPLE')) return 'multiple';
  if (isKind(question, 'TEXT')) return 'text';
  const isSingle = isKind(question, 'RADIO') || !(question.AnswerType || question.AnswerOption);
  return isSingle ? 'single' : 'other';
}

/** The stored answers that no question of the survey has as its own: their category has changed since, or is not named. */
function strayAnswers(detail?: SurveyDetail) {
  const isOwned = (row: SurveyDetail['Models'][number]) =>
    categoriesOf(detail).some(
      category => category.CategoryCode === row.CategoryCode && findByQuestion(category.Questions, row),
    );
  return detail?.Models.filter(row => !isOwned(row));
}

function readQuestion(
  question: SurveyQuestion,
  category: SurveyCategory,
  detail: SurveyDetail | undefined,
  strays: ReturnType<typeof strayAnswers>,
) {
  const kind = kindOf(question);
  const stored = findOwn(detail?.Models, category, question) ?? findByQuestion(strays, question);
  /** The survey may have lost an answer since it was chosen. */
  const isOffered = ({ AnswerCode: code }: { AnswerCode: string }) =>
    !!code && question.Answers.some(({ AnswerCode }) => AnswerCode === code);
  const entries = stored?.MultipleAnswer.filter(isOffered) ?? [];
  const isChoice = kind === 'single' || kind === 'multiple';
  /** Of several choices a row can hold ticks alone, without a single answer. It counts all the same. */
  const isOfTicks = !stored?.AnswerCode && entries.length > 0;
  const row = stored && (!isChoice || isOffered(stored) || isOfTicks) ? stored : undefined;
  const UserAnswer = row?.AnswerCode ?? '';
  const answers = kind === 'other' ? [] : question.Answers;
  // A text may be stored without the code of its box.
  const textFrom = UserAnswer || (kind === 'text' && answers.length === 1 ? answers[0]!.AnswerCode : '');
  return {
    ...question,
    category,
    kind,
    answers,
    isFullyMultiple: question.AnswerType === 'MULTIPLE' && question.AnswerOption === 'MULTIPLE',
    conditions: findClosest(detail?.QuestionDepends, category, question)?.DisplayConditions ?? [],
    given: reactive({
      UserAnswer,
      UserAnswerQuestion: row?.AnswerQuestion ?? '',
      ticked: kind === 'multiple' ? entries.map(entry => entry.AnswerCode) : [],
      texts: Object.fromEntries([
        [textFrom, row?.AnswerQuestion ?? ''],
        ...entries.map(entry => [entry.AnswerCode, entry.AnswerQuestion]),
      ]),
      textFrom,
    }),
  };
}
export type Question = ReturnType<typeof readQuestion>;

/** A kind that is not drawn here cannot be answered, and a question without answers neither. */
const isMissing = (question: Question) =>
  question.QuestionRequire && question.answers.length > 0 && !isAnswered(question);

const isAnswered = ({ given, MinAnswer }: Question) =>
  !!(given.UserAnswer || given.UserAnswerQuestion) || given.ticked.length >= (MinAnswer || 1);

export const limitSurvey = ({ given, MaxAnswer }: Question) => given.ticked.length >= (MaxAnswer || Infinity);

export const isChosen = ({ kind, given }: Question, answer: SurveyAnswer) =>
  kind === 'multiple'
    ? given.ticked.includes(answer.AnswerCode)
    : !!given.UserAnswer && given.UserAnswer === answer.AnswerCode;

/** Of a single choice, the box of another answer than the chosen one is closed. */
export const isBoxOpen = (question: Question, answer: SurveyAnswer) =>
  question.kind === 'text' || isChosen(question, answer) || (question.kind === 'single' && !question.given.UserAnswer);

export const textIn = ({ given }: Question, answer: SurveyAnswer) => given.texts[answer.AnswerCode] ?? '';

export const headingOf = ({ QuestionSequence, QuestionDescription }: Question) =>
  [QuestionSequence, QuestionDescription].filter(Boolean).join('. ');

export function CtrlGeneralSurvey(params: SurveyOpenParams = {}) {
  const survey = useSurvey(params);
  const questions = shallowRef<Question[]>([]);
  const shown = shallowRef<Question[]>([]);

  /**
   * Hides each question whose conditions do not hold, and empties its answer. It goes through them in order, since a
   * hidden question fulfils no condition of a later one.
   */
  function QuestionDepends(): void {
    const hidden = new Set<Question>();
    const holds = (condition: Question['conditions'][number]) => {
      const named = findByQuestion(questions.value, condition);
      return named && !hidden.has(named) && isAmong([named.given.UserAnswer, ...named.given.ticked], condition);
    };
    for (const question of questions.value) if (!question.conditions.every(holds)) hidden.add(question);
    for (const { given } of hidden) Object.assign(given, unanswered());
    // The same list spares the slides a redraw at every tap.
    const now = questions.value.filter(question => !hidden.has(question));
    if (now.length !== shown.value.length || now.some((question, index) => question !== shown.value[index]))
      shown.value = now;
  }

  watch(
    survey.detail,
    detail => {
      const strays = strayAnswers(detail);
      questions.value = categoriesOf(detail).flatMap(category =>
        category.Questions.map(question => readQuestion(question, category, detail, strays)),
      );
      QuestionDepends();
    },
    { flush: 'sync' },
  );

  function answered(): void {
    survey.isTouched.value = true;
    QuestionDepends();
  }

  function rowOf({ category, QuestionCode, given, isFullyMultiple }: Question, isTyped: boolean) {
    const entries = given.ticked.map(AnswerCode => ({ AnswerCode, AnswerQuestion: given.texts[AnswerCode] ?? '' }));
    return {
      CategoryCode: category.CategoryCode,
      QuestionCode,
      AnswerCode: (!isFullyMultiple && given.UserAnswer) || null,
      AnswerQuestion: isFullyMultiple ? '' : given.UserAnswerQuestion,
      ...((isTyped || entries.length > 0) && { MultipleAnswer: [leadingEntry, ...entries] }),
    };
  }

  const missing = computed(() => {
    const question = shown.value.find(isMissing);
    return question && headingOf(question);
  });

  return {
    survey,
    shown,
    ...survey.requiredCheck(missing, () => shown.value.some(({ answers }) => answers.length)),

    clickRadioButton(question: Question, answer: SurveyAnswer): void {
      const code = answer.AnswerCode;
      const text = hasBox(answer) ? textIn(question, answer) : '';
      Object.assign(question.given, { UserAnswer: code, UserAnswerQuestion: text, texts: { [code]: text } });
      answered();
    },

    /** A tap in the answer's text box never unticks it. */
    clickCheckBox(question: Question, answer: SurveyAnswer, isInBox = false): void {
      const { given } = question;
      const code = answer.AnswerCode;
      if (!isChosen(question, answer)) {
        if (!limitSurvey(question)) given.ticked.push(code);
      } else if (!isInBox) {
        given.ticked = given.ticked.filter(other => other !== code);
        given.texts[code] = '';
        if (given.UserAnswer === code) given.UserAnswer = '';
        if (given.textFrom === code) given.UserAnswerQuestion = '';
      }
      if (hasBox(answer) && isChosen(question, answer))
        Object.assign(given, { UserAnswerQuestion: textIn(question, answer), textFrom: code });
      answered();
    },

    changeAnswer({ given, kind }: Question, answer: SurveyAnswer, text: string): void {
      const code = answer.AnswerCode;
      // Of several choices, each ticked answer is sent with its own text, so the other texts stay.
      const texts = { ...(kind === 'multiple' && given.texts), [code]: text };
      Object.assign(given, { UserAnswer: text && code, UserAnswerQuestion: text, texts, textFrom: code });
      answered();
    },

    submit() {
      const isTyped = haveAnswerType(survey.detail.value);
      return survey.send(
        params.packageCode ?? '',
        questions.value.map(question => rowOf(question, isTyped)),
      );
    },
  };
}

export type GeneralSurvey = ReturnType<typeof CtrlGeneralSurvey>;
