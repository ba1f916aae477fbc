import type { TaskStatus, WorkTask } from '#contracts/work/work.ts';
import type { NewTask } from '#contracts/work/work-calls.ts';
import { useStepKeys } from '#core/async/use-step-keys.ts';
import { useText } from '#core/texts/dictionary.ts';
import { canTransition } from '#rules/work/task-statuses.ts';
import { useWorkApi } from '#work/model/work-hooks.ts';

/**
 * Creates a task and moves it to `status`, where an open task may go there. After a failure, the
 * same input carries on with the task that was made instead of making another.
 */
export function useCreateTask() {
  const api = useWorkApi();
  const { t } = useText();
  const { once } = useStepKeys('task/new');

  return (body: NewTask, status: TaskStatus = 'open'): Promise<WorkTask> => {
    if (status === 'open' || !canTransition('open', status)) return api.createTask(body);
    return once([body], async (key) => {
      const { id, version } = await api.createTask(body, { key });
      return api.transition(id, version, status, t('transitionReason'));
    });
  };
}
