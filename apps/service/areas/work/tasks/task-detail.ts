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
  return [...ids].flatMap((id) => namedFor(caller, 'meeting', id) ?? []);
}

function dependenciesOf(work: WorkReading, task: Task) {
  const entry = (id: string, other?: Task): TaskDependency[] =>
    other ? [{ id, task: { id: other.id, name: other.name, status: other.status } }] : [];
  return {
    dependsOn: task.dependencies.flatMap((edge) => entry(edge.id, work.find(edge.depends_on_id))),
    blocks: work.tasks.flatMap((other) =>
      other.dependencies
        .filter((edge) => edge.depends_on_id === task.id)
        .flatMap((edge) => entry(edge.id, other)),
    ),
  };
}
