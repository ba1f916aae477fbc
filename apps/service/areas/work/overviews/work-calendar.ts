/*
 * Builds the calendar of work and collects the events that other areas add. The work calendar
 * searches tasks once, then splits them into those that touch the range and those to do without
 * any day, and adds the milestones due in the range. Both ends of the range belong to it.
 */
import type { CalendarEvents, WorkCalendar } from '#contracts/work/work.ts';
import type { CalendarQuery } from '#contracts/work/work-calls.ts';
import { isUnfinished } from '#rules/work/task-statuses.ts';
import { milestoneRow } from '#service/areas/work/projects/project-lists.ts';
import { findTasks } from '#service/areas/work/tasks/task-lists.ts';
import { WorkReading } from '#service/areas/work/work-reading.ts';
import { milestonesOf, type Task } from '#service/areas/work/work-records.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';

const MOST_UNDATED = 100;

export function workCalendar(
  caller: MemberContext,
  { from, to, ...filter }: CalendarQuery,
): WorkCalendar {
  const work = new WorkReading(caller);
  // The flag stands after the spread, so the filter cannot switch subtasks off.
  const found = findTasks(caller, work, { ...filter, includeSubtasks: true });
  // Tasks to do and completed ones show at all times. Others that are finished show only if the
  // filter names a status, and an unfinished task that is no longer to do never shows.
  const isShown = (task: Task) =>
    work.isToDo(task) || task.status === 'completed' || (filter.status && !isUnfinished(task));
  const dated = found.filter((task) => isShown(task) && touches(task, from, to));
  // The range has no bearing on these. Only the rows are cut, not the count: with 130 such tasks,
  // 100 are sent and undated says 130.
  const undated = found.filter((task) => work.isToDo(task) && !task.starts_on && !task.due_on);
  const inRange = { project_id: filter.projectId, due_on: { from, upTo: to } };
  // Without the right to read projects, the calendar still shows its tasks, just no milestones.
  const stored = may(caller, 'projects.read') ? milestonesOf(caller).where(inRange) : [];
  return {
    day: work.day,
    tasks: [...dated, ...undated.slice(0, MOST_UNDATED)].map(work.row),
    undated: undated.length,
    milestones: stored.flatMap((milestone) => {
      // An empty array makes flatMap leave the milestone out, here when its project is archived or
      // not found.
      const project = work.projects.get(milestone.project_id);
      if (!project || project.status === 'archived') return [];
      return {
        ...milestoneRow(work, milestone),
        project_id: project.id,
        project_name: project.name,
      };
    }),
  };
}

/** The start of a task may lie after its due day. */
function touches({ starts_on, due_on }: Task, from: string, to: string): boolean {
  // One day on or after the start and one on or before the end are enough, in either order. A task
  // from 1 to 31 March touches 10 to 16 March, although neither day lies within. Without any day
  // both tests fail.
  const days = [starts_on, due_on].filter((day) => day !== null);
  return days.some((day) => day >= from) && days.some((day) => day <= to);
}

export function calendarEvents(
  caller: MemberContext,
  range: { from: string; to: string },
): CalendarEvents {
  // An area without calendarEvents leaves undefined in the list, hence the optional reads below.
  const parts = caller.areas.map((area) => area.calendarEvents?.(caller, range));
  return {
    meetings: parts.flatMap((part) => part?.meetings ?? []),
    leave: parts.flatMap((part) => part?.leave ?? []),
  };
}
