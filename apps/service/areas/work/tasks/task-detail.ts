import type { CompanyFile } from '#contracts/files/files.ts';
import type { TaskDependency, WorkTaskDetail } from '#contracts/work/work.ts';
import { files, isClearedFor } from '#service/areas/files/files.ts';
import { WorkReading } from '#service/areas/work/work-reading.ts';
import { commentsOf, milestones, type Task } from '#service/areas/work/work-records.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { timelineOf } from '#service/records/activity.ts';

export function taskDetail(caller: MemberContext, task: Task): WorkTaskDetail {
  const work = new WorkReading(caller);
  const project = work.projects.get(task.project_id ?? '');
  return {
    ...work.row(task),
    description: task.description,
    project: project ? { id: project.id, name: project.name } : null,
    milestone_id: task.milestone_id,
    milestone_name: milestones.find(caller, task.milestone_id ?? '')?.name ?? null,
    subtasks: work.childrenOf(task.id).map(work.row),
    comments: commentsOf(caller).where({ task_id: task.id }, { orderBy: 'created_at' }),
    attachments: attachedFiles(caller, task).map(({ id, file }) => ({
      id,
      file_id: file.id,
      name: file.name,
      size_bytes: file.size_bytes,
    })),
    dependencies: dependenciesOf(work, task),
    approval: task.approval,
    meetings: task.meetings,
    activity: timelineOf(caller, task.id),
    creator_name: task.creator?.name ?? null,
    created_at: task.created_at,
  };
}

/** Without those above the caller's clearance: a name can give much away. */
export function attachedFiles(
  caller: MemberContext,
  task: Task,
): { id: string; file: CompanyFile }[] {
  return task.attachments.flatMap(({ id, file_id }) => {
    const file = files.find(caller, file_id);
    return file && isClearedFor(caller, file.classification) ? [{ id, file }] : [];
  });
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
