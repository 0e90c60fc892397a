/*
 * Derives the organisation's units and its staffing plan from the employees and the budget
 * requests in the store. `unitsOf` builds the units, `postsOf` picks the posts that belong to one
 * of them, and `figuresOf` counts those posts. Units are tied to posts by department and site
 * code, and to each other by `parent`. Nothing is cached: each call works the plan out afresh, so
 * a change in a request's status shows in the next answer.
 */
import type { Call } from '../call';
import type { Employee } from '../company';
import { departments, positions, sites, type Named, type Position } from '../company/organisation';
import { requestStore } from '../company/requests';

/** A business unit holds the posts of its department and site; one that names neither holds all. */
export interface Unit extends Named {
  level: number;
  parent?: string;
  layer: Named;
  department?: string;
  site?: string;
}

/** A place in the plan: filled, vacant, or asked for. */
export interface Post {
  department?: string;
  site?: string;
  position: Position;
  category: string;
  /**
   * A number of places, not money. It is 1 for a filled planned post, but in the balancing entry
   * of a department it can be above 1, zero or negative.
   */
  budget: number;
  /**
   * Places from requests with status `P`, which add nothing to the budget yet.
   */
  pending: number;
  /**
   * Its presence is what counts a post as staffed in `figuresOf`.
   */
  employee?: Pick<Employee, 'id' | 'nameI' | 'nameL' | 'imageCode'>;
}

/** What the request store keeps of a budget request, in the words of the request lists. */
export type BudgetRecord = Record<
  | 'BUCode'
  | 'HierarchyCode'
  | 'ObjectCode'
  | 'OUCode'
  | 'PositionCode'
  | 'CategoryCode'
  | 'Remark'
  | 'EffectiveDateFrom',
  string
> & { NoOfVacant: number };

/** The places that each department may fill. */
const budgets: Record<string, number> = {
  EXE: 1,
  HRD: 4,
  FIN: 6,
  ITS: 4,
  SAL: 8,
  MKT: 4,
  PRD: 9,
  QAS: 2,
  LOG: 6,
};

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0);

const named = (code: string, nameI: string, nameL: string): Named => ({ code, nameI, nameL });
export const nameOf = (call: Call, { nameI, nameL }: Pick<Named, 'nameI' | 'nameL'>) => call.say(nameI, nameL);

export const employeeCategories = [
  named('PERM', 'Permanent staff', 'พนักงานประจำ'),
  named('CONT', 'Contract staff', 'พนักงานสัญญาจ้าง'),
];
export const otherCategories = [
  named('OUTS', 'Outsourced', 'จ้างเหมา'),
  named('STUD', 'Students', 'นักศึกษา'),
  named('CONS', 'Consultants', 'ที่ปรึกษา'),
];
export const temporary = named('TEMP', 'Temporary staff', 'พนักงานชั่วคราว');

const layers = {
  company: named('1', 'Company', 'บริษัท'),
  department: named('2', 'Department', 'ฝ่าย'),
  site: named('2', 'Site', 'สาขา'),
  team: named('3', 'Team', 'ทีม'),
};
const seasonal = 'SEASON';

export function unitsOf(call: Call): Unit[] {
  const top = { level: 1, layer: layers.company };
  // A team stands for a pair of department and site where at least one employee works; an empty
  // pair yields none. Its parent is the department, so `unitsBelow` finds no teams under a site.
  const teams = Object.values(departments).flatMap(department =>
    Object.values(sites)
      .filter(site =>
        call.company.employees.some(one => one.department.code === department.code && one.site.code === site.code),
      )
      .map(site => ({
        ...named(
          `${department.code}-${site.code}`,
          `${department.nameI}, ${site.nameI}`,
          `${department.nameL} ${site.nameL}`,
        ),
        level: 3,
        layer: layers.team,
        parent: department.code,
        department: department.code,
        site: site.code,
      })),
  );
  // `DEPT` and `SITE` each cover the whole staff, divided in two ways, so adding their figures
  // would count everybody twice.
  return [
    { ...named('DEPT', 'All departments', 'ทุกฝ่าย'), ...top },
    { ...named('SITE', 'All sites', 'ทุกสาขา'), ...top },
    { ...named(seasonal, 'Seasonal workers', 'แรงงานตามฤดูกาล'), ...top },
    ...Object.values(departments).map(one => ({
      ...one,
      level: 2,
      layer: layers.department,
      parent: 'DEPT',
      department: one.code,
    })),
    ...Object.values(sites).map(one => ({ ...one, level: 2, layer: layers.site, parent: 'SITE', site: one.code })),
    ...teams,
  ];
}

