/*
 * Draws one task as a card that can be opened, dragged, moved from a menu or carried between lanes
 * with the keyboard. The card keeps no move state of its own: it reports to the `CardActions` that
 * it is given, and the lane chosen by keyboard comes back as `liftedTo`, which decides what the
 * next key does.
 */
import { ListChecks } from 'lucide-react';
import { type DragEvent, type KeyboardEvent, type MouseEvent, memo, useEffect, useId } from 'react';
import type { TaskStatus, WorkTask } from '#contracts/work/work.ts';
import { useOnceNear } from '#core/kit/lists/use-once-near.ts';
import { LabelDot } from '#core/kit/page/chip.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { BOARD_STATUSES } from '#rules/work/task-statuses.ts';
import { TASK_STATUS_LABELS } from '#work/model/status-looks.ts';
import {
  AssigneeAvatars,
  CalledOffChip,
  PriorityChip,
  ProjectTag,
  WaitingOnChip,
} from '#work/rows/task-marks.tsx';
import { TaskMoveMenu } from '#work/rows/task-menus.tsx';
import { dueLabel } from '#work/texts/due-texts.ts';
import { useWorkText } from '#work/texts/work-texts.ts';

/**
 * Labels after the third are left off the card, without a count of the rest.
 */
const SHOWN_LABELS = 3;

export interface CardActions {
  open(id: string): void;
  /** By keyboard or menu: the focus follows the card. */
  move(id: string, status: TaskStatus): void;
  drag(id: string): void;
  lift(id: string, lane: TaskStatus): void;
  release(): void;
  /**
   * True for the card last moved through `move`, until another move or a pointer drag takes its
   * place.
   */
  isFollowed(id: string): boolean;
}

interface BoardCardProps {
  task: WorkTask;
  today: string;
  showProject: boolean;
  canMove: boolean;
  /** Far down its lane, where only its name is drawn until it comes near the screen. */
  isFar: boolean;
  isActive: boolean;
  isDragged: boolean;
  /** The lane that the keyboard has chosen for it. */
  liftedTo: TaskStatus | null;
  actions: CardActions;
}

/**
 * The memo compares props by identity, so a new `task` object with equal content would draw the
 * card again.
 */
export const BoardCard = memo(function BoardCard(props: BoardCardProps) {
  const { task, canMove, liftedTo, actions } = props;
  const { t } = useText();
  const { row: card, isNear } = useOnceNear<HTMLElement>(!props.isFar);
  const nameId = useId();

  // In another lane the card is a new element, and the old one took the focus with it.
  useEffect(() => {
    // The focus falls back to the body when the focused element is removed. Testing for that keeps
    // a card that mounts from pulling the focus out of a field in use.
    const isFocusLost = document.activeElement === document.body;
    if (isFocusLost && actions.isFollowed(task.id)) card.current?.focus();
  }, [actions, task.id]);

  function onClick({ target }: MouseEvent) {
    // The name button has its own handler and its click bubbles up to here, so without this test a
    // press on the name would open the task twice.
    const isOnControl = target instanceof Element && target.closest('button, a, [role="menu"]');
    if (!isOnControl) actions.open(task.id);
  }

  function onDragStart({ dataTransfer }: DragEvent) {
    dataTransfer.setData('text/plain', task.id);
    dataTransfer.effectAllowed = 'move';
    actions.drag(task.id);
  }

  function onKeyDown(event: KeyboardEvent) {
    // Keys pressed on a button inside the card bubble up to here too, and comparing the targets
    // leaves them to that button. The default is prevented only for keys that have an action, so
    // space does not scroll the page when it lifts a card, while Tab still moves on.
    const act = event.target === event.currentTarget && actionOfKey(event.key, props);
    if (!act) return;
    event.preventDefault();
    act();
  }

  return (
    <article
      ref={card}
      className="wk-card"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard lifts and moves the card itself
      tabIndex={0}
      aria-label={task.name}
      draggable={canMove}
      data-done={task.status === 'completed' || undefined}
      data-active={props.isActive || undefined}
      data-dragged={props.isDragged || undefined}
      data-lifted={liftedTo !== null || undefined}
      onDragEnd={actions.release}
      onBlur={liftedTo ? actions.release : undefined}
      {...{ onClick, onDragStart, onKeyDown }}
    >
      <div className="wk-card-head">
        <button type="button" tabIndex={-1} onClick={() => actions.open(task.id)}>
          <bdi id={nameId}>{task.name}</bdi>
        </button>
        {isNear && (
          <TaskMoveMenu
            task={task}
            trigger="more"
            describedBy={nameId}
            disabled={!canMove}
            onMove={(status) => actions.move(task.id, status)}
          />
        )}
      </div>
      {isNear && <CardFacts {...props} />}
      {liftedTo && (
        <p className="wk-card-hint" role="status">
          {`${t('boardKeyboardHint')}: ${t(TASK_STATUS_LABELS[liftedTo])}`}
        </p>
      )}
    </article>
  );
});

