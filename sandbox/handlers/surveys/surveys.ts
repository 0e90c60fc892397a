/*
 * Offers surveys to an employee, shows their questions and keeps the answers. The surveys
 * themselves are a fixed list; only the answers change, in a store kept through the call and keyed
 * by employee and survey. Each mode finds its surveys through surveysOf, so one meant for somebody
 * else is treated as if it did not exist. A submission moves an open survey from the new cards to
 * the history, where it can still be opened and changed until it closes.
 */
import { byMode, type Call, type Handlers } from '../../handler';
import { envelope, refusalText } from '../../replies';
import { canteen, outing, skills } from '../../surveys/general';
import { drawPicture, pictureAt } from '../../surveys/pictures';
import { questionnaire, said, type Category, type Words } from '../../surveys/questions';
import { uniform } from '../../surveys/uniform';

/**
 * Two optional fields steer most of the behaviour: without categories the questions come from the
 * uniform order, and without daysLeft nothing can be submitted.
 */
interface Survey {
  code: string;
  title: Words;
  introduction: Words;
  card: { IntroductionImage?: string; Theme?: string };
  /** None for the uniform order. */
  categories?: Category[];
  /** None once it is closed. */
  daysLeft?: number;
  hasPolicy?: boolean;
  /** The one user who is asked. */
  onlyFor?: string;
}

/**
 * PackageCode tells for which uniform package the Models were given.
 */
interface Answers {
  PackageCode?: string;
  Models: object[];
}

// prettier-ignore
const surveys: Survey[] = [
  { code: 'CANTEEN01', title: ['Canteen', 'โรงอาหาร'], introduction: ['What shall we cook for you?', 'อยากให้เราทำอะไรให้ทาน'],
    card: { IntroductionImage: pictureAt('canteen') }, categories: canteen, daysLeft: 12, hasPolicy: true },
  { code: 'UNIFORM01', title: ['Uniform order', 'สั่งชุดยูนิฟอร์ม'], introduction: ['Choose your new uniform', 'เลือกชุดยูนิฟอร์มใหม่'],
    card: { IntroductionImage: pictureAt('uniform'), Theme: 'light' }, daysLeft: 5, hasPolicy: true },
  { code: 'OUTING01', title: ['Company outing', 'ท่องเที่ยวประจำปี'], introduction: ['Beach or boat?<br>You decide.', 'ชายหาดหรือล่องเรือ<br>คุณเลือกได้'],
    card: { IntroductionImage: pictureAt('party'), Theme: 'Dark' }, categories: outing, daysLeft: 20 },
  { code: 'SKILLS01', title: ['Skills', 'ทักษะ'], introduction: ['Which machines do you know?', 'คุณใช้เครื่องจักรใดเป็นบ้าง'],
    card: { IntroductionImage: pictureAt('learning') }, categories: skills, daysLeft: 30, onlyFor: 'lb0003' },
  { code: 'CANTEEN00', title: ['Last year’s meals', 'อาหารปีที่แล้ว'], introduction: ['Thank you for taking part', 'ขอบคุณที่ร่วมตอบ'],
    card: { IntroductionImage: pictureAt('canteen'), Theme: 'DARK' }, categories: canteen, hasPolicy: true },
  { code: 'UNIFORM00', title: ['Last year’s uniform', 'ยูนิฟอร์มปีที่แล้ว'], introduction: ['Orders are closed', 'ปิดรับคำสั่งแล้ว'],
    card: { IntroductionImage: pictureAt('uniform') }, hasPolicy: true },
];

/** What everybody has answered about last year's meals. */
const lastYear: Answers = {
  Models: [
    { CategoryCode: 'FOOD', QuestionCode: 'Q1', AnswerCode: 'A1' },
    {
      CategoryCode: 'FOOD',
      QuestionCode: 'Q2',
      MultipleAnswer: [null, 'A2', 'A1'].map(AnswerCode => ({ AnswerCode })),
    },
  ],
};

const store = (call: Call) => call.keep('surveys', () => new Map<string, Answers>());
/**
 * The employee is part of the key, so people don't overwrite each other: employee 7 answers the
 * canteen survey under "7 CANTEEN01".
 */
const keyOf = (call: Call, { code }: Survey) => `${call.field('EmployeeID')} ${code}`;
/**
 * The answers to last year's meals are fixed and the same for everybody, so they are never looked
 * up in the store.
 */
const answersTo = (call: Call, survey: Survey) =>
  survey.code === 'CANTEEN00' ? lastYear : store(call).get(keyOf(call, survey));

