/*
 * Counts work for the team overview and for the report on a period. Both take a WorkReading, whose
 * day and whose tests for to-do and overdue decide what counts, so the figures of one answer agree
 * with each other. Tasks and projects are first narrowed or grouped, then counted. Periods include
 * both their first and their last day.
 */
import { addDays, daysBetween, weekStart } from '#contracts/calendar-days.ts';
import { TASK_STATUSES, type TeamRow, type WorkReport } from '#contracts/work/work.ts';
import { byDueDay } from '#rules/work/due-rules.ts';
import { isUnfinished } from '#rules/work/task-statuses.ts';
import { jobOf } from '#service/areas/hr/departments.ts';
import { namedMembers } from '#service/areas/work/assignees.ts';
import { projectRow } from '#service/areas/work/projects/project-lists.ts';
import { countIn, type WorkReading } from '#service/areas/work/work-reading.ts';
import { restorableTasks, type Task } from '#service/areas/work/work-records.ts';
import { invalid } from '#service/frame/refusals.ts';

/**
 * Two years, one of them a leap year: 365 + 366.
 */
const LONGEST_REPORT_DAYS = 731;

/** The busiest first: the overview of the company shows only a few. */
export function teamRows(work: WorkReading, limit?: number): TeamRow[] {
  const loadOf = (row: TeamRow) => row.open + row.in_progress + row.blocked;
  // With both ends included this spans 31 days: on 31 March it reaches back to 1 March.
  const monthAgo = addDays(work.day, -30);
  // A task with several assignees counts for each of them, so the rows can add up to more than the
  // number of tasks.
  const tasksOf = byMember(work.tasks, ({ assignee_ids }) => assignee_ids);
  const active = projectsIn(work, 'active');
  const projectsOf = byMember(active, ({ members }) => members.map(({ id }) => id));
  const rows = namedMembers(work.company).map((person): TeamRow => {
    const own = tasksOf.get(person.memberId) ?? [];
    // The three states count only what is still to do. Completed tasks are no longer in this list,
    // so completed30 has to start from own.
    const toDo = own.filter(work.isToDo);
    return {
      ...person,
      ...jobOf(work.company, person.userId),
      open: countIn(toDo, 'open'),
      in_progress: countIn(toDo, 'in_progress'),
      blocked: countIn(toDo, 'blocked'),
      overdue: own.filter(work.isOverdue).length,
      completed30: own.filter((task) => isWithin(task.completed_on, monthAgo, work.day)).length,
      projects: projectsOf.get(person.memberId)?.length ?? 0,
    };
  });
  // Cut only after sorting, or busy members could be missing. Equal loads keep the order of
  // namedMembers, and without a limit slice returns every row.
  return rows.sort((one, other) => loadOf(other) - loadOf(one)).slice(0, limit);
}

/** In one pass: a large company has thousands of members, and of tasks. */
function byMember<Item>(items: readonly Item[], memberIdsOf: (item: Item) => string[]) {
  // Members without any item get no group, so callers must expect undefined from the map.
  const groups = new Map<string, Item[]>();
  for (const item of items) {
    for (const id of memberIdsOf(item)) {
      const group = groups.get(id) ?? [];
      group.push(item);
      groups.set(id, group);
    }
  }
  return groups;
}

/** Without subtasks, like the lists that its figures lead to. */
export function workReport(work: WorkReading, from: string, to: string): WorkReport {
  // Zero is a period of one day. A negative number means that the end lies before the start.
  const days = daysBetween(from, to);
  if (days < 0 || days > LONGEST_REPORT_DAYS) throw invalid('Choose a period of up to two years.');
  const tasks = work.childrenOf(null);
  // What was done stays done, also once it is put away.
  const putAway = restorableTasks(work.company).filter(
    ({ parent_id, status }) => !parent_id && status === 'completed',
  );
  // Only the completed and created counts, and the trend drawn from them, include what was put
  // away. Overdue, blocked and the counts by status look at the present tasks alone.
  const ever = [...tasks, ...putAway];
  const completed = ever.filter((task) => isWithin(task.completed_on, from, to));
  const created = ever.filter((task) => isWithin(task.created_on, from, to));
  // Leaves out unfinished tasks that are no longer to do, so they do not swell the count of open
  // ones.
  const known = tasks.filter((task) => !isUnfinished(task) || work.isToDo(task));
  const active = projectsIn(work, 'active');
  return {
    from,
    to,
    tasks: {
      completed_in_range: completed.length,
      created_in_range: created.length,
      overdue: tasks.filter(work.isOverdue).length,
      blocked: countIn(tasks.filter(work.isToDo), 'blocked'),
      completed_on_time: completed.filter(wasOnTime).length,
    },
    trend: weeksOf(from, to).map((week) => {
      // The first week may begin before the period and the last may end after it. Both lists were
      // already limited to the period, so such weeks count only the days inside it.
      const last = addDays(week, 6);
      return {
        week,
        completed: completed.filter((task) => isWithin(task.completed_on, week, last)).length,
        created: created.filter((task) => isWithin(task.created_on, week, last)).length,
      };
    }),
    byStatus: Object.fromEntries(TASK_STATUSES.map((status) => [status, countIn(known, status)])),
    projects: { active: active.length, completed: projectsIn(work, 'completed').length },
    delivery: active.sort(byDueDay).map((project) => projectRow(work, project)),
  };
}

function projectsIn(work: WorkReading, status: string) {
  // This is a new array, so workReport may sort it in place without disturbing the reading.
  return [...work.projects.values()].filter((project) => project.status === status);
}

function isWithin(day: string | null, from: string, to: string): boolean {
  // Days are compared as text, which holds only while they are written year first with a fixed
  // width.
  return day !== null && from <= day && day <= to;
}

/** A task without a due day cannot be late. */
function wasOnTime({ completed_on, due_on }: Task): boolean {
  // The test for a missing completed_on does not matter to the report, since isWithin has already
  // dropped those tasks.
  return !due_on || !completed_on || completed_on <= due_on;
}

/** Their first days. */
function weeksOf(from: string, to: string): string[] {
  const first = weekStart(from);
  // Counts the week that holds the last day as well. If that day is 13 days after the first week's
  // start, this gives 1 + 1 = 2 weeks; at 14 days it gives 3.
  const length = Math.floor(daysBetween(first, to) / 7) + 1;
  return Array.from({ length }, (_, index) => addDays(first, 7 * index));
}
