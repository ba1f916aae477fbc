/*
 * Takes one picture of the company's tasks and projects and answers questions about it: what is
 * below a task, what it waits for, whether it is late or called off, and how it looks as a row.
 * The constructor fills the maps by id, parent and project, and the methods look things up there
 * instead of in the store. Later writes may therefore be missing, so a fresh reading is built
 * after a change. Names and files are resolved for the member who asks.
 */
import type { CompanyFile } from '#contracts/files/files.ts';
import type { Named, TaskAssignee, WorkTask } from '#contracts/work/work.ts';
import { isOverdue } from '#rules/work/due-rules.ts';
import { isUnfinished } from '#rules/work/task-statuses.ts';
import { files } from '#service/areas/files/files.ts';
import { companyDay } from '#service/directory/company-day.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { findReadable, namedFor } from '#service/records/readable-records.ts';
import { personOf } from './assignees.ts';
import {
  isAwaited,
  isCalledOff,
  isListed,
  type Project,
  projectsOf,
  type Task,
  tasksOf,
} from './work-records.ts';

/** The company's tasks and projects, read once for one answer, with what is computed from them. */
export class WorkReading {
  readonly company: MemberContext;
  readonly day: string;
  readonly tasks: Task[];
  readonly projects: Map<string, Project>;
  readonly #byId: Map<string, Task>;
  /**
   * Under null are the tasks without a parent; in the map below, those without a project.
   */
  readonly #byParent = new Map<string | null, Task[]>();
  readonly #byProject = new Map<string | null, Task[]>();
  readonly #people = new Map<string, TaskAssignee>();
  readonly #projectsNamed = new Map<string, Named | null>();

  /** Work is late by the company's day, unless another is given. */
  constructor(company: MemberContext, day = companyDay(company)) {
    this.company = company;
    this.day = day;
    // Archived tasks are dropped here, so none turns up through find, childrenOf, inProject or
    // awaitedBy.
    this.tasks = tasksOf(company).all().filter(isListed);
    // Archived projects stay in, unlike archived tasks: isCalledOff has to see their status.
    this.projects = byId(projectsOf(company).all());
    this.#byId = byId(this.tasks);
    for (const task of this.tasks) {
      addTo(this.#byParent, task.parent_id, task);
      addTo(this.#byProject, task.project_id, task);
    }
  }

  find(id: string): Task | undefined {
    return this.#byId.get(id);
  }

  /** For null, the tasks that are no subtasks. */
  childrenOf(id: string | null): Task[] {
    return this.#byParent.get(id) ?? [];
  }

  inProject(id: string): Task[] {
    return this.#byProject.get(id) ?? [];
  }

  /**
   * An arrow field, like those below, so that it keeps its `this` when passed on bare, as in
   * map(this.person). The map spares a second lookup for someone who is on many tasks.
   */
  readonly person = (memberId: string): TaskAssignee => {
    const person = this.#people.get(memberId) ?? personOf(this.company, memberId);
    this.#people.set(memberId, person);
    return person;
  };

  readonly projectOf = ({ project_id: id }: Task): Named | null => {
    if (!id) return null;
    const named = this.#projectsNamed.get(id) ?? namedFor(this.company, 'projects', id);
    this.#projectsNamed.set(id, named);
    return named;
  };

  /**
   * A file that the member may not read is left out without a word, so the number of attachments
   * in a row depends on who asks.
   */
  readonly attachedTo = ({ attachments }: Task): { id: string; file: CompanyFile }[] =>
    attachments.flatMap(({ id, file_id }) => {
      const file = findReadable(this.company, files, file_id);
      return file ? [{ id, file }] : [];
    });

  /**
   * The reading itself serves as the collection of tasks, since it has a find of its own; the
   * projects map is wrapped to offer one too.
   */
  readonly isCalledOff = (task: Task): boolean =>
    isCalledOff(task, this, { find: (id) => this.projects.get(id) });

  readonly isToDo = (task: Task): boolean => isUnfinished(task) && !this.isCalledOff(task);

  readonly isOverdue = (task: Task): boolean => this.isToDo(task) && isOverdue(task, this.day);

  #hasArchivedProject({ project_id }: Task): boolean {
    return this.projects.get(project_id ?? '')?.status === 'archived';
  }

  /** What it waits for, finished or not. */
  awaitedBy(task: Task): { id: string; other: Task }[] {
    return task.dependencies.flatMap(({ id, depends_on_id }) => {
      const other = this.find(depends_on_id);
      return isAwaited(task, other) ? [{ id, other }] : [];
    });
  }

  /**
   * Of three awaited tasks, one open, one completed and one cancelled, this counts 1.
   */
  waitingOn(task: Task): number {
    return this.awaitedBy(task).filter(({ other }) => this.isToDo(other)).length;
  }

  /**
   * calledOff is present just for tasks that are; otherwise the spread of false adds no field. If
   * both the project is archived and a task is cancelled, the project is named.
   */
  readonly row = (task: Task): WorkTask => ({
    id: task.id,
    name: task.name,
    status: task.status,
    priority: task.priority,
    version: task.version,
    due_on: task.due_on,
    starts_on: task.starts_on,
    overdue: this.isOverdue(task),
    project_id: task.project_id,
    project_name: this.projectOf(task)?.name ?? null,
    parent_id: task.parent_id,
    assignees: task.assignee_ids.map(this.person),
    subtasks: doneOfTotal(this.childrenOf(task.id)),
    comments: task.comment_count,
    attachments: this.attachedTo(task).length,
    labels: task.labels,
    waiting_on: this.waitingOn(task),
    approval_required: task.approval_required,
    ...(this.isCalledOff(task) && {
      calledOff: this.#hasArchivedProject(task) ? 'project' : 'task',
    }),
  });
}

/** What was cancelled is no longer work to do. */
export function doneOfTotal(tasks: readonly Task[]) {
  // One open, one completed and one cancelled task give a total of 2 with 1 done.
  return { total: tasks.length - countIn(tasks, 'cancelled'), done: countIn(tasks, 'completed') };
}

export function countIn(tasks: readonly Task[], status: Task['status']): number {
  return tasks.filter((task) => task.status === status).length;
}

function byId<Item extends { id: string }>(items: Item[]): Map<string, Item> {
  return new Map(items.map((item) => [item.id, item]));
}

/**
 * Tasks are appended, so each group keeps the order in which the store listed them.
 */
function addTo(groups: Map<string | null, Task[]>, key: string | null, task: Task): void {
  const group = groups.get(key);
  if (group) group.push(task);
  else groups.set(key, [task]);
}
