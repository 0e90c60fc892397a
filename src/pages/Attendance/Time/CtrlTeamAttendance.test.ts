/*
 * Tests the team attendance screen against a simulated office, signed in as a manager. Each test
 * opens the screen through open(), changes it as a user would, and compares the rows shown and the
 * last request sent. Rows arrive asynchronously, hence the waiting before most comparisons.
 */
import { dayAfter, today } from '@sandbox/company/days';
import { expect, test, vi } from 'vitest';
import { connectOffice } from '../../../../tests/unit/office';
import { visit } from '../../../../tests/unit/screens';
import { teamHandler } from './ClockINOUT/timeLog/wire';
import { CtrlTeamAttendance } from './CtrlTeamAttendance';

async function open() {
  const office = await connectOffice({ signedInAs: 'manager' });
  const screen = visit(CtrlTeamAttendance);
  // Members appear by employee code, other rows by key, such as "A head" or "A more". Undefined
  // means that there are no rows yet, which open() waits out.
  const shown = () => screen.rows.value?.map(row => (row.kind === 'member' ? row.member.EmpCode : row.key));
  const more = () => screen.rows.value!.flatMap(row => (row.kind === 'more' ? [row.group] : []))[0]!;
  await vi.waitFor(() => expect(shown()).toBeDefined());
  return { office, screen, shown, more, last: () => office.sent(teamHandler).at(-1)! };
}

test('a search is undone by erasing it, and by a date from the calendar', async () => {
  const { screen, shown, last } = await open();
  const everybody = shown();
  const searchMalee = async () => {
    screen.textSearch.value = 'malee';
    await vi.waitFor(() => expect(shown()).toEqual([expect.stringMatching(/head$/), 'LB0010']));
  };
  await searchMalee();
  screen.textSearch.value = '';
  await vi.waitFor(() => expect(shown()).toEqual(everybody));
  // The field has to be gone altogether, not sent empty.
  expect(last().body).not.toHaveProperty('textSearch');

  // Searches again, because the calendar date must have a search to undo.
  await searchMalee();
  screen.pickDate('2024-02-29');
  await vi.waitFor(() => expect(screen.days.strip.days.map(day => day.Code)).toContain('2024-02-29'));
  expect([screen.textSearch.value, last().field('mode')]).toEqual(['', 'InitData']);
});

test('load more can be tried again, replaces its own group alone, and never lands on another day', async () => {
  const { office, screen, shown, more, last } = await open();
  const group = (Code: string, ...codes: string[]) => ({
    Code,
    TotalEmp: '9',
    Paginate: codes.length,
    IsLoadMore: true,
    Employees: codes.map(EmpCode => ({ EmpCode })),
  });
  // A request for one group is answered with an emptied ABS as well. If the screen took over the
  // whole reply, "z" would vanish.
  office.answer(teamHandler, call => ({
    Success: true,
    Data: {
      EmployeeGroups: call.field('groupCode')
        ? [group('A', 'a', 'b'), group('ABS')]
        : [group('A', 'a'), group('ABS', 'z')],
    },
  }));
  const atFirst = ['A head', 'a', 'A more', 'ABS head', 'z', 'ABS more'];
  screen.selectDate(dayAfter(today(), -1));
  await vi.waitFor(() => expect(shown()).toEqual(atFirst));

  office.switches.noNetwork = true;
  await screen.loadMore(more());
  expect([screen.further.get('A'), shown()]).toEqual(['failed', atFirst]);
  office.switches.noNetwork = false;
  await screen.loadMore(more());
  // Group A came with one employee and Paginate 1, so the next page asked for is 2. The failed
  // attempt must not have counted.
  expect(last().body).toMatchObject({ groupCode: 'A', paginate: 2, IsLoadMore: true });
  // The slice drops "A head" and "a" and keeps the rest, from "A more" to "ABS more", unchanged.
  expect(shown()).toEqual(['A head', 'a', 'b', ...atFirst.slice(2)]);

  // Deliberately not awaited: the day changes while this is under way. As the new day then fails
  // to load, any row shown at the end could only come from the late answer.
  const late = screen.loadMore(more());
  office.switches.noNetwork = true;
  screen.selectDate(today());
  await late;
  await vi.waitFor(() => expect(screen.days.state).toBe('failed'));
  expect([shown(), screen.further.size]).toEqual([undefined, 0]);
});