export const unitOf = (call: Call, code: string) => unitsOf(call).find(unit => unit.code === code);

/**
 * An undefined unit gives an empty list.
 */
export const unitsBelow = (call: Call, unit: Unit | undefined) =>
  unitsOf(call).filter(({ parent }) => unit && parent === unit.code);

/** Enough people to try long lists on. */
function seasonalPosts({ company: { employees } }: Call): Post[] {
  // The employees are repeated under new ids from 50001 to 52000, which keeps each row distinct
  // although the names recur. Indexes 0, 8, 16 and so on become `DRV`, the rest `OPR`.
  return Array.from({ length: 2000 }, (_, index) => ({
    position: positions[index % 8 ? 'OPR' : 'DRV']!,
    category: temporary.code,
    budget: 0,
    pending: 0,
    employee: { ...employees[index % employees.length]!, id: String(50001 + index) },
  }));
}

function allPosts(call: Call): Post[] {
  const filled = call.company.employees.map((employee): Post => {
    const { department, site, position } = employee;
    // Trainees take up no planned place. The temporary category keeps them out of `Budget` and
    // `Actual`, and the budget of 0 keeps them out of `own` below.
    const isTrainee = position.code === 'INT';
    const category = isTrainee ? temporary.code : 'PERM';
    return {
      department: department.code,
      site: site.code,
      position,
      category,
      budget: isTrainee ? 0 : 1,
      pending: 0,
      employee,
    };
  });
  // What a department has too many or too few is laid to the position of its newest member.
  const vacant = Object.entries(budgets).flatMap(([department, budget]) => {
    const own = filled.filter(post => post.department === department && post.budget);
    // With a budget of 6 and 4 filled places this entry carries 2; with 7 filled it carries -1.
    // Filled and balancing posts thus add up to the department's budget. The whole difference
    // lands on the site of the copied post, and so in one team. A department without planned staff
    // has no post to copy and gets no entry.
    return own.slice(-1).map(post => ({ ...post, employee: undefined, budget: budget - own.length }));
  });
  const asked = call.company.employees
    .flatMap(({ id }) => requestStore(call.office).requestsOf(id, 'MP'))
    .filter(({ status }) => status !== 'R' && status !== 'C')
    .map(({ status, record }): Post => {
      const { BUCode, PositionCode, CategoryCode, NoOfVacant } = record as BudgetRecord;
      // A request for a top unit, or with a code that is not found, has neither department nor
      // site, so its places show only in units that hold everything.
      const { department, site } = unitOf(call, BUCode) ?? {};
      // A request for 3 places gives budget 0 and pending 3 while its status is `P`, then budget 3
      // and pending 0.
      const [budget, pending] = status === 'P' ? [0, NoOfVacant] : [NoOfVacant, 0];
      return {
        department,
        site,
        position: positions[PositionCode] ?? positions.OFF!,
        category: CategoryCode || 'PERM',
        budget,
        pending,
      };
    });
  return [...filled, ...vacant, ...asked];
}

export function postsOf(call: Call, unit: Unit | undefined): Post[] {
  if (!unit) return [];
  // This has to come before the filter: the seasonal unit names no department or site, so the
  // filter would give it all the regular posts.
  if (unit.code === seasonal) return seasonalPosts(call);
  return allPosts(call).filter(
    post => (!unit.department || post.department === unit.department) && (!unit.site || post.site === unit.site),
  );
}

/** Every sixth post has changed hands within the year. */
const hasChangedHands = ({ employee }: Post) => Number(employee?.id) % 6 === 0;

/**
 * Temporary posts are left out of `Budget` and `Actual`, though `Pending` adds up all posts. With
 * 6 places budgeted and 4 filled, `Variance` is -2, so a negative value means too few people.
 * `TurnoverRate` is a number of posts, not a percentage.
 */
export function figuresOf(posts: Post[]) {
  const planned = posts.filter(post => post.category !== temporary.code);
  const staffOf = (some: Post[]) => some.filter(post => post.employee).length;
  const [Budget, Actual] = [sum(planned.map(post => post.budget)), staffOf(planned)];
  return {
    Budget,
    Actual,
    TempActual: staffOf(posts) - Actual,
    Variance: Actual - Budget,
    Pending: sum(posts.map(post => post.pending)),
    IsPlan: planned.length > 0,
    TurnoverRate: planned.filter(hasChangedHands).length,
    TurnoverRateEmp: Actual,
  };
}
