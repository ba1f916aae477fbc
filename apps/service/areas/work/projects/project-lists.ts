/*
 * Turns stored projects and milestones into the rows that lists show. A project list is filtered,
 * made into rows, sorted and only then cut to its limit, because the sorting reads progress and
 * the last update, which are worked out per row. A milestone's state is derived from its stored
 * status, its tasks and the day of the reading. One WorkReading runs through it all, and updates
 * and milestones are queried through its company.
 */
import type { MilestoneState, WorkMilestone, WorkProject } from '#contracts/work/work.ts';
import type { ProjectFilter } from '#contracts/work/work-calls.ts';
import { byDueDay } from '#rules/work/due-rules.ts';
import { doneOfTotal, type WorkReading } from '#service/areas/work/work-reading.ts';
import {
  type Milestone,
  milestonesOf,
  type Project,
  type Task,
  updatesOf,
} from '#service/areas/work/work-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { matchesQuery } from '#service/records/listing.ts';
import { plannedIn, progressOf } from './project-progress.ts';

/**
 * Caps the people looked up for a row; member_count still gives the full number.
 */
const MEMBERS_IN_A_ROW = 5;

/** Or years of finished projects, due long ago, would use up the limit. */
const activeFirst = (one: WorkProject, other: WorkProject) =>
  Number(other.status === 'active') - Number(one.status === 'active');

export function projectList(
  work: WorkReading,
  { status, q = '', sort = 'due', limit = 100, customerId }: ProjectFilter,
) {
  const all = [...work.projects.values()];
  const active = all.filter((project) => project.status === 'active');
  // A row has no updated_at, so the stored project is looked up by id. Without an update the
  // second value is 0 and the project's own time wins.
  const changedAt = ({ id, last_update }: WorkProject) =>
    Math.max(
      Date.parse(work.projects.get(id)?.updated_at ?? ''),
      last_update ? Date.parse(last_update.at) : 0,
    );
  const orders: Record<typeof sort, (one: WorkProject, other: WorkProject) => number> = {
    due: byDueDay,
    updated: (one, other) => changedAt(other) - changedAt(one),
    name: (one, other) => one.name.localeCompare(other.name),
    // Null progress means there are no tasks to count; -1 puts such a project behind one at 0.
    progress: (one, other) => (other.progress ?? -1) - (one.progress ?? -1),
  };
  // Active projects lead whatever the sort, which only decides between two that are both active or
  // both not.
  const items = (status === 'active' ? active : all)
    .filter((project) => !customerId || project.customer_id === customerId)
    .filter((project) => matchesQuery([project.name, project.description], q))
    .map((project) => projectRow(work, project))
    .sort((one, other) => activeFirst(one, other) || orders[sort](one, other));
  // Counted before the customer and search filters, so narrowing the list leaves this number as it
  // is.
  return { items: items.slice(0, limit), summary: { active: active.length } };
}

export function projectRow(work: WorkReading, project: Project): WorkProject {
  const { id, name, description, status, due_on, members, created_at } = project;
  const [update] = newestUpdates(work.company, id, 1);
  return {
    id,
    name,
    description,
    status,
    due_on,
    created_at,
    ...progressOf(work, id),
    members: members.slice(0, MEMBERS_IN_A_ROW).map((member) => work.person(member.id)),
    member_count: members.length,
    customer_id: project.customer_id,
    deal_id: project.deal_id,
    last_update: update
      ? { health: update.health, at: update.created_at, author: update.author?.name ?? null }
      : null,
  };
}

export function newestUpdates(company: CompanyContext, projectId: string, limit?: number) {
  return updatesOf(company).where(
    { project_id: projectId },
    { orderBy: 'created_at', descending: true, limit },
  );
}

/** By their days. */
export function milestoneRows(work: WorkReading, projectId: string): WorkMilestone[] {
  const stored = milestonesOf(work.company).where({ project_id: projectId });
  return stored.sort(byDueDay).map((milestone) => milestoneRow(work, milestone));
}

export function milestoneRow(work: WorkReading, milestone: Milestone): WorkMilestone {
  const { id, name, description, due_on, version, project_id } = milestone;
  // plannedIn drops subtasks, so neither the state nor the count here depends on them.
  const tasks = plannedIn(work, project_id).filter((task) => task.milestone_id === id);
  const state = stateOf(milestone, tasks, work);
  return { id, name, description, due_on, version, state, tasks: doneOfTotal(tasks) };
}

function stateOf({ status, due_on }: Milestone, tasks: Task[], work: WorkReading): MilestoneState {
  if (status === 'completed') return 'completed';
  // A milestone without tasks counts as unfinished, so it can still become overdue.
  const isLeft = tasks.length === 0 || tasks.some(work.isToDo);
  // The comparison is strict: a milestone due today is not overdue until tomorrow.
  if (isLeft && due_on && due_on < work.day) return 'overdue';
  // A blocked or completed task counts as a beginning too, so a milestone with one task done and
  // the others open is in progress.
  const hasBegun = tasks.some((task) => task.status !== 'open' && task.status !== 'cancelled');
  return hasBegun ? 'in_progress' : 'upcoming';
}
