/*
 * Binds the HTTP calls on tasks to the functions that carry them out. Each handler runs behind a
 * check of rights, finds its task by id and passes the request's context on as c.var. Where a task
 * row is the answer, a WorkReading is built after the write, because it reads all tasks once when
 * constructed and would otherwise show the old state. Moving and archiving also tell those whose
 * tasks have become ready.
 */
import { Hono } from 'hono';
import { WORK_CALLS } from '#contracts/work/work-calls.ts';
import { isUnfinished } from '#rules/work/task-statuses.ts';
import { assigneeScope } from '#service/areas/work/assignees.ts';
import { WorkReading } from '#service/areas/work/work-reading.ts';
import { getTask, restorableTasks } from '#service/areas/work/work-records.ts';
import { notFound } from '#service/frame/refusals.ts';
import { demand, may, requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { archiveTask, restoreTask } from './task-archive.ts';
import {
  assign,
  changeMany,
  changeTask,
  createTask,
  moveTask,
  tellWhatIsReady,
  unassign,
} from './task-changes.ts';
import { comment } from './task-comments.ts';
import { addDependency } from './task-dependencies.ts';
import { taskDetail } from './task-detail.ts';
import { myWork, taskList } from './task-lists.ts';
import { addLabel, attach, removePart } from './task-parts.ts';

export function taskRoutes() {
  const routes = new Hono<ServiceEnv>();
  const serve = serving(routes, WORK_CALLS);
  const reads = requires('tasks.read');
  const updates = requires('tasks.update');

  serve('GET work/my', reads, (c, { input }) => myWork(c.var, input.limit));
  serve('GET work/tasks', reads, (c, { input }) => {
    // Reading rights do not cover the archive: its list asks for the right to delete as well.
    if (input.archived) demand(c.var, 'tasks.delete');
    return taskList(c.var, input);
  });
  serve('GET work/tasks/:id', reads, (c, { id }) => {
    // Whoever may delete also gets an archived task, marked as such. For others the search is
    // skipped, and getTask answers "not found" for an archived id just as for an unknown one.
    const archived =
      may(c.var, 'tasks.delete') && restorableTasks(c.var).find((one) => one.id === id);
    if (archived) return { ...taskDetail(c.var, archived), archived: true as const };
    return taskDetail(c.var, getTask(c.var, id));
  });
  serve('GET tasks/assignees', requires('tasks.create', 'tasks.update', 'projects.update'), (c) =>
    assigneeScope(c.var),
  );

  serve('POST tasks', requires('tasks.create'), (c, { input }) => {
    const task = createTask(c.var, input);
    // Read after createTask, so that the row is computed with the new task among the others.
    return new WorkReading(c.var).row(task);
  });

  // Before the next one, which would take "bulk" for an id.
  serve('POST work/tasks/bulk', updates, (c, { input, seen }) =>
    changeMany(c.var, input, seen.versions),
  );

  serve('POST work/tasks/:id', updates, (c, { id, input }) => {
    const task = changeTask(c.var, getTask(c.var, id), input);
    return new WorkReading(c.var).row(task);
  });

  serve('POST records/tasks/:id/transition', updates, (c, { id, input }) => {
    // Kept for the comparison below, which needs the very object that moveTask was given.
    const before = getTask(c.var, id);
    const task = moveTask(c.var, before, input.version, input.status);
    const work = new WorkReading(c.var);
    // Compared by identity: if moveTask hands back the same object, nothing has moved and nobody
    // is told. The reading above was made after the move, so it has the new status.
    if (task !== before) tellWhatIsReady(c.var, work, [id]);
    return work.row(task);
  });

  serve('POST records/tasks/:id/archive', requires('tasks.delete'), (c, { id, input }) => {
    const before = getTask(c.var, id);
    const archived = archiveTask(c.var, before, input.version);
    // Judged by the status before archiving. A task that was already finished had released what
    // waited for it, so putting it away is no news.
    if (isUnfinished(before)) tellWhatIsReady(c.var, new WorkReading(c.var), [id]);
    return archived;
  });
  serve('POST records/tasks/:id/restore', requires('tasks.delete'), (c, { id, input }) => {
    // getTask would refuse an archived task, hence the other list. A subtask whose parent is
    // archived too is not in it and gets "not found" until the parent is back.
    const task = restorableTasks(c.var).find((one) => one.id === id);
    if (!task) throw notFound();
    return restoreTask(c.var, task, input.version);
  });
  serve('POST work/tasks/:id/assign', updates, (c, { id, input }) =>
    assign(c.var, getTask(c.var, id), input.memberId),
  );
  serve('POST work/tasks/:id/unassign', updates, (c, { id, input }) =>
    unassign(c.var, getTask(c.var, id), input.memberId),
  );
  serve('POST work/tasks/:id/comments', updates, (c, { id, input }) =>
    comment(c.var, getTask(c.var, id), input.body, input.mentions),
  );

  serve('POST work/tasks/:id/dependencies', updates, (c, { id, input }) =>
    addDependency(c.var, getTask(c.var, id), input.dependsOnId),
  );
  serve('POST work/tasks/:id/attachments', updates, (c, { id, input }) =>
    attach(c.var, getTask(c.var, id), input.fileId),
  );
  serve('POST work/tasks/:id/labels', updates, (c, { id, input }) =>
    addLabel(c.var, getTask(c.var, id), input),
  );

  // The three removals share removePart: the third argument names the list on the task, the fourth
  // the entry's own id, not that of the file or task it points to.
  serve(
    'POST work/tasks/:id/dependencies/:dependencyId/remove',
    updates,
    (c, { id, dependencyId }) =>
      removePart(c.var, getTask(c.var, id), 'dependencies', dependencyId),
  );
  serve(
    'POST work/tasks/:id/attachments/:attachmentId/remove',
    updates,
    (c, { id, attachmentId }) => removePart(c.var, getTask(c.var, id), 'attachments', attachmentId),
  );
  serve('POST work/tasks/:id/labels/:labelId/remove', updates, (c, { id, labelId }) =>
    removePart(c.var, getTask(c.var, id), 'labels', labelId),
  );

  return routes;
}
