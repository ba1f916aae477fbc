/*
 * Draws the full row of a task, from the selection box to the due text. Until the row is near,
 * only its name is drawn, and the parts with their own hooks mount after that. `TaskRow` holds the
 * one move hook that the checkbox and the status menu share, while `RowTools` holds those for date
 * and assignees. All three hooks are given `onChanged`, and the row keeps no copy of the task.
 */
import { CalendarDays, ListChecks, MessageSquare, Paperclip, UserPlus } from 'lucide-react';
import { useId } from 'react';
import type { AssigneeScope, WorkTask } from '#contracts/work/work.ts';
import { useOnceNear } from '#core/kit/lists/use-once-near.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { Chip, LabelDot } from '#core/kit/page/chip.tsx';
import { Checkbox } from '#core/kit/page/fields.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useTaskAssign, useTaskDate, useTaskMove } from '#work/actions/task-actions.ts';
import { useWorkPermissions } from '#work/model/work-hooks.ts';
import { dueLabel } from '#work/texts/due-texts.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import {
  AssigneeAvatars,
  CalledOffChip,
  CompleteCheckbox,
  PriorityChip,
  ProjectTag,
  WaitingOnChip,
} from './task-marks.tsx';
import { AssigneeMenu, DateMenu, TaskMoveMenu, triggerProps } from './task-menus.tsx';
import './task-row.css';

interface TaskRowProps {
  task: WorkTask;
  today: string;
  onOpen(): void;
  onChanged(): void;
  /** Its panel is open. */
  active?: boolean;
  /**
   * This flag and the next count as true when left out; `MetaStrip` sets that default.
   */
  showProject?: boolean;
  showAssignees?: boolean;
  /**
   * Without a scope, or with an empty one, the assign button is not drawn.
   */
  assignees?: AssigneeScope | null;
  selectable?: boolean;
  selected?: boolean;
  onSelect?(selected: boolean): void;
  /** Far down a long list, where only its name is drawn until it comes near the screen. */
  isFar?: boolean;
}

/** An item of a `<ul className="wk-rows">`, such as a `WorkSection` has. */
export function TaskRow(props: TaskRowProps) {
  const { task, today, active, selected = false, isFar = false } = props;
  // The ref belongs to the list item, which is there from the start, so nearness can be noticed
  // before the rest is drawn.
  const { row, isNear } = useOnceNear<HTMLLIElement>(!isFar);
  const { w, language } = useWorkText();
  // Without `updateTask` the checkbox is disabled, the date and assignee tools are gone, and the
  // move menu falls back to a plain status chip.
  const { updateTask } = useWorkPermissions();
  const { move, busy } = useTaskMove(props.onChanged);
  // Decides what the checkbox does: a completed task goes back to `open`, another one becomes
  // `completed`. Blocked and cancelled tasks do not get that far, as the checkbox disables itself
  // for them.
  const isDone = task.status === 'completed';
  // `busy` is compared with the task's id and not read as a flag. A move begun in the checkbox or
  // in the menu disables both.
  const isMoving = busy === task.id;
  const due = dueLabel(task, today, language, w);
  // `useId` gives an id of its own to each mounted row, so it stays unique even if the same task
  // stands in two lists. Controls whose labels repeat from row to row are described by the name
  // through it.
  const nameId = useId();
  // React would write a false `data-` value as the text "false", and a selector for the mere
  // attribute would still match. `|| undefined` leaves the attribute out instead.
  return (
    <li
      ref={row}
      className="wk-row"
      data-task-id={task.id}
      data-done={isDone || undefined}
      data-active={active || undefined}
      data-selected={selected || undefined}
    >
      {isNear && props.selectable && (
        <Checkbox label={task.name} checked={selected} onChange={props.onSelect} />
      )}
      {isNear && (
        <CompleteCheckbox
          task={task}
          describedBy={nameId}
          disabled={!updateTask || isMoving}
          onToggle={() => move(task, isDone ? 'open' : 'completed')}
        />
      )}
      <button
        type="button"
        className="wk-row-title"
        aria-current={active || undefined}
        onClick={() => props.onOpen()}
      >
        <bdi id={nameId}>{task.name}</bdi>
        {isNear && <TaskCounts task={task} />}
      </button>
      {isNear && (
        <>
          <MetaStrip {...props} />
          <span className="wk-row-tools">
            {updateTask && <RowTools {...props} nameId={nameId} />}
            <TaskMoveMenu
              task={task}
              trigger="more"
              describedBy={nameId}
              disabled={!updateTask}
              busy={isMoving}
              onMove={(status) => move(task, status)}
            />
          </span>
          <span className="wk-row-due" data-tone={due.tone}>
            {due.text}
          </span>
        </>
      )}
    </li>
  );
}

