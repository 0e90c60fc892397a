import { AppRoot } from '@/AppRoot';
import { readDay } from '@/controls/dates/days';
import { post, RequestFailure } from '@/core/office/backOffice';
import { convertYear } from '@/core/values/dates';
import { grouped } from '@/core/values/records';
import { flagOf, listOf, numberOf, textOf, type Present, type Sent } from '@/core/values/replies';
import { hasProp } from '@/core/values/values';
import '@/core/known/user';

export type ProfileRow = Record<string, unknown>;

/** Says of one column or section whether this user sees it, under which caption, and in which place. */
export interface ProfileFieldConfigRow {
  /** "INF" personal, "FAM" family, "PRO" professional and performance. */
  HR52_MovementType: string;
  HR55_ColumnName: string;
  HR55_FieldName: string;
  HR55_Description: string;
  HR55_DescriptionL: string;
  HR55_DescriptionI: string;
  HR55_isVisible: boolean;
  HR55_isEdit: boolean;
  HR55_OrderNo: number;
}

export interface SkillLevel {
  CM04_LineNo: number;
  CM04_GeneralCode: string;
  CM04_Description: string;
}

interface Competencies {
  ScoreMaster: { ScoreRange: number; ScoreDetails: { Value: number; Color: string }[] }[];
  Detail: { RowNo: number; Description: string; ScoreValue: number; ScoreDescription: string }[];
}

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
  | 'AdditionDetails'
  | 'ResourceKey';

export type EmployeeProfileRecord = Partial<Record<ListName, ProfileRow[] | null>> &
  Present<{ Competencies: Competencies; SkillLevel: SkillLevel[]; MovementFieldConfig: ProfileFieldConfigRow[] }>;

export interface Skill {
  name: string;
  /** The code of its level, which is also its place on the scale. */
  level: string;
}

export const configKey = (row: Present<ProfileFieldConfigRow>) => textOf(row.HR55_ColumnName || row.HR55_FieldName);

const sortedBy = <Row>(rows: Row[], field: keyof Row) =>
  rows.sort((one, other) => numberOf(one[field]) - numberOf(other[field]));

/** Newest year first. A row whose date is no moment belongs to no year. */
function employmentByYear(rows: ProfileRow[]): Map<string, ProfileRow[]> {
  const yearOf = ({ HR02_EffectiveDate: since }: ProfileRow) =>
    textOf(since).startsWith('/Date(') ? parseInt(readDay(since)) : NaN;
  const newestFirst = [...grouped(rows, yearOf)]
    .filter(([year]) => !Number.isNaN(year))
    .sort(([one], [other]) => other - one);
  return new Map(newestFirst.map(([year, held]) => [String(convertYear(year)), held]));
}

function competenciesOf(sent: Sent<Competencies>) {
  if (!sent) return undefined;
  const [scale] = listOf(sent.ScoreMaster);
  const maxScore = Math.trunc(numberOf(scale?.ScoreRange)) || undefined;
  const colorOf = (score: number) =>
    listOf(scale?.ScoreDetails).find(({ Value }) => numberOf(Value, -1) === score)?.Color ?? null;
  return {
    details: listOf(sent.Detail),
    maxScore,
    scoreColors: Array.from({ length: maxScore ? maxScore + 1 : 0 }, (_, score) => colorOf(score)),
  };
}

/** A reply, indexed and grouped for the sections. */
export function prepareData(source: EmployeeProfileRecord) {
  const list = (name: ListName) => listOf(source[name]);
  const config = listOf(source.MovementFieldConfig);
  const configOf = (type: string) =>
    sortedBy(
      config.filter(row => row.HR52_MovementType === type),
      'HR55_OrderNo',
    );
  const hashFieldAll = new Map(config.map(row => [configKey(row), row]));
  /** What the configuration does not name stays hidden. */
  const isVisible = (key: string) => flagOf(hashFieldAll.get(key)?.HR55_isVisible);
  const isNewGraph = Array.isArray(source.ScoreLevel);

  const skills: Skill[] = list('Skill').map(row => ({
    name: textOf(row.HR37_SkillDesc),
    level: textOf(row.HR37_SkillLevel),
  }));
  const languages: Skill[] = list('Language').map(row => ({
    name: `${textOf(row.HR15_Language)} ${textOf(row.HR15_SkillType)}`,
    level: textOf(row.HR15_SkillLevel),
  }));

  return {
    list,
    isVisible,
    MovementFieldConfig: {
      Personal: configOf('INF'),
      Family: configOf('FAM'),
      hashFieldAll,
    },
    Employment: employmentByYear(list('Employment')),
    Competencies: competenciesOf(source.Competencies),
    SkillLevel: sortedBy(listOf(source.SkillLevel), 'CM04_LineNo'),
    Skill: isVisible('Skills') ? skills : [],
    Language: isVisible('LanguageSkills') ? languages : [],
    isNewGraph,
    /** For the chart in the order of its bars, the latest year last. */
    PMS: isNewGraph ? list('PMS').reverse() : list('PMS'),
    hmResourceKey: new Map(list('ResourceKey').map(row => [textOf(row.ResourceKey), textOf(row.Description)])),
  };
}

export type Profile = ReturnType<typeof prepareData>;

export async function loadProfile(HR01_EmployeeID: string, ScreenCode: string, signal: AbortSignal): Promise<Profile> {
  const reply = await post<EmployeeProfileRecord | null>(
    'K5/SysHandler/MobileEmpProfile.ashx',
    { Mode: 'GetMobileMyProfile', HR01_EmployeeID, UserID: AppRoot.UserID, tempCallDataEmp: Date.now(), ScreenCode },
    { signal },
  );
  if (!reply || !hasProp(reply)) throw new RequestFailure('reply');
  return prepareData(reply);
}
