/*
 * Answers the manpower screens: budgets against filled posts for a unit, its neighbours, the unit
 * above and those below. Most requests name a unit by LayerCode; its posts are fetched, split into
 * groups where needed, and summed by figuresOf. The display type decides whether groups follow
 * positions or job levels. Trainees are counted apart from the planned staff, and some replies add
 * the two together while others keep them separate.
 */
import type { Position } from '../../company/organisation';
import type { Call, Handlers } from '../../handler';
import {
  employeeCategories,
  figuresOf,
  nameOf,
  postsOf,
  temporary,
  unitOf,
  unitsBelow,
  unitsOf,
  type Post,
  type Unit,
} from '../../manpower/plan';

/** The head of the warehouse has the menu, but no layer. */
const withoutLayer = '10008';

/**
 * May find no unit, so the callers have to cope with undefined.
 */
const asked = (call: Call) => unitOf(call, call.field('LayerCode'));

/**
 * The OU code is the one from the request, sent back as it came, and not a property of the unit.
 */
const placeOf = (call: Call, unit: Unit) => ({
  Code: unit.code,
  Level: unit.level,
  OU01_OUCode: call.field('OUCode'),
  HierarchyCode: 'MAIN',
});

/**
 * The heading comes from the first unit's layer, so the units passed in should share one. Without
 * units the heading and the list are empty.
 */
const layerOf = (call: Call, units: Unit[]) => ({
  Description: units[0] ? nameOf(call, units[0].layer) : '',
  List: units.map(unit => ({
    ...placeOf(call, unit),
    Description: nameOf(call, unit),
    ...figuresOf(postsOf(call, unit)),
  })),
});

/** What the display type counts by: positions, or job levels. */
function objectOf(call: Call, position: Position): [code: string, name: string] {
  // Any display type other than "POS" counts by level. Grade 8 is the first that belongs to
  // management; grade 7 is still staff.
  if (call.field('DisplayType') === 'POS') return [position.code, nameOf(call, position)];
  return position.grade > 7 ? ['LEAD', call.say('Management', 'ผู้บริหาร')] : ['STAFF', call.say('Staff', 'พนักงาน')];
}

/**
 * Groups stand in the order in which their keys first appear: keys a, b, a give the first and
 * third post, then the second. No group is empty, which is why callers may take its first post
 * without a check.
 */
function grouped(posts: Post[], keyOf: (post: Post) => string): Post[][] {
  return [...new Set(posts.map(keyOf))].map(key => posts.filter(post => keyOf(post) === key));
}

function dashboard(call: Call) {
  const unit = asked(call);
  const posts = postsOf(call, unit);
  const slide = (Description: string, own: Post[]) => {
    const { Budget, Actual, TempActual } = figuresOf(own);
    // The key joins a trainee flag to the code and name, so a position held by both staff and
    // trainees gives two rows with the same description. A row's Actual includes trainees, while
    // the slide reports them apart as Unplan.
    const List = grouped(own, post => `${post.category === temporary.code} ${objectOf(call, post.position)}`).map(
      some => {
        const figures = figuresOf(some);
        return {
          ...figures,
          Description: objectOf(call, some[0]!.position)[1],
          Actual: figures.Actual + figures.TempActual,
        };
      },
    );
    return { Description, Budget, Plan: Actual, Unplan: TempActual, List };
  };
  // The unit itself makes the first slide and each unit below it another. If the unit is not
  // found, Slides is null and not an empty list.
  return {
    Code: unit?.code,
    Slides: unit
      ? [
          slide(nameOf(call, unit), posts),
          ...unitsBelow(call, unit).map(one => slide(nameOf(call, one), postsOf(call, one))),
        ]
      : null,
  };
}

/** Home's view of a layer: the units below it against their budgets, and the trainees beside them. */
function widget(call: Call) {
  const unit = asked(call);
  const units = unitsBelow(call, unit);
  // Summed over the posts of the unit itself and not added up from the rows of the units below.
  const { Budget, Actual, TempActual } = figuresOf(postsOf(call, unit));
  // Trainees have no budget, so each one is surplus: three give an Actual and a Variance of 3.
  const trainees = { Budget: 0, Actual: TempActual, Variance: TempActual, IsPlan: false };
  // Counts the whole company, whichever unit was asked for.
  const count = (gender: string) => call.company.employees.filter(employee => employee.gender === gender).length;
  // The name of the layer below goes out as DisplayType, because Description already holds the
  // company's name.
  const { Description: DisplayType, List } = layerOf(call, units);
  return {
    Description: nameOf(call, call.company),
    DisplayType,
    Gender: ['M', 'F'].map(Gender => ({ Gender, Number: count(Gender) })),
    Slides: [
      {
        Description: nameOf(call, employeeCategories[0]!),
        Budget,
        Plan: Actual,
        Unplan: TempActual,
        List: [...List, { Description: call.say('Trainees', 'ฝึกงาน'), ...trainees }],
      },
    ],
  };
}