/**
 * Returns what a key does, or null where it means nothing at the moment. A card at rest opens with
 * Enter and is lifted with space, if it may be moved. `lift` starts in the card's own lane and
 * changes no status; that happens only when the lifted card is put down. Losing the focus releases
 * it as well, like Escape.
 */
function actionOfKey(key: string, { task, canMove, liftedTo, actions }: BoardCardProps) {
  if (!liftedTo) {
    if (key === 'Enter') return () => actions.open(task.id);
    return key === ' ' && canMove ? () => actions.lift(task.id, task.status) : null;
  }
  if (key === 'Enter' || key === ' ') return () => actions.move(task.id, liftedTo);
  if (key === 'ArrowLeft' || key === 'ArrowRight') {
    // Lifting a card that is already lifted just replaces its chosen lane, so arrows can be
    // pressed repeatedly before anything is moved.
    return () => actions.lift(task.id, laneBeside(liftedTo, key, document.dir));
  }
  return key === 'Escape' ? actions.release : null;
}

function CardFacts({ task, today, showProject }: BoardCardProps) {
  const { w, language } = useWorkText();
  const { labels, priority, subtasks, assignees } = task;
  const due = dueLabel(task, today, language, w);
  return (
    <>
      <div className="wk-card-line">
        {labels.slice(0, SHOWN_LABELS).map(({ id, name, color }) => (
          <LabelDot key={id} name={name} color={color} />
        ))}
        {showProject && task.project_id && (
          <ProjectTag id={task.project_id} name={task.project_name} />
        )}
      </div>
      <div className="wk-card-line">
        {(priority === 'high' || priority === 'urgent') && <PriorityChip priority={priority} />}
        <CalledOffChip task={task} />
        <WaitingOnChip count={task.waiting_on} short />
        {subtasks.total > 0 && (
          <span className="wk-card-count" title={w('subtasks')}>
            <ListChecks />
            {`${subtasks.done}/${subtasks.total}`}
          </span>
        )}
        {(due.text || assignees.length > 0) && (
          <span className="wk-card-end">
            <span data-tone={due.tone ?? 'muted'}>{due.text}</span>
            <AssigneeAvatars people={assignees} />
          </span>
        )}
      </div>
    </>
  );
}

const LANES: readonly TaskStatus[] = BOARD_STATUSES;

/** The lane beside `lane` as the eye sees it; the outer lanes have none beyond them. */
function laneBeside(lane: TaskStatus, key: 'ArrowLeft' | 'ArrowRight', dir: string) {
  // Arrows follow the screen but the index follows the list, so the sign flips in right-to-left
  // pages. ArrowRight gives true === true in `ltr`, hence 1, and true === false in `rtl`, hence
  // -1. Any `dir` but `rtl` counts as left to right.
  const step = (key === 'ArrowRight') === (dir !== 'rtl') ? 1 : -1;
  // From the first lane a step of -1 reads index -1, which is undefined, so the lane stays as it
  // is. One past the last lane ends the same way.
  return LANES[LANES.indexOf(lane) + step] ?? lane;
}
