import { computed, reactive, shallowRef, watch } from 'vue';
import { flagOf, listOf, numberOf, textOf } from '@/core/values/replies';
import { useSurvey } from './shared/useSurvey';
import {
  categoriesOf,
  haveAnswerType,
  isKind,
  leadingEntry,
  type SurveyAnswer,
  type SurveyDetail,
  type SurveyOpenParams,
  type SurveyQuestion,
} from './shared/wire';

export const codeOf = (answer: SurveyAnswer) => textOf(answer.AnswerCode);
const unanswered = () => ({
  UserAnswer: '',
  UserAnswerQuestion: '',
  ticked: [] as string[],
  texts: {} as Record<string, string>,
  /** The answer from whose box the question's text came. */ textFrom: '',
});

function readQuestion(
  question: SurveyQuestion,
  category: ReturnType<typeof categoriesOf>[number],
  detail?: SurveyDetail,
) {
  const isOwn = ({ QuestionCode }: { QuestionCode?: unknown }) => QuestionCode === question.QuestionCode;
  const row = listOf(detail?.Models).find(isOwn);
  const entries = listOf(row?.MultipleAnswer).filter(codeOf);
  const UserAnswer = textOf(row?.AnswerCode);
  const kind = isKind(question, 'MULTIPLE')
    ? 'multiple'
    : isKind(question, 'TEXT')
      ? 'text'
      : question.AnswerType || question.AnswerOption
        ? 'other'
        : 'single';
  return {
    ...question,
    category,
    kind,
    answers: kind === 'other' ? [] : listOf(question.Answers),
    isFullyMultiple: question.AnswerType === 'MULTIPLE' && question.AnswerOption === 'MULTIPLE',
    conditions: listOf(listOf(detail?.QuestionDepends).find(isOwn)?.DisplayConditions),
    given: reactive({
      UserAnswer,
      UserAnswerQuestion: textOf(row?.AnswerQuestion),
      ticked: entries.map(codeOf),
      texts: Object.fromEntries([row ?? {}, ...entries].map(entry => [codeOf(entry), textOf(entry.AnswerQuestion)])),
      textFrom: UserAnswer,
    }),
  };
}
export type Question = ReturnType<typeof readQuestion>;

const isAnswered = ({ given, kind, MinAnswer }: Question) =>
  !!(given.UserAnswer || given.UserAnswerQuestion) ||
  (kind === 'multiple' && given.ticked.length >= numberOf(MinAnswer, 1));

export function CtrlGeneralSurvey(params: SurveyOpenParams = {}) {
  const survey = useSurvey(params);
  const questions = shallowRef<Question[]>([]);
  const shown = shallowRef<Question[]>([]);

  /** One walk in order; what it hides loses its answers. */
  function QuestionDepends(): void {
    const hidden = new Set<Question>();
    const holds = ({ QuestionCode, AnswerCodes }: Question['conditions'][number]) => {
      const named = questions.value.find(other => other.QuestionCode === QuestionCode);
      return (
        named &&
        !hidden.has(named) &&
        [named.given.UserAnswer, ...named.given.ticked].some(
          code => code && listOf(AnswerCodes).map(textOf).includes(code),
        )
      );
    };
    for (const question of questions.value) if (!question.conditions.every(holds)) hidden.add(question);
    for (const { given } of hidden) Object.assign(given, unanswered());
    const now = questions.value.filter(question => !hidden.has(question));
    if (now.length !== shown.value.length || now.some((question, index) => question !== shown.value[index]))
      shown.value = now;
  }

  watch(
    survey.detail,
    detail => {
      questions.value = categoriesOf(detail).flatMap(category =>
        listOf(category.Questions).map(question => readQuestion(question, category, detail)),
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

  return {
    survey,
    shown,
    isComplete: computed(
      () =>
        (survey.isTouched.value || !shown.value.some(({ answers }) => answers.length)) &&
        shown.value.every(question => !flagOf(question.QuestionRequire) || isAnswered(question)),
    ),

    clickRadioButton({ given }: Question, code: string): void {
      const text = given.texts[code] ?? '';
      Object.assign(given, { UserAnswer: code, UserAnswerQuestion: text, texts: { [code]: text } });
      answered();
    },

    /** A tap in the answer's text box never unticks it. */
    clickCheckBox({ given, MaxAnswer }: Question, code: string, isInBox = false): void {
      if (!given.ticked.includes(code)) {
        if (given.ticked.length < (numberOf(MaxAnswer) || Infinity)) given.ticked.push(code);
      } else if (!isInBox) {
        given.ticked = given.ticked.filter(other => other !== code);
        given.texts[code] = '';
        if (given.textFrom === code) Object.assign(given, { UserAnswer: '', UserAnswerQuestion: '' });
      }
      answered();
    },

    changeAnswer({ given, kind }: Question, code: string, text: string): void {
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
