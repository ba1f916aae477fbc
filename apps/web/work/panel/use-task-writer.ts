import { useEffect, useRef } from 'react';
import type { WorkTaskDetail } from '#contracts/work/work.ts';
import type { TaskChange } from '#contracts/work/work-calls.ts';
import { useAction } from '#core/async/use-action.ts';
import { hasCode } from '#core/service/api-error.ts';
import { showFailureToast } from '#work/actions/work-toast.tsx';
import { useWorkApi } from '#work/model/work-hooks.ts';

export interface TaskPartProps {
  task: WorkTaskDetail;
  /** Loads the task again, and what the page behind the panel shows. */
  onChanged(): void;
}

/** The loaded version unless another is given. */
export type TaskEdit = Partial<TaskChange>;
export type TaskWriter = ReturnType<typeof useTaskWriter>;

interface SaveOptions {
  onDone?(): void;
  /** A colleague was quicker. */
  onConflict?(): void;
}

/**
 * A part's own runner. The click that saves a field may also close the panel, so a write still
 * refreshes the page behind it, or fails aloud, when the part is gone.
 */
export function useTaskWriter({ task, onChanged }: TaskPartProps) {
  const api = useWorkApi();
  const action = useAction();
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

  /** Settles when the write has ended, also when it was refused. */
  function save(edit: TaskEdit, { onDone, onConflict }: SaveOptions = {}) {
    async function send() {
      try {
        await api.updateTask(task.id, { version: task.version, ...edit });
      } catch (failure) {
        if (hasCode(failure, 'VERSION_CONFLICT')) onConflict?.();
        throw failure;
      }
    }
    return write(send, onDone);
  }

  return { ...action, api, write, save };
}
