/*
 * Offers the task list and the new-task button to pages that are not part of Work, along with the
 * hooks and the toast host they need. Opening a row navigates to that task's address in Work,
 * while creating a task happens in a dialog on the spot and is handed to `useTellCreated`.
 */
import { Plus } from 'lucide-react';
import { useState } from 'react';
import type { WorkTask } from '#contracts/work/work.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useTellCreated } from './actions/use-tell-created.ts';
import { useWorkNavigate } from './model/task-address.ts';
import { TaskRow } from './rows/task-row.tsx';

// What a page outside Work needs in order to show tasks and lead to them.

export { UndoToastHost } from './actions/work-toast.tsx';
export { useWorkNavigate } from './model/task-address.ts';
export { announceWorkChanged, useWorkChanged } from './model/work-changes.ts';

/**
 * Loaded on demand: the import is passed as a function and the dialog is rendered only while open,
 * so a page that merely shows the button doesn't carry the dialog's code from the start.
 */
const NewTaskDialog = lazyPage<
  'NewTaskDialog',
  { onClose(): void; onCreated(task: WorkTask): void }
>(() => import('./dialogs/new-task-dialog.tsx'), 'NewTaskDialog');

interface TaskRowsProps {
  tasks: readonly WorkTask[];
  today: string;
  showAssignees?: boolean;
  onChanged(): void;
}

/** Their changes are reported in a toast, for which the page keeps an `UndoToastHost`. */
export function TaskRows({ tasks, ...row }: TaskRowsProps) {
  const goToWork = useWorkNavigate();
  return (
    <ul ref={keepFocusInList} className="wk-rows">
      {tasks.map((task) => (
        <TaskRow key={task.id} task={task} onOpen={() => goToWork(`tasks/${task.id}`)} {...row} />
      ))}
    </ul>
  );
}

export function NewTaskButton() {
  const { t } = useText();
  const tellCreated = useTellCreated();
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <PrimaryButton icon={<Plus />} onClick={() => setOpen(true)}>
        {t('newTask')}
      </PrimaryButton>

      {isOpen && <NewTaskDialog onClose={() => setOpen(false)} onCreated={tellCreated} />}
    </>
  );
}
