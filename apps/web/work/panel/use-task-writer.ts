import { useEffect, useRef } from 'react';
import type { WorkTaskDetail } from '#contracts/work/work.ts';
import type { TaskChange } from '#contracts/work/work-calls.ts';
import { useAction } from '#core/async/use-action.ts';
import { useRetryKeys } from '#core/async/use-retry-keys.ts';
import { showFailureToast } from '#work/actions/work-toast.tsx';
import { useWorkApi } from '#work/model/work-hooks.ts';

export interface TaskPartProps {
  task: WorkTaskDetail;
  /** Loads the task again, and what the page behind the panel shows. */
  onChanged(): void;
}

export type TaskEdit = Omit<TaskChange, 'version'>;

/**
 * A part's own runner. The click that saves a field may also close the panel, so a write still
 * refreshes the page behind it, or fails aloud, when the part is gone.
 */
export function useTaskWriter({ task, onChanged }: TaskPartProps) {
  const api = useWorkApi();
  const action = useAction();
  const { once } = useRetryKeys();
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  function write(send: () => Promise<unknown>, onDone?: () => void) {
    async function sendAndTell() {
      await send().catch((failure: unknown) => {
        if (!isShown.current) showFailureToast(failure);
        throw failure;
      });
      onDone?.();
      onChanged();
    }
    return action.run(sendAndTell);
  }

  function save(edit: TaskEdit, onDone?: () => void) {
    const change = { version: task.version, ...edit };
    return write(() => once([change], (key) => api.updateTask(task.id, change, { key })), onDone);
  }

  return { ...action, api, write, save };
}
