/*
 * Holds the small marks for a task's status, priority, due date, project and people, and the
 * checkbox that completes it. They draw from their props and keep no state; the looks of a status
 * or priority come from tables keyed by it. Several return null when there is nothing to say, so a
 * caller can place them without checking first. `CheckMark` is just the picture, and
 * `CompleteCheckbox` is the control around it.
 */
import {
  CalendarDays,
  Check,
  Circle,
  CircleCheck,
  CircleDotDashed,
  Link2,
  Play,
  X,
} from 'lucide-react';
import type { MouseEventHandler } from 'react';
import type {
  TaskAssignee,
  TaskPriority,
  TaskStatus,
  WorkTask,
  WorkTaskDetail,
} from '#contracts/work/work.ts';
import { SteadyButton } from '#core/kit/overlay/buttons.tsx';
import { AvatarGroup } from '#core/kit/page/avatar.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { dueTone } from '#rules/work/due-rules.ts';
import { isUnfinished } from '#rules/work/task-statuses.ts';
import { projectColor } from '#work/model/project-colours.ts';
import { projectLabel } from '#work/model/project-label.ts';
import {
  PRIORITY_LABELS,
  PRIORITY_TONES,
  TASK_STATUS_LABELS,
  TASK_STATUS_TONES,
} from '#work/model/status-looks.ts';
import { formatShortDay } from '#work/texts/due-texts.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import './task-marks.css';

/**
 * Has to cover every status, because `taskStatusIcon` renders what it finds here without a
 * fallback.
 */
const STATUS_ICONS = {
  open: Circle,
  in_progress: Play,
  blocked: CircleDotDashed,
  completed: CircleCheck,
  cancelled: X,
};

export function taskStatusIcon(status: TaskStatus) {
  // The capital letter matters: JSX would take a lower-case name for an HTML element.
  const Icon = STATUS_ICONS[status];
  return <Icon />;
}

export function TaskStatusChip({
  status,
  onClick,
}: {
  status: TaskStatus;
  onClick?: MouseEventHandler;
}) {
  const { t } = useText();
  return (
    <Chip tone={TASK_STATUS_TONES[status]} dot onClick={onClick}>
      {t(TASK_STATUS_LABELS[status])}
    </Chip>
  );
}

export function PriorityChip({ priority }: { priority: TaskPriority }) {
  const { t } = useText();
  return <Chip tone={PRIORITY_TONES[priority]}>{t(PRIORITY_LABELS[priority])}</Chip>;
}

/** Open work that nobody is to do, since its project or a task above it was put away or cancelled. */
export function CalledOffChip({ task }: { task: WorkTask | WorkTaskDetail }) {
  const { w } = useWorkText();
  // Both conditions count: a finished task shows no chip even when `calledOff` is set.
  return task.calledOff && isUnfinished(task) ? <Chip>{w('wkCalledOff')}</Chip> : null;
}

/** `short` leaves the words to the tooltip. */
export function WaitingOnChip({ count, short }: { count?: number; short?: boolean }) {
  const { t } = useText();
  // Covers a missing count and 0 alike.
  if (!count) return null;
  // With `short` the words stay in the markup under a visually hidden class, so that a screen
  // reader can still read them before the number.
  return (
    <Chip tone="warning" title={t('dependenciesIncomplete')}>
      <Link2 />
      <span className={short ? 'vk-visually-hidden' : undefined}>{t('waitingOn')} </span>
      {count}
    </Chip>
  );
}

export function DueChip({ task, today }: { task: WorkTask; today: string }) {
  const { t, language } = useText();
  if (!task.due_on) return <span className="app-note">{t('noDueDate')}</span>;
  // A task without a tone gets the outline look. The warning tone is read as due today, so the
  // chip then says that in words instead of showing the date.
  const tone = dueTone(task, today);
  return (
    <Chip tone={tone ?? 'outline'} title={t('dueOn')}>
      <CalendarDays />
      {tone === 'warning' ? t('today') : formatShortDay(task.due_on, language)}
    </Chip>
  );
}

/**
 * Id and name may both be missing, in which case `projectLabel` still settles the text. The `bdi`
 * element keeps a name written in the other direction from reordering what stands around it.
 */
export function ProjectTag({ id, name }: { id?: string | null; name?: string | null }) {
  const { t } = useText();
  const text = projectLabel(id, name, t);
  return (
    <span className="wk-project-tag" title={text}>
      <i className="vk-dot" style={{ '--mark': projectColor(id) }} />
      <bdi>{text}</bdi>
    </span>
  );
}

/** Nothing without people. */
export function AssigneeAvatars({
  people,
  max = 2,
  total,
}: {
  people: readonly TaskAssignee[];
  max?: number;
  total?: number;
}) {
  if (people.length === 0) return null;
  // The seed is the user id, or the employee id for a person who has no user id.
  const seeded = people.map(({ name, userId, employeeId }) => ({
    name,
    seed: userId ?? employeeId,
  }));
  return <AvatarGroup people={seeded} max={max} total={total} />;
}

interface CompleteCheckboxProps {
  task: Pick<WorkTask, 'status'>;
  onToggle(): void;
  disabled?: boolean;
  /** The id of the task's name, in a list of several. */
  describedBy?: string;
}

/**
 * Reports the press and leaves the new status to the caller. The label names what a press would
 * do, while `aria-checked` tells how things stand now. Blocked and cancelled tasks cannot be
 * toggled, whatever `disabled` says.
 */
export function CompleteCheckbox(props: CompleteCheckboxProps) {
  const { onToggle, disabled, describedBy } = props;
  const { status } = props.task;
  const { w } = useWorkText();
  const label = w(status === 'completed' ? 'wkReopen' : 'wkComplete');
  return (
    <SteadyButton
      className="wk-complete"
      role="checkbox"
      aria-checked={status === 'completed'}
      aria-label={label}
      aria-describedby={describedBy}
      data-tip={label}
      data-status={status}
      disabled={disabled || status === 'blocked' || status === 'cancelled'}
      onClick={(event) => {
        // Keeps the press from also reaching a click handler on an element around the checkbox.
        event.stopPropagation();
        onToggle();
      }}
    >
      <CheckMark status={status} />
    </SteadyButton>
  );
}

/**
 * Each status but `cancelled` gets the tick, an open one included, so `data-status` is what tells
 * them apart.
 */
export function CheckMark({ status }: { status: TaskStatus }) {
  return (
    <span className="wk-check-mark" data-status={status}>
      {status === 'cancelled' ? <X strokeWidth={3} /> : <Check strokeWidth={3} />}
    </span>
  );
}
