import { useState } from 'react';
import type { TaskStatus } from '#contracts/work/work.ts';
import type { NewTask } from '#contracts/work/work-calls.ts';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { useCreateTask } from './use-create-task.ts';
import { showFailureToast } from './work-toast.tsx';

/** A field that makes a task of its text. After a failure the text stays, and the toast says why. */
export function useTypedTask(
  place: Omit<NewTask, 'name'>,
  onAdded: () => void,
  status?: TaskStatus,
) {
  const key = `new-task/${JSON.stringify([place, status])}`;
  const createTask = useCreateTask();
  const [name, setName] = useKeptText(key);
  const [busy, setBusy] = useState(false);

  async function add() {
    if (busy || !name.trim()) return;
    setBusy(true);
    try {
      await createTask({ name: name.trim(), ...place }, status);
      setName(undefined);
      onAdded();
    } catch (failure) {
      showFailureToast(failure);
    }
    setBusy(false);
  }

  return { name, setName, busy, add };
}
