/*
 * Shows the panel body for an archived task as reading matter: name, a note that it is archived,
 * the description if there is one, and the activity. The one change offered here is restoring, and
 * RestoreButton gets the task and onChanged directly, so no writer or edit state is held here.
 */
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { RestoreButton } from '#work/actions/restore-button.tsx';
import { useWorkText } from '#work/texts/work-texts.ts';
import { TaskActivity } from './sections/task-activity.tsx';
import type { TaskPartProps } from './use-task-writer.ts';

export function ArchivedTask({ task, onChanged }: TaskPartProps) {
  const { w } = useWorkText();
  return (
    <div className="wk-task-body">
      <PanelSection>
        <div className="wk-task-title">
          <h2>
            <bdi>{task.name}</bdi>
          </h2>
        </div>
        <p className="app-note">{w('wkTaskArchived')}</p>
        <div className="wk-task-line">
          <RestoreButton task={task} onChanged={onChanged} />
        </div>
      </PanelSection>
      {task.description && (
        <PanelSection title={w('wkDescription')}>
          <p className="wk-task-description" dir="auto">
            {task.description}
          </p>
        </PanelSection>
      )}
      <TaskActivity task={task} />
    </div>
  );
}
