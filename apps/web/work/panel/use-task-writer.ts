import type { WorkTaskDetail } from '#contracts/work/work.ts';
import type { TaskChange } from '#contracts/work/work-calls.ts';
import { useAction } from '#core/async/use-action.ts';
import { changeTask } from '#work/actions/over-newest.ts';
import { showFailureToast } from '#work/actions/work-toast.tsx';
import { useWorkApi } from '#work/model/work-hooks.ts';

export interface TaskPartProps {
  task: WorkTaskDetail;
  /** Loads the task again, and what the page behind the panel shows. */
  onChanged(): void;
}

export type TaskEdit = Omit<TaskChange, 'version'>;
export type TaskWriter = ReturnType<typeof useTaskWriter>;

interface SaveOptions {
  /** The version that the typing began on, unless it is the loaded one. */
  version?: number;
  /** What an earlier save may have stored without an answer. */
  sent?: string;
  onDone?(): void;
  onFailure?(failure: unknown): void;
}

/**
 * A part's own runner. The click that saves a field may also close the panel, so a write still
 * refreshes the page behind it, or fails aloud, when the part is gone.
 */
export function useTaskWriter({ task, onChanged }: TaskPartProps) {
  const api = useWorkApi();
  const action = useAction({ onLateFailure: showFailureToast });

  function write(send: () => Promise<unknown>, onDone?: () => void) {
    return action.run(async () => {
      await send();
      onDone?.();
      onChanged();
    });
  }

  /** Settles when the write has ended, also when it was refused. */
  function save(edit: TaskEdit, { version, sent, onDone, onFailure }: SaveOptions = {}) {
    async function send() {
      try {
        if (version === undefined) await changeTask(api, task, edit, sent);
        else await api.updateTask(task.id, { ...edit, version });
      } catch (failure) {
        onFailure?.(failure);
        throw failure;
      }
    }
    return write(send, onDone);
  }

  return { ...action, api, write, save };
}
