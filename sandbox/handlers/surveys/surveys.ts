import { byMode, type Call, type Handlers } from '../../handler';
import { envelope, refusalText } from '../../replies';

const picture = (colour: string) => `/SV/Picture.ashx?colour=${colour}`;
const colours: Record<string, string> = { Navy: '#27406f', White: '#e9edf3' };

/** Answer codes repeat from question to question. */
const question = (
  QuestionCode: string,
  QuestionDescription: string,
  AnswerOption: string,
  answers: string[],
  more = {},
) => ({
  QuestionCode,
  QuestionDescription,
  QuestionSequence: QuestionCode.slice(1),
  QuestionRequire: true,
  AnswerOption,
  ...more,
  Answers: answers.map((text, index) => ({
    AnswerCode: `A${index}`,
    AnswerDescription: text,
    AnswerValue: colours[text],
    AnswerOption: text === 'Other' ? 'TEXT' : null,
  })),
});
const dependsOn = (CategoryCode: string, QuestionCode: string, other: string) => [
  { CategoryCode, QuestionCode, DisplayConditions: [{ QuestionCode: other, AnswerCodes: ['A0'] }] },
];

const general = (isTyped: boolean) => ({
  QuestionDepends: dependsOn('C1', 'Q2', 'Q1'),
  categories: [
    {
      CategoryCode: 'C1',
      CategoryDescription: 'At work',
      Questions: [
        question('Q1', 'Do you eat in the canteen?', '', ['Yes', 'No', 'Other']),
        question('Q2', 'What should it serve more often?', 'MULTIPLE', ['Noodles', 'Curry', 'Other'], {
          MaxAnswer: 2,
          AnswerType: isTyped ? 'MULTIPLE' : null,
        }),
        question('Q3', 'What else should we know?', 'TEXT', [''], { QuestionRequire: false }),
      ],
    },
  ],
});

const uniform = (PackageCode: string) => ({
  PackageCode,
  PackageLists: ['Office', 'Field'].map(name => ({
    PackageCode: name.toUpperCase(),
    PackageName: name,
    PackageImage: picture('Navy'),
    PackageIntroduction: `For work in the <b>${name.toLowerCase()}</b>.`,
  })),
  SummaryTitle: 'Your order',
  SummarySubmitTitle: 'Please check your order',
  Resource: [{ ResourceKey: 'NoSelection', Description: 'Nothing has been ordered.' }],
  QuestionDepends: PackageCode === 'OFFICE' ? dependsOn('TOP', 'Q2', 'Q1') : null,
  ImageMapping: [
    {
      CategoryCode: 'TOP',
      Mapping: [{ Image: picture('White'), AnswerCodeMapping: [{ QuestionCode: 'Q3', AnswerCode: 'A1' }] }],
    },
  ],
  categories: [
    {
      CategoryCode: 'TOP',
      CategoryDescription: PackageCode === 'OFFICE' ? 'Shirt' : 'Polo shirt',
      CategoryImage: picture('Navy'),
      Questions: [
        question('Q1', 'Sleeves', 'TEXT_RRBG', ['Long', 'Short']),
        question('Q2', 'Fit', 'TEXT_UNDERLINE', ['Regular', 'Slim']),
        question('Q3', 'Colour', 'COLOR_CIRBG', Object.keys(colours)),
        question('Q4', 'Size', 'TEXT_CIRBG', ['S', 'M', 'L'], {
          QuestionImages: [{ Image: picture('Navy'), ImageLabel: 'Size chart' }],
        }),
        question('Q5', 'Amount', 'AMOUNT', ['0', '1', '2', '3']),
      ],
    },
  ],
});

const surveys = [
  { code: 'CANTEEN01', title: 'Canteen', isOpen: true, content: () => general(true) },
  { code: 'UNIFORM01', title: 'Uniform order', isOpen: true, content: uniform },
  { code: 'LUNCH01', title: 'Lunch hours', isOpen: true, content: () => general(false) },
  { code: 'CANTEEN00', title: 'Canteen, last year', isOpen: false, content: () => general(true) },
];

const taken = (call: Call) => call.keep('surveys', () => new Map<string, Record<string, unknown>>());
const keyOf = (call: Call, code: unknown) => `${call.body.EmployeeID} ${code}`;
const asked = (call: Call) => surveys.find(({ code }) => code === call.body.SurveyCode);

export default {
  'SV/Picture.ashx': call =>
    new Response(
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><path d="M35 30 18 42l7 13 8-4v39h34V51l8 4 7-13-17-12q-15 12-30 0" fill="${call.field('colour') === 'White' ? colours.White : colours.Navy}"/></svg>`,
      { headers: { 'Content-Type': 'image/svg+xml' } },
    ),
  'SV/Handler/SurveyHandler.ashx': byMode({
    LandingPage(call) {
      const cards = (isNew: boolean) =>
        surveys
          .filter(({ code, isOpen }) => (isOpen && !taken(call).has(keyOf(call, code))) === isNew)
          .map(({ code, title, isOpen, content }) => ({
            SurveyCode: code,
            Title: title,
            SurveyLayout: content === uniform ? 'UNIFORM' : 'generic',
            Theme: content === uniform ? null : 'Dark',
            IntroductionImage: content === uniform ? picture('Navy') : null,
            Introduction: 'Tell us what suits you',
            DaysLeft: isOpen ? call.say('12 days left', 'เหลือ 12 วัน') : null,
          }));
      return envelope({ New: cards(true), History: cards(false), Resource: null });
    },
    GetSurveyDetail(call) {
      const survey = asked(call);
      if (!survey) return envelope(null, { type: 'E', text: 'No such survey.' });
      const stored = taken(call).get(keyOf(call, survey.code));
      const wanted = call.body.PackageCode || stored?.PackageCode;
      const { categories, ...content } = survey.content(String(wanted || 'OFFICE'));
      return envelope({
        ...content,
        Details: { Description: survey.title, Introduction: 'It takes two minutes.', QuestionCategories: categories },
        AllowEdit: survey.isOpen,
        IsTakeSurvey: !!stored,
        HavePolicy: true,
        Policy: '<p>Only the People department sees your answers.</p>',
        SelectedPackageCode: stored?.PackageCode,
        Models: wanted === stored?.PackageCode ? stored?.Models : null,
      });
    },
    SubmitSurvey(call) {
      if (call.switches.refusal || !asked(call)?.isOpen) return envelope(null, { type: 'E', text: refusalText(call) });
      taken(call).set(keyOf(call, call.body.SurveyCode), call.body);
      return envelope(null, { type: 'S', text: call.say('Thank you for your answers.', 'ขอบคุณสำหรับคำตอบ') });
    },
  }),
} satisfies Handlers;
