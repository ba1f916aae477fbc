import { useRef } from 'react';
import type { TaskStatus, WorkTask } from '#contracts/work/work.ts';
import type { NewTask } from '#contracts/work/work-calls.ts';
import { useKeptRetryKeys } from '#core/kit/forms/use-kept-retry-keys.ts';
import { useText } from '#core/texts/dictionary.ts';
import { canTransition } from '#rules/work/task-rules.ts';
import { useWorkApi } from '#work/model/work-hooks.ts';

/**
 * Creates a task and moves it to `status`, where an open task may go there. After a failure, the
 * same input carries on with the task that was made instead of making another. `keptAs` is the key
 * of the typed text, where it outlasts its field.
 */
export function useCreateTask(keptAs?: string) {
  const api = useWorkApi();
  const { t } = useText();
  const { keyFor, forget } = useKeptRetryKeys(keptAs);
  const made = useRef(new Map<string, WorkTask>());

  return async (body: NewTask, status: TaskStatus = 'open'): Promise<WorkTask> => {
    const key = keyFor(body);
    let task = made.current.get(key) ?? (await api.createTask(body, { key }));
    if (status !== 'open' && canTransition('open', status)) {
      made.current.set(key, task);
      const reason = t('transitionReason');
      const retry = { key: keyFor(task.id, status, reason) };
      task = await api.transition(task.id, task.version, status, reason, retry);
    }
    made.current.clear();
    forget();
    return task;
  };
}
