import { useWorkspace } from '#core/session/workspace.tsx';
import { announceWorkChanged } from '#work/model/task-address.ts';
import { NewProjectDialog } from './new-project-dialog.tsx';
import { NewTaskDialog } from './new-task-dialog.tsx';

/** For the dashboard's "New" menu: over any page, and then on to what was made. */
export function NewWorkDialog({ kind, onClose }: { kind: 'task' | 'project'; onClose(): void }) {
  const { go } = useWorkspace();

  function showTask({ id }: { id: string }) {
    announceWorkChanged();
    go(`work/tasks/${encodeURIComponent(id)}`);
  }

  function showProject(id: string) {
    onClose();
    go(`work/projects/${encodeURIComponent(id)}`);
  }

  return kind === 'task' ? (
    <NewTaskDialog onClose={onClose} onCreated={showTask} />
  ) : (
    <NewProjectDialog onClose={onClose} onCreated={showProject} />
  );
}
