/*
 * Creates tasks and carries out the changes to their fields, status and assignees, for one task or
 * for many at once. A change takes the task as it was read, builds the new one with revise or a
 * spread, makes its checks and then hands it to saveTask, which records the event and tells those
 * concerned. Where nothing would change, moveTask, assign and unassign give back the very object
 * they were given, and changeMany relies on that. Telling people that a task is ready is a
 * separate step, taken once all moves are stored.
 */
import { type TaskStatus, USUAL_TASK_PRIORITY } from '#contracts/work/work.ts';
import type { BulkChange, NewTask, TaskChange } from '#contracts/work/work-calls.ts';
import { canTransition, isUnfinished } from '#rules/work/task-statuses.ts';
import { postToChannels } from '#service/areas/channels/posting.ts';
import { assignableMember, hasLeft, personOf } from '#service/areas/work/assignees.ts';
import { WorkReading } from '#service/areas/work/work-reading.ts';
import {
  getTask,
  isListed,
  milestones,
  named,
  projectsOf,
  type Task,
  tasks,
  tasksOf,
} from '#service/areas/work/work-records.ts';
import { companyDay } from '#service/directory/company-day.ts';
import type { ActorContext, CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict, invalid, Refusal } from '#service/frame/refusals.ts';
import { revise } from '#service/frame/versions.ts';
import { approvalAfterWork } from './task-approvals.ts';
import { allBelow } from './task-archive.ts';
import { openCircles } from './task-dependencies.ts';
import { assigneesOf, followersOf, saveTask, tellAbout } from './task-news.ts';
import { planReminder } from './task-reminders.ts';

type Placing = Pick<Task, 'project_id' | 'milestone_id'>;

/** An open task with nothing but the given fields. Checks nothing and tells nobody. */
export function addTask(actor: ActorContext, fields: Pick<Task, 'name'> & Partial<Task>): Task {
  // The given fields are spread after the defaults and so win over them. The creator is null when
  // the actor has no account.
  const { id } = tasks.create(actor, {
    status: 'open',
    priority: USUAL_TASK_PRIORITY,
    description: null,
    project_id: null,
    milestone_id: null,
    parent_id: null,
    starts_on: null,
    due_on: null,
    created_on: fields.created_on ?? companyDay(actor),
    completed_on: null,
    assignee_ids: [],
    labels: [],
    attachments: [],
    dependencies: [],
    comment_count: 0,
    approval_required: false,
    approval: null,
    meeting_ids: [],
    creator: actor.account ? { id: actor.account.id, name: actor.account.name } : null,
    ...named(fields),
    name: fields.name,
  });
  return getTask(actor, id);
}

/** `more` is for other areas, such as the meeting that the task came from. */
export function createTask(caller: MemberContext, input: NewTask, more: Partial<Task> = {}): Task {
  // With a parent, the parent's project counts and the input's projectId does not decide the
  // placing.
  const parent = input.parentId ? getTask(caller, input.parentId) : undefined;
  const placing = {
    project_id: parent ? parent.project_id : (input.projectId ?? null),
    milestone_id: input.milestoneId ?? null,
  };
  demandWorkOn(caller, input.projectId);
  checkPlacing(caller, placing);
  // The assignee is checked while these fields are put together, so a refusal comes before
  // anything is created. Values in more are spread last and win over the input.
  const task = addTask(caller, {
    name: input.name,
    priority: input.priority,
    description: input.description || null,
    parent_id: parent?.id,
    starts_on: input.startsOn,
    due_on: input.dueOn,
    assignee_ids: input.assignee && [assignableMember(caller, input.assignee.memberId).id],
    ...placing,
    ...more,
  });
  tellAbout(caller, task, 'task_assigned', assigneesOf(task));
  planReminder(caller, task);
  return task;
}

/**
 * Changes the plain fields and, when the project changes, takes all subtasks along.
 */
