/*
 * Adds and removes the small lists that a task carries. Each function builds a new list and saves
 * the whole task, or returns the task untouched when there is nothing to do, without an event.
 */
import { randomUUID } from 'node:crypto';
import { files } from '#service/areas/files/files.ts';
import type { Task } from '#service/areas/work/work-records.ts';
import type { ActorContext, MemberContext } from '#service/frame/context.ts';
import { openRecord } from '#service/records/readable-records.ts';
import { approvalAfterWork } from './task-approvals.ts';
import { saveTask } from './task-news.ts';

// What hangs on a task. Adding what is there, or removing what is not, changes nothing: an answer
// may have been lost.

const REMOVAL_EVENTS = {
  dependencies: 'task.dependency_removed',
  attachments: 'task.attachment_removed',
  labels: 'task.label_removed',
};

export function removePart(
  actor: ActorContext,
  task: Task,
  list: keyof typeof REMOVAL_EVENTS,
  partId: string,
): Task {
  // Goes by the id of the entry, so an attachment is removed by its own id and not by that of its
  // file.
  const rest = task[list].filter(({ id }) => id !== partId);
  if (rest.length === task[list].length) return task;
  return saveTask(actor, { ...task, [list]: rest }, REMOVAL_EVENTS[list]);
}

export function attach(caller: MemberContext, task: Task, fileId: string): Task {
  // The file is opened for the caller first, even if it is already attached.
  openRecord(caller, files, fileId);
  if (task.attachments.some(({ file_id }) => file_id === fileId)) return task;
  const attachments = [...task.attachments, { id: randomUUID(), file_id: fileId }];
  // A new attachment counts as work on a refused task and asks for approval again; labels do not.
  const changed = { ...task, attachments, approval: approvalAfterWork(task) };
  return saveTask(caller, changed, 'task.attachment_added');
}

export function addLabel(
  actor: ActorContext,
  task: Task,
  label: { name: string; color: string },
): Task {
  // Upper and lower case make no difference: adding "urgent" beside "Urgent" keeps the first with
  // its colour.
  if (task.labels.some(({ name }) => name.toLowerCase() === label.name.toLowerCase())) return task;
  const labels = [...task.labels, { id: randomUUID(), ...label }];
  return saveTask(actor, { ...task, labels }, 'task.label_added');
}
