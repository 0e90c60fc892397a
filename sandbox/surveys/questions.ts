import type { Call } from '../call';

/** A text in English and Thai, or one that is the same in both. */
export type Words = string | readonly [en: string, th: string];

export const said = (call: Call, words: Words) => (typeof words === 'string' ? words : call.say(...words));

type Answer = Words | { text: Words; AnswerOption?: string; AnswerValue?: string; AnswerImage?: string };

export interface Question {
  text: Words;
  /** Its `AnswerOption`; none for a single choice. */
  kind?: string;
  answers: readonly Answer[];
  /** It is asked only after one of these answers to another question, by their numbers. */
  after?: [question: number, ...answers: number[]];
  more?: object;
}

export interface Category {
  code: string;
  text: Words;
  picture?: string;
  questions: Question[];
}

function answerOf(call: Call, answer: Answer, place: number) {
  const { text, ...more } = typeof answer === 'object' && 'text' in answer ? answer : { text: answer };
  return { AnswerCode: `A${place + 1}`, AnswerDescription: said(call, text), AnswerOption: '', ...more };
}

/** Questions are numbered through all categories, while answer codes begin anew in every question. */
export function questionnaire(call: Call, categories: Category[]) {
  const all = categories.flatMap(({ questions }) => questions);
  const numberOf = (question: Question) => all.indexOf(question) + 1;
  return {
    QuestionCategories: categories.map(({ code, text, picture, questions }) => ({
      CategoryCode: code,
      CategoryDescription: said(call, text),
      CategoryImage: picture,
      Questions: questions.map(question => ({
        QuestionCode: `Q${numberOf(question)}`,
        QuestionSequence: numberOf(question),
        QuestionDescription: said(call, question.text),
        QuestionRequire: true,
        AnswerOption: question.kind ?? '',
        MinAnswer: 0,
        MaxAnswer: 0,
        Answers: question.answers.map((answer, place) => answerOf(call, answer, place)),
        ...question.more,
      })),
    })),
    QuestionDepends: categories.flatMap(({ code, questions }) =>
      questions.flatMap(question => {
        if (!question.after) return [];
        const [other, ...answers] = question.after;
        return {
          CategoryCode: code,
          QuestionCode: `Q${numberOf(question)}`,
          DisplayConditions: [{ QuestionCode: `Q${other}`, AnswerCodes: answers.map(answer => `A${answer}`) }],
        };
      }),
    ),
  };
}