export function changeTask(actor: ActorContext, task: Task, input: TaskChange): Task {
  // An undefined projectId means that the project was not mentioned, while null takes the task out
  // of its project.
  const isMoved = input.projectId !== undefined && input.projectId !== task.project_id;
  const below = isMoved ? allBelow(actor, task) : [];
  // The result of movedTo comes last because it has to replace the project and milestone set just
  // above it. An empty description is stored as null.
  const changed = revise(task, input.version, {
    approval: approvalAfterWork(task),
    ...named({
      name: input.name,
      description: input.description === '' ? null : input.description,
      priority: input.priority,
      starts_on: input.startsOn,
      due_on: input.dueOn,
      project_id: input.projectId,
      milestone_id: input.milestoneId,
    }),
    ...(isMoved && movedTo(actor, task, input)),
  });
  // A subtask changes project only along with the task above it, in the loop further down.
  if (isMoved && task.parent_id) throw invalid('A subtask stays in the project of its task.');
  if (isMoved) demandWorkOn(actor, changed.project_id);
  // Looks at the merged task, so a milestone sent alone is held against the project the task
  // already has.
  checkPlacing(actor, changed);
  // The checks on the move stand above this loop, as it makes the first writes.
  for (const one of below) {
    // No milestoneId is passed on: each subtask gets back its own former milestone or has none.
    const placing = movedTo(actor, one, { projectId: changed.project_id });
    tasksOf(actor).update(one.id, { ...placing, version: one.version + 1 });
  }
  if (changed.due_on !== task.due_on) planReminder(actor, changed);
  const saved = saveTask(actor, changed, 'task.updated');
  if (!isMoved) return saved;
  // Dependencies may close a circle in the new project. This runs after the saves because it reads
  // stored tasks, and since it may cut some, the answer is read again.
  openCircles(actor, [task, ...below]);
  return getTask(actor, task.id);
}

/** Back in the project that it came from, it has its milestone again. */
function movedTo(
  company: CompanyContext,
  { project_id, milestone_id, before_move: before }: Task,
  { projectId = null, milestoneId }: Pick<TaskChange, 'projectId' | 'milestoneId'>,
) {
  // Example: a task with milestone M1 in project P1 moves to P2. It then has no milestone and
  // before_move holds P1 and M1. Moved back to P1 it matches, gets M1 again if that milestone is
  // still found, and before_move now holds P2 and null. A milestone id in the input goes before
  // the remembered one.
  const isBack = before?.project_id === projectId;
  const former = isBack ? milestones.find(company, before.milestone_id ?? '') : undefined;
  return {
    project_id: projectId,
    milestone_id: milestoneId ?? former?.id ?? null,
    before_move: { project_id, milestone_id },
  };
}

/**
 * Moves a task to another status. The reminders and messages come after the refusals, so a refused
 * move tells nobody.
 */
export function moveTask(
  actor: ActorContext,
  task: Task,
  version: number,
  status: TaskStatus,
): Task {
  const isCompleted = status === 'completed';
  // Any status but completed clears completed_on, so a reopened task does not keep its old day.
  // Going to open also takes off the assignees who have left the company.
  const moved = revise(task, version, {
    status,
    completed_on: isCompleted ? companyDay(actor) : null,
    ...(status === 'open' && {
      assignee_ids: task.assignee_ids.filter((id) => !hasLeft(actor, id)),
    }),
  });
  // The same object goes back, which is how changeMany sees that nothing moved.
  if (status === task.status) return task;
  if (!canTransition(task.status, status)) {
    throw conflict('INVALID_TRANSITION', `A task cannot go from ${task.status} to ${status}.`);
  }
  // An approval that is null, pending or rejected holds the task back alike; only approved lets it
  // through.
  if (isCompleted && task.approval_required && task.approval?.status !== 'approved') {
    throw conflict('APPROVAL_REQUIRED', 'This task needs an approval first.');
  }
  if (isCompleted) {
    tellAbout(actor, task, 'task_completed', followersOf(task));
    postToChannels(actor, 'task.completed', task.name);
  }
  // A task that comes back from completed needs its reminder planned anew.
  if (task.status === 'completed') planReminder(actor, moved);
  if (status === 'blocked') tellAbout(actor, task, 'task_blocked', followersOf(task));
  return saveTask(actor, moved, isCompleted ? 'task.completed' : 'entity.updated', {
    to: status,
  });
}

