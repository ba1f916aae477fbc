/*
 * Draws the list item of a task that can be restored: its name opens it, its project is shown on
 * request, and the restore button stands at the end. The row keeps no state and leaves what
 * follows to its two callbacks.
 */
import type { WorkTask } from '#contracts/work/work.ts';
import { RestoreButton } from '#work/actions/restore-button.tsx';
import { ProjectTag } from './task-marks.tsx';
import './task-row.css';

interface ArchivedRowProps {
  task: WorkTask;
  showProject: boolean;
  onOpen(id: string): void;
  onChanged(): void;
}

export function ArchivedRow({ task, showProject, onOpen, onChanged }: ArchivedRowProps) {
  return (
    <li className="wk-row" data-task-id={task.id}>
      <button type="button" className="wk-row-title" onClick={() => onOpen(task.id)}>
        <bdi>{task.name}</bdi>
      </button>
      <span className="wk-row-meta">
        {showProject && <ProjectTag id={task.project_id} name={task.project_name} />}
      </span>
      <span className="wk-row-tools">
        <RestoreButton task={task} onChanged={onChanged} />
      </span>
    </li>
  );
}