/**
 * An unknown employee gets no surveys at all. onlyFor names a user while the request names an
 * employee, so the user is looked up first; if there is none, the survey is hidden from everybody.
 */
function surveysOf(call: Call): Survey[] {
  const employeeId = call.field('EmployeeID');
  if (!call.company.employee(employeeId)) return [];
  return surveys.filter(({ onlyFor }) => !onlyFor || call.company.user(onlyFor)?.employeeId === employeeId);
}
const asked = (call: Call) => surveysOf(call).find(({ code }) => code === call.field('SurveyCode'));

/**
 * The fields of card go out as they are, so a survey without a Theme sends none. The layout
 * follows from whether there are categories.
 */
const cardOf = (call: Call, { code, title, introduction, card, categories, daysLeft }: Survey) => ({
  ...card,
  SurveyCode: code,
  SurveyLayout: categories ? 'generic' : 'UNIFORM',
  Title: said(call, title),
  Introduction: said(call, introduction),
  DaysLeft: daysLeft ? call.say(`${daysLeft} days left`, `เหลือ ${daysLeft} วัน`) : '',
});

export default {
  'SV/Picture.ashx': drawPicture,
  'SV/Handler/SurveyHandler.ashx': byMode({
    LandingPage(call) {
      // New means open and not yet answered, and History is everything else, so each survey lands
      // in exactly one list. CANTEEN01 moves over once it is answered; UNIFORM00 is closed and so
      // is in the history even without answers.
      const cards = (isNew: boolean) =>
        surveysOf(call)
          .filter(survey => (!!survey.daysLeft && !answersTo(call, survey)) === isNew)
          .map(survey => cardOf(call, survey));
      return envelope({ New: cards(true), History: cards(false), Resource: [] });
    },

    GetSurveyDetail(call) {
      const survey = asked(call);
      if (!survey) return envelope(null, { type: 'E', text: call.say('No such survey.', 'ไม่พบแบบสำรวจนี้') });
      const stored = answersTo(call, survey);
      // A package named in the request goes before the stored one, so that another can be looked
      // at before it is chosen.
      const wanted = call.field('PackageCode') || stored?.PackageCode || '';
      // A survey with categories of its own leaves packages empty; otherwise uniform supplies the
      // questions along with the fields about packages.
      const { categories, ...packages } = survey.categories ? { categories: survey.categories } : uniform(call, wanted);
      const { QuestionCategories, QuestionDepends } = questionnaire(call, categories);
      // Stored answers are sent only for the package they belong to. If A is stored and B is asked
      // for, Models is empty while SelectedPackageCode still says A. A survey without packages
      // compares two empty codes and gets its answers back.
      return envelope({
        ...packages,
        Details: {
          Description: said(call, survey.title),
          Introduction: call.say(
            'You can change your answers until the survey closes.',
            'คุณแก้ไขคำตอบได้จนกว่าจะปิดแบบสำรวจ',
          ),
          QuestionCategories,
        },
        QuestionDepends,
        AllowEdit: !!survey.daysLeft,
        IsTakeSurvey: !!stored,
        HavePolicy: !!survey.hasPolicy,
        Policy: call.say(
          '<h3>Before you begin</h3><p>Only the People department sees your answers. They are kept for one year.</p>',
          '<h3>ก่อนเริ่ม</h3><p>เฉพาะฝ่ายบุคคลเท่านั้นที่เห็นคำตอบของคุณ และจะเก็บไว้หนึ่งปี</p>',
        ),
        SelectedPackageCode: stored?.PackageCode ?? '',
        Models: stored && wanted === (stored.PackageCode ?? '') ? stored.Models : [],
      });
    },

    SubmitSurvey(call) {
      const survey = asked(call);
      const { Models } = call.body;
      // An unknown survey, a closed one and a body without a list of answers are all turned down
      // alike, before anything is stored.
      if (call.switches.refusal || !survey?.daysLeft || !Array.isArray(Models)) {
        const Description = call.say('Your answers have not been stored.', 'คำตอบของคุณยังไม่ถูกบันทึก');
        return {
          ...envelope(null, { type: 'E', text: refusalText(call) }),
          MessageDetails: [{ Type: 'E', Description }],
        };
      }
      // Replaces the earlier answers as a whole, so a submission must carry all of them and not
      // just the changed ones.
      store(call).set(keyOf(call, survey), { PackageCode: call.field('PackageCode'), Models });
      return envelope(null, { type: 'S', text: call.say('Thank you for your answers.', 'ขอบคุณสำหรับคำตอบ') });
    },
  }),
} satisfies Handlers;
