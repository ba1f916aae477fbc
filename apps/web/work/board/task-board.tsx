/*
 * Lays tasks out in one lane per board status and lets them be moved by pointer, keyboard or menu.
 * `useBoardCards` supplies the cards with recent moves already applied, while `held` records which
 * card is being carried and over which lane. Cards report through the object from `useCardActions`
 * and lanes through their drop handlers; both ways lead to `moveCard`, after which the lanes are
 * filled anew from the statuses.
 */
import { type DragEvent, useMemo, useRef, useState } from 'react';
import { todayIso } from '#contracts/calendar-days.ts';
import type { TaskStatus, WorkTask } from '#contracts/work/work.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { DRAWN_AT_ONCE } from '#core/kit/lists/use-once-near.ts';
import { useText } from '#core/texts/dictionary.ts';
import { BOARD_STATUSES } from '#rules/work/task-statuses.ts';
import { useOpenTask, useOpenTaskId } from '#work/model/task-address.ts';
import { useWorkPermissions } from '#work/model/work-hooks.ts';
import { BoardCard, type CardActions } from './board-card.tsx';
import { BoardLane, LaneForm } from './board-lane.tsx';
import { useBoardCards } from './use-card-moves.ts';
import './task-board.css';

interface TaskBoardProps {
  tasks: readonly WorkTask[];
  /** Inside a project, subtasks have no card and new tasks join the project. */
  projectId?: string;
  milestoneId?: string;
  /** The member who is given new tasks: on a board of their own they would not show otherwise. */
  assigneeId?: string;
  showProject: boolean;
  mayAdd: boolean;
  onChanged(): void;
}

/** The card that the pointer or the keyboard holds, and the lane that it is over. */
interface Held {
  by: 'pointer' | 'keyboard';
  id: string;
  /**
   * Null while a dragged card is over no lane. A keyboard lift starts with the card's own lane
   * instead.
   */
  lane: TaskStatus | null;
}

export function TaskBoard({
  tasks,
  projectId,
  milestoneId,
  assigneeId,
  showProject,
  mayAdd,
  onChanged,
}: TaskBoardProps) {
  const { t } = useText();
  const { updateTask } = useWorkPermissions();
  const { cards, moveCard } = useBoardCards(tasks, onChanged);
  const [held, setHeld] = useState<Held | null>(null);
  const [addingTo, setAddingTo] = useState<TaskStatus | null>(null);
  const actions = useCardActions(moveCard, setHeld);
  const openId = useOpenTaskId();
  const today = todayIso();
  const shown = projectId ? cards.filter((task) => !task.parent_id) : cards;

  function dropHandlers(lane: TaskStatus) {
    // Lanes get handlers only while the pointer holds a card of this board, so a file or text
    // dragged in from elsewhere is not accepted as a move.
    if (held?.by !== 'pointer') return undefined;
    return {
      onDragOver(event: DragEvent) {
        // The browser allows a drop only where dragover is cancelled. The event repeats for as
        // long as the pointer is over the lane, hence the comparison before the state is set.
        event.preventDefault();
        if (held.lane !== lane) setHeld({ ...held, lane });
      },
      onDragLeave({ currentTarget, relatedTarget }: DragEvent) {
        // This event also fires when the pointer passes from the lane onto a card within it.
        // `relatedTarget` is the element being entered, and one inside the lane must not clear the
        // mark.
        const isStillInside =
          relatedTarget instanceof Node && currentTarget.contains(relatedTarget);
        // The second test keeps a late leave from clearing another lane that has been entered in
        // the meantime.
        if (!isStillInside && held.lane === lane) setHeld({ ...held, lane: null });
      },
      onDrop(event: DragEvent) {
        event.preventDefault();
        setHeld(null);
        // `held` is the value of this render, so its id can still be read after the state was
        // cleared, and it stands in when the transfer carries no text.
        void moveCard(event.dataTransfer.getData('text/plain') || held.id, lane);
      },
    };
  }

  return (
    <section className="wk-board" aria-label={t('board')}>
      {BOARD_STATUSES.map((status) => {
        // Cards keep the order of `shown` within their lane, and the index used for `isFar` counts
        // from the top of that lane. A task whose status is not a board status falls into no lane.
        const inLane = shown.filter((task) => task.status === status);
        return (
          <BoardLane
            key={status}
            status={status}
            count={inLane.length}
            isTarget={held?.lane === status}
            onAdd={mayAdd && status !== 'completed' ? () => setAddingTo(status) : undefined}
            {...dropHandlers(status)}
          >
            {inLane.map((task, at) => (
              <BoardCard
                key={task.id}
                {...{ task, today, showProject, actions }}
                canMove={updateTask}
                isFar={at >= DRAWN_AT_ONCE}
                isActive={task.id === openId}
                isDragged={held?.by === 'pointer' && held.id === task.id}
                liftedTo={held?.by === 'keyboard' && held.id === task.id ? held.lane : null}
              />
            ))}
            {/* Last: a press on a card closes it, which must not move that card away. */}
            {addingTo === status && (
              <LaneForm
                {...{ status, projectId, milestoneId, assigneeId }}
                onAdded={onChanged}
                onClose={() => setAddingTo(null)}
              />
            )}
          </BoardLane>
        );
      })}
    </section>
  );
}

/** Always the same object, so that a change to one card draws no other. */
function useCardActions(
  moveCard: (id: string, status: TaskStatus) => void,
  setHeld: (held: Held | null) => void,
): CardActions {
  const open = useSteadyCallback(useOpenTask());
  const move = useSteadyCallback(moveCard);
  // A ref, since cards read it in an effect when they mount and a change to it need not draw the
  // board.
  const followedId = useRef<string | null>(null);
  // React keeps the identity of a state setter, so this object changes only if `open` or `move`
  // does.
  return useMemo(
    () => ({
      open,
      move(id, status) {
        // Marked before the move, because the card that mounts in the new lane asks `isFollowed`
        // to learn whether it should take the focus.
        followedId.current = id;
        setHeld(null);
        move(id, status);
      },
      drag(id) {
        // Clears the mark of an earlier keyboard or menu move, so that a card dropped by pointer
        // does not take the focus.
        followedId.current = null;
        setHeld({ by: 'pointer', id, lane: null });
      },
      lift: (id, lane) => setHeld({ by: 'keyboard', id, lane }),
      release: () => setHeld(null),
      isFollowed: (id) => followedId.current === id,
    }),
    [open, move, setHeld],
  );
}
