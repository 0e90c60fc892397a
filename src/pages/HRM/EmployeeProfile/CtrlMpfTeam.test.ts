import { expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { goto } from '@/core/screens/navigation';
import { connectOffice } from '../../../../tests/unit/office';
import { bendReplies } from '../../../../tests/unit/profileEditors';
import { picked, visit } from '../../../../tests/unit/screens';
import { CtrlMpfTeam } from './CtrlMpfTeam';
import { employmentFacts, familyBlocks, personalBlocks, serviceOf } from './viewer/facts';
import { chartOf } from './viewer/performance';
import { prepareData } from './viewer/profile';

vi.mock('@/core/screens/navigation', async original => ({ ...(await original<object>()), goto: vi.fn() }));

const path = 'K5/SysHandler/MobileEmpProfile.ashx';

async function open(params = {}) {
  const viewer = visit(() => CtrlMpfTeam({ params }));
  const settled = () => vi.waitFor(() => expect(viewer.load.state.value).not.toBe('loading'), 5000);
  await settled();
  const keys = (sections = viewer.sections.value) => sections.map(({ key }) => key).join(' ');
  const section = (key: string) => viewer.sections.value.find(one => one.key === key)!;
  return { viewer, settled, keys, section, editable: () => keys(viewer.sections.value.filter(viewer.isAllowEdit)) };
}

test('the section in view stays while the manager goes to somebody with fewer of them', async () => {
  await connectOffice({ signedInAs: 'manager' });
  const { viewer, settled, keys } = await open();
  expect(keys()).toBe('Professional Performance Personal Family Asset AdditionDetails');
  viewer.activeSection.value = 2;
  const { level, select } = viewer.hierarchy!;
  const other = await vi.waitUntil(() => level.value.Children.find(({ EmployeeID }) => EmployeeID === '10039'));
  const move = select(other);
  expect(viewer.model.value).toBeUndefined();
  await move;
  expect(viewer.model.value).toBeUndefined();
  await settled();
  expect([keys(), viewer.activeSection.value]).toEqual(['Performance Personal Family Asset AdditionDetails', 1]);
});

test('the administrator edits whom she sees, also after a failed load', async () => {
  const office = await connectOffice({ signedInAs: 'admin' });
  const { viewer, settled, section } = await open({ screenCode: 'EHRM000001', HR01_EmployeeID: '10010' });
  const family = section('Family');
  office.switches.noNetwork = true;
  viewer.accEmpID.value = picked('10018');
  await settled();
  await viewer.gotoEditPage(family);
  expect([viewer.load.state.value, viewer.sections.value, vi.mocked(goto).mock.calls]).toEqual(['failed', [], []]);

  office.switches.noNetwork = false;
  await viewer.load.reload();
  await viewer.gotoEditPage(family);
  expect(office.sent(path).at(-1)!.body).toMatchObject({ HR01_EmployeeID: '10018', ScreenCode: 'EHRM000001' });
  expect(goto).toHaveBeenCalledWith('goTabMenu.FamilyEditor2', {
    params: expect.objectContaining({ HR01_EmployeeID: '10018', screencode: 'EHRM000001', type: 'EmpProfileFamily' }),
  });
});

test.each([
  ['3.0', '', {}, 'Professional Personal Family AdditionDetails'],
  ['2.10.0', '', {}, ''],
  ['9.0.0', 'Personal', {}, 'Professional Family AdditionDetails'],
  ['9.0.0', 'Personal', { screenCode: 'EHRM000001' }, 'Professional Personal Family AdditionDetails'],
  ['9.0.0', 'Admin', { screenCode: 'EHRM000001' }, ''],
])('with version %s and "%s" closed, %o may edit "%s"', async (version, closed, params, expected) => {
  await connectOffice({ signedInAs: 'admin' });
  AppRoot.SecurityDetail = { ...AppRoot.SecurityDetail!, PublishVersion: version };
  bendReplies<{ MovementFieldConfig?: object[] }>(path, reply =>
    reply.MovementFieldConfig?.push({ HR55_FieldName: closed, HR55_isEdit: false }),
  );
  expect((await open(params)).editable()).toBe(expected);
});

const line = (HR52_MovementType: string, HR55_ColumnName: string, HR55_OrderNo = 0, HR55_isVisible = true) => ({
  HR52_MovementType,
  HR55_ColumnName,
  HR55_Description: HR55_ColumnName,
  HR55_OrderNo,
  HR55_isVisible,
});

test('lines follow the configuration, and what it does not name or the reply hides stays out', () => {
  const profile = prepareData({
    MovementFieldConfig: [
      line('INF', 'HR03_Mobile', 10),
      line('INF', 'HR03_BirthDate', 2),
      line('INF', 'HR03_Telephone', 10),
      line('INF', 'HR01_Religion'),
      line('INF', 'HR01_Race', 1, false),
      line('INF', 'HR01_RetireDate', 11),
      line('INF', 'HR01_StartDate', 12),
      line('FAM', 'HR09_Mobile'),
      line('FAM', 'HR09_RelationType'),
      line('PRO', 'OU01_OUCode'),
    ],
    Information: [
      {
        HR03_Mobile: '081',
        HR03_BirthDate: '1994-06-18',
        HR01_Religion: '#HIDDEN',
        HR01_Race: 'Thai',
        HR01_RetireDate: '/Date(-62135596800000)/',
        HR01_StartDate: `/Date(${new Date(2020, 0, 31).getTime()})/`,
        HR29_ServiceYear: ' 6 ',
        HR29_ServiceMonthDay: '#HIDDEN',
      },
    ],
    Family: [
      { HR09_RelationType: 'Father', HR09_Mobile: '#HIDDEN' },
      { HR09_RelationType: 'Mother', HR09_Mobile: '089' },
    ],
    Skill: [{ HR37_SkillDesc: 'Sales' }],
    Card: null,
  });
  const [general, ...others] = personalBlocks(profile);
  expect(general!.entries[0]!.map(({ value, isPhone }) => [value, !!isPhone])).toEqual([
    ['18.06.1994', false],
    ['081', true],
    ['-', false],
    ['-', false],
    ['31.01.2020', false],
  ]);
  expect(serviceOf(profile)).toEqual({ years: 6, rest: '' });
  expect([others, profile.Skill]).toEqual([[], []]);
  Object.assign(profile.list('Information')[0]!, { HR03_BirthDate: '#HIDDEN', HR03_Mobile: '-' });
  expect(personalBlocks(profile)[0]!.entries[0]).toMatchObject([
    { caption: 'HR03_Mobile', isPhone: false },
    {},
    {},
    {},
  ]);
  expect(familyBlocks(profile)).toEqual([{ title: 'Mother', entries: [[{ value: '089', caption: 'HR09_Mobile' }]] }]);
  const position = { OU04_PositionName: 'Clerk', OU01_CompanyName: 'Bay', HR29_JoinDate: '2020-01-01' };
  expect(employmentFacts(profile, position).map(({ value }) => value)).toEqual(['Clerk', '-', 'Bay']);
});

test('positions are grouped by their year, the newest first, in the years that the user reads', async () => {
  await connectOffice({ lang: 'th-TH' });
  const since = (year: number) => ({ HR02_EffectiveDate: `/Date(${new Date(year, 0, 1).getTime()})/` });
  const { Employment } = prepareData({
    Employment: [since(1900), since(2019), since(2021), { HR02_EffectiveDate: '2022-01-01' }, since(2019)],
  });
  expect([...Employment].map(([year, rows]) => `${year}: ${rows.length}`)).toEqual(['2564: 1', '2562: 2', '2443: 1']);
});

test('the chart has the latest year on the right, and level names where the company has levels', () => {
  const PMS = [
    { PM01_Year: 2025, PM11_TotalScoreDisplay: 'A', DisplaySetting: 'Level', PM11_UDScore3Value: 4 },
    { PM01_Year: 2024, PM11_KPIScoreValue: 3, PM11_UDScore1Value: null },
  ];
  const ScoreLevel = ['B', 'C', 'D'].map((name, index) => ({ GraphScoreValue: 3 - index, PM04_AbbDescription: name }));
  const { bars, axis, legend, summary } = chartOf(prepareData({ PMS, ScoreLevel }));
  expect(bars.map(({ label }) => label)).toEqual(['2024', '2025']);
  expect([3, 2, 1, 0].map(axis.textOf!)).toEqual(['B', 'C', 'D', '']);
  expect(legend.map(({ key }) => key)).toEqual(['KPIScore', 'UDScore3']);
  expect(summary).toMatchObject({ figure: 'A', year: '2025' });
  expect(chartOf(prepareData({ PMS, ScoreLevel: [] })).axis).toEqual({ max: 100, step: 20 });
  expect(chartOf(prepareData({ ScoreLevel })).summary.year).toBe(String(new Date().getFullYear() - 2));
});
