import { useRef } from 'react';
import type { TaskStatus, WorkTask } from '#contracts/work/work.ts';
import type { NewTask } from '#contracts/work/work-calls.ts';
import { useText } from '#core/texts/dictionary.ts';
import { canTransition } from '#rules/work/task-rules.ts';
import { useWorkApi } from '#work/model/work-hooks.ts';

/**
 * Creates a task and moves it to `status`, where an open task may go there. After a failure, the
 * same input carries on with the task that was made instead of making another.
 */
export function useCreateTask() {
  const api = useWorkApi();
  const { t } = useText();
  const made = useRef(new Map<string, WorkTask>());

  return async (body: NewTask, status: TaskStatus = 'open'): Promise<WorkTask> => {
    const input = JSON.stringify(body);
    let task = made.current.get(input) ?? (await api.createTask(body));
    if (status !== 'open' && canTransition('open', status)) {
      made.current.set(input, task);
      task = await api.transition(task.id, task.version, status, t('transitionReason'));
    }
    made.current.clear();
    return task;
  };
}
