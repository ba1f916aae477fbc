/*
 * Answers two questions: which tasks fit a filter, and what a member has to do now. Both build a
 * WorkReading and go through findTasks, which picks the candidates, filters and sorts them. The
 * lists are cut to length only afterwards, so totals and counts cover everything found, and only
 * tasks that are shown are turned into rows.
 */
import type { MyWork, TaskList } from '#contracts/work/work.ts';
import type { TaskFilter } from '#contracts/work/work-calls.ts';
import { type Bucket, myWorkBucket } from '#rules/work/my-work-buckets.ts';
import { isUnfinished } from '#rules/work/task-statuses.ts';
import { ownWorkingDays } from '#service/areas/hr/personal-calendar.ts';
import { WorkReading } from '#service/areas/work/work-reading.ts';
import { restorableTasks, type Task } from '#service/areas/work/work-records.ts';
import { companyDay } from '#service/directory/company-day.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { matchesQuery } from '#service/records/listing.ts';
import { TASK_ORDERS } from './task-order.ts';

/**
 * Upper bound for any requested length: a limit of 1000 with an offset of 200 gives the tasks from
 * place 200 up to, but not including, 700.
 */
const LONGEST_PAGE = 500;

export function taskList(caller: MemberContext, filter: TaskFilter): TaskList {
  const { limit = 100, offset = 0 } = filter;
  const work = new WorkReading(caller);
  const found = findTasks(caller, work, filter);
  const page = found.slice(offset, offset + Math.min(limit, LONGEST_PAGE));
  const mayRestore = may(caller, 'tasks.delete');
  return { items: page.map(work.row), total: found.length, mayRestore };
}

export function findTasks(
  { member }: MemberContext,
  work: WorkReading,
  filter: TaskFilter,
): Task[] {
  // A filter that is not given lets every task pass, and those given must all hold.
  const { scope, status, priority, assigneeUserId, projectId, milestoneId, label, q } = filter;
  const isMine = (task: Task) => task.assignee_ids.includes(member.id);
  const isInMyProject = (task: Task) =>
    work.projects.get(task.project_id ?? '')?.members.some(({ id }) => id === member.id);
  // A person's list and a search would otherwise miss what stands under another task.
  const hasSubtasks = filter.includeSubtasks || scope === 'mine' || assigneeUserId || q;
  // Those of the whole company are asked for by whoever looks for work that is to be done.
  const isSought = scope === 'all' && !projectId && !filter.archived;
  // Matters only together with a status filter. In a search through the whole company, an
  // unfinished task must also be one to do, while finished ones pass. Naming a project or asking
  // for the archive lifts this.
  const isMeant = (task: Task) => !isSought || !isUnfinished(task) || work.isToDo(task);
  const matches = (task: Task) =>
    (scope !== 'mine' || isMine(task)) &&
    (scope !== 'team' || isInMyProject(task)) &&
    (!status?.length || (status.includes(task.status) && isMeant(task))) &&
    (!priority?.length || priority.includes(task.priority)) &&
    (!assigneeUserId ||
      task.assignee_ids.some((id) => work.person(id).userId === assigneeUserId)) &&
    (!projectId || task.project_id === projectId) &&
    (!milestoneId || task.milestone_id === milestoneId) &&
    (!label || task.labels.some(({ id, name }) => id === label || name === label)) &&
    (!filter.overdue || work.isOverdue(task)) &&
    (!filter.unassigned || (task.assignee_ids.length === 0 && (status || work.isToDo(task)))) &&
    (!q || matchesQuery([task.name, task.description], q));
  // Unless something asks for subtasks, only tasks without a parent are listed.
  const listed = hasSubtasks ? work.tasks : work.childrenOf(null);
  // The archive takes the place of the usual candidates, so the choice about subtasks has no
  // effect there.
  const candidates = filter.archived ? restorableTasks(work.company) : listed;
  // Filtering makes a new array, so sorting in place leaves the lists held by the reading as they
  // are.
  return candidates.filter(matches).sort(TASK_ORDERS[filter.sort ?? 'due']);
}

/** By the day where the member works, which may begin long before the company's. */
export function myWork(caller: MemberContext, limit = 8): MyWork {
  const work = new WorkReading(caller, ownWorkingDays(caller).today);
  const { day } = work;
  // A finished task keeps the company's.
  const finishedOn = companyDay(caller);
  // Finished tasks stay in this list because completedToday is counted from it. The buckets use
  // only the part that is to do.
  const mine = findTasks(caller, work, { scope: 'mine' });
  const open = mine.filter(work.isToDo);
  const inBucket = (...buckets: Bucket[]) =>
    open.filter((task) => buckets.includes(myWorkBucket(task, day)));
  const [overdue, today, upcoming] = [inBucket('overdue'), inBucket('today'), inBucket('week')];
  // Goes by status and not by day, so a blocked task that is late appears under overdue as well.
  const blocked = open.filter((task) => task.status === 'blocked');
  const rows = (tasks: Task[]) => tasks.slice(0, Math.min(limit, LONGEST_PAGE)).map(work.row);
  // With 12 overdue tasks and the usual limit of 8, the count says 12 and 8 rows follow. Tasks
  // without a day share the list of later ones, which has no count of its own.
  return {
    day,
    linked: true,
    counts: {
      open: open.length,
      today: today.length,
      overdue: overdue.length,
      blocked: blocked.length,
      upcoming: upcoming.length,
      completedToday: mine.filter((task) => task.completed_on === finishedOn).length,
    },
    overdue: rows(overdue),
    blocked: rows(blocked),
    today: rows(today),
    upcoming: rows(upcoming),
    later: rows(inBucket('later', 'none')),
  };
}
