import type { ActivityEvent, CompanyRecord } from '#contracts/records/records.ts';
import type {
  Named,
  ProjectStatus,
  ProjectUpdate,
  TaskComment,
  TaskLabel,
  TaskPriority,
  TaskStatus,
} from '#contracts/work/work.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { logActivity } from '#service/records/activity.ts';
import { defineRecordKind, type RecordKind } from '#service/records/record-kind.ts';
import { type Collection, companyCollection } from '#service/store/collection.ts';

export interface Task extends CompanyRecord {
  status: TaskStatus;
  priority: TaskPriority;
  description: string | null;
  project_id: string | null;
  milestone_id: string | null;
  /** Where it was before it went to its present project: a wrong choice can be taken back. */
  before_move?: Pick<Task, 'project_id' | 'milestone_id'>;
  parent_id: string | null;
  starts_on: string | null;
  due_on: string | null;
  created_on: string;
  completed_on: string | null;
  /** Of members. */
  assignee_ids: string[];
  labels: TaskLabel[];
  attachments: { id: string; file_id: string }[];
  dependencies: { id: string; depends_on_id: string }[];
  comment_count: number;
  approval_required: boolean;
  approval: { status: string } | null;
  /** Those that it came from. Their names are only for who may read them. */
  meeting_ids: string[];
  creator: Named | null;
}

/** An archived task is only kept: the plane of records shows it, and the list to restore it from. */
export type StoredTask = Omit<Task, 'status'> & {
  status: TaskStatus | 'archived';
  /** How it was, and the task that it went with: its own id, or that of a task above it. */
  archived?: { from: TaskStatus; withId: string } | undefined;
};

export interface Project extends CompanyRecord {
  status: ProjectStatus;
  description: string | null;
  starts_on: string | null;
  due_on: string | null;
  customer_id: string | null;
  deal_id: string | null;
  world_id: string | null;
  room_id: string | null;
  members: { id: string; role: 'owner' | 'member' }[];
}

export interface Milestone extends CompanyRecord {
  status: 'open' | 'completed';
  project_id: string;
  description: string | null;
  due_on: string | null;
}

export const projects = defineRecordKind<Project>({
  collection: 'projects',
  noun: 'project',
  toRead: 'projects.read',
  links: (project) => [
    { collection: 'customers', id: project.customer_id },
    { collection: 'deals', id: project.deal_id },
  ],
});

export const tasks: RecordKind<StoredTask> = defineRecordKind({
  collection: 'tasks',
  noun: 'task',
  toRead: 'tasks.read',
  links: (task) => [{ collection: 'projects', id: task.project_id }],
  isCalledOff: (company, task) => isCalledOff(task, tasksOf(company), projectsOf(company)),
});

export const milestones = defineRecordKind<Milestone>({
  collection: 'milestones',
  noun: 'milestone',
  toRead: 'projects.read',
});

export const tasksOf = companyCollection<StoredTask>(tasks.collection, {
  indexes: [['parent_id']],
});
export const projectsOf = companyCollection<Project>(projects.collection);
export const milestonesOf = companyCollection<Milestone>(milestones.collection);

export const commentsOf = companyCollection<TaskComment & { task_id: string }>('task-comments', {
  indexes: [['task_id', 'created_at']],
});

export const updatesOf = companyCollection<ProjectUpdate & { project_id: string }>(
  'project-updates',
  {
    indexes: [['project_id', 'created_at']],
  },
);

export function isListed(task: StoredTask | undefined): task is Task {
  return task !== undefined && task.status !== 'archived';
}

/** It, a task above it or its project was: nobody is to do it. With its project it may come back. */
export function isCalledOff(
  { status, parent_id, project_id }: StoredTask,
  tasks: Pick<Collection<StoredTask>, 'find'>,
  projects: Pick<Collection<Project>, 'find'>,
): boolean {
  const parent = parent_id ? tasks.find(parent_id) : undefined;
  return (
    status === 'cancelled' ||
    projects.find(project_id ?? '')?.status === 'archived' ||
    (parent !== undefined && isCalledOff(parent, tasks, projects))
  );
}

/**
 * A task waits only for those of its own project. What it waited for before one of the two was moved
 * or archived is kept, and counts again once both are back.
 */
export function isAwaited(task: Task, other: StoredTask | undefined): other is Task {
  return isListed(other) && other.project_id === task.project_id;
}

export function getTask(company: CompanyContext, id: string): Task {
  const task = tasksOf(company).find(id);
  if (!isListed(task)) throw notFound();
  return task;
}

/** As they were. A subtask waits for the task above it to be restored. */
export function restorableTasks(company: CompanyContext): Task[] {
  const archived = tasksOf(company)
    .all()
    .filter(({ status }) => status === 'archived');
  const ids = new Set(archived.map(({ id }) => id));
  return archived.filter(({ parent_id }) => !ids.has(parent_id ?? '')).map(asBefore);
}

/** Of an archived task. Older records do not say how it was, but only finished ones have that day. */
export function asBefore({ archived, ...task }: StoredTask): Task {
  return { ...task, status: archived?.from ?? (task.completed_on ? 'completed' : 'open') };
}

export function subtasksOf(company: CompanyContext, id: string): Task[] {
  return tasksOf(company).where({ parent_id: id }).filter(isListed);
}

/**
 * The version is the caller's matter. People, labels and comments leave it alone, so that they do
 * not turn away what a colleague is saving at that moment.
 */
export function saveWithEvent<Kept extends CompanyRecord, Item extends Kept>(
  actor: ActorContext,
  recordsOf: (company: CompanyContext) => Collection<Kept>,
  record: Item,
  eventType: string,
  payload: ActivityEvent['payload'] = null,
): Item {
  const saved = { ...record, updated_at: timestamp(actor.clock) };
  logActivity(actor, eventType, saved, payload);
  recordsOf(actor).save(saved);
  return saved;
}

/** Of a change, the fields that it names. */
export function named<Changes extends object>(changes: Changes): Partial<Changes> {
  const entries = Object.entries(changes).filter(([, value]) => value !== undefined);
  return Object.fromEntries(entries) as Partial<Changes>;
}
