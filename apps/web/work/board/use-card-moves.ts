import { useMemo, useState } from 'react';
import type { TaskStatus, WorkTask } from '#contracts/work/work.ts';
import { canTransition } from '#rules/work/task-statuses.ts';
import { useTaskMove } from '#work/actions/task-actions.ts';
import { showUndoToast } from '#work/actions/work-toast.tsx';
import { TASK_STATUS_LABELS } from '#work/model/status-looks.ts';
import { useWorkText } from '#work/texts/work-texts.ts';

/**
 * The tasks as the board shows them. A moved card lies in its new lane until the move is refused or
 * a newer version is loaded, so the reload after one move does not throw back the next.
 */
export function useBoardCards(tasks: readonly WorkTask[], onChanged: () => void) {
  const { w } = useWorkText();
  const { move } = useTaskMove(onChanged);
  const [moved, setMoved] = useState<Record<string, WorkTask | undefined>>({});
  const [copy, setCopy] = useState({ of: tasks, tasks });
  if (copy.of !== tasks) setCopy({ of: tasks, tasks: keepUnchanged(copy.tasks, tasks) });

  const cards = useMemo(
    () =>
      copy.tasks.map((task) => {
        const ahead = moved[task.id];
        return ahead?.version === task.version ? ahead : task;
      }),
    [copy, moved],
  );

  async function moveCard(id: string, status: TaskStatus) {
    const task = cards.find((card) => card.id === id);
    if (!task || task.status === status) return;
    const label = w(TASK_STATUS_LABELS[status]);
    if (!canTransition(task.status, status)) {
      return showUndoToast(w('wkCantMove', { status: label }));
    }
    const before = moved[id];
    setMoved((all) => ({ ...all, [id]: { ...task, status } }));
    const message = w('wkMoved', { name: task.name, status: label });
    if (!(await move(task, status, { message }))) setMoved((all) => ({ ...all, [id]: before }));
  }

  return { cards, moveCard };
}

/** `loaded`, but with the objects of `before` wherever a task is still the same. */
function keepUnchanged(before: readonly WorkTask[], loaded: readonly WorkTask[]) {
  const known = new Map(before.map((task) => [JSON.stringify(task), task]));
  return loaded.map((task) => known.get(JSON.stringify(task)) ?? task);
}