/** After moves: whoever waited for one of these tasks, and for no other, can begin. */
export function tellWhatIsReady(actor: ActorContext, work: WorkReading, movedIds: string[]): void {
  // Collects the ids that are waited for no longer. A moved task that is still unfinished adds
  // nothing.
  const finished = new Set(
    movedIds.flatMap((id) => {
      const task = work.find(id);
      // What was archived is waited for no longer, and is not among the work.
      if (!task) return id;
      // Cancelling a task also ends the waiting for its unfinished subtasks: if T is cancelled
      // above an open S, both ids count.
      const dropped = task.status === 'cancelled' ? allBelow(actor, task).filter(isUnfinished) : [];
      return isUnfinished(task) ? [] : [id, ...dropped.map((one) => one.id)];
    }),
  );
  for (const task of work.tasks) {
    // A dependency counts only within one project. The lookup goes to the stored tasks because an
    // archived one is not in work.
    const hasWaited = task.dependencies.some(
      ({ depends_on_id: id }) =>
        finished.has(id) && tasksOf(actor).find(id)?.project_id === task.project_id,
    );
    // One finished prerequisite is not enough: with a second one still awaited, waitingOn is above
    // zero and nobody is told.
    if (hasWaited && work.isToDo(task) && work.waitingOn(task) === 0) {
      tellAbout(actor, task, 'task_ready', assigneesOf(task));
    }
  }
}

/**
 * Adds one member to those already on the task. Only the new one gets the assignment message, and
 * someone already on it gets no second one.
 */
export function assign(caller: MemberContext, task: Task, memberId: string): Task {
  assignableMember(caller, memberId);
  if (task.assignee_ids.includes(memberId)) return task;
  tellAbout(caller, task, 'task_assigned', ({ id }) => id === memberId);
  const assignee_ids = [...task.assignee_ids, memberId];
  return saveTask(caller, { ...task, assignee_ids }, 'task.assigned');
}

/**
 * The event carries the member's name as its subject. A member who is not on the task leaves it
 * unsaved.
 */
export function unassign(actor: ActorContext, task: Task, memberId: string): Task {
  if (!task.assignee_ids.includes(memberId)) return task;
  const assignee_ids = task.assignee_ids.filter((id) => id !== memberId);
  const subject = personOf(actor, memberId).name;
  return saveTask(actor, { ...task, assignee_ids }, 'task.unassigned', { subject });
}

/** Or these tasks would not count as unassigned. Gives those that nobody else is on. */
export function releaseTasksOf(company: CompanyContext, memberId: string): Task[] {
  // The list is complete before the first unassign, so the saves cannot disturb the search.
  const held = tasksOf(company)
    .all()
    .filter(isListed)
    .filter((task) => isUnfinished(task) && task.assignee_ids.includes(memberId));
  return held
    .map((task) => unassign(company, task, memberId))
    .filter(({ assignee_ids }) => assignee_ids.length === 0);
}

/** Each task for itself. The changes refuse before they write, so a refused one leaves no trace. */
export function changeMany(
  caller: MemberContext,
  { ids, status, priority, assignMemberId }: BulkChange,
  shownVersions: readonly number[] = [],
) {
  const movedIds: string[] = [];
  const results = ids.map((id, place) => {
    try {
      const task = getTask(caller, id);
      // Versions pair with ids by position. Where none was shown, the version just read is used.
      const version = shownVersions[place] ?? task.version;
      if (status && moveTask(caller, task, version, status) !== task) movedIds.push(id);
      if (priority) changeTask(caller, task, { version, priority });
      if (assignMemberId) assign(caller, task, assignMemberId);
      return { id, ok: true };
    } catch (failure) {
      // A refusal marks this one task as failed and the rest go on. Any other error ends the whole
      // call.
      if (!(failure instanceof Refusal)) throw failure;
      return { id, ok: false };
    }
  });
  // Runs once over a fresh reading after all moves, so a task that waited for two of them is
  // announced once, and only if neither holds it up any longer.
  tellWhatIsReady(caller, new WorkReading(caller), movedIds);
  return { results };
}

/** What is put into an archived project reaches nobody's own work, and reminds nobody. */
function demandWorkOn(company: CompanyContext, projectId: string | null | undefined): void {
  // Without a project there is nothing to check.
  if (projectId && projectsOf(company).get(projectId).status === 'archived') {
    throw conflict('PROJECT_ARCHIVED', 'This project is archived.');
  }
}

/**
 * A milestone needs its own project beside it: one given without a project, or one that is not
 * found, is refused as well.
 */
function checkPlacing(company: CompanyContext, { project_id, milestone_id }: Placing): void {
  if (project_id) projectsOf(company).get(project_id);
  if (milestone_id && milestones.find(company, milestone_id)?.project_id !== project_id) {
    throw invalid('That milestone belongs to another project.');
  }
}
