import { AppRoot } from '@/AppRoot';
import { readDay } from '@/controls/dates/days';
import { post, RequestFailure } from '@/core/office/backOffice';
import { convertYear } from '@/core/values/dates';
import { grouped } from '@/core/values/records';
import { flagOf, list, listOf, numberOf, optional, shape, textOf, type Read } from '@/core/values/replies';
import { replyTexts } from '@/core/values/replyTexts';
import { hasProp } from '@/core/values/values';
import '@/core/known/user';

/** The menu of the viewer. */
export const teamMenu = 'EHRM000092';

export type ProfileRow = Record<string, unknown>;

/** Says of one column or section whether this user sees it, under which caption, and in which place. */
const fieldConfig = shape({
  /** "INF" personal, "FAM" family, "PRO" professional and performance. */
  HR52_MovementType: textOf,
  HR55_ColumnName: textOf,
  HR55_FieldName: textOf,
  HR55_Description: textOf,
  HR55_DescriptionL: textOf,
  HR55_DescriptionI: textOf,
  HR55_isVisible: flagOf,
  HR55_isEdit: flagOf,
  HR55_OrderNo: numberOf,
});
type FieldConfig = Read<typeof fieldConfig>;

const skillLevel = shape({ CM04_LineNo: numberOf, CM04_GeneralCode: textOf, CM04_Description: textOf });
export type SkillLevel = Read<typeof skillLevel>;

const competencies = shape({
  ScoreMaster: list(
    shape({
      ScoreRange: numberOf,
      ScoreDetails: list(shape({ Value: sent => numberOf(sent, -1), Color: textOf })),
    }),
  ),
  Detail: list(shape({ RowNo: textOf, Description: textOf, ScoreValue: textOf, ScoreDescription: textOf })),
});

const profileReply = shape({
  MovementFieldConfig: list(fieldConfig),
  SkillLevel: list(skillLevel),
  Competencies: optional(competencies),
  ResourceKey: replyTexts,
});

/** Lists of rows whose columns the configuration names. */
type ListName =
  | 'Information'
  | 'Addr'
  | 'Card'
  | 'Payment'
  | 'EmergencyContact'
  | 'Family'
  | 'Employment'
  | 'Skill'
  | 'Language'
  | 'WorkExperience'
  | 'Qualification'
  | 'PMS'
  | 'ScoreLevel'
  | 'AssetCategory'
  | 'AdditionDetails';

export interface Skill {
  name: string;
  /** The code of its level, which is also its place on the scale. */
  level: string;
}

export const configKey = (row: FieldConfig) => row.HR55_ColumnName || row.HR55_FieldName;

/** Where a position has a moment that names no day: SQL writes that as 1900, and it comes last. */
const yearOfNone = 1900;

/** Newest year first. A row whose date is no moment belongs to no year. */
function employmentByYear(rows: ProfileRow[]): Map<string, ProfileRow[]> {
  const yearOf = ({ HR02_EffectiveDate: since }: ProfileRow) =>
    textOf(since).startsWith('/Date(') ? parseInt(readDay(since)) || yearOfNone : NaN;
  const newestFirst = [...grouped(rows, yearOf)]
    .filter(([year]) => !Number.isNaN(year))
    .sort(([one], [other]) => other - one);
  return new Map(newestFirst.map(([year, held]) => [String(convertYear(year)), held]));
}

function competenciesOf({ ScoreMaster: [scale], Detail: details }: Read<typeof competencies>) {
  const maxScore = Math.trunc(scale?.ScoreRange ?? 0) || undefined;
  const colorOf = (score: number) => scale?.ScoreDetails.find(({ Value }) => Value === score)?.Color || null;
  return {
    details,
    maxScore,
    scoreColors: Array.from({ length: maxScore ? maxScore + 1 : 0 }, (_, score) => colorOf(score)),
  };
}

/** A reply, indexed and grouped for the sections. */
export function prepareData(source: Partial<Record<string, unknown>>) {
  const rowsOf = (name: ListName) => listOf(source[name] as ProfileRow[] | undefined);
  const { MovementFieldConfig: config, SkillLevel, Competencies, ResourceKey } = profileReply(source);
  const configOf = (type: string) =>
    config.filter(row => row.HR52_MovementType === type).sort((one, other) => one.HR55_OrderNo - other.HR55_OrderNo);
  const hashFieldAll = new Map(config.map(row => [configKey(row), row]));
  /** What the configuration does not name stays hidden. */
  const isVisible = (key: string) => !!hashFieldAll.get(key)?.HR55_isVisible;
  const isNewGraph = Array.isArray(source.ScoreLevel);

  const skills: Skill[] = rowsOf('Skill').map(row => ({
    name: textOf(row.HR37_SkillDesc),
    level: textOf(row.HR37_SkillLevel),
  }));
  const languages: Skill[] = rowsOf('Language').map(row => ({
    name: `${textOf(row.HR15_Language)} ${textOf(row.HR15_SkillType)}`,
    level: textOf(row.HR15_SkillLevel),
  }));

  return {
    list: rowsOf,
    isVisible,
    MovementFieldConfig: {
      Personal: configOf('INF'),
      Family: configOf('FAM'),
      hashFieldAll,
    },
    Employment: employmentByYear(rowsOf('Employment')),
    Competencies: Competencies && competenciesOf(Competencies),
    SkillLevel: SkillLevel.sort((one, other) => one.CM04_LineNo - other.CM04_LineNo),
    Skill: isVisible('Skills') ? skills : [],
    Language: isVisible('LanguageSkills') ? languages : [],
    isNewGraph,
    /** For the chart in the order of its bars, the latest year last. */
    PMS: isNewGraph ? rowsOf('PMS').reverse() : rowsOf('PMS'),
    /** The reply's own text of a key. */
    text: ResourceKey,
  };
}

export type Profile = ReturnType<typeof prepareData>;

export async function loadProfile(
  HR01_EmployeeID: string,
  ScreenCode: string,
  signal: AbortSignal,
  timeout?: number,
): Promise<Profile> {
  const reply = await post<Record<string, unknown> | null>(
    'K5/SysHandler/MobileEmpProfile.ashx',
    { Mode: 'GetMobileMyProfile', HR01_EmployeeID, UserID: AppRoot.UserID, tempCallDataEmp: Date.now(), ScreenCode },
    { signal, timeout },
  );
  if (!reply || !hasProp(reply)) throw new RequestFailure('reply');
  return prepareData(reply);
}
