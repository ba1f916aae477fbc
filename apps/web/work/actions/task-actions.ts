/*
 * Gives rows and menus their one-click writes: moving a task, setting a date, and assigning
 * members. Moves and dates go through `overNewest`, which repeats a write after a conflict that
 * does not touch the same field. Each success calls `onChanged`, and the undo in the toast builds
 * on the task the service answered with, since that one has the current version.
 */
import { useState } from 'react';
import type { TaskStatus, WorkTask } from '#contracts/work/work.ts';
import { failureMessage } from '#core/errors/errors.tsx';
import { lookAgainAfter } from '#core/resources/look-again.ts';
import { mayBeDone } from '#core/service/retry-keys.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { stepsBack } from '#rules/work/task-statuses.ts';
import { TASK_STATUS_LABELS } from '#work/model/status-looks.ts';
import { useWorkApi } from '#work/model/work-hooks.ts';
import { formatShortDay } from '#work/texts/due-texts.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import { changeTask, overNewest } from './over-newest.ts';
import { reloadOffer, showFailureToast, showUndoToast } from './work-toast.tsx';

// What one click changes. Each reports in the toast, failures too, and never rejects.

type MovedTask = Pick<WorkTask, 'id' | 'name' | 'version' | 'status'>;
type DatedTask = Pick<WorkTask, 'id' | 'name' | 'version' | 'due_on' | 'starts_on'>;

interface MoveOptions {
  /** False shows no toast after a success. */
  undo?: boolean;
  message?: string;
}

/** `busy` is the id of the task that is moving. */
export function useTaskMove(onChanged: () => void) {
  const api = useWorkApi();
  const { w, language } = useWorkText();
  const [busy, setBusy] = useState<string | null>(null);
  const label = (status: TaskStatus) => w(TASK_STATUS_LABELS[status]);

  const send = (task: MovedTask, status: TaskStatus): Promise<MovedTask> =>
    overNewest<MovedTask>(
      api,
      task,
      (newest) => newest.status === task.status,
      (version) => api.transition(task.id, version, status, w('transitionReason')),
    ).catch(async (failure) => {
      // Where only the answer was lost, the task itself tells.
      const now = mayBeDone(failure) && (await api.task(task.id).catch(() => null));
      // For example, a move to `completed` lost its answer, but the task read back is `completed`:
      // it counts as moved, and its version serves the undo. If the read fails too, the first
      // failure stands.
      if (now && now.status === status) return now;
      throw failure;
    });

  // Returns null so that `move` can tell a reported failure from a moved task.
  function tellFailure(failure: unknown, status: TaskStatus): null {
    const message = failureMessage(failure, language) || w('wkCantMove', { status: label(status) });
    showUndoToast(message, undefined, reloadOffer(failure, onChanged));
    lookAgainAfter(failure);
    return null;
  }

  async function move(task: MovedTask, status: TaskStatus, options: MoveOptions = {}) {
    setBusy(task.id);
    const moved = await send(task, status).catch((failure) => tellFailure(failure, status));
    // If another task began to move meanwhile, `busy` holds its id and must not be cleared here.
    setBusy((current) => (current === task.id ? null : current));
    if (!moved) return false;
    onChanged();
    if (options.undo === false) return true;
    const text = status === 'completed' ? 'wkCompleted' : 'wkMoved';
    const message = options.message ?? w(text, { name: task.name, status: label(status) });
    // The way back can take several steps, or none, and then no Undo is offered.
    const steps = stepsBack(status, task.status);
    let last = moved;
    // Pressed again after a lost answer, it goes on with the step that got none.
    async function undo() {
      try {
        // A step is dropped only after its answer. If the second of two fails, the next press
        // starts with it, at the version the first one returned.
        for (; steps[0]; steps.shift()) last = await send(last, steps[0]);
      } finally {
        // Also after a failure, as earlier steps may have gone through.
        onChanged();
      }
    }
    showUndoToast(message, steps.length > 0 ? undo : undefined);
    return true;
  }

  return { move, busy };
}

/** Sets or clears the due day, or the start day, with an Undo. */
export function useTaskDate(onChanged: () => void) {
  const api = useWorkApi();
  const { w, language } = useWorkText();

  return async (task: DatedTask, day: string | null, field: 'dueOn' | 'startsOn' = 'dueOn') => {
    const before = field === 'dueOn' ? task.due_on : task.starts_on;
    async function save(known: DatedTask, value: string | null) {
      const saved = await changeTask(api, known, { [field]: value });
      onChanged();
      return saved;
    }
    try {
      const saved = await save(task, day);
      const when = day ? formatShortDay(day, language) : w('wkNoDate');
      // With version 1 saved as 2, the undo sends 2 and the old day, or null if there was none.
      showUndoToast(`${isolateText(task.name)} · ${when}`, () => save(saved, before));
    } catch (failure) {
      showFailureToast(failure, onChanged);
    }
  };
}

/**
 * Sends no version, so there is no conflict to repeat after, and offers no undo.
 */
export function useTaskAssign(onChanged: () => void) {
  const api = useWorkApi();
  return (taskId: string, memberId: string, isAdded: boolean) =>
    (isAdded ? api.assign : api.unassign)(taskId, memberId).then(
      () => onChanged(),
      (failure) => showFailureToast(failure, onChanged),
    );
}
