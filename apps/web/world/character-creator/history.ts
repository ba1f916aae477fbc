/*
 * Keeps undo and redo for a look as one immutable value that pure functions turn into the next. A
 * commit moves the present into the past and clears the future, and steps back and forward shift
 * looks between the two. The hook holds that value in React state and passes these functions to
 * the setter, so quick calls in a row each build on the latest value.
 */
import { useMemo, useState } from 'react';
import type { AvatarAppearance } from '#contracts/office/appearance.ts';

const MOST_STEPS = 50;
const MERGE_WITHIN_MS = 700;

export type LookChange = (look: AvatarAppearance) => AvatarAppearance;
/** Changes of one `group` that follow each other closely, as in a drag, are undone together. */
export type Commit = (change: LookChange, group?: string) => void;

export interface History {
  past: readonly AvatarAppearance[];
  present: AvatarAppearance;
  future: readonly AvatarAppearance[];
  gesture: { group: string; atMs: number } | null;
}

export function startHistory(present: AvatarAppearance): History {
  return { past: [], present, future: [], gesture: null };
}

export function commitChange(
  history: History,
  change: LookChange,
  group: string | undefined,
  nowMs: number,
): History {
  const gesture = group ? { group, atMs: nowMs } : null;
  const present = change(history.present);
  // Compared by identity: a change that returns the same object adds no step and keeps the redo
  // list.
  if (present === history.present) return { ...history, gesture };
  const last = history.gesture;
  // The window runs from the previous commit, not the first: commits of one group at 0, 600 and
  // 1200 ms are one step, and one at 1900 ms starts another.
  const goesOn = last !== null && last.group === group && nowMs - last.atMs < MERGE_WITHIN_MS;
  const past = goesOn ? history.past : [...history.past, history.present].slice(-MOST_STEPS);
  return { past, present, future: [], gesture };
}

export function stepBack({ past, present, future }: History): History {
  const earlier = past.at(-1);
  if (!earlier) return { past, present, future, gesture: null };
  return { past: past.slice(0, -1), present: earlier, future: [present, ...future], gesture: null };
}

export function stepForward({ past, present, future }: History): History {
  const [later, ...rest] = future;
  if (!later) return { past, present, future, gesture: null };
  return { past: [...past, present], present: later, future: rest, gesture: null };
}

export type AppearanceHistory = ReturnType<typeof useAppearanceHistory>;

export function useAppearanceHistory(initial: AvatarAppearance) {
  const [history, setHistory] = useState(() => startHistory(initial));
  const steps = useMemo(() => {
    const commit: Commit = (change, group) => {
      const nowMs = Date.now();
      // The clock is read outside the updater, which has to stay pure because React may run it
      // twice.
      setHistory((current) => commitChange(current, change, group, nowMs));
    };
    return { commit, undo: () => setHistory(stepBack), redo: () => setHistory(stepForward) };
  }, []);
  return {
    ...steps,
    appearance: history.present,
    canUndo: history.past.length > 0,
    canRedo: history.future.length > 0,
    /** The last change was one of a group: more of them are likely to follow. */
    isDragging: history.gesture !== null,
  };
}