function table(call: Call) {
  // The grade is part of the key, so staff of grade 3 and grade 5 stand in separate rows even when
  // counted by level.
  const keyOf = ({ category, position }: Post) => `${category} ${objectOf(call, position)} ${position.grade}`;
  return grouped(postsOf(call, asked(call)), keyOf).map(posts => {
    const { category, position } = posts[0]!;
    const [code, name] = objectOf(call, position);
    // Budget, actual and variance go out twice, as text and as numbers under the Object names.
    // Actual includes the trainees in both.
    const { Budget, Actual, TempActual, Variance, IsPlan, TurnoverRate, TurnoverRateEmp } = figuresOf(posts);
    return {
      MP02_CategoryType: category,
      MP02_CategoryTypeDescription: nameOf(call, employeeCategories.find(one => one.code === category) ?? temporary),
      MP02_ObjectTempGroup: code,
      MP02_ObjectCode: code,
      MP02_ObjectDescription: name,
      MP02_DescriptionTempGroup: String(position.grade),
      MP02_ViewCode: String(position.grade),
      MP02_Description: `${call.say('Grade', 'ระดับ')} ${position.grade}`,
      MP02_Budget: String(Budget),
      MP02_Actual: String(Actual + TempActual),
      MP02_Variance: String(Variance),
      MP02_ObjectBudget: Budget,
      MP02_ObjectActual: Actual + TempActual,
      MP02_ObjectVariance: Variance,
      IsPlan: Number(IsPlan),
      TotalTurnoverRateView: TurnoverRate,
      TotalTurnoverRateViewEmp: TurnoverRateEmp,
    };
  });
}

export default {
  'Handler/WM/ManPower/GetDefaultManpower.ashx': call =>
    call.employee.id === withoutLayer
      ? {}
      : {
          MP01_LayerCode: 'DEPT',
          MP01_LayerLevel: 1,
          MP02_DisplayType: 'POS',
          OU01_OUCode: 'EXE',
          OU08_HierarchyCode: 'MAIN',
        },
  'Handler/WM/ManPower/GetManpowerDataDashboard.ashx': dashboard,
  'Handler/WM/ManPower/GetManpowerDataDashboardWidget.ashx': widget,
  // The unit comes with its neighbours, and all of them once more as another hierarchy has them.
  'Handler/WM/ManPower/GetManpowerDataCurrentBusinessUnit.ashx': call => {
    const unit = asked(call);
    // Neighbours are the units with the same parent, the unit itself among them. An unknown unit
    // gives an empty layer.
    const layer = layerOf(
      call,
      unitsOf(call).filter(({ parent }) => unit && parent === unit.parent),
    );
    // Two units become four rows, each "PROJECT" copy directly before its "MAIN" row. A reader
    // that looks by code alone would therefore meet the copy first.
    return { ...layer, List: layer.List.flatMap(one => [{ ...one, HierarchyCode: 'PROJECT' }, one]) };
  },
  'Handler/WM/ManPower/GetManpowerDataNextBusinessUnit.ashx': call => layerOf(call, unitsBelow(call, asked(call))),
  'Handler/WM/ManPower/GetManpowerDataPreviousBusinessUnit.ashx': call => {
    // Takes two lookups, the unit and then its parent. If the second finds nothing, as at the top,
    // the reply has a null Code and level 0.
    const parent = unitOf(call, asked(call)?.parent ?? '');
    return parent ? placeOf(call, parent) : { Code: null, Level: 0 };
  },
  'Handler/WM/ManPower/GetManpowerDataTable.ashx': table,
  'Handler/WM/ManPower/GetManpowerDataEmployee.ashx': call =>
    postsOf(call, asked(call)).flatMap(({ employee, position }) =>
      employee
        ? {
            HR01_EmployeeID: employee.id,
            EmployeeID: employee.id,
            EmployeeName: nameOf(call, employee),
            PositionDescription: nameOf(call, position),
            EmployeeImageCode: employee.imageCode,
          }
        : [],
    ),
} satisfies Handlers;