/**
 * A count of 0 is not shown. The `img` role with a label turns icon and number into one phrase,
 * since `2/5` alone would not say what is counted.
 */
function TaskCounts({ task: { subtasks, comments, attachments } }: { task: WorkTask }) {
  const { t } = useText();
  return (
    <>
      {subtasks.total > 0 && (
        <small
          title={t('subtasks')}
          role="img"
          aria-label={`${t('subtasks')}: ${subtasks.done}/${subtasks.total}`}
        >
          <ListChecks />
          {`${subtasks.done}/${subtasks.total}`}
        </small>
      )}
      {comments > 0 && (
        <small title={t('comments')} role="img" aria-label={`${t('comments')}: ${comments}`}>
          <MessageSquare />
          {comments}
        </small>
      )}
      {attachments > 0 && (
        <small
          title={t('attachments')}
          role="img"
          aria-label={`${t('attachments')}: ${attachments}`}
        >
          <Paperclip />
          {attachments}
        </small>
      )}
    </>
  );
}

/**
 * Only the first two labels are shown, however many the task has. Of the statuses, just `blocked`
 * and `in_progress` get a chip.
 */
function MetaStrip({ task, showProject = true, showAssignees = true }: TaskRowProps) {
  const { t } = useText();
  // Other priorities get no chip, so that the pressing ones stand out.
  const isPressing = task.priority === 'high' || task.priority === 'urgent';
  return (
    <span className="wk-row-meta">
      {task.labels.slice(0, 2).map(({ id, name, color }) => (
        <LabelDot key={id} name={<bdi title={name}>{name}</bdi>} color={color} />
      ))}
      <CalledOffChip task={task} />
      <WaitingOnChip count={task.waiting_on} short />
      {task.status === 'blocked' && <Chip tone="danger">{t('taskBlocked')}</Chip>}
      {task.status === 'in_progress' && <Chip tone="info">{t('taskInProgress')}</Chip>}
      {isPressing && <PriorityChip priority={task.priority} />}
      {showProject && <ProjectTag id={task.project_id} name={task.project_name} />}
      {showAssignees && (
        <span className="wk-row-people">
          <AssigneeAvatars people={task.assignees} />
        </span>
      )}
    </span>
  );
}

/**
 * Mounted only in near rows whose user may update tasks, so other rows do without these hooks and
 * menus.
 */
function RowTools(props: TaskRowProps & { nameId: string }) {
  const { task, today, assignees, onChanged, nameId } = props;
  const { w } = useWorkText();
  // The two actions differ in what they take: `setDate` wants the whole task and a day, with null
  // to clear it, while `assign` wants only the task's id.
  const setDate = useTaskDate(onChanged);
  const assign = useTaskAssign(onChanged);
  return (
    <>
      <DateMenu value={task.due_on} today={today} onPick={(day) => setDate(task, day)}>
        {(menu) => (
          <IconButton
            size="sm"
            label={w('wkSetDate')}
            aria-describedby={nameId}
            icon={<CalendarDays />}
            {...triggerProps(menu)}
          />
        )}
      </DateMenu>
      <AssigneeMenu
        task={task}
        assignees={assignees}
        onAssign={(memberId, isAdded) => assign(task.id, memberId, isAdded)}
      >
        {(menu) => (
          <IconButton
            size="sm"
            label={w('wkSetAssignee')}
            aria-describedby={nameId}
            icon={<UserPlus />}
            {...triggerProps(menu)}
          />
        )}
      </AssigneeMenu>
    </>
  );
}
