import type { WorkTaskDetail } from '#contracts/work/work.ts';
import type { TaskChange } from '#contracts/work/work-calls.ts';
import { hasCode } from '#core/service/api-error.ts';
import type { WorkApi } from '#work/model/work-api.ts';

type Fields = Omit<TaskChange, 'version'>;

const STORED_AS = {
  name: 'name',
  description: 'description',
  priority: 'priority',
  dueOn: 'due_on',
  startsOn: 'starts_on',
  projectId: 'project_id',
  milestoneId: 'milestone_id',
} as const satisfies Record<keyof Fields, keyof WorkTaskDetail>;

type StoredFields = Pick<WorkTaskDetail, (typeof STORED_AS)[keyof Fields]>;
type KnownTask = Pick<WorkTaskDetail, 'id' | 'version'> & Partial<StoredFields>;

/** Sends once more where a colleague has changed the task, but not what is being changed now. */
export async function overNewest<Answer>(
  api: WorkApi,
  task: KnownTask,
  isUntouched: (newest: WorkTaskDetail) => boolean,
  send: (version: number) => Promise<Answer>,
): Promise<Answer> {
  try {
    return await send(task.version);
  } catch (failure) {
    if (!hasCode(failure, 'VERSION_CONFLICT')) throw failure;
    const newest = await api.task(task.id);
    if (!isUntouched(newest)) throw failure;
    return send(newest.version);
  }
}

/** `sent` is a text that may have been saved without an answer: nobody else has written it. */
export function changeTask(api: WorkApi, task: KnownTask, edit: Fields, sent?: string) {
  const isUntouched = (newest: WorkTaskDetail) =>
    (Object.keys(edit) as (keyof Fields)[]).every((field) => {
      const now = newest[STORED_AS[field]];
      return [task[STORED_AS[field]], edit[field], sent].includes(now);
    });
  return overNewest(api, task, isUntouched, (version) =>
    api.updateTask(task.id, { ...edit, version }),
  );
}
