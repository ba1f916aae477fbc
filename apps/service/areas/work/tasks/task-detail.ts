/*
 * Gathers all that the page of a single task shows. One WorkReading supplies the row, project,
 * subtasks, attachments and dependencies, while comments, meetings and activity are fetched for
 * the caller. A milestone for which findReadable gives nothing leaves its name null, though its id
 * is still passed on.
 */
import type { Named, TaskDependency, WorkTaskDetail } from '#contracts/work/work.ts';
import { WorkReading } from '#service/areas/work/work-reading.ts';
import { commentsOf, milestones, type Task } from '#service/areas/work/work-records.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { timelineOf } from '#service/records/activity.ts';
import { findReadable, namedFor } from '#service/records/readable-records.ts';

export function taskDetail(caller: MemberContext, task: Task): WorkTaskDetail {
  const work = new WorkReading(caller);
  return {
    ...work.row(task),
    description: task.description,
    project: work.projectOf(task),
    milestone_id: task.milestone_id,
    milestone_name: findReadable(caller, milestones, task.milestone_id)?.name ?? null,
    subtasks: work.childrenOf(task.id).map(work.row),
    comments: commentsOf(caller).where({ task_id: task.id }, { orderBy: 'created_at' }),
    attachments: work.attachedTo(task).map(({ id, file }) => ({
      id,
      file_id: file.id,
      name: file.name,
      size_bytes: file.size_bytes,
    })),
    dependencies: dependenciesOf(work, task),
    approval: task.approval,
    meetings: meetingsBehind(caller, [task]),
    activity: timelineOf(caller, task.id),
    creator_name: task.creator?.name ?? null,
    created_at: task.created_at,
  };
}

/** Each once, however many tasks came from it. */
export function meetingsBehind(caller: MemberContext, tasks: readonly Task[]): Named[] {
  const ids = new Set(tasks.flatMap(({ meeting_ids }) => meeting_ids));
  // A meeting for which namedFor gives nothing is left out without an error.
  return [...ids].flatMap((id) => namedFor(caller, 'meeting', id) ?? []);
}

function dependenciesOf(work: WorkReading, task: Task) {
  // The outer id is that of the dependency, not of the task, and removing a dependency goes by it.
  const entry = (id: string, { id: taskId, name, status }: Task): TaskDependency => ({
    id,
    task: { id: taskId, name, status },
  });
  // A dependency is stored only on the task that waits. What this task waits for is read directly,
  // but what it blocks has to be searched for among all tasks. In blocks, the id therefore belongs
  // to a dependency of the other task.
  return {
    dependsOn: work.awaitedBy(task).map(({ id, other }) => entry(id, other)),
    blocks: work.tasks.flatMap((waiting) =>
      work
        .awaitedBy(waiting)
        .filter(({ other }) => other.id === task.id)
        .map(({ id }) => entry(id, waiting)),
    ),
  };
}
