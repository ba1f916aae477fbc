/*
 * Draws a compact list row for a task, and the buttons that move a task on. The row's main button
 * shows the status, the name and the counts at once, while the chips and actions at its end wait
 * until `useOnceNear` reports the row as near. `TaskQuickActions` picks its buttons by permission
 * and current status, and hands the new status to `onMove` without changing anything itself.
 */
import { Check, MessageSquare, Paperclip, Play } from 'lucide-react';
import type { ReactNode } from 'react';
import type { TaskStatus, WorkTask } from '#contracts/work/work.ts';
import { useOnceNear } from '#core/kit/lists/use-once-near.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { projectLabel } from '#work/model/project-label.ts';
import { useWorkPermissions } from '#work/model/work-hooks.ts';
import { CheckMark, DueChip, PriorityChip, WaitingOnChip } from './task-marks.tsx';
import './task-list-row.css';

interface TaskListRowProps {
  task: WorkTask;
  today: string;
  /**
   * Without it the row has no quick actions, and opening the task is all it offers.
   */
  onMove?(status: TaskStatus): void;
  onOpen(): void;
  busy?: boolean;
  showProject?: boolean;
  /** Far down a long list, where what stands beside the name is drawn once it comes near. */
  isFar?: boolean;
}

/** The plainer row, for an `.app-list`. */
export function TaskListRow({
  task,
  today,
  onMove,
  onOpen,
  busy,
  showProject = true,
  isFar = false,
}: TaskListRowProps) {
  const { t } = useText();
  // The flag is turned round for the hook: a row that is not far has nothing to wait for. The ref
  // sits on the list item, which is drawn from the start.
  const { row, isNear } = useOnceNear<HTMLLIElement>(!isFar);
  const { subtasks, comments, attachments } = task;
  return (
    <li ref={row} className="wk-list-row">
      <button type="button" onClick={() => onOpen()}>
        <CheckMark status={task.status} />
        <span>
          <b>
            <bdi>{task.name}</bdi>
          </b>
          <small>
            {showProject && (
              <span>
                <bdi>{projectLabel(task.project_id, task.project_name, t)}</bdi>
              </span>
            )}
            {subtasks.total > 0 && <span>{`${subtasks.done}/${subtasks.total}`}</span>}
            {comments > 0 && (
              <span>
                <MessageSquare /> {comments}
              </span>
            )}
            {attachments > 0 && (
              <span>
                <Paperclip /> {attachments}
              </span>
            )}
          </small>
        </span>
      </button>
      {isNear && (
        // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout
        <span className="wk-list-row-end" role="group" aria-label={task.name}>
          <WaitingOnChip count={task.waiting_on} />
          <PriorityChip priority={task.priority} />
          <DueChip task={task} today={today} />
          {onMove && <TaskQuickActions {...{ task, onMove, onOpen, busy }} compact />}
        </span>
      )}
    </li>
  );
}

/**
 * `onMove` is declared anew instead of picked, since it is optional for the row but required here.
 */
interface TaskQuickActionsProps extends Pick<TaskListRowProps, 'task' | 'onOpen' | 'busy'> {
  onMove(status: TaskStatus): void;
  compact?: boolean;
}

export function TaskQuickActions({ task, onMove, onOpen, busy, compact }: TaskQuickActionsProps) {
  const { t } = useText();
  const { updateTask } = useWorkPermissions();
  // Without `updateTask` no status matches, which leaves just the button that opens the task.
  const isIn = (...statuses: TaskStatus[]) => updateTask && statuses.includes(task.status);

  // In compact form only the icon is visible, so the text is also given as label and tooltip.
  function moveButton(text: 'start' | 'complete' | 'resume', icon: ReactNode, to: TaskStatus) {
    // A task that needs approval cannot be completed from here. Its button stays in view but
    // disabled, and the tooltip gives the reason in place of the action.
    const needsApproval = to === 'completed' && task.approval_required;
    return (
      <SecondaryButton
        size="sm"
        icon={icon}
        aria-label={t(text)}
        data-tip={t(needsApproval ? 'approvalRequiredNote' : text)}
        disabled={busy || needsApproval}
        onClick={() => onMove(to)}
      >
        {!compact && t(text)}
      </SecondaryButton>
    );
  }

  // An open task can be started or completed, one in progress completed, and a blocked one
  // resumed; a completed or cancelled task can only be opened. Start and resume both lead to
  // `in_progress`.
  return (
    <span className="wk-quick-actions">
      {isIn('open') && moveButton('start', <Play />, 'in_progress')}
      {isIn('open', 'in_progress') && moveButton('complete', <Check />, 'completed')}
      {isIn('blocked') && moveButton('resume', <Play />, 'in_progress')}
      <Button size="sm" variant="tertiary" onClick={() => onOpen()}>
        {t('open')}
      </Button>
    </span>
  );
}
