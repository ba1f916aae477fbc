/*
 * Draws one column of the board, with its heading, count and optional add button, and the small
 * form that adds tasks to it. The lane only lays out what it is given: drop handlers arrive as
 * ordinary section props, and `isTarget` marks it while a card is held over it. The form keeps its
 * text in `useTypedTask`, which is told the lane's status and where the new task belongs.
 */
import { Plus } from 'lucide-react';
import type { ComponentProps } from 'react';
import type { TaskStatus } from '#contracts/work/work.ts';
import { leaveField } from '#core/browser/use-heading-focus.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { useTypedTask } from '#work/actions/use-typed-task.ts';
import { OneLineArea } from '#work/layout/one-line-area.tsx';
import { TASK_STATUS_LABELS, TASK_STATUS_TONES } from '#work/model/status-looks.ts';
import { useWorkText } from '#work/texts/work-texts.ts';

interface BoardLaneProps extends ComponentProps<'section'> {
  status: TaskStatus;
  count: number;
  isTarget: boolean;
  onAdd?(): void;
}

/**
 * The remaining props are spread after the lane's own attributes, so a `className` or `aria-label`
 * among them would replace the one set here, not join it.
 */
export function BoardLane({ status, count, isTarget, onAdd, children, ...lane }: BoardLaneProps) {
  const { w } = useWorkText();
  const label = w(TASK_STATUS_LABELS[status]);
  return (
    <section
      className="wk-lane"
      aria-label={`${label} (${count})`}
      data-status={status}
      data-drop={isTarget || undefined}
      {...lane}
    >
      <div className="wk-lane-head" data-tone={TASK_STATUS_TONES[status]}>
        <i className="vk-dot" data-tone={TASK_STATUS_TONES[status]} />
        <h2>{label}</h2>
        <span>{count}</span>
        {onAdd && (
          <Button
            size="sm"
            variant="ghost"
            icon={<Plus />}
            aria-description={label}
            onClick={onAdd}
          >
            {w('wkAdd')}
          </Button>
        )}
      </div>
      <div className="wk-lane-cards">{children}</div>
    </section>
  );
}

interface LaneFormProps {
  status: TaskStatus;
  projectId?: string;
  milestoneId?: string;
  assigneeId?: string;
  onAdded(): void;
  onClose(): void;
}

/** Stays open after a task is added, for the next one. */
export function LaneForm(props: LaneFormProps) {
  const { status, projectId, milestoneId, assigneeId, onAdded, onClose } = props;
  const { w } = useWorkText();
  const assignee = assigneeId ? ({ type: 'member', memberId: assigneeId } as const) : undefined;
  // A milestone counts only together with a project; without `projectId` it is dropped, even if
  // one was given.
  const place = { projectId, milestoneId: projectId && milestoneId, assignee };
  const { name, setName, busy, add } = useTypedTask(place, onAdded, status);
  return (
    <OneLineArea
      autoFocus
      rows={2}
      className="wk-lane-form"
      aria-label={w('wkAddTo', { column: w(TASK_STATUS_LABELS[status]) })}
      placeholder={w('wkQuickAdd')}
      readOnly={busy}
      value={name}
      onChange={setName}
      onEnter={add}
      onEscape={(field) => {
        // Escape throws the typed text away and closes the form. Losing the focus closes it only
        // if the name is blank after trimming, so a press elsewhere does not discard what somebody
        // has typed.
        leaveField(field);
        setName(undefined);
        onClose();
      }}
      onBlur={() => name.trim() || onClose()}
    />
  );
}
